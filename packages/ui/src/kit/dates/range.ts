import { addDays, businessToday } from "#shared/rules/business-date.ts";
import { financialYearStartOf, shiftYearMonth, weekdayOf, yearMonthOf } from "./calendar-days.ts";

export type DateRangePreset =
  | "today"
  | "yesterday"
  | "week"
  | "month"
  | "last30"
  | "last90"
  | "lastmonth"
  | "quarter"
  | "year"
  | "fy"
  | "all";

export type DateRangeValue = { preset: DateRangePreset } | { preset: "custom"; from: string; to: string };

export const DATE_RANGE_DEFAULT_PRESETS: readonly DateRangePreset[] = [
  "today",
  "yesterday",
  "week",
  "month",
  "lastmonth",
  "all",
];

/** The first and the last day of a range, on the shop's calendar; null for no bound. */
export function resolveDateRange(
  value: DateRangeValue,
  today = businessToday(),
): { from: string | null; to: string | null } {
  const month = yearMonthOf(today);
  switch (value.preset) {
    case "custom":
      return { from: value.from, to: value.to };
    case "today":
      return { from: today, to: today };
    case "yesterday":
      return { from: addDays(today, -1), to: addDays(today, -1) };
    case "week":
      return { from: addDays(today, -weekdayOf(today)), to: today };
    case "month":
      return { from: `${month}-01`, to: today };
    case "last30":
      return { from: addDays(today, -30), to: today };
    case "last90":
      return { from: addDays(today, -90), to: today };
    case "lastmonth":
      return { from: `${shiftYearMonth(month, -1)}-01`, to: addDays(`${month}-01`, -1) };
    case "quarter":
      return { from: `${shiftYearMonth(month, -((Number(month.slice(5)) - 1) % 3))}-01`, to: today };
    case "year":
      return { from: `${month.slice(0, 4)}-01-01`, to: today };
    case "fy":
      return { from: financialYearStartOf(today), to: today };
    case "all":
      return { from: null, to: null };
  }
}
