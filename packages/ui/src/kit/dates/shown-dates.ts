import {
  businessDateOfTimestamp,
  businessToday,
  formatDateIN,
  shopTime,
} from "#shared/rules/business-date.ts";
import { formatCellDate } from "#ui/lib/date-format.ts";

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

/** "4:05 pm", and "05 Sep, 4:05 pm" for what was not today. */
export function formatRecentTime(value: string | null | undefined): string {
  const time = formatTimeOfDay(value);
  const isToday = !value || businessDateOfTimestamp(value) === businessToday();
  return isToday ? time : `${formatCellDate(value)}, ${time}`;
}
