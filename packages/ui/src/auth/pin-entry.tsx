import { useRef, useState } from "react";
import { flushSync } from "react-dom";
import type { LocalSession, PinVerifyResult } from "#shared/staff/local-session.ts";
import { PIN_LENGTHS, type PinLength } from "#shared/staff/pin.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PinPad } from "#ui/kit/fields/pin-pad.tsx";
import { SCAN_FIRST_PAUSE_MS } from "#ui/kit/shortcuts/scanner-keys.ts";
import { useVerifyPin } from "#ui/session/counter-queries.ts";
import { PinErrorNotice, PinResultNotice } from "#ui/session/pin-result-notice.tsx";

const LONGEST_PIN = Math.max(...PIN_LENGTHS);

type PinRefusal = Extract<PinVerifyResult, { ok: false }>;

/** One person's PIN as it is typed and checked at the counter. */
export function usePinEntry(userId: string | undefined, onSignedIn: (session: LocalSession) => void) {
  const [pin, setPin] = useState("");
  const [refusal, setRefusal] = useState<PinRefusal | null>(null);
  const [isBusy, setBusy] = useState(false);
  const verifyPin = useVerifyPin();
  // The last digit and Enter may come before the screen is drawn again: one wrong PIN counts once.
  const isChecking = useRef(false);
  const checkingSoon = useRef(0);

  /** Drawn at once: whoever reads that a PIN was wrong types the next one, and no key may meet the one before. */
  function finish(refused: PinRefusal | null) {
    flushSync(() => {
      setPin("");
      setRefusal(refused);
      setBusy(false);
    });
    isChecking.current = false;
  }

  function submit(typed: string) {
    clearTimeout(checkingSoon.current);
    if (!userId || isChecking.current) return;
    isChecking.current = true;
    setBusy(true);
    verifyPin.mutate(
      { userId, pin: typed },
      {
        onSuccess(result) {
          finish(result.ok ? null : result);
          if (result.ok) onSignedIn(result.session);
        },
        onError: () => finish(null),
      },
    );
  }

  function type(digits: string) {
    clearTimeout(checkingSoon.current);
    setPin(digits);
    setRefusal(null);
    if (verifyPin.isError) verifyPin.reset();
    // Within this pause a scanner's next digit comes: a barcode is not tried as a PIN, where each wrong one counts.
    if (digits.length === LONGEST_PIN)
      checkingSoon.current = window.setTimeout(submit, SCAN_FIRST_PAUSE_MS, digits);
  }
  return { pin, refusal, hasFailed: verifyPin.isError, isBusy, type, submit, clear: () => type("") };
}

export const PinEntry = ({ entry, length }: { entry: ReturnType<typeof usePinEntry>; length: PinLength }) => (
  <>
    <PinPad
      value={entry.pin}
      length={length}
      otherLengths={PIN_LENGTHS}
      onChange={entry.type}
      onSubmit={() => entry.submit(entry.pin)}
      hasError={entry.refusal !== null}
      disabled={entry.isBusy}
      label={translate("words.signIn")}
      guidePrefix="auth.counter-sign-in"
    />
    {/* Its room is kept: the keys must not move under a finger. */}
    <div className="min-h-10">
      {entry.refusal && <PinResultNotice refusal={entry.refusal} />}
      {entry.hasFailed && <PinErrorNotice>{translate("common.errorGeneric")}</PinErrorNotice>}
    </div>
  </>
);
