/*
 * Lists the payments of a bill and, below them, how it stands after them. What is shown depends on
 * the bill's status and on whether its payments and returns could be read, so that a gap in the
 * data is not told as a fact. The sums come ready in the settlement; nothing is computed here.
 */
import type { PaymentResponse } from "#shared/commerce/bill-payments.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { isAboveZero } from "./figures.ts";
import { BillSettlement } from "./settlement.tsx";
import { isAdvance } from "./timeline.ts";
import type { ShownBill } from "./use-bill-detail.ts";

/**
 * A payment method without an icon here fails to compile, since BillPaymentLine looks its icon up
 * by method.
 */
export const PAYMENT_METHOD_ICONS = {
  cash: "cash",
  upi: "rupeePayments",
  card: "card",
} as const satisfies Record<PaymentResponse["method"], IconName>;

/** How the bill was paid, and how it stands, where that is known. Only an issued bill is owed. */
export function BillPayments({ shown }: { shown: ShownBill }) {
  const { bill, paymentsKnown, settlement, returnsUnread } = shown;
  const { payments } = bill;
  const isIssued = bill.status === "finalized";
  // Points or a discount may have covered all of it: then nothing was sold on credit.
  const wasOwed = isAboveZero(settlement.total) && !isAboveZero(settlement.otherCredit);
  // An empty list proves nothing while payments are unknown or returns unread, so both are ruled
  // out first. A bill of 0.00 was never owed either.
  const isUnpaid = paymentsKnown && !returnsUnread && payments.length === 0 && wasOwed;
  // A bill that is not finalized still shows money that was taken; with none, the whole block
  // goes, heading included.
  if (!isIssued && payments.length === 0) return null;
  return (
    <DetailBlock label={translate("billing.pos.payment")}>
      {payments.map((payment) => (
        <BillPaymentLine key={payment.id} payment={payment} isAdvance={isAdvance(payment, bill)} />
      ))}
      {isIssued && isUnpaid && <p className="pb-1 text-ink-3">{translate("billing.bills.noPayments")}</p>}
      {isIssued && !returnsUnread && <BillSettlement settlement={settlement} />}
    </DetailBlock>
  );
}

function BillPaymentLine({ payment, isAdvance }: { payment: PaymentResponse; isAdvance: boolean }) {
  const { method, reference, amount, createdAt } = payment;
  // Appears just on an advance, to tell which day the money came in before the bill was issued.
  const date = formatDayMonthYear(createdAt);
  return (
    <div className="flex items-start gap-2 py-1">
      <Icon name={PAYMENT_METHOD_ICONS[method]} className="mt-0.5 text-ink-3" />
      <span className="min-w-0 flex-1">
        {translate(`billing.pos.method.${method}`)}
        {isAdvance && (
          <span className="block text-label text-ink-3">
            {translate("billing.bills.advanceOf", { date })}
          </span>
        )}
        {reference && (
          <span title={reference} className="block truncate text-label text-ink-3">
            {reference}
          </span>
        )}
      </span>
      <span>{formatRupees(amount)}</span>
    </div>
  );
}
