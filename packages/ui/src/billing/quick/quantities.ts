import { quantityText } from "#ui/lib/decimal-text.ts";
import { countedLines, countsOf, setCount } from "../lines/counts.ts";
import { parseMilli } from "../lines/decimals.ts";
import { type CartLine, lastLineOfItem } from "../lines/line.ts";
import { isInOwnUnit } from "../lines/units.ts";

/** The line that an item's card shows and changes: the cart's last of it, but no carton at the price of a piece. */
export const lineOfCard = (lines: readonly CartLine[], itemId: string) =>
  lastLineOfItem(countedLines(lines).filter(isInOwnUnit), itemId);

/** How many of each item its card shows. */
export const cardQuantities = (lines: readonly CartLine[]): ReadonlyMap<string, string> =>
  new Map(
    countedLines(lines)
      .filter(isInOwnUnit)
      .flatMap(({ itemId, quantity }) => (itemId === null ? [] : [[itemId, quantity]])),
  );

/** One more or one less; "0" when nothing is left. */
export function steppedQuantity(quantity: string, by: 1 | -1): string {
  const next = parseMilli(quantity) + BigInt(by) * 1000n;
  return next > 0n ? quantityText(next) : "0";
}

/** The lines with another quantity on one of them. A line of none goes. */
export function withQuantity(lines: readonly CartLine[], uid: string, quantity: string): readonly CartLine[] {
  if (parseMilli(quantity) <= 0n) return lines.filter((line) => line.uid !== uid);
  const count = countsOf(lines).find((made) => made.some((line) => line.uid === uid)) ?? [];
  // One more, or one less, of all that was counted with it: the batches then share it out.
  const all = count.map((line) => parseMilli(line.uid === uid ? quantity : line.quantity));
  return setCount(lines, count[0]?.uid ?? uid, quantityText(all.reduce((sum, one) => sum + one, 0n)));
}
