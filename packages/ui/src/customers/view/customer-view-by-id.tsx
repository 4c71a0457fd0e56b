import { lazy, Suspense } from "react";
import { useCustomerView } from "#ui/data/customers.ts";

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
  const { data: read } = useCustomerView(id);
  if (!read) return null;
  return (
    <Suspense>
      <CustomerViewModal customer={read.data} offline={read.stale} onClose={onClose} onEdit={onEdit} />
    </Suspense>
  );
}
