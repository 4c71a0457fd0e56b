import type { StockBatchOption } from "#shared/commerce/stock.ts";
import { lesser, type MilliUnits } from "#shared/money/paise.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { parseMilli } from "./decimals.ts";
import {
  addToLine,
  type CartItem,
  type CartLine,
  cartLineFromItem,
  type LineChoice,
  mergeItemIntoCart,
} from "./line.ts";
import type { PriceTier } from "./prices.ts";
import { isInOwnUnit, lineUnit, primaryQuantity } from "./units.ts";

export type Batch = NonNullable<LineChoice["batch"]> & Pick<StockBatchOption, "qtyRemaining">;

interface BatchAllocation {
  /** Null for what no batch has left. */
  batch: Batch | null;
  quantity: MilliUnits;
}

/** Spreads a quantity over the batches in the order given, each up to what it still has. */
export function allocateToBatches(
  batches: readonly { batch: Batch; left: MilliUnits }[],
  quantity: MilliUnits,
): BatchAllocation[] {
  const allocations: BatchAllocation[] = [];
  let open = quantity;
  for (const { batch, left } of batches) {
    const taken = lesser(left, open);
    if (taken <= 0n) continue;
    allocations.push({ batch, quantity: taken });
    open -= taken;
  }
  return open > 0n ? [...allocations, { batch: null, quantity: open }] : allocations;
}

/**
 * Adds an item whose batches sell at different prices, one line a batch. What the cart already holds of a
 * batch is no longer free: five single scans must not put five on a batch of three.
 */
export function addFromBatches(
  lines: readonly CartLine[],
  item: CartItem,
  quantity: string,
  batches: readonly Batch[],
  tier?: PriceTier,
): CartLine[] {
  const free = batches.map((batch) => {
    const held = lines.filter((line) => line.batchId === batch.id);
    const left = held.reduce(
      (rest, line) => rest + takenOf(line) - primaryQuantity(line),
      parseMilli(batch.qtyRemaining),
    );
    return { batch, left };
  });
  return allocateToBatches(free, parseMilli(quantity)).reduce<CartLine[]>(
    (cart, allocation) => addAllocation(cart, item, allocation, tier),
    [...lines],
  );
}

function addAllocation(
  lines: CartLine[],
  item: CartItem,
  { batch, quantity }: BatchAllocation,
  tier?: PriceTier,
): CartLine[] {
  const text = quantityText(quantity);
  if (!batch) return mergeItemIntoCart(lines, item, text, { tier });
  // The quantity is in the item's own unit; a batch line that was switched to another one stays as it is.
  const known = lines.find((line) => line.batchId === batch.id && isInOwnUnit(line));
  if (known) return addToLine(lines, known, text);
  return [...lines, cartLineFromItem(item, text, { tier, batch })];
}

/** What an issued line took of its batch is still the line's to sell. */
const takenOf = ({ agreedBatch }: CartLine) => parseMilli(agreedBatch?.taken ?? "0");

/** A line of the item's own unit tells what the cart takes from its item. */
const itemOf = (line: CartLine): CartItem => ({
  ...line,
  sellableUnits: [...line.sellableUnits],
  id: line.itemId ?? "",
  unitId: line.unitId ?? "",
  sellingPrice: line.primaryUnitPrice,
  priceFactorToStock: line.priceUnitFactor,
  trackInventory: line.stock !== null,
  currentStock: line.stock,
});

/** What was typed beyond what its batch has left goes on with the others, at their prices. */
export function spreadBeyondBatch(
  lines: readonly CartLine[],
  uid: string,
  batches: readonly Batch[],
  tier?: PriceTier,
): readonly CartLine[] {
  const line = lines.find((known) => known.uid === uid);
  if (!line?.batchId || lineUnit(line)?.isPrimary === false) return lines;
  if (line.typedPrice !== null && line.typedPrice !== line.agreedBatch?.price) return lines;
  const batch = batches.find(({ id }) => id === line.batchId);
  // One of which nothing is left is not among them.
  const left = parseMilli(batch?.qtyRemaining ?? "0") + takenOf(line);
  const beyond = primaryQuantity(line) - left;
  if (beyond <= 0n) return lines;
  const kept = lines.flatMap((known) => {
    if (known !== line) return known;
    return left > 0n ? { ...line, quantity: quantityText(left) } : [];
  });
  const spread = addFromBatches(kept, itemOf(line), quantityText(beyond), batches, tier);
  // A percentage was given on all of them; an amount stays with the goods that it was typed for.
  if (line.discountIsFlat) return spread;
  const isNew = ({ uid }: CartLine) => lines.every((known) => known.uid !== uid);
  return spread.map((one) => (isNew(one) ? { ...one, discountValue: line.discountValue } : one));
}

/** The chosen batch first, the others after it in their order. */
export function chosenFirst<Choice extends { id: string }>(batches: readonly Choice[], id: string): Choice[] {
  return [...batches.filter((batch) => batch.id === id), ...batches.filter((batch) => batch.id !== id)];
}
