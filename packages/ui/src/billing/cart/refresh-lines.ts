/*
 * Rebuilds cart lines from an edited catalogue item while keeping what belongs to the line itself,
 * such as its uid, quantity and discount. Lines of other items or with a batch pass through as the
 * same objects.
 */
import { type CartItem, type CartLine, cartLineFromItem } from "./line.ts";
import { linePrice, type PriceTier } from "./prices.ts";
import { lineUnit } from "./units.ts";

/** The cart after an item of it was edited in the catalogue. A price typed by hand stays, and so does a batch. */
export function refreshLinesFromItem(
  lines: readonly CartLine[],
  item: CartItem,
  tier?: PriceTier,
): readonly CartLine[] {
  const isOfItem = (line: CartLine) => line.itemId === item.id && line.batchId === null;
  // Without a matching line the same array is returned, so a comparison by reference sees no
  // change.
  return lines.some(isOfItem)
    ? lines.map((line) => (isOfItem(line) ? refreshed(line, item, tier) : line))
    : lines;
}

function refreshed(line: CartLine, item: CartItem, tier?: PriceTier): CartLine {
  const {
    uid,
    description,
    quantity,
    discountValue,
    discountIsFlat,
    typedPrice,
    customFields,
    sourceLineId,
  } = line;
  const fresh: CartLine = {
    ...cartLineFromItem(item, quantity, { tier }),
    ...{ uid, description, discountValue, discountIsFlat, typedPrice },
    ...(customFields && { customFields }),
    ...(sourceLineId && { sourceLineId }),
  };
  const { unitId, packId, uom } = line;
  const asBefore = { ...fresh, unitId, packId, uom };
  // Reads as (unit found or price typed) ? before : fresh. A typed price was meant for the old
  // unit, so that unit stays even if the item no longer sells it.
  const current = lineUnit(asBefore) || typedPrice !== null ? asBefore : fresh;
  // Priced last, because the price depends on which unit was kept.
  return { ...current, unitPrice: linePrice(current) };
}
