import type { PaymentResponse } from "#shared/commerce/bill-payments.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { BillSettlement } from "./settlement.tsx";
import type { ShownBill } from "./use-bill-detail.ts";

export const PAYMENT_METHOD_ICONS = {
  cash: "cash",
  upi: "rupeePayments",
  card: "card",
} as const satisfies Record<PaymentResponse["method"], IconName>;

/** How the bill was paid, and how it stands. */
export function BillPayments({ shown: { bill, paymentsKnown, settlement } }: { shown: ShownBill }) {
  return (
    <>
      {bill.payments.map((payment) => (
        <BillPaymentLine key={payment.id} payment={payment} />
      ))}
      {paymentsKnown && bill.payments.length === 0 && (
        <p className="pb-1 text-ink-3">{translate("billing.bills.noPayments")}</p>
      )}
      <BillSettlement settlement={settlement} />
    </>
  );
}

export function BillPaymentLine({ payment }: { payment: PaymentResponse }) {
  const { method, reference, amount } = payment;
  return (
    <div className="flex items-start gap-2 py-1">
      <Icon name={PAYMENT_METHOD_ICONS[method]} className="mt-0.5 text-ink-3" />
      <span className="min-w-0 flex-1">
        {translate(`billing.pos.method.${method}`)}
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
