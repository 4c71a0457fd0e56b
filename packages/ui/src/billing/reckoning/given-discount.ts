import { computedPaise, divRound, type Paise, toPaise, toRupees } from "#shared/money/paise.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { lineDiscount } from "../lines/amounts.ts";
import { cartLineGross, percentOf, percentText } from "../lines/decimals.ts";
import type { CartLine } from "../lines/line.ts";
import { oncePerLine } from "../lines/once-per-line.ts";
import type { BillContent } from "../sale/open-bill.ts";
import type { CartTotals } from "./totals.ts";

type Rules = Pick<BillingPolicy, "allowItemDiscounting" | "allowCartDiscounting" | "canOverrideDiscount">;

/** An amount in rupees may stay or fall, and shrinks with the goods that it was given on. */
const ofFewer = (amount: Paise, on: Paise, now: Paise): Paise =>
  now >= on || on === 0n ? amount : divRound(amount * now, on);

/** How much of a line's discount was given on the saved document that it came from; a percentage grows with the goods. */
const mostOnLine = oncePerLine(({ givenDiscount: given, quantity, unitPrice }: CartLine): Paise => {
  if (!given) return 0n;
  const amount = toPaise(given.amount);
  const [on, now] = [toPaise(given.gross), cartLineGross(quantity, unitPrice)];
  return given.isFlat ? ofFewer(amount, on, now) : percentOf(now, percentText(amount, on));
});

/**
 * Where the shop gives no discounts, a saved document keeps those that it has. Why the bill cannot be saved with the ones on
 * it, or null.
 */
export function discountNotGiven(
  { lines, givenDiscount: given }: Pick<BillContent, "lines" | "givenDiscount">,
  { cartDiscount, cartBase }: Pick<CartTotals, "cartDiscount" | "cartBase">,
  { allowItemDiscounting, allowCartDiscounting, canOverrideDiscount }: Rules,
): string | null {
  if (canOverrideDiscount) return null;
  const refuse = (most: Paise, on: string) =>
    translate("billing.pos.discountOff", { amount: formatRupees(toRupees(most)), on });
  const over = allowItemDiscounting ? undefined : lines.find((line) => lineDiscount(line) > mostOnLine(line));
  if (over) return refuse(mostOnLine(over), over.name);
  if (allowCartDiscounting) return null;
  const most = given ? ofFewer(toPaise(given.amount), toPaise(given.base), computedPaise(cartBase)) : 0n;
  return computedPaise(cartDiscount) > most ? refuse(most, translate("billing.pos.cartDiscount")) : null;
}
