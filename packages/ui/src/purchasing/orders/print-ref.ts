/*
 * Reduces a purchase order to the reference printing takes: kind, id and number.
 */
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import type { PrintDocRef } from "#ui/printing/keys.ts";

export const purchaseOrderPrintRef = ({ id, poNumber }: PurchaseOrderResponse): PrintDocRef => ({
  kind: "purchase_order",
  id,
  number: poNumber,
});
