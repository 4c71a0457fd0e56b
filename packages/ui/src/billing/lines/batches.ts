import type { StockBatchOption } from "#shared/commerce/stock.ts";
import { lesser, type MilliUnits, priceAboveMrp } from "#shared/money/paise.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { countedLines, countsOf, isListed, isTyped, quantityOf } from "./counts.ts";
import { addQuantities, parseMilli } from "./decimals.ts";
import { type CartItem, type CartLine, cartLineFromItem, type LineChoice } from "./line.ts";
import { linePrice } from "./prices.ts";
import { newUid } from "./uid.ts";
import { fromPrimary, isInOwnUnit, priceInLineUnit, primaryQuantity } from "./units.ts";

export type Batch = Pick<
  StockBatchOption,
  "id" | "batchSeq" | "qtyRemaining" | "effectiveSellingPrice" | "isPriced" | "mrp"
> &
  Partial<Pick<StockBatchOption, "expiryDate">>;

export interface ItemStock {
  /** In the order in which the shop sells them. */
  batches: readonly Batch[];
  /** Each sells at its own price; else nothing follows from them but the date on the goods. */
  isPriced: boolean;
}

interface Lot {
  batch: Batch;
  /** What no line before has taken, in the item's primary unit. */
  left: MilliUnits;
}

interface Share {
  /** Null for what no batch has left. */
  batch: Batch | null;
  /** In the line's unit. */
  quantity: MilliUnits;
}

const ownPriceOf = (batch: Batch | null) => (batch?.isPriced ? batch.effectiveSellingPrice : null);

/** What one of the line's unit costs out of each batch. */
const pricesByBatch = (line: CartLine, batches: readonly (Batch | null)[]) =>
  batches.map((batch) => linePrice({ ...line, typedPrice: null, batchPrice: ownPriceOf(batch) }));

/** Whether the cashier is to say from which batch it comes: only where that changes what it costs. */
export const hasSeveralPrices = (line: CartLine, batches: readonly Batch[]) =>
  new Set(pricesByBatch(line, batches).map(Number)).size > 1;

/** Whether it matters for the line from which batch it comes: by what it costs, or by what is printed on the goods. */
function differByBatch(line: CartLine, batches: readonly Batch[]): boolean {
  const [usual, ...prices] = pricesByBatch(line, [null, ...batches]);
  return prices.some((price, at) => {
    const printed = batches[at]?.mrp;
    const mrp = printed && priceInLineUnit(line, printed);
    return Number(price) !== Number(usual) || priceAboveMrp({ ...line, price, mrp });
  });
}

/** Those on the shelf, and of those that a saved document names what it has taken. */
function lotsFor(lines: readonly CartLine[], batches: readonly Batch[]): Lot[] {
  const lots = batches.map((batch) => ({ batch, left: parseMilli(batch.qtyRemaining) }));
  for (const line of lines) {
    const taken = parseMilli(line.agreedBatch?.taken ?? "0");
    const known = lots.find(({ batch }) => batch.id === line.batchId);
    if (known) known.left += taken;
    else if (line.batchId !== null && taken > 0n) lots.push({ batch: batchOfLine(line), left: taken });
  }
  return lots;
}

const batchOfLine = (line: CartLine): Batch => ({
  id: line.batchId ?? "",
  batchSeq: line.batchSeq ?? 0,
  qtyRemaining: "0",
  effectiveSellingPrice: line.batchPrice ?? line.primaryUnitPrice,
  isPriced: line.batchPrice !== null,
  mrp: line.batchMrp ?? null,
  expiryDate: line.expiryDate ?? null,
});

/** The batch that somebody chose comes first, then those that the lines have, then the shop's choice. */
function inOrderFor(lines: readonly CartLine[], lots: readonly Lot[]): Lot[] {
  const isNamed = (line: CartLine) => Boolean(line.agreedBatch) || !isListed(line);
  const named = [lines[0]?.firstBatchId, ...lines.filter(isNamed).map(({ batchId }) => batchId)];
  const first = named.flatMap((id) => lots.find(({ batch }) => batch.id === id) ?? []);
  return [...new Set([...first, ...lots])];
}

function take(lot: Lot, line: CartLine, wanted: MilliUnits): MilliUnits {
  const taken = lesser(fromPrimary(line, lot.left), wanted);
  lot.left -= primaryQuantity({ ...line, quantity: quantityText(taken) });
  return taken;
}

function takeFrom(lots: readonly Lot[], line: CartLine, quantity: MilliUnits): Share[] {
  const shares: Share[] = [];
  let open = quantity;
  for (const lot of lots) {
    const taken = open > 0n ? take(lot, line, open) : 0n;
    if (taken > 0n) shares.push({ batch: lot.batch, quantity: taken });
    open -= taken;
  }
  return open > 0n ? [...shares, { batch: null, quantity: open }] : shares;
}

/** The same object while nothing of it changes: its row is not drawn again then. */
const changed = (line: CartLine, change: Partial<CartLine>): CartLine =>
  Object.entries(change).some(([name, value]) => (line[name as keyof CartLine] ?? null) !== (value ?? null))
    ? { ...line, ...change }
    : line;

/** With the first day on which something of it has expired. What was issued has left the shelf. */
function dated(line: CartLine, shares: readonly Share[]): CartLine {
  const dates = shares.flatMap(({ batch }) => batch?.expiryDate ?? []).sort();
  return line.isIssued ? line : changed(line, { expiryDate: dates[0] ?? null });
}

