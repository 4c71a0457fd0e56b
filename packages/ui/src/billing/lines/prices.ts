import { chargedPrice, listedPrice, pricesAtTiers } from "#shared/commerce/listed-price.ts";
import { toRateUnits } from "#shared/money/paise.ts";
import { rateTextOrZero } from "./decimals.ts";
import type { CartItem, CartLine } from "./line.ts";
import { findSellableUnit, lineUnit, withoutGoneUnit } from "./units.ts";

/** Whose prices hold for a bill. */
export interface PriceTier {
  /** Of the tier that its buyer has for himself, or that was chosen on it. */
  id: string | null;
  /** Of the tier at which the shop sells to everybody else. */
  usualId: string | null;
  /** The server charges no less than an item's lowest price, so its lists ask no less either. */
  keepsFloor: boolean;
}

export const NO_TIER: PriceTier = { id: null, usualId: null, keepsFloor: false };

/** Under which tier the bill stands in the shop's books. */
export const tierInForce = ({ id, usualId }: PriceTier) => id ?? usualId;

type Tiered = Pick<CartItem, "tierPrices" | "minSellingPrice">;

/** What the item costs in the tiers of the bill, per price unit; null where it has no price of its own there. */
export function pricesAtTier(item: Tiered, { id, usualId, keepsFloor }: PriceTier) {
  const { tierPrice, usualTierPrice } = pricesAtTiers(item, { tierId: id, usualTierId: usualId });
  const floor = (keepsFloor && item.minSellingPrice) || "0";
  const isBelow = (price: string) => toRateUnits(rateTextOrZero(price)) < toRateUnits(rateTextOrZero(floor));
  const atLeast = (price: string | null) => (price && isBelow(price) ? floor : price);
  return { tierPrice: atLeast(tierPrice), usualTierPrice: atLeast(usualTierPrice) };
}

/** What the item costs for whoever has no tier of his own, per price unit. */
export function usualPrice(
  item: Tiered & Pick<CartItem, "sellingPrice" | "branchSellingPrice">,
  tier: PriceTier,
): string {
  return chargedPrice({ ...item, ...pricesAtTier(item, tier), tierPrice: null });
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
    return priced({ ...line, typedPrice, tierPrice: pricesAtTier(line, tier).tierPrice });
  });

/** A typed price was meant for the unit before. */
export function setLineUnit(line: CartLine, value: string): CartLine {
  const unit = findSellableUnit(line.sellableUnits, value);
  if (!unit) return line;
  const { unitId, packId = null, code: uom } = unit;
  const sellableUnits = withoutGoneUnit(line.sellableUnits);
  return priced({ ...line, unitId, packId, uom, sellableUnits, typedPrice: null });
}
