import { resolveUnitBasis, toPrimaryUnitPrice, type UnitResponse } from "#shared/commerce/units.ts";
import { marginPercent, purchaseCostWithItc } from "#shared/documents/money.ts";
import type { GstType } from "#shared/money/gst.ts";
import { divRound, toRupees } from "#shared/money/paise.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { isMoneyText } from "./validate.ts";
import type { ItemFormValues } from "./values.ts";

/** The price raised by so many percent, to the paisa; null for what is no price. */
export function priceWithMarkup(price: string, percent: number): string | null {
  const [, sign = "", rupees, decimals = ""] = /^(-?)(\d{1,10})(?:\.(\d{1,2}))?$/.exec(price.trim()) ?? [];
  if (rupees === undefined) return null;
  const paise = BigInt(`${sign}${rupees}${decimals.padEnd(2, "0")}`);
  if (paise === 0n) return null;
  const factor = BigInt(Math.round((100 + percent) * 100));
  return toRupees(divRound(paise * factor, 10_000n));
}

/** What a sale leaves over the purchase price, in rupees and in percent of the selling price. */
export function marginOf(
  sellingPrice: string,
  purchasePrice: string | null | undefined,
): { rupees: string; pct: number } | null {
  const selling = Number(sellingPrice);
  const purchase = Number(purchasePrice ?? Number.NaN);
  if (!Number.isFinite(selling) || !Number.isFinite(purchase) || selling <= 0) return null;
  const margin = selling - purchase;
  return { rupees: tidyAmountText(margin.toFixed(2)), pct: Math.round((margin / selling) * 100) };
}

/** What a selling price is filled with once the purchase price is known; a typed one stays. */
export function suggestedSellingPrice(values: ItemFormValues, marginPct: number): string | null {
  if (marginPct <= 0 || values.sellingPrice.trim()) return null;
  return priceWithMarkup(values.purchasePrice, marginPct);
}

/** At what the stock is valued; null until the purchase price is an amount. */
export function costBasis(values: ItemFormValues, costPriceType: GstType): string | null {
  if (!isMoneyText(values.purchasePrice)) return null;
  const { purchasePrice, gstRate } = values;
  const enteredCost = purchasePrice.trim();
  return purchaseCostWithItc({ enteredCost, gstRate, costPriceType, itcRecognised: false }).cost;
}

/** The profit over cost in percent, while both prices are amounts. */
export function formMargin(
  values: ItemFormValues,
  costPriceType: GstType,
  units: readonly UnitResponse[],
): number | null {
  const cost = costBasis(values, costPriceType);
  if (cost === null || !isMoneyText(values.sellingPrice)) return null;
  const { unitId, contentQty, contentUnitId, priceUnitId, gstRate, gstType } = values;
  const basis = resolveUnitBasis(units, unitId, contentQty, contentUnitId);
  const sellingPrice = toPrimaryUnitPrice(units, basis, values.sellingPrice.trim(), priceUnitId);
  // Restated for a larger unit, a price can outgrow what an amount may be.
  if (![cost, sellingPrice].every(isMoneyText)) return null;
  return marginPercent({ cost, gstRate, gstType, sellingPrice });
}
