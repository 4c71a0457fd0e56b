import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { EstimateDetailResponse } from "#shared/commerce/estimates.ts";

export type MarkedDocument = Pick<
  BillDetailResponse | EstimateDetailResponse,
  "editCount" | "total" | "customerId" | "customerName" | "notes"
> &
  Partial<Pick<BillDetailResponse, "amountPaid">> & {
    items: readonly Record<(typeof LINE_FIELDS)[number], string | null>[];
    payments?: readonly { method: string; amount: string }[];
  };

const LINE_FIELDS = ["itemId", "itemName", "uom", "quantity", "unitPrice", "discountAmount"] as const;

/**
 * Tells what a colleague may have changed on a saved document: a draft and a payment raise no count. It is short, since
 * open bills are written down with every key.
 */
export function markOf(document: MarkedDocument): string {
  const { editCount, total, amountPaid, customerId, customerName, notes, items, payments = [] } = document;
  const contents = JSON.stringify([
    ...[editCount, total, amountPaid, customerId, customerName, notes],
    items.map((line) => LINE_FIELDS.map((field) => line[field])),
    payments.map(({ method, amount }) => [method, amount]),
  ]);
  let mark = 0;
  for (let at = 0; at < contents.length; at++) mark = Math.imul(mark, 31) + contents.charCodeAt(at);
  return `${contents.length} ${mark >>> 0}`;
}
