import { useEffect, useRef, useState } from "react";
import type { CounterUser, LocalSession, PinVerifyResult } from "#shared/staff/local-session.ts";
import { PIN_LENGTH_DEFAULT, PIN_LENGTHS, type PinLength } from "#shared/staff/pin.ts";
import { authApi } from "#ui/api/auth-client.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { AuthColumn } from "./auth-column.tsx";
import { CounterAuthFrame, CounterBadge } from "./counter-frame.tsx";
import { useVerifyPin } from "./counter-queries.ts";
import { CounterLockedScreen, StaleCounterScreen } from "./counter-refusals.tsx";
import { LinkButton } from "./link-button.tsx";
import { PinPad } from "./pin-pad.tsx";
import { PinResultNotice } from "./pin-result-notice.tsx";
import { StaffAvatar, StaffList } from "./staff-list.tsx";

type PinRefusal = Extract<PinVerifyResult, { ok: false }>;

interface CounterSignInScreenProps {
  shopName: string;
  counterLabel: string;
  daysUntilCutoff: number | null;
  pinLength?: PinLength;
  onSignedIn: (session: LocalSession) => void;
}

/** Opens the counter while the shop's server is away: a name from the list, then that person's PIN. */
export function CounterSignInScreen(props: CounterSignInScreenProps) {
  const { shopName, counterLabel, daysUntilCutoff, pinLength = PIN_LENGTH_DEFAULT, onSignedIn } = props;
  const [person, setPerson] = useState<CounterUser | null>(null);
  const [pin, setPin] = useState("");
  const [refusal, setRefusal] = useState<PinRefusal | null>(null);
  const verifyPin = useVerifyPin();
  // Whoever signed in before must not come back by the server's return, while somebody else stands here.
  useEffect(() => void authApi.signOut().catch(() => {}), []);
  // The last digit and Enter may come before the screen is drawn again: one wrong PIN counts once.
  const isChecking = useRef(false);

  function choose(next: CounterUser | null) {
    setPerson(next);
    setPin("");
    setRefusal(null);
  }
  const backToList = () => choose(null);

  function submit(typed: string) {
    if (!person || isChecking.current) return;
    isChecking.current = true;
    verifyPin.mutate(
      { userId: person.id, pin: typed },
      {
        onSuccess(result) {
          setPin("");
          if (result.ok) onSignedIn(result.session);
          else setRefusal(result);
        },
        onSettled() {
          isChecking.current = false;
        },
      },
    );
  }

  const badge = <CounterBadge shopName={shopName} counterLabel={counterLabel} />;
  if (refusal?.reason === "stale-device") {
    return <StaleCounterScreen lastSyncedAt={refusal.lastSyncedAt} onBack={backToList} badge={badge} />;
  }
  if (refusal?.reason === "locked") {
    return (
      <CounterLockedScreen secondsRemaining={refusal.secondsRemaining} onBack={backToList} badge={badge} />
    );
  }
  if (!person) {
    return (
      <CounterAuthFrame badge={badge}>
        <StaffList daysUntilCutoff={daysUntilCutoff} onSelect={choose} />
      </CounterAuthFrame>
    );
  }
  const length = pinLength === 4 ? "auth.counterSignIn.pinSubtitleFour" : "auth.counterSignIn.pinSubtitleSix";
  return (
    <CounterAuthFrame badge={badge}>
      <AuthColumn heading="auth.counterSignIn.pinTitle" text={translate(length)}>
        <div className="flex items-center gap-3 rounded-(--radius) border border-line p-3">
          <StaffAvatar name={person.name} />
          <p className="min-w-0 flex-1">
            <span className="block truncate font-medium">{person.name}</span>
            <span className="block truncate text-label text-ink-3">
              {`${translate("auth.counterSignIn.signingInTo")} ${counterLabel}`}
            </span>
          </p>
          <LinkButton className="flex-none" onClick={backToList} {...guideId("auth.counter-sign-in.not-you")}>
            {translate("auth.counterSignIn.notYou")}
          </LinkButton>
        </div>
        <PinPad
          value={pin}
          length={pinLength}
          otherLengths={PIN_LENGTHS}
          onChange={(digits) => {
            setPin(digits);
            setRefusal(null);
            if (digits.length === Math.max(...PIN_LENGTHS)) submit(digits);
          }}
          onSubmit={() => submit(pin)}
          hasError={refusal !== null}
          disabled={verifyPin.isPending}
          label={translate("auth.counterSignIn.submit")}
          guidePrefix="auth.counter-sign-in"
        />
        {/* Its room is kept: the keys must not move under a finger. */}
        <div className="min-h-10">{refusal && <PinResultNotice refusal={refusal} />}</div>
      </AuthColumn>
    </CounterAuthFrame>
  );
}
