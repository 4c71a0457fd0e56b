import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import type { PartyDraft } from "#ui/data/party-draft.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PartyFormDialog } from "#ui/parties/form-dialog.tsx";
import { SupplierForm } from "./supplier-form.tsx";

interface SupplierFormDialogProps {
  supplierId?: string;
  /** What a new one begins with. */
  initial?: PartyDraft | undefined;
  onClose: () => void;
  onSaved?: (supplier: SupplierResponse) => void;
}

/** The whole form over another screen, such as a purchase order. */
export function SupplierFormDialog({ supplierId, initial, onClose, onSaved }: SupplierFormDialogProps) {
  return (
    <PartyFormDialog
      onClose={onClose}
      title={translate(supplierId ? "suppliers.form.titleEdit" : "suppliers.form.titleNew")}
    >
      {(onDone) => <SupplierForm partyId={supplierId} initial={initial} onDone={onDone} onSaved={onSaved} />}
    </PartyFormDialog>
  );
}
