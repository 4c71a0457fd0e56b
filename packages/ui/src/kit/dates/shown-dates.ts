import { formatDateIN } from "#shared/rules/business-date.ts";

/** "Friday, 12 June 2026" */
export const formatLongDate = (date = new Date()) =>
  formatDateIN(date, { weekday: "long", day: "numeric", month: "long", year: "numeric" });

/** "4:05 pm" by the counter's clock. */
export function formatTimeOfDay(value: string | null | undefined): string {
  if (!value) return "-";
  const time = formatDateIN(new Date(value), { hour: "numeric", minute: "2-digit", hour12: true });
  return time.replaceAll("\u202F", " ").toLowerCase();
}
