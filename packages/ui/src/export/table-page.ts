import { businessToday } from "#shared/rules/business-date.ts";
import { documentFontStack } from "#shared/templates/styles.ts";
import { escapeHtml } from "#ui/documents/css.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatExportCell, formatExportDate } from "./cells.ts";
import { eachInSlices } from "./slices.ts";
import { type ExportSpec, type ExportTable, isNumericColumn } from "./table.ts";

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
  const { columns, rows, totals, totalLabel } = table;
  const meta = [
    ...details,
    `${rows.length} ${rowsLabel}`,
    ...(generatedLabel ? [`${generatedLabel} ${formatExportDate(generatedOn)}`] : []),
  ];
  const body: string[] = [];
  await eachInSlices(rows, (row) => {
    // The end tags that HTML lets go are left out: a long table has to fit into one print job.
    const cells = columns.map(({ type }, index) => `<td>${escapeHtml(formatExportCell(type, row[index]))}`);
    body.push(`<tr>${cells.join("")}`);
  });
  const totalsHtml = totals
    ? `<tfoot><tr>${columns
        .map(({ type }, index) => {
          const text = index === 0 ? (totalLabel ?? "") : formatExportCell(type, totals[index]);
          return `<td>${escapeHtml(text)}`;
        })
        .join("")}</tfoot>`
    : "";
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<title>${escapeHtml(title)}</title>
<style>${stylesheet(table)}</style>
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

function stylesheet({ columns }: ExportTable): string {
  const numeric = columns.flatMap((column, index) =>
    isNumericColumn(column) ? [`:nth-child(${index + 1})`] : [],
  );
  return `@page{size:A4 ${columns.length >= LANDSCAPE_MIN_COLUMNS ? "landscape" : "portrait"};margin:12mm}
*{box-sizing:border-box;margin:0;padding:0}
body{font:9pt/1.35 ${documentFontStack()};color:#111;-webkit-print-color-adjust:exact;print-color-adjust:exact}
.shop{font-size:8pt;font-weight:700;text-transform:uppercase}
h1{font-size:15pt;font-weight:700}
.meta{margin:2pt 0 8pt;font-size:8.5pt;color:#444}
table{width:100%;border-collapse:collapse;font-variant-numeric:tabular-nums}
thead{display:table-header-group}
tfoot{display:table-row-group;font-weight:700}
tr{break-inside:avoid}
th,td{padding:3pt 4pt;text-align:left;vertical-align:top;overflow-wrap:anywhere;border-bottom:0.5pt solid #ccc}
th{font-size:8pt;font-weight:700;vertical-align:bottom;background:#f1f5f9}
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
