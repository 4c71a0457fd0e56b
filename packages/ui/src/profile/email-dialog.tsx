/*
 * Asks for an email address and saves it to the account, in a form whose submit button sits in the
 * footer of the modal and is tied to it by the form id. A submit trims and checks the address,
 * then sends the change, refreshes the session, empties the field and closes, in that order. A
 * step that fails keeps the later ones from running, so the dialog stays open with the text in it.
 */
import { type FormEvent, useId, useState } from "react";
import { authApi } from "#ui/api/auth-client.ts";
import { useRequest } from "#ui/data/use-request.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { isEmailAddress } from "#ui/kit/fields/text-readers.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useRefreshSession } from "#ui/session/me.ts";

interface EmailDialogProps {
  open: boolean;
  onClose: () => void;
  currentEmail: string | null;
}

/** What was typed stays for the next time, until it is saved. */
export function EmailDialog({ open, onClose, currentEmail }: EmailDialogProps) {
  // Starts empty even where an address is set: `currentEmail` only chooses the title.
  const [email, setEmail] = useState("");
  const { error, setError, isBusy, run } = useRequest();
  const refreshSession = useRefreshSession();
  const formId = useId();

  async function save(event: FormEvent) {
    event.preventDefault();
    const address = email.trim();
    // A malformed address ends here without a request. The form has `noValidate`, so this message
    // takes the place of the browser's own.
    if (!isEmailAddress(address)) return setError(translate("common.emailInvalid"));
    await run(async () => {
      await authApi.changeEmail(address);
      await refreshSession();
      setEmail("");
      onClose();
    });
  }

  return (
    <Modal
      open={open}
      holdsTyped
      onClose={onClose}
      size="form"
      title={translate(currentEmail ? "account.changeEmail" : "account.setEmail")}
      footer={
        <>
          <Button variant="subtle" onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button form={formId} loading={isBusy} data-enter-submit="" guide="account.email.save-btn">
            {translate("common.save")}
          </Button>
        </>
      }
    >
      <form id={formId} noValidate className="flex flex-col gap-3" onSubmit={save}>
        <TextField
          label={translate("account.emailLabel")}
          hint={translate("account.emailHint")}
          required
          type="email"
          inputSize="lg"
          autoComplete="email"
          autoFocus
          value={email}
          onChange={(text) => {
            // The error was about the earlier text, so the first edit takes it away.
            setEmail(text);
            setError(null);
          }}
          guide="account.email.input"
        />
        <ErrorLine error={error} />
      </form>
    </Modal>
  );
}
