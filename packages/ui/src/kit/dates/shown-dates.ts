import { BUSINESS_TIME_ZONE, formatDateIN } from "#shared/rules/business-date.ts";

/** "Friday, 12 June 2026", the shop's date. */
export const formatHeaderDate = (date = new Date()) =>
  formatDateIN(date, {
    weekday: "long",
    day: "numeric",
    month: "long",
    year: "numeric",
    timeZone: BUSINESS_TIME_ZONE,
  });

/** "4:05 pm" in the shop, as the date beside it. */
export function formatTimeOfDay(value: string | null | undefined): string {
  if (!value) return "-";
  const time = formatDateIN(new Date(value), {
    hour: "numeric",
    minute: "2-digit",
    hour12: true,
    timeZone: BUSINESS_TIME_ZONE,
  });
  return time.replaceAll("\u202F", " ").toLowerCase();
}
