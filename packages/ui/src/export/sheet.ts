import type { ExportRow, ExportTable } from "#ui/lib/export-table.ts";
import { labelledTotals, plainCell } from "./cells.ts";
import { type ExportHeading, exportHeadingLines } from "./heading.ts";

export interface SheetCell {
  value: string | number;
  /** Written with two decimals and grouped. */
  money?: boolean;
  bold?: boolean;
  /** On the ground of headers and totals. */
  shaded?: boolean;
  /** Whatever is typed there stays a text. */
  keepsText?: boolean;
  wrap?: boolean;
  /** "#B91C1C" */
  colour?: string;
}
export type SheetRow = readonly SheetCell[];

const MIN_WIDTH = 8;
const MAX_WIDTH = 48;

/** The rows of a spreadsheet, one at a time: a long table need not stand in memory twice. */
export function* tableToSheet(table: ExportTable, heading?: ExportHeading | null): Generator<SheetRow> {
  const { columns, rows, totals, totalLabel } = table;
  const lines = exportHeadingLines(heading);
  for (const value of lines) yield [{ value, bold: value === heading?.title }];
  if (lines.length > 0) yield [];
  yield columns.map(({ header }) => ({ value: header, bold: true, shaded: true }));

  const cellsOf = (row: ExportRow): SheetCell[] =>
    columns.map((column, index) => {
      const value = plainCell(column, row[index]);
      return typeof value === "number" && column.type === "money" ? { value, money: true } : { value };
    });
  for (const row of rows) yield cellsOf(row);
  if (!totals) return;
  yield cellsOf(labelledTotals(totals, totalLabel)).map((cell) => ({ ...cell, bold: true, shaded: true }));
}

/** In characters, by the longest value. */
export function sheetColumnWidths({ columns, rows }: ExportTable): number[] {
  return columns.map(({ header }, index) => {
    let longest = header.length;
    for (const row of rows) longest = Math.max(longest, String(row[index] ?? "").length);
    return Math.min(MAX_WIDTH, Math.max(MIN_WIDTH, longest + 2));
  });
}

/** The rows above the header row. */
export function sheetHeadingRowCount(heading?: ExportHeading | null): number {
  const lines = exportHeadingLines(heading).length;
  return lines && lines + 1;
}
