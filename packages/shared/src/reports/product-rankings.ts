/*
 * Decides which product tabs can be shown and puts rows in order for those about margin.
 * isMarginTab narrows a tab to the kind that sortProductRows takes.
 */
import { toPaiseSigned } from "#shared/money/paise.ts";
import type { ProductMarginRow, ProductsDetail } from "./dashboard-details.ts";

const MOVER_TABS = ["fast", "slow"] as const;
const MARGIN_TABS = ["high-margin", "low-margin", "profit"] as const;
export type MarginTab = (typeof MARGIN_TABS)[number];
export type ProductInsightTab = (typeof MOVER_TABS)[number] | MarginTab;

/** How many rows a card shows; the detail page has them all. */
export const PRODUCT_INSIGHT_ROWS = 5;

/**
 * Tests for presence, not for content: an empty `margins` still yields all five tabs.
 */
export function productInsightTabs({ margins }: Pick<ProductsDetail, "margins">): ProductInsightTab[] {
  return margins ? [...MOVER_TABS, ...MARGIN_TABS] : [...MOVER_TABS];
}

export function isMarginTab(tab: ProductInsightTab): tab is MarginTab {
  return MARGIN_TABS.some((margin) => margin === tab);
}

export function sortProductRows<Row extends Pick<ProductMarginRow, "profit" | "marginPct">>(
  rows: readonly Row[],
  tab: MarginTab,
): Row[] {
  // Compared in paise, because as text "90.00" would come after "100.00".
  if (tab === "profit") {
    return rows.toSorted((one, other) => Number(toPaiseSigned(other.profit) - toPaiseSigned(one.profit)));
  }
  // Rows without a margin drop out of both margin tabs. Equal margins keep their given order, and
  // `rows` itself stays unchanged.
  const direction = tab === "low-margin" ? 1 : -1;
  return rows
    .filter((row) => row.marginPct !== null)
    .toSorted((one, other) => direction * (Number(one.marginPct) - Number(other.marginPct)));
}
