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
  /** Pinned to the batch that is sold. */
  batchPrice?: string | null;
  /** Of the price tier in force. */
  tierPrice?: string | null;
  branchSellingPrice?: string | null;
  sellingPrice: string;
}

/**
 * What the shop asks for one of a unit: the pack's own price, else that of the batch, the price tier, the branch or the
 * item, in this order.
 */
export function listedPrice(
  { batchPrice, tierPrice, branchSellingPrice, sellingPrice }: ItemPrices,
  unit: Pick<SellableUnit, "priceOverride" | "factorToStock" | "factorToPrimary">,
  priceUnitFactor: string,
): string {
  const price = batchPrice ?? tierPrice ?? branchSellingPrice ?? sellingPrice;
  return unit.priceOverride ?? convertUnitPrice(price, sizeInStock(unit), priceUnitFactor);
}
