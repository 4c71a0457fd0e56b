import type { AccountResponse } from "#shared/accounting/accounts.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { AccountFormFields } from "./account-form-fields.tsx";
import { useAccountForm } from "./use-account-form.ts";

/** Changes an account or a group of the chart. */
export function AccountDialog({ account, onClose }: { account: AccountResponse; onClose: () => void }) {
  const form = useAccountForm(account, onClose);
  const askDelete = () =>
    askDeed({
      title: `${translate("common.delete")} ${account.name}?`,
      text: translate("accounting.coa.deleteConfirm"),
      run: () => api.accounting.deleteAccount(account.id),
      moves: "settings",
    });
  return (
    <FormDialog
      title={translate("accounting.coa.editTitle")}
      saveLabel={translate("accounting.coa.save")}
      canSave={form.canSave}
      saving={form.isBusy}
      onSave={() => form.save("save")}
      onClose={() => form.isBusy || onClose()}
      aside={
        !account.isSystem && (
          <Button
            variant="danger"
            className="mr-auto"
            disabled={form.isBusy}
            onClick={async () => (await askDelete()) && onClose()}
          >
            {translate("common.delete")}
          </Button>
        )
      }
    >
      <AccountFormFields form={form} />
    </FormDialog>
  );
}
