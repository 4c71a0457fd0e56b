import { businessDateOfTimestamp } from "#shared/rules/business-date.ts";
import { formatIsoDayMonth } from "#ui/lib/date-format.ts";

/** 05 Sep; "-" for what is no date. */
export function formatEarnedDay(earnedAt: string): string {
  const day = businessDateOfTimestamp(earnedAt);
  return day ? formatIsoDayMonth(day) : "-";
}
