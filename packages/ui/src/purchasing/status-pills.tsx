/*
 * Draws the small coloured badges for purchase documents. Each status pill looks its status up in
 * a table of statuses.ts and translates the label key found there, so wording and colour are
 * changed in that table and not here.
 */
import type { PurchaseOrderStatus, ReceiptPaymentStatus } from "#shared/commerce/purchase-orders.ts";
import type { PurchaseReturnStatus } from "#shared/commerce/purchase-returns.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import {
  PURCHASE_ORDER_STATUS_LABELS,
  PURCHASE_RETURN_STATUS_LABELS,
  RECEIPT_PAYMENT_STATUS_LABELS,
} from "./statuses.ts";

export function PurchaseOrderStatusPill({ status }: { status: PurchaseOrderStatus }) {
  // The table is typed as a Record over all statuses, so a status added to the type without an
  // entry fails to compile.
  const { labelKey, tone } = PURCHASE_ORDER_STATUS_LABELS[status];
  return <ToneBadge tone={tone}>{translate(labelKey)}</ToneBadge>;
}

/**
 * Has a dot, as the pill of a return does; the one of an order has none.
 */
export function DeliveryPaymentPill({ status }: { status: ReceiptPaymentStatus }) {
  const { labelKey, tone } = RECEIPT_PAYMENT_STATUS_LABELS[status];
  return (
    <ToneBadge dot tone={tone}>
      {translate(labelKey)}
    </ToneBadge>
  );
}

export function PurchaseReturnStatusPill({ status }: { status: PurchaseReturnStatus }) {
  const { labelKey, tone } = PURCHASE_RETURN_STATUS_LABELS[status];
  return (
    <ToneBadge dot tone={tone}>
      {translate(labelKey)}
    </ToneBadge>
  );
}

/** In a list: it also says whether the document was changed after it was issued, below the number where there is no room. */
export const DocumentNumber = ({ number, editCount }: { number: string; editCount: number }) => (
  <span className="flex flex-wrap items-center gap-x-2">
    <span className="input-mono">{number}</span>
    {editCount > 0 && <ToneBadge tone="warning">{translate("purchasing.list.edited")}</ToneBadge>}
  </span>
);
