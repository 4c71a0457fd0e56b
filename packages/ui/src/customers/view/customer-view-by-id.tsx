import { useCustomerView } from "#ui/data/customers.ts";
import { CustomerViewModal } from "./customer-view-modal.tsx";

interface CustomerViewByIdProps {
  id: string;
  onClose: () => void;
  onEdit?: (() => void) | undefined;
}

/** Who a customer is, also while the server is away. */
export function CustomerViewById({ id, onClose, onEdit }: CustomerViewByIdProps) {
  const { data: read } = useCustomerView(id);
  if (!read) return null;
  return <CustomerViewModal customer={read.data} offline={read.stale} onClose={onClose} onEdit={onEdit} />;
}
