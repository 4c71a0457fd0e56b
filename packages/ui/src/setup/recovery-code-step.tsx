/*
 * Shows the username and recovery code together, offers to print them, and lets the owner go on
 * only after confirming that the code is kept. That one confirmation controls both ways out: the
 * window is held and the last button disabled until the box is ticked.
 */
import { useState } from "react";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { useHeldWindow } from "#ui/kit/record/departure.ts";

interface RecoveryCodeStepProps {
  /**
   * Drawn with select-all, so a single click marks the whole code for copying.
   */
  code: string;
  username: string;
  /**
   * Runs only from the last button, which stays disabled until the box is ticked.
   */
  onDone: () => void;
}

/** The one time that the owner's recovery code is shown. */
export function RecoveryCodeStep({ code, username, onDone }: RecoveryCodeStepProps) {
  // Follows the checkbox both ways: taking the tick out again holds the window and disables the
  // button once more. Printing does not set it, as a print dialog can be cancelled.
  const [isKept, setKept] = useState(false);
  // Closed now, the window would take the code with it for good.
  useHeldWindow(() => !isKept);
  return (
    <AuthColumn
      heading="firstRun.recoveryHeading"
      guide="first-run.recovery.panel"
      text={translate("firstRun.recoverySub")}
    >
      <div className="flex flex-col gap-1 rounded-(--radius) border border-line bg-sunken p-3">
        <span className="text-label text-ink-2">{translate("words.username")}</span>
        <span className="input-mono">{username}</span>
        <strong
          className="input-mono mt-2 text-figure font-semibold select-all"
          {...guideId("first-run.recovery.code")}
        >
          {code}
        </strong>
      </div>
      <Button
        variant="ghost"
        size="lg"
        className="self-start"
        icon="printer"
        onClick={() => window.print()}
        guide="first-run.recovery.print-btn"
      >
        {translate("words.print")}
      </Button>
      <CheckboxInput
        label={translate("firstRun.recoveryConfirm")}
        checked={isKept}
        onChange={(event) => setKept(event.target.checked)}
        guide="first-run.recovery.kept-checkbox"
      />
      <SubmitButton type="button" disabled={!isKept} onClick={onDone} guide="first-run.recovery.done-btn">
        {translate("firstRun.recoveryDone")}
      </SubmitButton>
    </AuthColumn>
  );
}
