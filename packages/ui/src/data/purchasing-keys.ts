/*
 * Builds the react-query keys for purchase orders, deliveries, their attachments and returns, from
 * the general part to the particular. An id that isn't known yet becomes "missing", so a key keeps
 * its length and place while a screen waits for one.
 */
import type { MaybeId } from "./reads.ts";

/** Query keys of purchasing. To refresh one is to refresh every longer key that begins with it. */
export const purchaseOrderQueryKeys = {
  list: (filter: object) => ["purchase-orders", "list", filter],
  ofSupplier: (supplierId: string) => ["purchase-orders", "supplier", supplierId],
  detail: (id: MaybeId) => ["purchase-orders", "detail", id ?? "missing"],
} as const;

export const purchaseReceiptQueryKeys = {
  list: (filter: object) => ["purchase-receipts", "list", filter],
  detail: (id: MaybeId) => ["purchase-receipts", "detail", id ?? "missing"],
  // Begins with the key of `detail`, as that of the attachments does, so refreshing a delivery
  // refreshes both with it.
  editability: (id: MaybeId) => ["purchase-receipts", "detail", id ?? "missing", "editability"],
} as const;

export const receiptAttachmentQueryKeys = {
  of: (receiptId: MaybeId) => [...purchaseReceiptQueryKeys.detail(receiptId), "attachments"],
} as const;

export const purchaseReturnQueryKeys = {
  list: (filter: object) => ["purchase-returns", "list", filter],
  ofReceipt: (receiptId: string) => ["purchase-returns", "receipt", receiptId],
  detail: (id: MaybeId) => ["purchase-returns", "detail", id ?? "missing"],
  // A null `returnId` stays null in the key, apart from the answer for any return that has an id.
  returnable: (receiptId: MaybeId, returnId: MaybeId) => [
    "purchase-returns",
    "returnable",
    receiptId ?? "missing",
    returnId ?? null,
  ],
  // Unlike that of a delivery, this key doesn't begin with `detail`: refreshing a return's detail
  // leaves it alone, so it has to be named itself.
  editability: (id: MaybeId) => ["purchase-returns", "editability", id ?? "missing"],
} as const;

export const NEXT_ORDER_NUMBER_QUERY_KEY = ["next-document-number", "purchaseOrder"] as const;
