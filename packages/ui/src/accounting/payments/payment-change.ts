import type { PaymentEditability } from "#shared/commerce/payments.ts";
import { type Paise, toPaise, toRupees } from "#shared/money/paise.ts";

const PAYMENT_AMOUNT_PATTERN = /^\d{1,10}(\.\d{1,2})?$/;

/** Where more money than before goes: to what the party owes, or to its account. */
export type PaymentIncreaseMode = "spread" | "advance";

export type PaymentChangeEffect =
  | { kind: "invalid" }
  | { kind: "over"; max: string }
  | { kind: "same" }
  | { kind: "down"; fromAdvance: string; released: { number: string; amount: string }[] }
  | { kind: "up"; extra: string; settles: string; onAccount: string };

type RecordedPayment = Pick<
  PaymentEditability,
  "amount" | "unallocated" | "allocations" | "openDue" | "maxAmount"
>;

const smaller = (a: Paise, b: Paise) => (a < b ? a : b);

/** What another amount of a recorded payment does, for the cashier to read before it is saved. */
export function paymentChangeEffect(
  payment: RecordedPayment,
  typed: string,
  increaseMode: PaymentIncreaseMode,
): PaymentChangeEffect {
  const text = typed.trim();
  const amount = PAYMENT_AMOUNT_PATTERN.test(text) ? toPaise(text) : 0n;
  if (amount === 0n) return { kind: "invalid" };
  if (payment.maxAmount !== null && amount > toPaise(payment.maxAmount)) {
    return { kind: "over", max: payment.maxAmount };
  }
  const change = amount - toPaise(payment.amount);
  if (change === 0n) return { kind: "same" };

  if (change > 0n) {
    const settles = increaseMode === "spread" ? smaller(change, toPaise(payment.openDue)) : 0n;
    return {
      kind: "up",
      extra: toRupees(change),
      settles: toRupees(settles),
      onAccount: toRupees(change - settles),
    };
  }

  const fromAdvance = smaller(-change, toPaise(payment.unallocated));
  let left = -change - fromAdvance;
  const released: { number: string; amount: string }[] = [];
  for (const { documentNumber, amount: allocated } of payment.allocations) {
    const part = smaller(left, toPaise(allocated));
    if (part <= 0n) continue;
    released.push({ number: documentNumber ?? "", amount: toRupees(part) });
    left -= part;
  }
  return { kind: "down", fromAdvance: toRupees(fromAdvance), released };
}
