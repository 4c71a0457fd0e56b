import { lazy, Suspense } from "react";
import { useCustomerView } from "#ui/data/customers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";

const CustomerViewModal = lazy(async () => ({
  default: (await import("./customer-view-modal.tsx")).CustomerViewModal,
}));

interface CustomerViewByIdProps {
  id: string;
  onClose: () => void;
  onEdit?: (() => void) | undefined;
}

/** Who a customer is, also while the server is away. */
export function CustomerViewById({ id, onClose, onEdit }: CustomerViewByIdProps) {
  const { data: read, error, refetch } = useCustomerView(id);
  if (!read) {
    return (
      <Modal open={error !== null} onClose={onClose} size="sm" title={translate("customers.picker.view")}>
        <LoadFailed error={error} refetch={refetch} />
      </Modal>
    );
  }
  return (
    <Suspense>
      <CustomerViewModal customer={read.data} offline={read.stale} onClose={onClose} onEdit={onEdit} />
    </Suspense>
  );
}
