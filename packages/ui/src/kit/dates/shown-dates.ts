import { formatDateIN, shopTime } from "#shared/rules/business-date.ts";

/** "Friday, 12 June 2026", the shop's date. */
export const formatHeaderDate = (date = shopTime()) =>
  formatDateIN(date, {
    weekday: "long",
    day: "numeric",
    month: "long",
    year: "numeric",
  });

/** "4:05 pm" in the shop, as the date beside it. */
export function formatTimeOfDay(value: string | null | undefined): string {
  if (!value) return "-";
  const time = formatDateIN(new Date(value), {
    hour: "numeric",
    minute: "2-digit",
    hour12: true,
  });
  return time.replaceAll("\u202F", " ").toLowerCase();
}
