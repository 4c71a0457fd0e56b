/*
 * Asks for a first password in a modal when the session-storage flag was set and the account is
 * known to have none. Saving checks both entries, sends the password, reads the session again and
 * then closes; skipping goes straight to closing.
 */
import { type FormEvent, useId, useState } from "react";
import { api } from "#ui/api/endpoints.ts";
import { useRequest } from "#ui/data/use-request.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { sendForm } from "#ui/kit/fields/focus-first.ts";
import { checkNewPassword } from "#ui/kit/fields/new-password.ts";
import { NewPasswordFields } from "#ui/kit/fields/new-password-fields.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useMe, useRefreshSession } from "#ui/session/me.ts";
import { clearSetPasswordPrompt, isSetPasswordPromptRequested } from "./set-password-flag.ts";

/** Offers a password once after a sign-up, which leaves the one-time code as the only way in. */
export function SetPasswordPrompt() {
  // Passed as an initializer, so the flag is read once on mounting; setting it later does not open
  // a prompt that is already mounted.
  const [isOpen, setOpen] = useState(isSetPasswordPromptRequested);
  // Undefined until the session has been read. The modal waits for an exact false, so it does not
  // appear while the answer is still unknown.
  const hasPassword = useMe().data?.user.hasPassword;
  const formId = useId();
  const refreshSession = useRefreshSession();
  const { error, setError, isBusy, run } = useRequest();
  const [password, setPassword] = useState("");
  const [confirm, setConfirm] = useState("");

  function close() {
    // Skipping and saving both end here, so either one counts as the answer and the flag is gone
    // for the next mount.
    clearSetPasswordPrompt();
    setOpen(false);
  }

  function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault();
    const broken = checkNewPassword(password, confirm);
    const send = () =>
      run(async () => {
        // When this or the refresh throws, close is not reached: the modal and the flag stay for
        // another try.
        await api.account.setPassword({ newPassword: password });
        await refreshSession();
        close();
      });
    void sendForm(event.currentTarget, () => (broken ? setError(translate(broken)) : send()));
  }

  return (
    <Modal
      open={isOpen && hasPassword === false}
      onClose={close}
      size="form"
      title={translate("account.promptTitle")}
      footer={
        <>
          <Button variant="subtle" onClick={close} guide="account.prompt.skip-btn">
            {translate("account.promptSkip")}
          </Button>
          <Button form={formId} loading={isBusy} data-enter-submit="" guide="account.prompt.save-btn">
            {translate("account.promptSubmit")}
          </Button>
        </>
      }
    >
      <form id={formId} noValidate className="flex flex-col gap-3" onSubmit={save}>
        <p className="text-read text-ink-2">{translate("account.promptBody")}</p>
        <NewPasswordFields
          autoFocus
          password={password}
          confirm={confirm}
          onPasswordChange={setPassword}
          onConfirmChange={setConfirm}
          onEdit={() => setError(null)}
        />
        <ErrorLine error={error} />
      </form>
    </Modal>
  );
}
