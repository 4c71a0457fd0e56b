import { formatDateIN } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";

type MaybeDate = string | null | undefined;

// A business date is read in UTC, so that no computer's time zone moves it.
const writeDate = (date: string, parts: Intl.DateTimeFormatOptions) =>
  formatDateIN(new Date(`${date}T00:00:00Z`), { ...parts, timeZone: "UTC" });

/** "5 Sep 2026" */
export const formatReportDate = (date: string) =>
  writeDate(date, { day: "numeric", month: "short", year: "numeric" });

/** "1 Apr 2026 – 30 Sep 2026", and "5 Sep 2026" for one day. */
export function formatDateSpan(from: MaybeDate, to: MaybeDate): string {
  if (!from || !to) return translate("common.dateRange.all");
  return from === to ? formatReportDate(to) : `${formatReportDate(from)} – ${formatReportDate(to)}`;
}

/** "1 Apr – 30 Sep 2026" */
export function formatCompactDateSpan(from: MaybeDate, to: MaybeDate): string {
  if (!from || !to || from === to || from.slice(0, 4) !== to.slice(0, 4)) return formatDateSpan(from, to);
  return `${writeDate(from, { day: "numeric", month: "short" })} – ${formatReportDate(to)}`;
}

/** "Sep 2026" for a whole month. */
export function formatPeriodLabel(from: string, to: string): string {
  const [year, month] = from.split("-").map(Number);
  const lastDay = new Date(Date.UTC(year ?? 0, month ?? 0, 0)).toISOString().slice(0, 10);
  return from.endsWith("-01") && to === lastDay
    ? writeDate(from, { month: "short", year: "numeric" })
    : formatDateSpan(from, to);
}
