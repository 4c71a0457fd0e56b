import { formatDateIN, formatDayMonthYear, monthShortName } from "#shared/rules/business-date.ts";

function readDate(isoDate: string): Date | null {
  const date = new Date(`${isoDate}T00:00:00Z`);
  return /^\d{4}-\d{2}-\d{2}$/.test(isoDate) && !Number.isNaN(date.getTime()) ? date : null;
}

/** 05 Sep */
export function formatIsoDayMonth(isoDate: string): string {
  const date = readDate(isoDate);
  return date ? `${isoDate.slice(8)} ${monthShortName(date.getUTCMonth())}` : isoDate;
}

/** 05 Sep 2026 */
export const formatIsoDayMonthYear = (isoDate: string) =>
  readDate(isoDate) ? formatDayMonthYear(isoDate) : isoDate;

/** 05/09/26 */
export function formatIsoDateSlashed(text: string): string {
  const [year, month, day] = text.slice(0, 10).split("-");
  return year && month && day ? `${day}/${month}/${year.slice(-2)}` : text;
}

/** 05 Sep 2026, 4:05 pm; a day alone has no time to show. */
export const formatDateTimeIN = (at: string | number | Date) =>
  typeof at === "string" && readDate(at)
    ? formatDayMonthYear(at)
    : formatDateIN(new Date(at), {
        day: "2-digit",
        month: "short",
        year: "numeric",
        hour: "numeric",
        minute: "2-digit",
        hour12: true,
      });