function fromBatch(line: CartLine, share: Share): CartLine {
  const { batch } = share;
  const isSame = parseMilli(line.quantity) === share.quantity;
  const quantity = isSame ? line.quantity : quantityText(share.quantity);
  const counted = { quantity, batchQuantity: quantity, ...(!line.isIssued && { batchMrp: batch?.mrp }) };
  // What was agreed on a saved document stays, as far as it comes from the batch that was named there.
  if (line.agreedBatch && line.batchId === batch?.id) return dated(changed(line, counted), [share]);
  const { agreedBatch, ...listed } = line;
  const now = changed(agreedBatch ? listed : line, {
    ...counted,
    typedPrice: null,
    batchId: batch?.id ?? null,
    batchSeq: batch?.batchSeq ?? null,
    batchPrice: ownPriceOf(batch),
  });
  return dated(changed(now, { unitPrice: linePrice(now) }), [share]);
}

/** More of the same goods. A percentage was given on all of them; an amount stays with those that it was typed for. */
function furtherLine({ sourceLineId: _, isIssued: __, customFields: ___, ...line }: CartLine): CartLine {
  const discountValue = line.discountIsFlat ? "" : line.discountValue;
  return { ...line, uid: newUid("l"), batchId: null, description: "", discountValue };
}

/** Each batch has a line of its own, and keeps the one that it had. */
function sharedOut(count: readonly CartLine[], shares: readonly Share[]): CartLine[] {
  const dealt = count.filter((line) => line.batchId !== null || line.batchQuantity !== undefined);
  const own = shares.map(({ batch }) => dealt.find(({ batchId }) => batchId === (batch?.id ?? null)));
  const free = count.filter((line) => !line.isIssued && !own.includes(line));
  return shares.flatMap((share, at) => {
    const line = own[at] ?? free.shift() ?? (count[0] && furtherLine(count[0]));
    return line ? fromBatch(line, share) : [];
  });
}

/** What its lines have already, where each batch still has enough; null where the goods have to come from others. */
function asItStands(count: readonly CartLine[], lots: readonly Lot[]): Share[] | null {
  const own = count.map((line) => lots.find(({ batch }) => batch.id === line.batchId));
  const fits = (line: CartLine, lot: Lot | undefined) =>
    lot !== undefined && fromPrimary(line, lot.left) >= parseMilli(line.quantity);
  const isSettled = count.length === 1 || (count[0] && !isTyped(count[0]));
  if (!isSettled || !count.every((line, at) => fits(line, own[at]))) return null;
  return count.flatMap((line, at) => (own[at] ? takeFrom([own[at]], line, parseMilli(line.quantity)) : []));
}

/**
 * Says from which batches all lines of an item come, anew whenever one of them has changed: none gives more than it has.
 * Price, MRP and the date on the goods follow. `counted`: how many there are of what was counted first in that line.
 */
export function linesFromBatches(
  lines: readonly CartLine[],
  itemId: string,
  { batches, isPriced }: ItemStock,
  counted?: { uid: string; quantity: string },
): readonly CartLine[] {
  const own = lines.filter((line) => line.itemId === itemId);
  const lots = lotsFor(own, batches);
  const made = countsOf(own).flatMap((count) => {
    const [first] = count;
    if (!first) return [];
    const isByBatch = count.some(({ batchId }) => batchId !== null) || differByBatch(first, batches);
    const isReadable = count.every(({ quantity }) => parseMilli(quantity) > 0n);
    if (!isPriced || !isListed(first) || !isByBatch || !isReadable) {
      return count.map((line) =>
        dated(line, takeFrom(inOrderFor([line], lots), line, parseMilli(line.quantity))),
      );
    }
    const quantity = parseMilli(counted?.uid === first.uid ? counted.quantity : quantityOf(count));
    const kept = counted?.uid === first.uid ? null : asItStands(count, lots);
    return sharedOut(count, kept ?? takeFrom(inOrderFor(count, lots), first, quantity));
  });
  if (made.length === own.length && made.every((line) => own.includes(line))) return lines;
  const now = new Map(made.map((line) => [line.uid, line]));
  const further = made.filter(({ uid }) => !own.some((line) => line.uid === uid));
  return [...lines.flatMap((line) => (own.includes(line) ? (now.get(line.uid) ?? []) : line)), ...further];
}

/** Adds an item whose batches may sell at different prices. `firstId`: the batch that somebody chose. */
export function addFromBatches(
  lines: readonly CartLine[],
  item: CartItem,
  quantity: string,
  { firstId, ...choice }: LineChoice & { firstId?: string | undefined },
  stock: ItemStock,
): readonly CartLine[] {
  const { packId = null } = choice;
  const known = countedLines(lines).find(
    (line) =>
      line.itemId === item.id &&
      line.packId === packId &&
      (packId !== null || isInOwnUnit(line)) &&
      line.firstBatchId === firstId,
  );
  if (!known) {
    const line = { ...cartLineFromItem(item, quantity, choice), ...(firstId && { firstBatchId: firstId }) };
    return linesFromBatches([...lines, line], item.id, stock);
  }
  const counted = { uid: known.uid, quantity: addQuantities(known.quantity, quantity) };
  const all = lines.map((line) => (line.uid === known.uid ? { ...line, quantity: counted.quantity } : line));
  return linesFromBatches(all, item.id, stock, counted);
}
