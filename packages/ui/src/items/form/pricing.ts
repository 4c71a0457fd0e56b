import {
  factorToStockBasis,
  resolveUnitBasis,
  toPrimaryUnitPrice,
  type UnitResponse,
} from "#shared/commerce/units.ts";
import { purchaseCostWithItc } from "#shared/documents/money.ts";
import type { GstType, TaxPolicy } from "#shared/money/gst.ts";
import { divRound, toPaise, toRupees } from "#shared/money/paise.ts";
import { twoDecimals } from "#shared/money/text-forms.ts";
import { splitTax } from "#shared/rules/computation.ts";
import { isTaxed } from "#shared/rules/tax-policy.ts";
import { marginOf } from "../margin.ts";
import { isMoneyText } from "./validate.ts";
import type { ItemFormValues } from "./values.ts";

/** What a price depends on besides the form. */
interface PricingRules {
  /** Whether a cost is entered with GST. */
  costPriceType: GstType;
  taxPolicy: TaxPolicy;
  units: readonly UnitResponse[];
}

/** The price raised by so many percent, to the paisa; null for what is no price. */
export function priceWithMarkup(price: string, percent: number): string | null {
  const [, sign = "", rupees, decimals = ""] = /^(-?)(\d{1,10})(?:\.(\d{1,2}))?$/.exec(price.trim()) ?? [];
  if (rupees === undefined) return null;
  const paise = BigInt(`${sign}${rupees}${decimals.padEnd(2, "0")}`);
  if (paise === 0n) return null;
  const factor = BigInt(Math.round((100 + percent) * 100));
  return toRupees(divRound(paise * factor, 10_000n));
}

/**
 * What a selling price is filled with once the purchase price is known; a typed one stays. The cost is per primary
 * unit and with or without GST as it was entered, the price per price unit and in its own way.
 */
export function suggestedSellingPrice(
  values: ItemFormValues,
  marginPct: number,
  { costPriceType, taxPolicy, units }: PricingRules,
): string | null {
  const { unitId, contentQty, contentUnitId, priceUnitId, gstRate, gstType } = values;
  const raised = priceWithMarkup(values.purchasePrice, marginPct);
  if (marginPct <= 0 || values.sellingPrice.trim() || !raised || !isMoneyText(raised)) return null;
  const { taxable, tax } = splitTax(toPaise(raised), gstRate, costPriceType);
  // A shop that adds no GST to its prices gets none back either.
  const isTaxOnTop = isTaxed(taxPolicy) && gstType === "exclusive";
  const price = Number(toRupees(isTaxOnTop ? taxable : taxable + tax));

  const basis = resolveUnitBasis(units, unitId, contentQty, contentUnitId);
  const priceUnit = units.find(({ id }) => id === priceUnitId) ?? basis.primary;
  const size = priceUnit ? factorToStockBasis(priceUnit, basis) : basis.stockFactor;
  if (size === null) return null;
  const quoted = twoDecimals((price * size) / basis.stockFactor);
  return Number(quoted) > 0 ? quoted : null;
}

/** At what the stock is valued; null until the purchase price is an amount. */
export function costBasis(
  values: ItemFormValues,
  { costPriceType, taxPolicy }: Omit<PricingRules, "units">,
): string | null {
  if (!isMoneyText(values.purchasePrice)) return null;
  const { purchasePrice, gstRate } = values;
  const enteredCost = purchasePrice.trim();
  const itcRecognised = isTaxed(taxPolicy);
  return purchaseCostWithItc({ enteredCost, gstRate, costPriceType, itcRecognised }).cost;
}

/** The margin over this cost, while both are amounts. */
export function formMargin(
  values: ItemFormValues,
  cost: string | null,
  { taxPolicy, units }: Omit<PricingRules, "costPriceType">,
): number | null {
  if (cost === null || !isMoneyText(values.sellingPrice)) return null;
  const { unitId, contentQty, contentUnitId, priceUnitId } = values;
  const basis = resolveUnitBasis(units, unitId, contentQty, contentUnitId);
  const sellingPrice = toPrimaryUnitPrice(units, basis, values.sellingPrice.trim(), priceUnitId);
  // Restated for a larger unit, a price can outgrow what an amount may be.
  if (![cost, sellingPrice].every(isMoneyText)) return null;
  return marginOf({ ...values, cost, sellingPrice }, taxPolicy)?.pct ?? null;
}
