/*
 * Lays an items table out in fixed-width characters. Columns first get their share of the roll,
 * then figures that need more take it from the name column, and the name's remaining room decides
 * whether it stays in the row or moves to a line above the figures. Header and item rows are built
 * from the same final widths, so they line up. Texts, columns and widths are matched by index
 * throughout, so no step may reorder them.
 */
import { rule, wrap } from "#shared/printing/roll-text.ts";
import {
  columnShares,
  type ItemsTable,
  type TableColumn,
  visibleColumns,
} from "#shared/templates/items-table.ts";
import { columnText, isFigure, lineNotes, taxHeadLabel } from "../rows.ts";
import type { DocumentView } from "../view.ts";
import { fitText } from "./fit-text.ts";

/**
 * A column that would get fewer characters is dropped, unless it is the quantity or the amount,
 * which are raised to this width.
 */
const MIN_COLUMN = 3;
/** A name with less room than this goes on a line of its own. */
const MIN_NAME = 10;
const INDENT = "  ";

interface RollColumn {
  column: TableColumn;
  width: number;
}

const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0);
const isName = ({ column }: RollColumn) => column.binding === "line.name";

/** How many there are, and what they cost, is said on the narrowest roll too. */
const isNeeded = ({ binding }: TableColumn) => binding === "line.qty" || binding === "line.amount";

/** Shares the line out among the columns; what rounding leaves over goes to the widest. */
function rollColumns(table: ItemsTable, width: number, view: DocumentView): RollColumn[] {
  const visible = visibleColumns(table, view.withoutColumn);
  const shares = columnShares(visible);
  // One blank stands between neighbouring columns, hence the count less one.
  const room = width - (visible.length - 1);
  const columns = visible
    .map((column, index) => ({
      column,
      width: Math.max(Math.floor((shares[index] ?? 0) * room), isNeeded(column) ? MIN_COLUMN : 0),
    }))
    .filter((column) => column.width >= MIN_COLUMN);
  const widths = columns.map((column) => column.width);
  const widest = columns[widths.indexOf(Math.max(...widths))];
  // Dropped columns also free their room here. Shares of 2 to 1 on 32 characters give 20 and 10 of
  // 31; the one left over makes the first 21. With no columns left, `widest` is undefined and
  // nothing happens.
  if (widest) widest.width += width - sum(widths) - (columns.length - 1);
  return columns;
}

/** A figure is never cut: its column takes the room from the name. */
function widenForFigures(columns: readonly RollColumn[], rows: readonly string[][]): RollColumn[] {
  const widened = columns.map((column, index) => {
    const figures = rows.map((texts) => texts[index] ?? "").filter((text) => isFigure(text));
    const needed = isName(column) ? 0 : Math.max(0, ...figures.map((figure) => figure.length));
    return { ...column, width: Math.max(column.width, needed) };
  });
  // The name pays for all widening and its width may even fall below zero, which the caller
  // handles by giving it its own line. Without a name column the row simply grows past the roll.
  const taken = sum(widened.map(({ width }) => width)) - sum(columns.map(({ width }) => width));
  return widened.map((column) => (isName(column) ? { ...column, width: column.width - taken } : column));
}

/** What fits beside the figures, in whole words where it can be, and the rest. */
function splitName(name: string, width: number): [beside: string, below: string] {
  if (name.length <= width) return [name, ""];
  // The search may hit the blank right at `width`, as the part before it still fits. "Copper wire
  // coil, blue" at 19 breaks at index 17; a word too long is cut at the width.
  const blank = name.lastIndexOf(" ", width);
  const cut = blank > 0 ? blank : width;
  return [name.slice(0, cut), name.slice(cut).trim()];
}

export function thermalItemsTableLines(table: ItemsTable, width: number, view: DocumentView): string[] {
  const shared = rollColumns(table, width, view);
  if (shared.length === 0) return [];
  const { lines } = view.data;
  const rows = lines.map((line) => shared.map(({ column }) => columnText(table, column, line, view)));
  const columns = widenForFigures(shared, rows);
  const nameAt = columns.findIndex(isName);
  const nameRoom = columns[nameAt]?.width ?? 0;
  // The second bound keeps a name column that was narrow from the start in the row, as long as it
  // gave nothing away.
  const standsAlone = nameRoom < Math.min(MIN_NAME, shared[nameAt]?.width ?? 0);

  const cells = (texts: readonly string[], isPrinted = (_: RollColumn) => true) =>
    columns
      .map((column, index) => ({
        column,
        text: fitText(texts[index] ?? "", column.width, column.column.align),
      }))
      .filter(({ column }) => isPrinted(column))
      .map(({ text }) => text)
      .join(" ");
  const indented = (text: string) => wrap(text, width - INDENT.length).map((piece) => INDENT + piece);

  // Rows that fit skip `wrap` and are passed on untouched.
  const whole = (row: string) => (row.length > width ? wrap(row, width) : [row]);

  const itemLines = (texts: readonly string[]) => {
    const name = texts[nameAt] ?? "";
    if (standsAlone) {
      const figures = cells(texts, (column) => !isName(column)).padStart(width);
      return [...wrap(name, width), ...whole(figures)];
    }
    const [beside, below] = splitName(name, nameRoom);
    const row = cells(texts.map((text, index) => (index === nameAt ? beside : text)));
    return below ? [...whole(row), ...indented(below)] : whole(row);
  };

  const head = () => {
    const labels = columns.map(({ column }) => taxHeadLabel(column.label, column.binding, view));
    if (!standsAlone) return cells(labels);
    const figures = cells(labels, (column) => !isName(column));
    if (figures.length > width) return fitText(labels.join(" "), width, "right");
    const room = width - figures.length;
    const name = labels[nameAt] ?? "";
    // The name's label needs a blank after it: beside 27 characters of figures on 32, four letters
    // fit and five are left out.
    return (name.length < room ? name : "").padEnd(room) + figures;
  };

  return [
    ...(table.header.show ? [head(), rule(width)] : []),
    ...lines.flatMap((line, index) => [
      ...itemLines(rows[index] ?? []),
      ...lineNotes(table, line, view).flatMap(indented),
    ]),
  ];
}
