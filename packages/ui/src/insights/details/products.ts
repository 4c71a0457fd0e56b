import type { ProductsDetail } from "#shared/reports/dashboard-details.ts";
import { type ProductInsightTab, sortProductRows } from "#shared/reports/product-rankings.ts";

const PRODUCT_CHART_ROWS = 10;

/** The bars of a ranking. Margins have none: percentages of different sales don't compare by length. */
export function productPoints(
  { fast, slow, margins = [] }: ProductsDetail,
  tab: ProductInsightTab,
): { label: string; value: number }[] {
  const points = {
    fast: () => fast.map(({ name, quantity }) => ({ label: name, value: Number(quantity) })),
    slow: () =>
      slow.map(({ name, stock, stockValue }) => ({ label: name, value: Number(stockValue ?? stock) })),
    profit: () =>
      sortProductRows(margins, "profit").map(({ name, profit }) => ({
        label: name,
        value: Math.max(0, Number(profit)),
      })),
    "high-margin": () => [],
    "low-margin": () => [],
  };
  return points[tab]().slice(0, PRODUCT_CHART_ROWS);
}
