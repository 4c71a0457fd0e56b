import { quantityText } from "#ui/lib/decimal-text.ts";
import { parseMilli } from "../lines/decimals.ts";
import { type CartLine, lastLineOfItem } from "../lines/line.ts";
import { isInOwnUnit } from "../lines/units.ts";

/** The line that an item's card shows and changes: the cart's last of it, but no carton at the price of a piece. */
export const lineOfCard = (lines: readonly CartLine[], itemId: string) =>
  lastLineOfItem(lines.filter(isInOwnUnit), itemId);

/** How many of each item its card shows. */
export const cardQuantities = (lines: readonly CartLine[]): ReadonlyMap<string, string> =>
  new Map(
    lines
      .filter(isInOwnUnit)
      .flatMap(({ itemId, quantity }) => (itemId === null ? [] : [[itemId, quantity]])),
  );

/** One more or one less; "0" when nothing is left. */
export function steppedQuantity(quantity: string, by: 1 | -1): string {
  const next = parseMilli(quantity) + BigInt(by) * 1000n;
  return next > 0n ? quantityText(next) : "0";
}

/** The lines with another quantity on one of them. A line of none goes. */
export const withQuantity = (lines: readonly CartLine[], uid: string, quantity: string) =>
  parseMilli(quantity) > 0n
    ? lines.map((line) => (line.uid === uid ? { ...line, quantity } : line))
    : lines.filter((line) => line.uid !== uid);
