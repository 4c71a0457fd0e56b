import { labelledTotals } from "./cells.ts";
import { type ExportHeading, exportHeadingLines } from "./heading.ts";
import type { ExportRow, ExportTable } from "./table.ts";

/** Without it, spreadsheet programs misread the rupee sign and Hindi. */
export const CSV_BOM = "\uFEFF";

export const csvField = (text: string) => (/[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text);

/** Every value as it is stored, so that a program can read it back. */
export function tableToCsv(table: ExportTable, heading?: ExportHeading | null): string {
  const { columns, rows, totals, totalLabel } = table;
  const line = (row: ExportRow) => columns.map((_, index) => csvField(String(row[index] ?? ""))).join(",");
  const headingLines = exportHeadingLines(heading).map(csvField);
  return [
    ...headingLines,
    ...(headingLines.length ? [""] : []),
    columns.map(({ header }) => csvField(header)).join(","),
    ...rows.map(line),
    ...(totals ? [line(labelledTotals(totals, totalLabel))] : []),
  ].join("\r\n");
}
