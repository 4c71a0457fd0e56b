import { listedPrice } from "#shared/commerce/listed-price.ts";
import { toRateUnits } from "#shared/money/paise.ts";
import { rateTextOrZero } from "./decimals.ts";
import type { CartItem, CartLine } from "./line.ts";
import { findSellableUnit, lineUnit } from "./units.ts";

/** Which of the shop's price lists holds for a bill. */
export interface PriceTier {
  id: string | null;
  /** The server charges no less than an item's lowest price, so its lists ask no less either. */
  keepsFloor: boolean;
}

export const NO_TIER: PriceTier = { id: null, keepsFloor: false };

/** What the tier asks for the item, per price unit; null where it has no price of its own. */
export function priceAtTier(
  { tierPrices, minSellingPrice }: Pick<CartItem, "tierPrices" | "minSellingPrice">,
  tier: PriceTier,
): string | null {
  const price = tierPrices.find(({ tierId }) => tierId === tier.id)?.price ?? null;
  if (!price || !tier.keepsFloor || !minSellingPrice) return price;
  const isBelow = toRateUnits(rateTextOrZero(price)) < toRateUnits(rateTextOrZero(minSellingPrice));
  return isBelow ? minSellingPrice : price;
}

type Priced = Pick<
  CartLine,
  | "unitId"
  | "packId"
  | "sellableUnits"
  | "batchPrice"
  | "tierPrice"
  | "primaryUnitPrice"
  | "priceUnitFactor"
  | "typedPrice"
>;

/** What one of the line's unit costs: as typed, else as the shop lists it. */
export function linePrice(line: Priced): string {
  if (line.typedPrice !== null) return line.typedPrice;
  // Goods that name no unit are sold in the one that they are priced in.
  const asPriced = { priceOverride: null, factorToPrimary: line.priceUnitFactor };
  const prices = { ...line, sellingPrice: line.primaryUnitPrice };
  return listedPrice(prices, lineUnit(line) ?? asPriced, line.priceUnitFactor);
}

const priced = (line: CartLine): CartLine => ({ ...line, unitPrice: linePrice(line) });

export const typedPrice = (typed: string): Pick<CartLine, "unitPrice" | "typedPrice" | "isAgreedByList"> => ({
  unitPrice: typed,
  typedPrice: typed,
  isAgreedByList: false,
});

/** The cart after its tier has changed. A price that was typed or agreed by hand stays. */
export const linesAtTier = (lines: readonly CartLine[], tier: PriceTier): readonly CartLine[] =>
  lines.map((line) => {
    if (line.itemId === null) return line;
    const typedPrice = line.isAgreedByList ? null : line.typedPrice;
    return priced({ ...line, typedPrice, tierPrice: priceAtTier(line, tier) });
  });

/** A typed price was meant for the unit before. */
export function setLineUnit(line: CartLine, value: string): CartLine {
  const unit = findSellableUnit(line.sellableUnits, value);
  if (!unit) return line;
  const { unitId, packId = null, code: uom } = unit;
  return priced({ ...line, unitId, packId, uom, typedPrice: null });
}
