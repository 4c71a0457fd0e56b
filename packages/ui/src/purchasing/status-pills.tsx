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
  const { labelKey, tone } = PURCHASE_ORDER_STATUS_LABELS[status];
  return <ToneBadge tone={tone}>{translate(labelKey)}</ToneBadge>;
}

export function ReceiptPaymentPill({ status }: { status: ReceiptPaymentStatus }) {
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

/** Beside the number of a document that was changed after it was issued. */
export const EditedBadge = ({ editCount }: { editCount: number }) =>
  editCount > 0 && (
    <ToneBadge tone="warning" className="ml-2">
      {translate("purchasing.list.edited")}
    </ToneBadge>
  );
