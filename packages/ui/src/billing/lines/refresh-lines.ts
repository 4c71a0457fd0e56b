import { type CartItem, type CartLine, cartLineFromItem, taxOfGoods } from "./line.ts";
import { linePrice, type PriceTier, typedPrice } from "./prices.ts";
import { lineUnit } from "./units.ts";

/** The cart after an item of it was edited in the catalogue. A price typed by hand stays, and so does a batch. */
export function refreshLinesFromItem(
  lines: readonly CartLine[],
  item: CartItem,
  tier?: PriceTier,
): readonly CartLine[] {
  const isOfItem = (line: CartLine) => line.itemId === item.id && line.batchId === null && !line.isIssued;
  return lines.some(isOfItem)
    ? lines.map((line) => (isOfItem(line) ? refreshed(withoutListedPrice(line), item, tier) : line))
    : lines;
}

/** A price that a draft took from the list, and that still stands there, is no price given by hand. */
function withoutListedPrice(line: CartLine): CartLine {
  const listed = { ...line, typedPrice: null };
  const isListed = line.isAgreedByList && Number(linePrice(listed)) === Number(line.unitPrice);
  return isListed ? listed : line;
}

/** What was asked for stays; the tax on it and its limits are those of today. */
export function lineUnderRulesOf(line: CartLine, item: CartItem | undefined): CartLine {
  if (!item || line.isIssued) return line;
  const { mrp, minSellingPrice } = item;
  return { ...line, ...taxOfGoods(item), ...(line.batchId === null && { mrp, minSellingPrice }) };
}

/**
 * The goods of a saved document at what the shop asks for them today. Those that were sold at their batch's own price keep
 * it, and so does what is no longer sold in that unit: it cannot be billed as it stands.
 */
export const linesAtTodaysPrices = (
  lines: readonly CartLine[],
  catalogue: ReadonlyMap<string, CartItem>,
  tier: PriceTier,
): readonly CartLine[] =>
  lines.map((line) => {
    const item = catalogue.get(line.itemId ?? "");
    if (!item || line.agreedBatch) return line;
    const today = refreshed({ ...line, typedPrice: null }, item, tier);
    return line.unitId === null || line.unitId === today.unitId ? today : line;
  });

/** A custom line whose goods were saved as an item is that item's; what was asked for them stays, if it means the same. */
export function soldAsItem(line: CartLine, item: CartItem, tier?: PriceTier): CartLine {
  const listed = cartLineFromItem(item, line.quantity, { tier });
  // Without GST on it, it is what was to be paid.
  const isToPay = Number(line.gstRate) === 0 && listed.gstType === "inclusive";
  const isAsked = Number(line.unitPrice) > 0 && (isToPay || line.gstType === listed.gstType);
  const isOther = isAsked && Number(line.unitPrice) !== Number(listed.unitPrice);
  const { uid, description, discountValue, discountIsFlat, givenDiscount, customFields } = line;
  return {
    ...listed,
    ...{ uid, description, discountValue, discountIsFlat },
    ...(isOther && typedPrice(line.unitPrice)),
    ...(givenDiscount && { givenDiscount }),
    ...(customFields && { customFields }),
  };
}

function refreshed(line: CartLine, item: CartItem, tier?: PriceTier): CartLine {
  const {
    uid,
    description,
    quantity,
    discountValue,
    discountIsFlat,
    givenDiscount,
    typedPrice,
    isAgreedByList = false,
    customFields,
    sourceLineId,
  } = line;
  const fresh: CartLine = {
    ...cartLineFromItem(item, quantity, { tier }),
    expiryDate: line.batchId ? null : line.expiryDate,
    ...{ uid, description, discountValue, discountIsFlat, typedPrice, isAgreedByList },
    ...(givenDiscount && { givenDiscount }),
    ...(customFields && { customFields }),
    ...(sourceLineId && { sourceLineId }),
  };
  const { unitId, packId, uom } = line;
  const asBefore = { ...fresh, unitId, packId, uom };
  const current = lineUnit(asBefore) || typedPrice !== null ? asBefore : fresh;
  return { ...current, unitPrice: linePrice(current) };
}
