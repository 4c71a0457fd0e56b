import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { effectiveSellingPrice, priceForUnit } from "#shared/commerce/units.ts";
import { marginPercent } from "#shared/documents/money.ts";
import type { GstType, TaxCategory, TaxPolicy } from "#shared/money/gst.ts";
import { twoDecimals } from "#shared/money/text-forms.ts";
import { chargedRate } from "#shared/rules/tax-policy.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";

interface PricedGoods {
  /** As the books have it; like the price, of one primary unit. */
  cost: string;
  sellingPrice: string;
  gstRate: string;
  gstType: string;
  taxCategory?: TaxCategory | null | undefined;
}

/** What a sale leaves to the shop once the GST is paid, in rupees and in percent of what the goods cost. */
export function marginOf(goods: PricedGoods, taxPolicy: TaxPolicy): { rupees: string; pct: number } | null {
  const { cost, sellingPrice } = goods;
  const gstType: GstType = goods.gstType === "exclusive" ? "exclusive" : "inclusive";
  const pct = marginPercent({ cost, sellingPrice, gstType, gstRate: chargedRate(taxPolicy, goods) });
  return pct === null
    ? null
    : { rupees: formatRupeesTrim((Number(cost) * pct) / 100), pct: Math.round(pct * 10) / 10 };
}

/** What one primary unit of an item costs in the books; what was typed for it may hold GST that comes back. */
export const bookedCost = ({
  costBasis,
  purchasePrice,
}: Pick<ItemWithCostResponse, "costBasis" | "purchasePrice">) => costBasis ?? purchasePrice ?? null;

export function itemMargin(item: ItemWithCostResponse, taxPolicy: TaxPolicy) {
  const cost = Number(bookedCost(item) ?? Number.NaN);
  const price = Number(priceForUnit({ ...item, sellingPrice: effectiveSellingPrice(item) }));
  if (!(cost >= 0 && price > 0)) return null;
  return marginOf({ ...item, cost: twoDecimals(cost), sellingPrice: twoDecimals(price) }, taxPolicy);
}
