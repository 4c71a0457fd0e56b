import { useId } from "react";
import type { AccountResponse } from "#shared/accounting/accounts.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { AccountFormFields } from "./account-form-fields.tsx";
import { useAccountForm } from "./use-account-form.ts";

interface AccountDialogProps {
  account: AccountResponse;
  onClose: () => void;
}

/** Changes an account or a group of the chart. */
export function AccountDialog({ account, onClose }: AccountDialogProps) {
  const form = useAccountForm(account);
  const formId = useId();
  const closeWhenDone = (isDone: boolean) => {
    if (isDone) onClose();
  };
  const askDelete = () =>
    askDeed({
      title: `${translate("accounting.coa.deleteAccount")} ${account.name}?`,
      text: translate("accounting.coa.deleteConfirm"),
      confirmLabel: translate("accounting.coa.deleteAccount"),
      run: () => api.accounting.deleteAccount(account.id),
      moves: "settings",
    });
  return (
    <Modal
      open
      holdsTyped
      onClose={onClose}
      size="form"
      title={translate("accounting.coa.editTitle")}
      footer={
        <>
          {!account.isSystem && (
            <Button
              variant="danger"
              className="mr-auto"
              disabled={form.busy}
              onClick={async () => (await askDelete()) && onClose()}
            >
              {translate("accounting.coa.deleteAccount")}
            </Button>
          )}
          <Button variant="ghost" disabled={form.busy} onClick={onClose}>
            {translate("accounting.coa.cancel")}
          </Button>
          <Button form={formId} disabled={!form.canSave} loading={form.busy}>
            {translate("accounting.coa.save")}
          </Button>
        </>
      }
    >
      <form
        id={formId}
        noValidate
        onSubmit={(event) => {
          event.preventDefault();
          void form.submit().then(closeWhenDone);
        }}
      >
        <AccountFormFields form={form} />
      </form>
    </Modal>
  );
}
