import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import {
  type ExportCell,
  type ExportColumn,
  type ExportColumnType,
  type ExportRow,
  isNumericColumn,
} from "#ui/lib/export-table.ts";
import { formatAmount, formatCount, formatQty, tidyAmountText } from "#ui/lib/money-format.ts";

export function exportNumber(value: ExportCell): number | null {
  if (value === null || value === undefined || (typeof value === "string" && value.trim() === ""))
    return null;
  const number = Number(value);
  return Number.isFinite(number) ? number : null;
}

/** 05 Sep 2026; a text that is no date stays as it is. */
export const formatExportDate = (text: string) => formatDayMonthYear(text) || text;

/** A cell as people read it on paper. */
export function formatExportCell(type: ExportColumnType, value: ExportCell): string {
  if (value === null || value === undefined || value === "") return "";
  if (type === "text") return String(value);
  if (type === "date") return formatExportDate(String(value));
  const number = exportNumber(value);
  if (number === null) return String(value);
  if (type === "money") return `₹${formatAmount(number)}`;
  if (type === "int") return formatCount(number);
  return type === "qty" ? formatQty(number) : `${tidyAmountText(String(number))}%`;
}

/** A cell for a spreadsheet: a number where its column holds numbers and it is one. */
export function plainCell(column: ExportColumn, value: ExportCell): string | number {
  const number = isNumericColumn(column) ? exportNumber(value) : null;
  return number ?? String(value ?? "");
}

/** The row of totals with its label, in every format. */
export function labelledTotals(totals: ExportRow, totalLabel = ""): ExportRow {
  return [totalLabel, ...totals.slice(1)];
}
