import { divRound, toRateString, toRateUnits } from "#shared/money/paise.ts";
import type { SellableUnit } from "./units.ts";

const MILLION = 1_000_000n;

/** The size of a unit in millionths; null for a text that is none. */
export function readFactor(text: string): bigint | null {
  const match = /^(\d{1,12})(?:\.(\d{1,6}))?$/.exec(text.trim());
  return match ? BigInt(`${match[1]}${(match[2] ?? "").padEnd(6, "0")}`) : null;
}

/** A quantity restated for a unit of another size. */
export const timesFactor = (quantity: bigint, factor: string) =>
  (quantity * (readFactor(factor) ?? MILLION)) / MILLION;

/** A price restated for another unit, both sizes in the same one; what cannot be read stays as it is. */
export function convertUnitPrice(price: string, unitFactor: string, priceUnitFactor: string): string {
  const unit = readFactor(unitFactor);
  const priceUnit = readFactor(priceUnitFactor);
  const plain = price.trim().replaceAll(",", "");
  if (unit === null || !priceUnit || !/^\d{1,10}(\.\d{1,4})?$/.test(plain)) return price;
  return toRateString(divRound(toRateUnits(plain) * unit, priceUnit));
}

export const sizeInStock = (unit: Pick<SellableUnit, "factorToStock" | "factorToPrimary">) =>
  unit.factorToStock ?? unit.factorToPrimary;

/** What the shop has set for an item, each per its price unit; nothing where it has set none. */
export interface ItemPrices {
  /** Of the price tier that the buyer has for himself, or that was chosen on the bill. */
  tierPrice?: string | null | undefined;
  /** Pinned to the batch that is sold. */
  batchPrice?: string | null | undefined;
  branchSellingPrice?: string | null | undefined;
  /** Of the price tier at which the shop sells to everybody else. */
  usualTierPrice?: string | null | undefined;
  sellingPrice: string;
}

/** The first of them that there is holds. */
const ORDER = ["tierPrice", "batchPrice", "branchSellingPrice", "usualTierPrice", "sellingPrice"] as const;

export const priceInForce = (prices: ItemPrices): (typeof ORDER)[number] =>
  ORDER.find((name) => prices[name]) ?? "sellingPrice";

/** Per price unit. */
export const chargedPrice = (prices: ItemPrices) => prices[priceInForce(prices)] ?? prices.sellingPrice;

/** What the shop asks for one of a unit: the pack's own price, else the one in force, restated for the unit. */
export function listedPrice(
  prices: ItemPrices,
  unit: Pick<SellableUnit, "priceOverride" | "factorToStock" | "factorToPrimary">,
  priceUnitFactor: string,
): string {
  return unit.priceOverride ?? convertUnitPrice(chargedPrice(prices), sizeInStock(unit), priceUnitFactor);
}

interface Tiered {
  tierPrices: readonly { tierId: string; price?: string | null }[];
}

/** What an item costs in each of the two price tiers that may hold for a bill. */
export function pricesAtTiers(
  { tierPrices }: Tiered,
  { tierId, usualTierId }: { tierId?: string | null | undefined; usualTierId?: string | null | undefined },
) {
  const priceAt = (id: string | null | undefined) =>
    (id && tierPrices.find((own) => own.tierId === id)?.price) || null;
  return { tierPrice: priceAt(tierId), usualTierPrice: priceAt(usualTierId) };
}
