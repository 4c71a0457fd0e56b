import type { ReportTable } from "#shared/reports/tables.ts";
import type { ExportTable } from "#ui/lib/export-table.ts";

export interface ReportLabels {
  column(key: string): string;
  /** What an empty cell means. */
  nullLabel(key: string): string;
  /** The text of a code. */
  code(labelKey: string, value: string): string;
  total: string;
}

/** A report of the shop's server as a table to export. */
export function reportExportTable(
  { columns, rows, totals }: Pick<ReportTable, "columns" | "rows" | "totals">,
  labels: ReportLabels,
): ExportTable {
  return {
    columns: columns.map(({ key, type }) => ({ header: labels.column(key), type })),
    rows: rows.map(({ cells }) =>
      columns.map(({ key, nullKey, labelKey }) => {
        const value = cells[key] ?? null;
        if (value === null || value === "") return nullKey ? labels.nullLabel(nullKey) : value;
        return labelKey && typeof value === "string" ? labels.code(labelKey, value) : value;
      }),
    ),
    ...(Object.keys(totals).length > 0 && {
      totals: columns.map(({ key }) => totals[key] ?? null),
      totalLabel: labels.total,
    }),
  };
}
