import type { PaymentResponse } from "#shared/commerce/bill-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { PaymentMethod } from "#shared/commerce/fields.ts";
import { type Paise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";

type Payment = Pick<PaymentResponse, "id" | "method" | "amount">;

/** The server may note a payment a moment before what it is for. */
const SAME_MOMENT_MS = 1_000;

/** Without what the shop held before: a receipt that pays the bill now has brought no money now. */
export function paidSince<Paid extends Pick<PaymentResponse, "createdAt">>(
  payments: readonly Paid[],
  moment: string | null,
): Paid[] {
  const since = moment === null ? 0 : Date.parse(moment) - SAME_MOMENT_MS;
  return payments.filter(({ createdAt }) => !(Date.parse(createdAt) < since));
}

/** What the last change to an issued bill gave back or took, as far as it is known how the bill stood before. */
export function movedOn(before: BillDetailResponse | null, bill: BillDetailResponse): string[] {
  const { editedAt, voidedAt, restoredAt } = bill;
  const changes = [editedAt, voidedAt, restoredAt].filter((moment) => moment !== null).sort();
  return before ? movedMoney(before.payments, paidSince(bill.payments, changes.at(-1) ?? null)) : [];
}

/** "Card ₹1,800.00, Cash ₹200.00": what came in by each method, or went out where `sign` is below zero. */
export function paidBy(payments: readonly Pick<Payment, "method" | "amount">[], sign: 1n | -1n = 1n): string {
  const sums = new Map<PaymentMethod, Paise>();
  for (const { method, amount } of payments) {
    sums.set(method, (sums.get(method) ?? 0n) + toPaiseSigned(amount));
  }
  return [...sums]
    .filter(([, paise]) => paise * sign > 0n)
    .map(
      ([method, paise]) =>
        `${translate(`billing.pos.method.${method}`)} ${formatRupees(toRupees(paise * sign))}`,
    )
    .join(", ");
}

/**
 * What a change to an issued bill gave back or took. The server decides in which way, and whoever stands at the drawer
 * must do the same: "Given back: Card ₹1,800.00, Cash ₹200.00". All of that is new on the bill; a receipt that settles
 * less of it than before leaves the rest on the customer's account.
 */
export function movedMoney(before: readonly Payment[], after: readonly Payment[]): string[] {
  const moved = after.filter(({ id }) => !before.some((known) => known.id === id));
  const told = (text: "billing.bills.givenBack" | "billing.bills.received", payments: string) =>
    payments ? [translate(text, { payments })] : [];
  return [
    ...told("billing.bills.givenBack", paidBy(moved, -1n)),
    ...told("billing.bills.received", paidBy(moved)),
  ];
}

/** Money on a cancelled bill that nobody was given back: its customer has paid it ahead. */
export function keptMoney({
  customerId,
  payments,
}: Pick<BillDetailResponse, "customerId" | "payments">): string[] {
  const kept = payments.reduce((sum, { amount }) => sum + toPaiseSigned(amount), 0n);
  if (!customerId || kept <= 0n) return [];
  return [translate("billing.bills.keptAsAdvance", { amount: formatRupees(toRupees(kept)) })];
}
