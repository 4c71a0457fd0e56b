import type { ExportRow, ExportTable } from "#ui/lib/export-table.ts";
import { labelledTotals } from "./cells.ts";
import { type ExportHeading, exportHeadingLines } from "./heading.ts";
import { eachInSlices } from "./slices.ts";

/** Without it, spreadsheet programs misread the rupee sign and Hindi. */
export const CSV_BOM = "\uFEFF";

/** Also behind marks of its own, so that these come back as well. */
const FORMULA = /^'*[=+\-@\t\r\n]/;
const NUMBER = /^[-+]?[\d\s.,]*$/;

/** A spreadsheet program runs a text like =HYPERLINK(…), also as an item's name: a mark in front keeps it a text. */
const markedText = (text: string) => (FORMULA.test(text) && !NUMBER.test(text) ? `'${text}` : text);
export const withoutTextMark = (field: string) =>
  field.startsWith("'") && FORMULA.test(field) ? field.slice(1) : field;

export function csvField(text: string): string {
  const marked = markedText(text);
  return /[",\r\n]/.test(marked) ? `"${marked.replaceAll('"', '""')}"` : marked;
}

/** Every value as it is stored, so that a program can read it back. */
export async function tableToCsv(table: ExportTable, heading?: ExportHeading | null): Promise<string> {
  const { columns, rows, totals, totalLabel } = table;
  const lines = exportHeadingLines(heading).map(csvField);
  if (lines.length > 0) lines.push("");
  const addRow = (row: ExportRow) => {
    lines.push(columns.map((_, index) => csvField(String(row[index] ?? ""))).join(","));
  };
  addRow(columns.map(({ header }) => header));
  await eachInSlices(rows, addRow);
  if (totals) addRow(labelledTotals(totals, totalLabel));
  return lines.join("\r\n");
}
