/*
 * Builds the words around an exported table: the lines above it, the name it is saved under, and
 * what its rows were narrowed to. The lines from narrowedDetails can serve as a spec's details, to
 * which exportHeading adds the export date; exportHeadingLines then flattens the heading and drops
 * blank lines.
 */
import { businessDate, businessToday, type Instant, shopTime } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportFormat } from "#ui/kit/list/export-formats.ts";
import type { ListState } from "#ui/kit/list/list-state.ts";
import { formatDateSpan } from "#ui/lib/date-span.ts";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { formatExportDate } from "./cells.ts";

/** Stands above a table. */
export interface ExportHeading {
  shopName: string | null;
  title: string;
  details: readonly string[];
}

/** "Status: Paid" under the title of a file: it holds no more than that. */
export const detailLine = (label: string, value: string) => `${label}: ${value}`;

export function exportHeading(spec: ExportSpec, shopName: string | null): ExportHeading {
  const { title, details = [], omitGenerated = false } = spec;
  const exportedOn = `${translate("common.exportFormat.exportedOn")} ${formatExportDate(businessToday())}`;
  // The date goes last, after the caller's details, and into a new array, so the spec's own list
  // is not changed.
  return { shopName, title, details: omitGenerated ? details : [...details, exportedOn] };
}

export function exportHeadingLines(heading: ExportHeading | null | undefined): string[] {
  if (!heading) return [];
  const lines = [heading.shopName?.trim() ?? "", heading.title, ...heading.details];
  return lines.filter((line) => line.trim() !== "");
}

/** sales-summary-2026-12-23.csv */
export function exportFileName(fileBase: string, format: ExportFormat, now: Instant = shopTime()): string {
  // Only Latin letters and digits survive: "Party Ledger — A&B" gives party-ledger-a-b. A name
  // without any falls back to "export".
  const words = fileBase.toLowerCase().match(/[a-z0-9]+/g) ?? ["export"];
  return `${words.join("-")}-${businessDate(now)}.${format}`;
}

export type Narrowed = Pick<ListState<object, string>, "sought" | "range" | "dates">;

/** What the rows of a list's file were narrowed to, a line each. */
export function narrowedDetails(
  { sought, range, dates }: Narrowed,
  tab: string | false | undefined,
  filters: readonly (readonly [label: string, chosen: string | false | undefined])[],
): string[] {
  const period = range.preset !== "all" && formatDateSpan(dates.from, dates.to);
  const lines = filters.map(([label, chosen]) => chosen && detailLine(label, chosen));
  // An unset tab, empty search, "all" period or unchosen filter is falsy by now, so one filter
  // removes them together.
  return [tab, sought && `“${sought}”`, period, ...lines].filter((line): line is string => Boolean(line));
}
