/*
 * Builds the HTML for a layout's items table from the document's lines. The visible columns are
 * settled first, and head, goods, filler and totals rows all run over that same list through one
 * row helper, so their cells stay aligned. Cell text comes from columnText and lineNotes and is
 * escaped here before it enters the markup. The sums in the foot do not come from the printed
 * cells: columnSum reads the line values again through the view.
 */
import type { DocumentLine } from "#shared/documents/data.ts";
import { bindingByKey, isCustomBinding } from "#shared/templates/catalog.ts";
import {
  columnShares,
  type ItemsTable,
  type TableColumn,
  visibleColumns,
} from "#shared/templates/items-table.ts";
import { borderCss, cssPt, escapeHtml, escapeHtmlMultiline, paddingCss, styleAttribute } from "../css.ts";
import { numberIn, withCurrency } from "../display-texts.ts";
import { columnText, isFigure, lineNotes, taxHeadLabel } from "../rows.ts";
import type { DocumentView } from "../view.ts";

/**
 * Accepts "1,840.00" and "-3" but not "C-3" or "5 kg": the pattern is anchored at both ends, so a
 * single letter disqualifies the value.
 */
const PLAIN_AMOUNT = /^-?\d[\d,]*(\.\d+)?$/;

export function itemsTableHtml(table: ItemsTable, view: DocumentView): string {
  const columns = visibleColumns(table, view.withoutColumn);
  // Without a visible column nothing is printed, not even the outer border.
  if (columns.length === 0) return "";
  const { lines, currencySymbol } = view.data;

  const padding = `padding:${cssPt(table.rowPaddingPt)} ${cssPt(table.cellPaddingXPt)}`;
  // Rules stand only between neighbours: the first column or line gets none, since the outer
  // border or the header's own line marks that edge.
  const edge = (side: string, border: string | null, isFirst: boolean) =>
    border && !isFirst ? `border-${side}:${border}` : "";
  const columnBorder = borderCss(table.borders.column);
  const rowBorder = borderCss(table.borders.row);
  const headerBorder = borderCss(table.borders.header);
  const outerBorder = borderCss(table.borders.outer);

  /** One row: a cell for each column, ruled off from the one before it. */
  const row = (
    cell: (
      column: TableColumn,
      index: number,
    ) => { html: string; style: string[]; tag?: string; name?: string },
    background = "",
  ) => {
    const cells = columns.map((column, index) => {
      const { html, style, tag = "td", name } = cell(column, index);
      const css = styleAttribute([...style, edge("left", columnBorder, index === 0)]);
      return `<${tag}${name ? ` class="${name}"` : ""}${css}>${html}</${tag}>`;
    });
    return `<tr${styleAttribute([background])}>${cells.join("")}</tr>`;
  };
  // The index counts from 0, so the second, fourth and sixth rows are shaded.
  const zebra = (index: number) => (table.zebra && index % 2 === 1 ? `background:${table.zebra}` : "");

  const widths = columnShares(columns).map((share) => `<col style="width:${(share * 100).toFixed(3)}%">`);

  const { header } = table;
  const head = row((column) => ({
    tag: "th",
    html: escapeHtml(taxHeadLabel(column.label, column.binding, view)),
    style: [
      `text-align:${header.align ?? column.align}`,
      ...(header.paddingPt ? paddingCss(header.paddingPt) : [padding]),
      headerBorder ? `border-bottom:${headerBorder}` : "",
      header.background ? `background:${header.background}` : "",
      header.color ? `color:${header.color}` : "",
      header.fontSizePt ? `font-size:${cssPt(header.fontSizePt)}` : "",
      `font-weight:${header.fontWeight}`,
      header.uppercase ? "text-transform:uppercase" : "",
      header.letterSpacingPt === 0 ? "" : `letter-spacing:${cssPt(header.letterSpacingPt)}`,
    ],
  }));

  // Prefix, currency and suffix go only with a bound value that is not empty; otherwise an empty
  // cell would show a lone currency sign. The notes are markup already, so they are joined on
  // after the name has been escaped.
  const cellHtml = (column: TableColumn, line: DocumentLine) => {
    const value = columnText(table, column, line, view);
    const currency = column.showCurrency ? currencySymbol : "";
    const text =
      value && column.kind === "binding"
        ? `${column.prefix ?? ""}${withCurrency(currency, value)}${column.suffix ?? ""}`
        : value;
    if (column.binding !== "line.name") return escapeHtml(text);
    const notes = lineNotes(table, line, view).map(
      (note) => `<div class="ln-desc">${escapeHtmlMultiline(note)}</div>`,
    );
    return escapeHtml(text) + notes.join("");
  };
  // The name is exempt from the figure test because one like "500 g" would match its pattern and
  // be set as a quantity.
  const cellClass = (column: TableColumn, line: DocumentLine) => {
    const isName = column.binding === "line.name";
    if (!isName && isFigure(columnText(table, column, line, view))) return "figure";
    return column.wrap ? "" : "nowrap";
  };
  const body = lines.map((line, number) =>
    row(
      (column) => ({
        html: cellHtml(column, line),
        name: cellClass(column, line),
        style: [
          `text-align:${column.align}`,
          padding,
          edge("top", rowBorder, number === 0),
          column.fontWeight ? `font-weight:${column.fontWeight}` : "",
          column.color ? `color:${column.color}` : "",
        ],
      }),
      zebra(number),
    ),
  );
  // With minRows 10 and 7 lines this adds 3 rows; with 12 lines the maximum keeps the length at 0.
  // Shading carries on from the goods: the first filler row then has index 7 and is shaded.
  const filler = Array.from({ length: Math.max(table.minRows - lines.length, 0) }, (_, index) =>
    row(
      () => ({ html: "&nbsp;", style: [padding, edge("top", rowBorder, false)] }),
      zebra(lines.length + index),
    ),
  );

  // In label mode the first column gives up its sum to the label, even where it holds figures.
  const sums = columns.map((column, index) =>
    table.totalsRow === "label" && index === 0 ? table.totalsLabel : columnSum(column, view),
  );
  const totals = row((column, index) => ({
    html: escapeHtml(sums[index] ?? ""),
    style: [
      `text-align:${column.align}`,
      padding,
      // The first column is often that of the serial numbers: its label runs on into an empty cell.
      index === 0 && sums[1] === "" ? "white-space:nowrap" : "",
      "font-weight:700",
      headerBorder ? `border-top:${headerBorder}` : "",
    ],
  }));

  const style = styleAttribute([
    outerBorder ? `border:${outerBorder}` : "",
    table.bodyFontSizePt ? `font-size:${cssPt(table.bodyFontSizePt)}` : "",
  ]);
  return [
    `<table class="pg-items"${style}><colgroup>${widths.join("")}</colgroup>`,
    header.show ? `<thead>${head}</thead>` : "",
    `<tbody>${body.join("")}${filler.join("")}</tbody>`,
    table.totalsRow === "none" ? "" : `<tfoot>${totals}</tfoot>`,
    "</table>",
  ].join("");
}

