/*
 * Builds a complete HTML page, with its own print styles, from an export table. The cells are
 * formatted and escaped first, and on the way the longest unbreakable piece of every column is
 * measured. The stylesheet is made from those measures afterwards, so that the type is only as
 * small as the columns require. Rows are gone through in slices, which keeps the window responsive
 * on long tables.
 */
import { businessToday } from "#shared/rules/business-date.ts";
import { documentFontStack } from "#shared/templates/styles.ts";
import { escapeHtml } from "#ui/documents/css.ts";
import { translate } from "#ui/i18n/translate.ts";
import {
  type ExportCell,
  type ExportColumn,
  type ExportSpec,
  type ExportTable,
  isNumericColumn,
} from "#ui/lib/export-table.ts";
import { formatExportCell, formatExportDate } from "./cells.ts";
import { eachInSlices } from "./slices.ts";

/** A table with as many columns is printed across the page. */
export const LANDSCAPE_MIN_COLUMNS = 7;

interface TablePage {
  shopName?: string | null;
  title: string;
  details?: readonly string[];
  /** Stands before the day of the export; left out with it. */
  generatedLabel?: string;
  /** A date or a time. */
  generatedOn?: string;
  rowsLabel: string;
  table: ExportTable;
}

/** A table as an HTML document to print. */
export async function tableToPdfHtml(page: TablePage): Promise<string> {
  const {
    shopName,
    title,
    details = [],
    generatedLabel,
    generatedOn = businessToday(),
    rowsLabel,
    table,
  } = page;
  const { columns, rows, hasOpening, totals, totalLabel } = table;
  // An opening row is not counted: 31 rows with an opening one are reported as 30.
  const meta = [
    ...details,
    `${rows.length - (hasOpening ? 1 : 0)} ${rowsLabel}`,
    ...(generatedLabel ? [`${generatedLabel} ${formatExportDate(generatedOn)}`] : []),
  ];
  // Starts with the headers and is then raised in place by cellText, so it is complete only once
  // the body and the totals have been written.
  const unbroken = columns.map((column) => unbrokenLength(column, column.header));
  const cellText = (column: ExportColumn, index: number, value: ExportCell) => {
    const text = formatExportCell(column.type, value);
    const longest = unbroken[index] ?? 0;
    // A text no longer than the known maximum can't contain a longer word, so the split into words
    // is skipped for it.
    if (text.length > longest) unbroken[index] = Math.max(longest, unbrokenLength(column, text));
    return escapeHtml(text);
  };
  const body: string[] = [];
  await eachInSlices(rows, (row) => {
    // The end tags that HTML lets go are left out: a long table has to fit into one print job.
    const cells = columns.map((column, index) => `<td>${cellText(column, index, row[index])}`);
    body.push(`<tr>${cells.join("")}`);
  });
  // The first column holds the label in place of any total of its own; the other totals go through
  // cellText and count towards the widths.
  const totalsHtml = totals
    ? `<tfoot><tr>${columns
        .map((column, index) => {
          return `<td>${index === 0 ? escapeHtml(totalLabel ?? "") : cellText(column, index, totals[index])}`;
        })
        .join("")}</tfoot>`
    : "";
  // stylesheet is called inside this template, after the rows and totals above have filled the
  // measures; called earlier it would know the headers alone.
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<title>${escapeHtml(title)}</title>
<style>${stylesheet(table, unbroken)}</style>
</head>
<body>
${shopName ? `<p class="shop">${escapeHtml(shopName)}</p>` : ""}
<h1>${escapeHtml(title)}</h1>
<p class="meta">${escapeHtml(meta.join(" · "))}</p>
<table><thead><tr>${columns.map(({ header }) => `<th>${escapeHtml(header)}`).join("")}</thead>
<tbody>${body.join("\n")}</tbody>${totalsHtml}</table>
</body>
</html>`;
}

const PAGE_WIDTH_PT = { portrait: 527, landscape: 774 };
/**
 * Left and right padding of a cell, 4pt each in the stylesheet.
 */
const CELL_PADDING_PT = 8;
const EM_PER_CHARACTER = 0.62;
const FONT_PT = 9;
const MIN_FONT_PT = 5.5;

/** How many characters of a cell must stay on one line: a number whole, of a text its longest word. */
function unbrokenLength(column: ExportColumn, text: string): number {
  // "Blue cotton shirt" in a text column counts 6, "1,234.50" in a numeric one counts 8. An empty
  // text counts 0.
  return isNumericColumn(column) ? text.length : Math.max(...text.split(/\s+/).map((word) => word.length));
}

/** In a table with many columns the type gets smaller before words are broken. */
function fittingFontPt(unbroken: readonly number[], pageWidth: number): number {
  // Ten columns of 16 characters across the page: (774 - 80) / (160 * 0.62) is 6.995, cut down to
  // 6.9pt. Rounding up could overrun the width. With no characters at all the division gives
  // Infinity, and FONT_PT holds.
  const characters = unbroken.reduce((sum, length) => sum + length, 0);
  const room = pageWidth - unbroken.length * CELL_PADDING_PT;
  return Math.min(FONT_PT, Math.floor((room / (characters * EM_PER_CHARACTER)) * 10) / 10);
}

function stylesheet({ columns }: ExportTable, unbroken: readonly number[]): string {
  const orientation = columns.length >= LANDSCAPE_MIN_COLUMNS ? "landscape" : "portrait";
  const fitting = fittingFontPt(unbroken, PAGE_WIDTH_PT[orientation]);
  // Below the minimum the type stops shrinking and words may break instead. "anywhere" also lets
  // the browser count those breaks when it sizes columns, which "break-word" does not.
  const font = Math.max(fitting, MIN_FONT_PT);
  const wrapping = fitting < MIN_FONT_PT ? "anywhere" : "break-word";
  // nth-child counts from 1, so the column at index 2 is :nth-child(3).
  const numeric = columns.flatMap((column, index) =>
    isNumericColumn(column) ? [`:nth-child(${index + 1})`] : [],
  );
  // The header group repeats on every printed page, while the footer is made a plain row group so
  // that the totals come once, after the last row.
  return `@page{size:A4 ${orientation};margin:12mm}
*{box-sizing:border-box;margin:0;padding:0}
body{font:9pt/1.35 ${documentFontStack()};color:#111;-webkit-print-color-adjust:exact;print-color-adjust:exact}
.shop{font-size:8pt;font-weight:700;text-transform:uppercase}
h1{font-size:15pt;font-weight:700}
.meta{margin:2pt 0 8pt;font-size:8.5pt;color:#444}
table{width:100%;border-collapse:collapse;font-size:${font}pt;font-variant-numeric:tabular-nums}
thead{display:table-header-group}
tfoot{display:table-row-group;font-weight:700}
tr{break-inside:avoid}
th,td{padding:3pt 4pt;text-align:left;vertical-align:top;overflow-wrap:${wrapping};border-bottom:0.5pt solid #ccc}
td{white-space:pre-wrap}
th{font-size:${font - 1}pt;font-weight:700;vertical-align:bottom;background:#f1f5f9}
tfoot td{background:#f1f5f9;border-top:1pt solid #111}
${numeric.length ? `:is(th,td):is(${numeric.join()}){text-align:right;white-space:nowrap;overflow-wrap:normal}` : ""}`;
}

export const tablePdfHtml = (spec: ExportSpec, shopName: string | null) =>
  tableToPdfHtml({
    shopName,
    title: spec.title,
    details: spec.details,
    generatedLabel: spec.omitGenerated ? undefined : translate("common.exportFormat.exportedOn"),
    rowsLabel: translate("common.exportFormat.rows"),
    table: spec.table,
  });
