import type { ReturnableReceipt, ReturnableReceiptLine } from "#shared/commerce/purchase-returns.ts";
import { lineGrossPaise, type MilliUnits, type Paise } from "#shared/money/paise.ts";
import { splitTax } from "#shared/rules/computation.ts";
import type { FoundByCode } from "#ui/goods/find-by-code.ts";
import { sizeOfPack } from "#ui/goods/with-goods.ts";
import { translate } from "#ui/i18n/translate.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { milliOrZero } from "../lines.ts";

/** How many of each line go back, by the line's id; a line that stays is not in it. */
export type ReturnQuantities = Readonly<Record<string, MilliUnits>>;

export const returnableOf = (line: ReturnableReceiptLine) => milliOrZero(line.quantityReturnable);

/** Without GST, which a supplier's price may hold. */
export const goodsValue = (line: ReturnableReceiptLine, quantity: string): Paise =>
  splitTax(
    lineGrossPaise(quantity, line.unitCost),
    line.gstRate ?? "0",
    line.gstType === "inclusive" ? "inclusive" : "exclusive",
  ).taxable;

/** As many as wanted, as far as there are any left. */
export function withQuantity(
  quantities: ReturnQuantities,
  line: ReturnableReceiptLine,
  wanted: MilliUnits,
): ReturnQuantities {
  const { [line.purchaseReceiptLineId]: _, ...others } = quantities;
  const most = returnableOf(line);
  const quantity = wanted > most ? most : wanted;
  return quantity > 0n ? { ...others, [line.purchaseReceiptLineId]: quantity } : others;
}

/** What was scanned goes back too, a carton with all that is in it, and of half a kilogram that is left all of it. */
export function withScanned(
  lines: readonly ReturnableReceiptLine[],
  quantities: ReturnQuantities,
  { item, packId }: FoundByCode,
): ReturnQuantities | string {
  const arrived = lines.filter(({ itemId }) => itemId === item.id);
  const size = BigInt(Math.round(sizeOfPack(item, packId) * 1000));
  const wanted = (line: ReturnableReceiptLine) => (quantities[line.purchaseReceiptLineId] ?? 0n) + size;
  const left = (line: ReturnableReceiptLine) =>
    returnableOf(line) - (quantities[line.purchaseReceiptLineId] ?? 0n);
  const rest = packId === null ? arrived.find((line) => left(line) > 0n) : undefined;
  const open = arrived.find((line) => left(line) >= size) ?? rest;
  if (open) return withQuantity(quantities, open, wanted(open));
  return translate(arrived.length > 0 ? "purchaseReturns.noneLeft" : "purchaseReturns.notInDelivery");
}

/** How much of an item the shop has, by its id; none for what it keeps no stock of. */
export type OnHand = ReadonlyMap<string | null, { stock: MilliUnits; unit: string }>;

/** What the shop still has for a line, beside what goes back of the others; null where nothing tells. */
export function leftFor(
  line: ReturnableReceiptLine,
  lines: readonly ReturnableReceiptLine[],
  quantities: ReturnQuantities,
  onHand: OnHand,
): MilliUnits | null {
  const stock = onHand.get(line.itemId)?.stock;
  if (stock === undefined) return null;
  const others = lines.filter((other) => other !== line && other.itemId === line.itemId);
  const left = others.reduce((sum, other) => sum - (quantities[other.purchaseReceiptLineId] ?? 0n), stock);
  return left > 0n ? left : 0n;
}

/** All that can still go back and is there: some of it may have been sold. Of the `meant` lines, beside what is chosen of others. */
export const everythingBack = (
  lines: readonly ReturnableReceiptLine[],
  onHand: OnHand = new Map(),
  meant = lines,
  others: ReturnQuantities = {},
): ReturnQuantities =>
  meant.reduce<ReturnQuantities>((all, line) => {
    const left = leftFor(line, lines, all, onHand);
    const most = returnableOf(line);
    return withQuantity(all, line, left === null || left > most ? most : left);
  }, others);

/** Whether every line that can go back does so, at least in part. */
export function isEveryLineChosen(
  lines: readonly ReturnableReceiptLine[],
  quantities: ReturnQuantities,
  onHand?: OnHand,
  meant = lines,
) {
  const open = Object.keys(everythingBack(lines, onHand, meant));
  return open.length > 0 && open.every((id) => quantities[id]);
}

export interface ChosenLine {
  line: ReturnableReceiptLine;
  quantity: MilliUnits;
  /** Without GST, which the server takes back line by line. */
  value: Paise;
}

/** What goes back, in the order of the delivery. */
export const chosenLines = ({ lines }: ReturnableReceipt, quantities: ReturnQuantities): ChosenLine[] =>
  lines.flatMap((line) => {
    const quantity = quantities[line.purchaseReceiptLineId];
    return quantity ? [{ line, quantity, value: goodsValue(line, quantityText(quantity)) }] : [];
  });
