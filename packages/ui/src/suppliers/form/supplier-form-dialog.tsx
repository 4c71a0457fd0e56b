import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { SupplierForm } from "./supplier-form.tsx";

interface SupplierFormDialogProps {
  supplierId?: string;
  onClose: () => void;
  onSaved?: (supplier: SupplierResponse) => void;
}

/** The whole form over another screen, such as a purchase order. */
export function SupplierFormDialog({ supplierId, onClose, onSaved }: SupplierFormDialogProps) {
  return (
    <Modal
      open
      bare
      onClose={onClose}
      ariaLabel={translate(supplierId ? "suppliers.form.titleEdit" : "suppliers.form.titleNew")}
      panelClassName="flex h-[min(45rem,calc(100vh-3rem))] w-[min(56.25rem,calc(100vw-2rem))] flex-col"
    >
      <SupplierForm supplierId={supplierId} onDone={onClose} onSaved={onSaved} />
    </Modal>
  );
}
