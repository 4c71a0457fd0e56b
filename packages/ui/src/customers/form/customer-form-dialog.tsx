import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { PartyDraft } from "#ui/data/party-draft.ts";
import { translate } from "#ui/i18n/translate.ts";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import { PartyFormDialog } from "#ui/parties/form-dialog.tsx";

const CustomerFormPage = onDemand(async () => (await import("./customer-form-page.tsx")).CustomerFormPage);

interface CustomerFormDialogProps {
  customerId?: string;
  initial?: PartyDraft;
  guide?: string;
  onClose: () => void;
  onSaved?: (customer: CustomerResponse) => void;
}

/** The whole form over another screen, such as a bill. */
export function CustomerFormDialog(props: CustomerFormDialogProps) {
  const { customerId, initial, guide, onClose, onSaved } = props;
  return (
    <PartyFormDialog
      guide={guide}
      onClose={onClose}
      title={translate(customerId ? "customers.form.titleEdit" : "customers.form.titleNew")}
    >
      {(onDone) => (
        <CustomerFormPage partyId={customerId} initial={initial} onDone={onDone} onSaved={onSaved} />
      )}
    </PartyFormDialog>
  );
}
