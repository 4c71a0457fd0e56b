import { addDays } from "#shared/rules/business-date.ts";

/** A date as it is being typed. */
export interface DateParts {
  d: string;
  m: string;
  y: string;
}

export function splitIsoDate(date: string): DateParts {
  const [, y = "", m = "", d = ""] = /^(\d{4})-(\d{2})-(\d{2})$/.exec(date) ?? [];
  return { d, m, y };
}

/** 02/27, as it stands on a pack, is the end of that month. Null for what may be the beginning of a whole date. */
export function endOfPrintedMonth(month: string, year: string): DateParts | null {
  const isMonth = Number(month) >= 1 && Number(month) <= 12;
  if (!isMonth || Number(year) <= 12) return null;
  const lastDay = new Date(Date.UTC(2000 + (Number(year) % 100), Number(month), 0));
  return { d: String(lastDay.getUTCDate()), m: month.padStart(2, "0"), y: year };
}

/** The date, or "" while it is incomplete or no day of the calendar. */
export function joinDateParts({ d, m, y }: DateParts): string {
  if (!/^\d{1,2}$/.test(d) || !/^\d{1,2}$/.test(m) || !/^\d{4}$/.test(y)) return "";
  const date = `${y}-${m.padStart(2, "0")}-${d.padStart(2, "0")}`;
  const time = Date.parse(`${date}T00:00:00Z`);
  // The platform reads 31 April as 1 May.
  return !Number.isNaN(time) && addDays(date, 0) === date ? date : "";
}
