/*
 * Turns the raw value of a report cell into text by the type of its column.
 */
import type { ReportCell, ReportColumnType } from "#shared/reports/tables.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";

/** Null for a cell without a value. */
export function formatReportCell(type: ReportColumnType, value: ReportCell | undefined): string | null {
  // Only missing values and "" end here; a 0 goes on and is formatted as a figure.
  if (value === null || value === undefined || value === "") return null;
  if (type === "money") return formatRupees(value);
  // A date that formats to nothing is shown as it came.
  if (type === "date") return formatDayMonthYear(String(value)) || String(value);
  if (type === "percent") return `${value}%`;
  return type === "qty" ? formatQty(value) : String(value);
}
