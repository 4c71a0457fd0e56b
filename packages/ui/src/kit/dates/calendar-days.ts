import {
  addDays,
  businessToday,
  financialYearStartYear,
  monthShortName,
} from "#shared/rules/business-date.ts";

// Dates are "YYYY-MM-DD", months "YYYY-MM", "" is none: as texts they compare in the order of time.

export const MONTH_NUMBERS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12] as const;

export const yearMonthOf = (date: string) => date.slice(0, 7);

const longMonth = new Intl.DateTimeFormat("en-IN", { month: "long", timeZone: "UTC" });

/** 1 is January. */
export const monthLongName = (month: number) => longMonth.format(Date.UTC(2000, month - 1));
export const monthShortOf = (month: number) => monthShortName(month - 1);

export function shiftYearMonth(month: string, by: number): string {
  const [year = 0, number = 1] = month.split("-").map(Number);
  return new Date(Date.UTC(year, number - 1 + by)).toISOString().slice(0, 7);
}

/** The same day so many months earlier, below 0 later; the last one where the month is shorter. */
export function monthsBefore(date: string, months: number): string {
  const month = shiftYearMonth(yearMonthOf(date), -months);
  const last = addDays(`${shiftYearMonth(month, 1)}-01`, -1);
  const same = `${month}${date.slice(7)}`;
  return same > last ? last : same;
}

/** Ten years back and two ahead. */
export function yearOptions(today = businessToday()): number[] {
  return Array.from({ length: 13 }, (_, index) => Number(today.slice(0, 4)) - 10 + index);
}

/** The weeks of a month from Sunday on, with empty texts for the days of its neighbours. */
export function monthGrid(month: string): string[] {
  const first = `${month}-01`;
  const days = Number(addDays(`${shiftYearMonth(month, 1)}-01`, -1).slice(8));
  const cells = Array.from({ length: weekdayOf(first) }, () => "");
  for (let day = 0; day < days; day++) cells.push(addDays(first, day));
  while (cells.length % 7 !== 0) cells.push("");
  return cells;
}

/** 0 is Sunday. */
export const weekdayOf = (date: string) => new Date(`${date}T00:00:00Z`).getUTCDay();

/** 1 April of the financial year that holds the date. */
export const financialYearStartOf = (date: string) => `${financialYearStartYear(date)}-04-01`;