/** Prices of one piece add up to nothing. */
const UNIT_PRICES = ["line.rate", "line.askPrice", "line.mrp"];

/** Only what counts something is added up: digits in names, codes and dates are no amounts. */
function columnSum(column: TableColumn, view: DocumentView): string {
  const { kind, binding } = column;
  if (kind !== "binding" || !binding || UNIT_PRICES.includes(binding)) return "";
  // Empty values are dropped first, or one line without an entry would fail the pattern below and
  // cost a custom column its sum.
  const values = view.data.lines.map((line) => view.line(line, binding)).filter((value) => value !== "");
  // For a custom field the values themselves decide, and one that is no plain amount leaves the
  // whole column without a sum. Other fields go by their kind in the catalog.
  const isSummed = isCustomBinding(binding)
    ? values.every((value) => PLAIN_AMOUNT.test(value))
    : ["money", "qty"].includes(bindingByKey(binding)?.kind ?? "");
  const numbers = values.map(numberIn).filter(Number.isFinite);
  if (!isSummed || numbers.length === 0) return "";
  // 3 and 1.125 give "4.125"; 1840 twice gives "3680.000", which loses one zero and prints as
  // "3680.00". Two decimals therefore remain at the least, and no thousands separators are put in.
  const sum = numbers.reduce((total, value) => total + value, 0);
  // Grams are thousandths of a kilogram.
  return sum.toFixed(3).replace(/0$/, "");
}
