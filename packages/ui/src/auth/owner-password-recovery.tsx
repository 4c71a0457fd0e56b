/*
 * Trades the owner's recovery code and a new password for the next recovery code. The form checks
 * its fields before anything is sent; what goes wrong after that comes from the mutation. Once the
 * mutation has data, the form gives way to the step that shows the new code.
 */
import { type FormEvent, useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { PasswordField } from "#ui/kit/fields/password-field.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { useOwnerRecovery } from "#ui/session/modules.ts";
import { FirstRunBackButton } from "#ui/setup/back-button.tsx";
import { RecoveryCodeStep } from "#ui/setup/recovery-code-step.tsx";

/** Where the shop runs its own server: the owner's recovery code opens the way to a new password. */
export function OwnerPasswordRecovery({ onDone }: { onDone: () => void }) {
  const recovery = useOwnerRecovery();
  const [code, setCode] = useState("");
  const [password, setPassword] = useState("");
  const [confirm, setConfirm] = useState("");
  // Holds only what was found before sending. The error line prefers it to the error of the last
  // request.
  const [error, setError] = useState<string | null>(null);

  function recover(event: FormEvent) {
    event.preventDefault();
    // Cleared on every attempt, or an old message from here would cover the server's answer.
    setError(null);
    // A code of nothing but spaces counts as empty, while spaces in the password count as typed.
    // Empty fields are reported before a mismatch.
    if (!code.trim() || !password) return setError(translate("common.required"));
    if (password !== confirm) return setError(translate("firstRun.passwordMismatch"));
    // " OLD-1 " goes out as "OLD-1". The password is not trimmed, and the confirmation stays here.
    recovery.mutate({ recoveryCode: code.trim(), newPassword: password });
  }

  // Nothing here resets the mutation, so the new code stays on the screen until onDone is called.
  if (recovery.data) {
    const { recoveryCode, username } = recovery.data;
    return <RecoveryCodeStep code={recoveryCode} username={username} onDone={onDone} />;
  }
  return (
    <div className="flex w-full max-w-85 flex-col gap-4">
      {/* The answer shows the next code, once. */}
      <FirstRunBackButton onClick={onDone} disabled={recovery.isPending} />
      <AuthColumn
        heading="firstRun.recoverHeading"
        guide="first-run.recover.panel"
        text={translate("firstRun.recoverSub")}
      >
        <p className="text-ink-2">{translate("firstRun.recoverStaff")}</p>
        <form noValidate className="flex flex-col gap-3" onSubmit={recover}>
          <TextField
            label={translate("firstRun.recoverCodeLabel")}
            required
            inputSize="lg"
            mono
            autoFocus
            autoCapitalize="characters"
            spellCheck={false}
            value={code}
            onChange={setCode}
            guide="first-run.recover.code-input"
          />
          <PasswordField
            label={translate("account.newPassword")}
            guide="first-run.recover.password-input"
            value={password}
            onChange={setPassword}
          />
          <PasswordField
            label={translate("firstRun.confirmLabel")}
            guide="first-run.recover.confirm-input"
            value={confirm}
            onChange={setConfirm}
          />
          <ErrorLine error={error ?? (recovery.error && errorText(recovery.error))} />
          <SubmitButton loading={recovery.isPending} guide="first-run.recover.submit-btn">
            {translate("firstRun.recoverSubmit")}
          </SubmitButton>
        </form>
      </AuthColumn>
    </div>
  );
}
