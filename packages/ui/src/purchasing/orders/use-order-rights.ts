import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { isCancellable, isEditable, isReceivable } from "../statuses.ts";

/** What this user may do with orders, and what the state of an order allows. */
export function useOrderRights() {
  const canCreate = usePermission("purchasing.create");
  const canReceive = usePermission("purchasing.receive");
  const canPay = usePermission("accounting.payable.pay");
  return {
    canCreate,
    canReceive,
    canPay,
    edits: (order: PurchaseOrderResponse) => canCreate && isEditable(order),
    receives: (order: PurchaseOrderResponse) => canReceive && isReceivable(order),
    cancels: (order: PurchaseOrderResponse) => canCreate && isCancellable(order),
  };
}

export type OrderRights = ReturnType<typeof useOrderRights>;

/** What the list does when an order is worked on. */
export interface OrderActions {
  onEdit: (order: PurchaseOrderResponse) => void;
  onReceive: (order: PurchaseOrderResponse) => void;
  onPay: (order: PurchaseOrderResponse) => void;
  onCancel: (order: PurchaseOrderResponse) => void;
}
