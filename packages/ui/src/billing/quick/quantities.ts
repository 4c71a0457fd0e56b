import { quantityText } from "#ui/lib/decimal-text.ts";
import { parseMilli } from "../cart/decimals.ts";
import type { CartLine } from "../cart/line.ts";

/** How many of each item the cart's last line of it holds: what the item's card shows and changes. */
export const cardQuantities = (lines: readonly CartLine[]): ReadonlyMap<string, string> =>
  new Map(lines.flatMap(({ itemId, quantity }) => (itemId === null ? [] : [[itemId, quantity]])));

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
