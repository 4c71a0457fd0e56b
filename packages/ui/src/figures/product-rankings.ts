/*
 * Turns the product figures of a report into the tabs and short rows of a ranking card.
 * offeredRankings settles which tabs there are and which one is chosen; rankedProducts then words
 * the rows for that tab, and emptyRankingText gives the words for a ranking without rows. All
 * rankings end in the same shape of row, so a card need not know which one it shows.
 */
import type { ProductsDetail } from "#shared/reports/dashboard-details.ts";
import {
  isMarginTab,
  type MarginTab,
  PRODUCT_INSIGHT_ROWS,
  type ProductInsightTab,
  productInsightTabs,
  sortProductRows,
} from "#shared/reports/product-rankings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatQty, formatRupeesRounded } from "#ui/lib/money-format.ts";
import { lastSoldText } from "./labels.ts";

const PERFORMANCE_TAB_LABELS = {
  fast: "analytics.perf.fast",
  slow: "analytics.perf.slow",
  "high-margin": "analytics.perf.highMargin",
  "low-margin": "analytics.perf.lowMargin",
  profit: "analytics.perf.profit",
} as const satisfies Record<ProductInsightTab, string>;

export const rankingLabel = (tab: ProductInsightTab) => translate(PERFORMANCE_TAB_LABELS[tab]);

/** The rankings of a detail, and the chosen one. Who may not see costs has fewer. */
export function offeredRankings(detail: ProductsDetail, wanted: ProductInsightTab) {
  // The tabs depend on the detail, so a wanted tab may not be among them; "fast" is chosen then.
  const tabs = productInsightTabs(detail);
  return {
    options: tabs.map((value) => ({ value, label: rankingLabel(value) })),
    tab: tabs.includes(wanted) ? wanted : "fast",
  };
}

/** "12.5%" */
export const marginText = (marginPct: string | null) =>
  marginPct === null ? "—" : `${Number(marginPct).toFixed(1)}%`;

interface RankedProduct {
  itemId: string;
  name: string;
  note: string;
  value: string;
}

/** The first rows of a ranking, worded for a card. */
export function rankedProducts(detail: ProductsDetail, tab: ProductInsightTab): RankedProduct[] {
  // Fast and slow rows keep the order in which they came; only the margin tabs are sorted here.
  const rows =
    tab === "fast" ? fastRows(detail) : tab === "slow" ? slowRows(detail) : marginRows(detail, tab);
  // Cut after the sorting, or the best rows could be lost.
  return rows.slice(0, PRODUCT_INSIGHT_ROWS);
}

const fastRows = ({ fast }: ProductsDetail) =>
  fast.map(({ itemId, name, perDay, quantity }) => ({
    itemId,
    name,
    note: translate("analytics.perf.perDay", { qty: formatQty(perDay) }),
    value: `×${formatQty(quantity)}`,
  }));

/**
 * Without a stock value the row shows the quantity in stock instead of an amount.
 */
const slowRows = ({ slow }: ProductsDetail) =>
  slow.map(({ itemId, name, daysSinceSale, stock, stockValue }) => ({
    itemId,
    name,
    note: lastSoldText(daysSinceSale),
    value: stockValue === undefined ? formatQty(stock) : formatRupeesRounded(stockValue),
  }));

/**
 * Missing margins count as an empty list, so the ranking is empty and does not fail.
 */
const marginRows = ({ margins = [] }: ProductsDetail, tab: MarginTab) =>
  sortProductRows(margins, tab).map(({ itemId, name, marginPct, profit }) => {
    const [margin, earned] = [marginText(marginPct), formatRupeesRounded(profit)];
    // The figure that the tab is named after stands as the value, the other one as the note.
    return tab === "profit"
      ? { itemId, name, note: margin, value: earned }
      : { itemId, name, note: earned, value: margin };
  });

/**
 * The margin tabs share one text; the other two have their own and are given the number of days.
 */
export function emptyRankingText({ slowDays }: ProductsDetail, tab: ProductInsightTab): string {
  if (isMarginTab(tab)) return translate("analytics.perf.none.margins");
  return translate(`analytics.perf.none.${tab}`, { days: slowDays });
}
