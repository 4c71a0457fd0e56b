import { formatDateIN, formatDayMonthYear } from "#shared/rules/business-date.ts";

/** "05 Sep 2026" for a date or a time from the server: the day as it is written there. */
export const formatIsoDate = (value: string | null | undefined) => formatDayMonthYear(value?.slice(0, 10));

/** "Friday, 12 June 2026" */
export const formatLongDate = (date = new Date()) =>
  formatDateIN(date, { weekday: "long", day: "numeric", month: "long", year: "numeric" });

/** "4:05 pm" by the counter's clock. */
export function formatTimeOfDay(value: string | null | undefined): string {
  if (!value) return "-";
  const time = formatDateIN(new Date(value), { hour: "numeric", minute: "2-digit", hour12: true });
  return time.replaceAll("\u202F", " ").toLowerCase();
}
