/*
 * Carries a choice of period between a picker, a page's address and the server.
 * readPeriodSelection turns address parameters into a selection, periodSelectionParams writes one
 * back, and periodQueryFor makes the query: a preset goes by the server's name where
 * PRESET_PERIODS has one, otherwise as a custom span of days. Days are kept as year-month-day text
 * throughout.
 */
import {
  addDays,
  businessDate,
  financialYearStartYear,
  type Instant,
  shopTime,
} from "#shared/rules/business-date.ts";
import type { InsightPeriod } from "./insights.ts";

/** What a dashboard offers. */
export const ANALYTICS_PERIOD_OPTIONS = [
  "today",
  "yesterday",
  "this-week",
  "this-month",
  "this-year",
] as const satisfies readonly InsightPeriod[];
/**
 * Derived from the list, so a new option does not compile until DASHBOARD_PERIOD_PRESETS has an
 * entry for it.
 */
export type AnalyticsPeriod = (typeof ANALYTICS_PERIOD_OPTIONS)[number];

/** What a date-range picker offers. */
export const PERIOD_PRESETS = [
  "today",
  "yesterday",
  "week",
  "month",
  "lastmonth",
  "last30",
  "quarter",
  "year",
  "fy",
] as const;
export type PeriodPreset = (typeof PERIOD_PRESETS)[number];

/**
 * False for "custom", which is no preset here and needs its two days checked as well.
 */
export function isPeriodPreset(value: unknown): value is PeriodPreset {
  return PERIOD_PRESETS.some((preset) => preset === value);
}

export type PeriodSelection = { preset: PeriodPreset } | { preset: "custom"; from: string; to: string };
export const DEFAULT_PERIOD_SELECTION: PeriodSelection = { preset: "today" };

/** The picker's choice for the same days as a dashboard's. */
export const DASHBOARD_PERIOD_PRESETS: Record<AnalyticsPeriod, PeriodPreset> = {
  today: "today",
  yesterday: "yesterday",
  "this-week": "week",
  "this-month": "month",
  "this-year": "year",
};

/** The presets that the server knows by a name of its own. */
export const PRESET_PERIODS: Partial<Record<PeriodPreset, InsightPeriod>> = {
  today: "today",
  yesterday: "yesterday",
  week: "this-week",
  month: "this-month",
  lastmonth: "last-month",
  quarter: "this-quarter",
  year: "this-year",
};

/**
 * periodQueryFor fills `from` and `to` only when `period` is "custom"; the type itself does not
 * demand it.
 */
export interface PeriodQuery {
  period: InsightPeriod;
  from?: string;
  to?: string;
}

/**
 * `now` matters only for presets without a server name; the others leave their days to the server.
 */
export function periodQueryFor(selection: PeriodSelection, now: Instant = shopTime()): PeriodQuery {
  if (selection.preset === "custom") return { period: "custom", from: selection.from, to: selection.to };
  const period = PRESET_PERIODS[selection.preset];
  if (period) return { period };
  const today = businessDate(now);
  // Only "last30" and "fy" get this far. A new preset missing from PRESET_PERIODS would be taken
  // for the financial year unless it gets a branch here.
  const from = selection.preset === "last30" ? addDays(today, -30) : `${financialYearStartYear(today)}-04-01`;
  return { period: "custom", from, to: today };
}

/**
 * The fixed width and leading zeros let plain text comparison put days in calendar order.
 */
const DAY = /^\d{4}-\d{2}-\d{2}$/;

/** Reads a selection from the address of a page; what it can't read gives the fallback. */
export function readPeriodSelection(
  parameter: (name: "range" | "from" | "to") => string | null | undefined,
  fallback: PeriodSelection = DEFAULT_PERIOD_SELECTION,
): PeriodSelection {
  const range = parameter("range");
  // A preset wins at once, and any days beside it in the address are ignored.
  if (isPeriodPreset(range)) return { preset: range };
  const from = parameter("from") ?? "";
  const to = parameter("to") ?? "";
  const isSpan = DAY.test(from) && DAY.test(to) && from <= to;
  return range === "custom" && isSpan ? { preset: "custom", from, to } : fallback;
}

/**
 * Uses the parameter names that readPeriodSelection asks for, so the two have to change together.
 */
export function periodSelectionParams(selection: PeriodSelection): {
  range: string;
  from?: string;
  to?: string;
} {
  if (selection.preset !== "custom") return { range: selection.preset };
  return { range: "custom", from: selection.from, to: selection.to };
}
