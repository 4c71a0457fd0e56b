import { joinDateParts, splitIsoDate } from "./date-parts.ts";

const DAY_MS = 24 * 60 * 60_000;
const daysBetween = (one: string, other: string) => Math.abs(Date.parse(one) - Date.parse(other)) / DAY_MS;

/**
 * The day that was probably meant where the year is a slip, as in the first days of January: the same day of another year,
 * when that is nearer to today and does not lie ahead. Null for a date that is as likely as it stands.
 */
export function likelierDate(date: string, today: string): string | null {
  const { d, m } = splitIsoDate(date);
  const lastOf = (year: number) => joinDateParts({ d, m, y: String(year) });
  const year = Number(splitIsoDate(today).y);
  const last = [lastOf(year), lastOf(year - 1)].find((day) => day !== "" && day <= today);
  return last && daysBetween(last, today) < daysBetween(date, today) ? last : null;
}
