import { divRound, type Paise } from "#shared/money/paise.ts";

export const DISCOUNT_CAP_EPSILON = 0.001;

/** The cap itself may come to a little more than its percentage, since it is rounded to the paisa. */
export function isOverDiscountCap(discount: Paise, base: Paise, capPercent: number): boolean {
  const most = divRound(base * BigInt(Math.round(capPercent * 1000)), 100_000n);
  return discount > most && (Number(discount) / Number(base)) * 100 > capPercent + DISCOUNT_CAP_EPSILON;
}
