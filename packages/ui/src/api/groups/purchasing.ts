/*
 * Calls that follow goods bought: an order is created, sent and received, a delivery can carry
 * attachments, and goods can go back as a purchase return. The id in one answer addresses the next
 * step, so the caller carries it along; nothing is remembered here. Lists with the caller's
 * filters pass no branch scope, while the reads for one supplier, order or delivery build their
 * own filters and ask across ALL_BRANCHES.
 */
import type {
  DirectReceiveSchema,
  EditPurchaseReceiptSchema,
  ListPurchaseReceiptsQuery,
  PurchaseReceiptListItem,
  PurchaseReceiptListSummary,
  PurchaseReceiptResponse,
  ReceivePurchaseOrderSchema,
} from "#shared/commerce/deliveries.ts";
import type { DeleteDocumentSchema, DocumentEditability } from "#shared/commerce/edit-blocks.ts";
import type {
  AttachmentUploadUrl,
  AttachmentUploadUrlRequestSchema,
  ConfirmAttachmentSchema,
  PurchaseAttachment,
} from "#shared/commerce/purchase-attachments.ts";
import type {
  CancelPurchaseOrderSchema,
  CreatePurchaseOrderSchema,
  ListPurchaseOrdersQuery,
  PurchaseOrderListSummary,
  PurchaseOrderResponse,
  UpdatePurchaseOrderSchema,
} from "#shared/commerce/purchase-orders.ts";
import type {
  CreatePurchaseReturnSchema,
  EditPurchaseReturnSchema,
  ListPurchaseReturnsQuery,
  PurchaseReturnListItem,
  PurchaseReturnResponse,
  ReturnableReceipt,
} from "#shared/commerce/purchase-returns.ts";
import type { NextDocumentNumber } from "#shared/rules/numbering.ts";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import { end, type Filters, get, type Page, patch, path, post, remove, type Sent } from "../calls.ts";

