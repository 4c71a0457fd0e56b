/*
 * Shows a purchase order in a modal, with its number and status in the title and only a close
 * button below. The caller owns the order, and passing null is what hides the modal.
 */
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { PurchaseOrderStatusPill } from "../status-pills.tsx";
import { SupplierLine } from "../supplier-line.tsx";
import { PurchaseOrderDetailBody } from "./detail-body.tsx";

interface PurchaseOrderQuickViewProps {
  /** Open while there is one. */
  order: PurchaseOrderResponse | null;
  /**
   * Called by the modal and by the footer button alike. It has to clear the order, since nothing
   * here closes by itself.
   */
  onClose: () => void;
}

/** An order to read, over another record. */
export function PurchaseOrderQuickView({ order, onClose }: PurchaseOrderQuickViewProps) {
  // Without an order nothing is mounted, so the body keeps no state from one opening to the next.
  if (!order) return null;
  return (
    <Modal
      size="lg"
      onClose={onClose}
      title={
        <span className="flex items-center gap-2">
          {order.poNumber}
          <PurchaseOrderStatusPill status={order.status} />
        </span>
      }
      guide="purchasing.purchase-order-quick-view.modal"
      footer={
        <Button variant="ghost" onClick={onClose} guide="purchasing.purchase-order-quick-view.close">
          {translate("common.close")}
        </Button>
      }
    >
      <PurchaseOrderDetailBody
        order={order}
        supplierCard={<SupplierLine name={order.supplierName} gstin={order.supplierGstin} />}
      />
    </Modal>
  );
}
