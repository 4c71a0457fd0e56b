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

/** The date, or "" while it is incomplete or no day of the calendar. */
export function joinDateParts({ d, m, y }: DateParts): string {
  if (!/^\d{1,2}$/.test(d) || !/^\d{1,2}$/.test(m) || !/^\d{4}$/.test(y)) return "";
  const date = `${y}-${m.padStart(2, "0")}-${d.padStart(2, "0")}`;
  const time = Date.parse(`${date}T00:00:00Z`);
  // The platform reads 31 April as 1 May.
  return !Number.isNaN(time) && addDays(date, 0) === date ? date : "";
}
