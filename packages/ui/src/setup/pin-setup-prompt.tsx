/*
 * Takes a new PIN in two rounds on one pad and saves it when both entries agree. The first round
 * checks the PIN against the rules and keeps it in firstEntry; the second only compares. A
 * mismatch or a failed save leads back to the first round with a reason shown. A successful save
 * is not handled here: useSetAccountPin puts the new status into the query cache.
 */
import { useState } from "react";
import { checkPin, type PinLength, type PinProblem } from "#shared/staff/pin.ts";
import { isApiUnreachable } from "#ui/api/errors.ts";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { AuthShell } from "#ui/frame/auth-shell.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { PinPad } from "#ui/kit/fields/pin-pad.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { PinErrorNotice } from "#ui/session/pin-result-notice.tsx";
import { SwitchUser } from "#ui/session/switch-user.tsx";
import { useSetAccountPin } from "./pin-status.ts";

/**
 * Each value is also the last part of a translation key under auth.pinSetup.error, so a new one
 * needs a text there.
 */
type Refusal = PinProblem | "mismatch" | "server";

interface PinSetupPromptProps {
  pinLength: PinLength;
  /** For a server that went away meanwhile: nobody can set a PIN now. */
  onPutOff: () => void;
}

/** Asks for a PIN twice. There is no way past it: on the day the server is away it would be too late. */
export function PinSetupPrompt({ pinLength, onPutOff }: PinSetupPromptProps) {
  const [typed, setTyped] = useState("");
  // Null means the first round; a string is the PIN that the second round must repeat.
  const [firstEntry, setFirstEntry] = useState<string | null>(null);
  const [refusal, setRefusal] = useState<Refusal | null>(null);
  // Its error lasts until the next save starts, so the link for putting it off stays while
  // somebody types again, even though the refusal is cleared.
  const save = useSetAccountPin();

  // Forgets the first entry too, so a slip made in the first round can be put right.
  function startOver(reason: Refusal) {
    setFirstEntry(null);
    setRefusal(reason);
  }

  function submit() {
    // Empties the pad for the next round. The constant typed still holds this render's digits, so
    // the checks below see what was submitted.
    setTyped("");
    setRefusal(null);
    // Only the first entry goes through checkPin, since the second has to equal it. With 482913
    // first and 482931 second, the result is "mismatch" and both are asked for again.
    if (firstEntry === null) {
      const problem = checkPin(typed, pinLength);
      if (problem) setRefusal(problem);
      else setFirstEntry(typed);
    } else if (typed !== firstEntry) startOver("mismatch");
    else save.mutate(typed, { onError: () => startOver("server") });
  }

  const isFirst = firstEntry === null;
  return (
    <AuthShell variant="counter">
      <AuthColumn
        heading="auth.pinSetup.title"
        // Room for the longer of the two texts: the keys must not move under a finger.
        text={
          <span className="block min-h-10">
            {translate(isFirst ? "auth.pinSetup.subtitle" : "auth.pinSetup.confirmSubtitle")}
          </span>
        }
      >
        <p className="flex gap-2 rounded-(--radius) border border-line px-3 py-2 text-ink-2">
          <Icon name="authLock" className="mt-0.5" />
          {translate("auth.pinSetup.why")}
        </p>
        {save.isPending ? (
          <Spinner size="lg" className="self-center" />
        ) : (
          <PinPad
            value={typed}
            length={pinLength}
            onChange={(digits) => {
              // The first digit after a refusal clears the message.
              setTyped(digits);
              setRefusal(null);
            }}
            onSubmit={submit}
            hasError={refusal !== null}
            label={translate(isFirst ? "auth.signup.continue" : "auth.pinSetup.save")}
            guidePrefix="auth.counter-pin-setup"
          />
        )}
        <div className="min-h-10">
          {refusal && (
            <PinErrorNotice guide="auth.counter-pin-setup.error">
              {translate(`auth.pinSetup.error.${refusal}`)}
            </PinErrorNotice>
          )}
        </div>
        {save.error && isApiUnreachable(save.error) && (
          <LinkButton onClick={onPutOff}>{translate("auth.pinSetup.later")}</LinkButton>
        )}
        <SwitchUser />
      </AuthColumn>
    </AuthShell>
  );
}
