/*
 * Writes a period as briefly as its dates allow; the shorter forms fall back to the full span when
 * they don't fit.
 */
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatCellDate } from "#ui/lib/date-format.ts";

type MaybeDate = string | null | undefined;

/** "01 Apr 2026 – 30 Sep 2026", and "05 Sep 2026" for one day. */
export function formatDateSpan(from: MaybeDate, to: MaybeDate): string {
  // One missing end is enough to call it all time, even if the other is set.
  if (!from || !to) return translate("common.dateRange.all");
  return from === to ? formatDayMonthYear(to) : `${formatDayMonthYear(from)} – ${formatDayMonthYear(to)}`;
}

/** "01 Apr – 30 Sep 2026" */
export function formatCompactDateSpan(from: MaybeDate, to: MaybeDate): string {
  if (!from || !to || from === to || from.slice(0, 4) !== to.slice(0, 4)) return formatDateSpan(from, to);
  return `${formatCellDate(from)} – ${formatDayMonthYear(to)}`;
}

/** "Sep 2026" for a whole month. */
export function formatPeriodLabel(from: string, to: string): string {
  const [year, month] = from.split("-").map(Number);
  // Day 0 is the day before the month begins, and months count from 0 here, so 2026 and 2 give 28
  // Feb 2026. UTC keeps `toISOString` from moving the day.
  const lastDay = new Date(Date.UTC(year ?? 0, month ?? 0, 0)).toISOString().slice(0, 10);
  return from.endsWith("-01") && to === lastDay
    ? formatDayMonthYear(from).slice(3)
    : formatDateSpan(from, to);
}
