import type { AnalyticsCard } from "#shared/reports/dashboards.ts";
import {
  DEFAULT_PERIOD_SELECTION,
  isPeriodPreset,
  type PeriodSelection,
  periodQueryFor,
  periodSelectionParams,
  readPeriodSelection,
} from "#shared/reports/periods.ts";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";

export const INSIGHTS_PATH = "/insights";
export const INSIGHT_DETAIL_PATTERN = "/insights/:detail";

export const INSIGHT_DETAILS = [
  "sales",
  "payments",
  "items",
  "counters",
  "staff",
  "dues",
  "stock",
  "advice",
  "profit",
  "products",
] as const;
export type InsightDetail = (typeof INSIGHT_DETAILS)[number];

export const isInsightDetail = (value: string | undefined): value is InsightDetail =>
  INSIGHT_DETAILS.some((detail) => detail === value);

/** Where a card's details stand. The last bills have their own list. */
export const CARD_DETAILS = {
  kpis: "sales",
  trend: "sales",
  payments: "payments",
  "top-items": "items",
  categories: "items",
  dues: "dues",
  counters: "counters",
  staff: "staff",
  "low-stock": "stock",
  "profit-loss": "profit",
  "item-performance": "products",
} as const satisfies Record<Exclude<AnalyticsCard, "recent-invoices">, InsightDetail>;

/** The picker knows periods that have no insights. */
const known = (selection: DateRangeValue): PeriodSelection => {
  if (selection.preset === "custom") return selection;
  return isPeriodPreset(selection.preset) ? { preset: selection.preset } : DEFAULT_PERIOD_SELECTION;
};

export const periodSelectionFromSearch = (search: URLSearchParams) =>
  readPeriodSelection((name) => search.get(name));

export const insightPeriodQuery = (selection: DateRangeValue) => periodQueryFor(known(selection));

/** "?range=month", so that every page of the insights covers the same days. */
export const insightSearchOf = (selection: DateRangeValue) =>
  `?${new URLSearchParams({ ...periodSelectionParams(known(selection)) })}`;

export const insightDetailPath = (detail: InsightDetail, selection: DateRangeValue) =>
  `${INSIGHTS_PATH}/${detail}${insightSearchOf(selection)}`;
