/*
 * Maps each status of orders, delivery payments and purchase returns to a text key and a tone, and
 * tells which steps an order still allows. The tables hold keys and not texts, so translating is
 * left to whoever shows them.
 */
import type { PurchaseOrderStatus, ReceiptPaymentStatus } from "#shared/commerce/purchase-orders.ts";
import type { PurchaseReturnStatus } from "#shared/commerce/purchase-returns.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";

interface StatusLabel {
  labelKey: TextKey;
  tone: "neutral" | "accent" | "warning" | "success" | "error";
}

/**
 * Only `partial` has a short text of its own; the others repeat their labelKey, so a reader of
 * shortKey needs no fallback.
 */
export const PURCHASE_ORDER_STATUS_LABELS: Readonly<
  /** `shortKey` is for tight places. */
  Record<PurchaseOrderStatus, StatusLabel & { shortKey: TextKey }>
> = {
  draft: { labelKey: "words.draft", shortKey: "words.draft", tone: "neutral" },
  sent: { labelKey: "purchasing.status.sent", shortKey: "purchasing.status.sent", tone: "accent" },
  partial: {
    labelKey: "purchasing.status.partial",
    shortKey: "purchasing.status.partialShort",
    tone: "warning",
  },
  received: {
    labelKey: "purchasing.status.received",
    shortKey: "purchasing.status.received",
    tone: "success",
  },
  cancelled: {
    labelKey: "purchasing.status.cancelled",
    shortKey: "purchasing.status.cancelled",
    tone: "error",
  },
};

/**
 * Makes a test from a list of statuses. It asks only for an object with a status, so a list row
 * fits as well as a whole order.
 */
const isOneOf = (statuses: readonly PurchaseOrderStatus[]) => (order: { status: PurchaseOrderStatus }) =>
  statuses.includes(order.status);

/**
 * A partly received order can no longer be edited, but it can still be received or cancelled.
 * Received and cancelled orders pass none of the three tests.
 */
export const isEditable = isOneOf(["draft", "sent"]);
export const isReceivable = isOneOf(["sent", "partial"]);
export const isCancellable = isOneOf(["draft", "sent", "partial"]);

export const RECEIPT_PAYMENT_STATUS_LABELS: Readonly<Record<ReceiptPaymentStatus, StatusLabel>> = {
  pending: { labelKey: "purchasing.receipts.paymentPending", tone: "neutral" },
  partial: { labelKey: "purchasing.receipts.paymentPartial", tone: "warning" },
  paid: { labelKey: "words.paid", tone: "success" },
};

/**
 * Voided and deleted share the neutral tone, so only the text tells them apart.
 */
export const PURCHASE_RETURN_STATUS_LABELS: Readonly<Record<PurchaseReturnStatus, StatusLabel>> = {
  issued: { labelKey: "purchaseReturns.status.issued", tone: "success" },
  voided: { labelKey: "purchaseReturns.status.voided", tone: "neutral" },
  deleted: { labelKey: "purchaseReturns.status.deleted", tone: "neutral" },
};
