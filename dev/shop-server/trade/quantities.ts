import { divRound, type Paise, toPaise } from "#shared/money/paise.ts";
import type { ItemRow } from "../store.ts";

const MILLIONTHS = 1_000_000n;

/** Up to six decimals, as factors between units travel. */
export const factorText = (factor: number) => String(Number(factor.toFixed(6)));

/** Thousandths of a unit, as stock is counted, in words. */
export const quantityText = (thousandths: number) => String(Number((thousandths / 1000).toFixed(3)));

export const thousandthsOf = (quantity: string) => Math.round(Number(quantity) * 1000);

const millionthsOf = (factor: string) => BigInt(Math.round(Number(factor) * Number(MILLIONTHS)));

/** A quantity restated in the stock unit, in thousandths. */
export function stockThousandths(quantity: string, factor: string): number {
  return Number(divRound(BigInt(thousandthsOf(quantity)) * millionthsOf(factor), MILLIONTHS));
}

/** How much of its stock unit one of an item holds: 50 for a bag whose kilograms are counted. */
export const stockFactorOf = (item: ItemRow | undefined) =>
  item?.contentQty && item.contentUnitId ? thousandthsOf(item.contentQty) / 1000 : 1;

/** A quantity of an item in thousandths of its stock unit, and the way back. */
export const inStock = (item: ItemRow | undefined, quantity: string) =>
  Math.round(thousandthsOf(quantity) * stockFactorOf(item));
export const inPrimary = (item: ItemRow | undefined, thousandths: number) =>
  quantityText(thousandths / stockFactorOf(item));

/** What some of an item's stock comes to at a price for one of the item. */
export const worthAt = (item: ItemRow | undefined, thousandths: number, price: string): Paise =>
  divRound(toPaise(price) * BigInt(thousandths), BigInt(Math.round(1000 * stockFactorOf(item))));
