import type { GstType, TaxPolicy } from "#shared/money/gst.ts";
import { divRound, rateToBps, toRateString, toRateUnits, toRupees } from "#shared/money/paise.ts";
import { isTaxed } from "#shared/rules/tax-policy.ts";

/** Whether the prices of a supplier hold the GST: a shop that gets none of it back counts what it pays in all. */
export const quotedGstType = (
  policy: TaxPolicy,
  supplier: { purchasePriceIncludesGst?: boolean | null | undefined } | null | undefined,
): GstType => (!isTaxed(policy) || supplier?.purchasePriceIncludesGst ? "inclusive" : "exclusive");

export interface QuoteTerms {
  gstType: GstType;
  /** Of the goods, also where no GST is charged. */
  gstRate: string;
}

const WHOLE = 10_000n;

/** What goods that cost so much without GST are quoted at. */
export function quotedCost(cost: string, { gstType, gstRate }: QuoteTerms): string {
  const rate = gstType === "inclusive" ? rateToBps(gstRate) : 0n;
  return toRupees(divRound(toRateUnits(cost) * (WHOLE + rate), WHOLE * 100n));
}

/** And back. It keeps parts of a paisa, so that both ways together change nothing. */
export function costWithoutGst(quoted: string, { gstType, gstRate }: QuoteTerms): string {
  const rate = gstType === "inclusive" ? rateToBps(gstRate) : 0n;
  return toRateString(divRound(toRateUnits(quoted) * WHOLE, WHOLE + rate));
}
