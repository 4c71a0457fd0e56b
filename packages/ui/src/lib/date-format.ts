import {
  businessDateOfTimestamp,
  formatDateIN,
  formatDayMonthYear,
  monthShortName,
} from "#shared/rules/business-date.ts";

/** Where the year is plain, in a table or on a chart: 05 Sep. */
export function formatCellDate(at: string | null | undefined): string {
  const day = at ? businessDateOfTimestamp(at) : "";
  return day ? `${day.slice(8)} ${monthShortName(Number(day.slice(5, 7)) - 1)}` : "-";
}

/** In ledgers and at the head of a bill, as it is written by hand: 05/09/26. */
export function formatLedgerDate(text: string): string {
  const [year, month, day] = text.slice(0, 10).split("-");
  return year && month && day ? `${day}/${month}/${year.slice(-2)}` : text;
}

/** When something happened: 05 Sep 2026, 4:05 pm; a day alone has no time to show. */
export const formatMoment = (at: string) =>
  at.length === "2026-09-05".length
    ? formatDayMonthYear(at)
    : formatDateIN(new Date(at), {
        day: "2-digit",
        month: "short",
        year: "numeric",
        hour: "numeric",
        minute: "2-digit",
        hour12: true,
      });
