import { addDays, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { shiftYearMonth } from "#ui/kit/dates/calendar-days.ts";

/** The same day of an earlier month, or its last day where it is shorter. */
export function monthsBefore(date: string, months: number): string {
  const month = shiftYearMonth(date.slice(0, 7), -months);
  const lastDay = addDays(`${shiftYearMonth(month, 1)}-01`, -1);
  const sameDay = `${month}-${date.slice(8)}`;
  return sameDay < lastDay ? sameDay : lastDay;
}

export interface SharePeriod {
  from: string;
  to: string;
}

/** A date field may be empty or only half typed, and typed dates stand in any order. */
export const isSharePeriod = ({ from, to }: SharePeriod) => from !== "" && to !== "" && from <= to;

export const sharePeriodText = ({ from, to }: SharePeriod, joined: string) =>
  [from, to].filter(Boolean).map(formatDayMonthYear).join(joined);
