/*
 * Moves line discounts between percent and rupees by way of the paise they take off, so a switch
 * of unit goes from typed text to an amount and back to text. The other functions tell which unit
 * a cart's discounts stand in and what percentage a line gives away.
 */
import { toRupees } from "#shared/money/paise.ts";
import type { DiscountType } from "#shared/settings/billing.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { type Discounted, lineDiscount } from "./amounts.ts";
import { cartLineGross, parsePaise, percentText } from "./decimals.ts";
import type { CartLine } from "./line.ts";

export const hasDiscount = (line: Pick<CartLine, "discountValue">) => Number(line.discountValue) > 0;

/** For comparing with the shop's cap; money is never computed from it. */
export function lineDiscountPercent(line: Discounted): number {
  if (!line.discountIsFlat) return Number(line.discountValue) || 0;
  const gross = cartLineGross(line.quantity, line.unitPrice);
  const discount = parsePaise(line.discountValue);
  // Leaves before the division, which a line without a price would make by zero.
  if (gross <= 0n) return 0;
  return discount >= gross ? 100 : (Number(discount) / Number(gross)) * 100;
}

/** Shows every line's discount in the given unit. */
export function switchDiscountMode(lines: readonly CartLine[], unit: DiscountType): CartLine[] {
  const discountIsFlat = unit === "flat";
  return lines.map((line) => {
    // Such a line stays the same object, with its discount as it was typed.
    if (line.discountIsFlat === discountIsFlat) return line;
    if (!hasDiscount(line)) return { ...line, discountIsFlat };
    const gross = cartLineGross(line.quantity, line.unitPrice);
    const discount = lineDiscount(line, gross);
    // Percent has at most 2 decimals: 10.00 of 300.00 becomes 3.33, which gives back 9.99.
    const discountValue = discountIsFlat
      ? stripTrailingZeros(toRupees(discount))
      : percentText(discount, gross);
    return { ...line, discountIsFlat, discountValue };
  });
}

/** The unit of the first line that has a discount. */
export function cartDiscountUnit(lines: readonly CartLine[]): DiscountType | null {
  const discounted = lines.find(hasDiscount);
  return discounted ? (discounted.discountIsFlat ? "flat" : "pct") : null;
}
