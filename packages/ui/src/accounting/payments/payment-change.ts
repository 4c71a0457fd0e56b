/*
 * Compares a typed amount with a recorded payment and tells where the difference goes. Sums are
 * done in whole paise as bigint, and rupee strings are used only on the way in and out.
 */
import type { PaymentEditability } from "#shared/commerce/payments.ts";
import { lesser, readPaise, toPaise, toRupees } from "#shared/money/paise.ts";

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

/** What another amount of a recorded payment does, for the cashier to read before it is saved. */
export function paymentChangeEffect(
  payment: RecordedPayment,
  typed: string,
  increaseMode: PaymentIncreaseMode,
): PaymentChangeEffect {
  // Text that cannot be read counts as zero, so both end as invalid.
  const amount = readPaise(typed) ?? 0n;
  if (amount === 0n) return { kind: "invalid" };
  if (payment.maxAmount !== null && amount > toPaise(payment.maxAmount)) {
    return { kind: "over", max: payment.maxAmount };
  }
  const change = amount - toPaise(payment.amount);
  if (change === 0n) return { kind: "same" };

  if (change > 0n) {
    const settles = increaseMode === "spread" ? lesser(change, toPaise(payment.openDue)) : 0n;
    return {
      kind: "up",
      extra: toRupees(change),
      settles: toRupees(settles),
      onAccount: toRupees(change - settles),
    };
  }

  // A decrease uses up the unallocated money before it touches documents. From 1,000.00 to 400.00
  // with 200.00 unallocated, 400.00 is left to release.
  const fromAdvance = lesser(-change, toPaise(payment.unallocated));
  let left = -change - fromAdvance;
  const released: { number: string; amount: string }[] = [];
  for (const { documentNumber, amount: allocated } of payment.allocations) {
    // Documents give way in the order listed, each by no more than its allocation; once nothing is
    // left, the rest are skipped.
    const part = lesser(left, toPaise(allocated));
    if (part <= 0n) continue;
    released.push({ number: documentNumber ?? "", amount: toRupees(part) });
    left -= part;
  }
  return { kind: "down", fromAdvance: toRupees(fromAdvance), released };
}