export const purchasing = {
  // The second type argument of Page types the summary that comes with this list. `ordersFrom`
  // reads the same address without naming it, so its callers can't rely on a summary. It also
  // fixes the limit at 50 and takes no cursor.
  list: (filters?: Filters<ListPurchaseOrdersQuery>) =>
    get<Page<PurchaseOrderResponse, PurchaseOrderListSummary>>(path`/purchasing/orders`, filters),
  /** The latest orders from a supplier, whichever branch is in view. */
  ordersFrom: (supplierId: string) =>
    get<Page<PurchaseOrderResponse>>(
      path`/purchasing/orders`,
      { supplierId, sort: "date", order: "desc", limit: 50 },
      ALL_BRANCHES,
    ),
  get: (orderId: string) => get<PurchaseOrderResponse>(path`/purchasing/orders/${orderId}`),
  nextOrderNumber: () => get<NextDocumentNumber>(path`/purchasing/orders/next-number`),
  create: (order: Sent<typeof CreatePurchaseOrderSchema>) =>
    post<PurchaseOrderResponse>(path`/purchasing/orders`, order),
  update: (id: string, changes: Sent<typeof UpdatePurchaseOrderSchema>) =>
    patch<PurchaseOrderResponse>(path`/purchasing/orders/${id}`, changes),
  // There is nothing to say beyond the order's id, so the body is an empty object. The answer is
  // untyped; read the order again to see its new state.
  send: (orderId: string) => post(path`/purchasing/orders/${orderId}/send`, {}),
  // The reason may be left out: `cancel(id)` and `cancel(id, {})` pass the same thing to `end`.
  cancel: (orderId: string, reason: Sent<typeof CancelPurchaseOrderSchema> = {}) =>
    end(path`/purchasing/orders/${orderId}`, "cancel", reason),
  // Answers with the delivery, not the order, so a screen that shows the order has to read it
  // again with `get`.
  receive: (orderId: string, goods: Sent<typeof ReceivePurchaseOrderSchema>) =>
    post<PurchaseReceiptResponse>(path`/purchasing/orders/${orderId}/receive`, goods),
  // A delivery with no order in its address. It is posted to the collection that `listReceipts`
  // reads and answers in the same type as `receive`.
  directReceive: (goods: Sent<typeof DirectReceiveSchema>) =>
    post<PurchaseReceiptResponse>(path`/purchasing/receipts`, goods),
  listReceipts: (filters?: Filters<ListPurchaseReceiptsQuery>) =>
    get<Page<PurchaseReceiptListItem, PurchaseReceiptListSummary>>(path`/purchasing/receipts`, filters),
  /** The deliveries on an order, whichever branch is in view. */
  receiptsOn: (purchaseOrderId: string, page: { cursor?: string | null }) =>
    get<Page<PurchaseReceiptListItem>>(
      path`/purchasing/receipts`,
      { purchaseOrderId, ...page },
      ALL_BRANCHES,
    ),
  getReceipt: (id: string) => get<PurchaseReceiptResponse>(path`/purchasing/receipts/${id}`),
  receiptEditability: (id: string) => get<DocumentEditability>(path`/purchasing/receipts/${id}/editability`),
  // Unlike an order, which is patched at its own address, a delivery is changed by a POST to its
  // /edit address. `receiptEditability` reads beforehand whether that is possible.
  editReceipt: (id: string, changes: Sent<typeof EditPurchaseReceiptSchema>) =>
    post<PurchaseReceiptResponse>(path`/purchasing/receipts/${id}/edit`, changes),
  // Comes last when a file is attached: ask `attachmentUploadUrl` for a place, upload the file
  // there, then confirm it here. The upload itself is done by the caller, not by this group.
  confirmAttachment: (receiptId: string, attachment: Sent<typeof ConfirmAttachmentSchema>) =>
    post<PurchaseAttachment>(path`/purchasing/receipts/${receiptId}/attachments`, attachment),
  listAttachments: (receiptId: string) =>
    get<PurchaseAttachment[]>(path`/purchasing/receipts/${receiptId}/attachments`),
  // An attachment is addressed beneath its delivery, so both ids are needed and must belong
  // together.
  deleteAttachment: (receiptId: string, attachmentId: string) =>
    remove(path`/purchasing/receipts/${receiptId}/attachments/${attachmentId}`),
  attachmentUploadUrl: (receiptId: string, request: Sent<typeof AttachmentUploadUrlRequestSchema>) =>
    post<AttachmentUploadUrl>(path`/purchasing/receipts/${receiptId}/attachments/upload-url`, request),
};

/**
 * `ofReceipt` asks for one page with a limit of 100 and has no cursor to pass, so a caller that
 * needs more has to go through `list`.
 */
export const purchaseReturns = {
  list: (filters?: Filters<ListPurchaseReturnsQuery>) =>
    get<Page<PurchaseReturnListItem>>(path`/purchase-returns`, filters),
  /** What went back of a delivery, whichever branch is in view. */
  ofReceipt: (purchaseReceiptId: string) =>
    get<Page<PurchaseReturnListItem>>(
      path`/purchase-returns`,
      { purchaseReceiptId, limit: 100 },
      ALL_BRANCHES,
    ),
  get: (id: string) => get<PurchaseReturnResponse>(path`/purchase-returns/${id}`),
  /** Editing a return, its own quantities count as returnable again. */
  returnable: (receiptId: string, forReturn?: string | null) =>
    get<ReturnableReceipt>(path`/purchase-returns/returnable/${receiptId}`, { forReturn }),
  create: (goods: Sent<typeof CreatePurchaseReturnSchema>) =>
    post<PurchaseReturnResponse>(path`/purchase-returns`, goods),
  editability: (id: string) => get<DocumentEditability>(path`/purchase-returns/${id}/editability`),
  edit: (id: string, changes: Sent<typeof EditPurchaseReturnSchema>) =>
    post<PurchaseReturnResponse>(path`/purchase-returns/${id}/edit`, changes),
  remove: (id: string, reason: Sent<typeof DeleteDocumentSchema>) =>
    end(path`/purchase-returns/${id}`, "delete", reason),
  // Takes the bare text and wraps it, whereas `remove` expects the finished object: `void(id,
  // "damaged")` passes { reason: "damaged" } to `end`.
  void: (id: string, reason: string) => end(path`/purchase-returns/${id}`, "void", { reason }),
};
