import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { effectiveSellingPrice, priceForUnit } from "#shared/commerce/units.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";

/** What a sale of one primary unit leaves over its cost, in rupees and in percent of the price that is charged. */
export function marginOf(item: ItemWithCostResponse): { rupees: string; pct: number } | null {
  const selling = Number(priceForUnit({ ...item, sellingPrice: effectiveSellingPrice(item) }));
  const purchase = Number(item.purchasePrice ?? Number.NaN);
  if (!Number.isFinite(selling) || !Number.isFinite(purchase) || selling <= 0) return null;
  const margin = selling - purchase;
  return { rupees: formatRupeesTrim(margin), pct: Math.round((margin / selling) * 100) };
}
