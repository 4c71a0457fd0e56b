/*
 * Turns a ledger into the general export table, with an optional opening row before the entries
 * and closing figures as totals. One column list drives headers and cells alike, so both stay
 * aligned when a label is absent and its column drops out. The period line for such a ledger is
 * worded here too.
 */
import type { ExportCell, ExportColumnType, ExportTable } from "#ui/lib/export-table.ts";
import { formatExportDate } from "./cells.ts";

interface LedgerRow {
  date: string;
  type: string;
  reference: ExportCell;
  party?: ExportCell;
  account?: ExportCell;
  rate?: ExportCell;
  debit: ExportCell;
  credit: ExportCell;
  balance: ExportCell;
}

export interface ExportLedger {
  opening?: { date: string; balance: ExportCell } | null;
  rows: readonly LedgerRow[];
  closing?: { debit: ExportCell; credit: ExportCell; balance: ExportCell } | null;
}

export interface LedgerLabels
  extends Record<"date" | "type" | "reference" | "debit" | "credit" | "balance", string> {
  opening: string;
  closing: string;
  /** These columns are there only with a label. */
  party?: string | undefined;
  account?: string | undefined;
  rate?: string | undefined;
}

/**
 * The order here is the order of the columns in the export.
 */
const COLUMNS = [
  ["date", "date"],
  ["type", "text"],
  ["reference", "text"],
  ["party", "text"],
  ["account", "text"],
  ["rate", "text"],
  ["debit", "money"],
  ["credit", "money"],
  ["balance", "money"],
] as const satisfies readonly (readonly [keyof LedgerRow, ExportColumnType])[];

export function ledgerTable({ opening, rows, closing }: ExportLedger, labels: LedgerLabels): ExportTable {
  const shown = COLUMNS.flatMap(([key, type]) => {
    const header = labels[key];
    return header === undefined ? [] : [{ key, header, type }];
  });
  // Fields a row lacks become null, so the opening row and the totals have as many cells as the
  // columns.
  const cellsOf = (row: Partial<LedgerRow>) => shown.map(({ key }) => row[key] ?? null);
  // The opening row carries its label in the type column, with debit and credit left empty.
  const first = opening && { date: opening.date, type: labels.opening, balance: opening.balance };
  return {
    columns: shown.map(({ header, type }) => ({ header, type })),
    rows: [...(first ? [cellsOf(first)] : []), ...rows.map(cellsOf)],
    ...(first && { hasOpening: true }),
    ...(closing && { totals: cellsOf(closing), totalLabel: labels.closing }),
  };
}

/** "01 Apr 2026 – 23 Dec 2026", "23 Dec 2026" for one day, or "Balance as of 23 Dec 2026". */
export function ledgerPeriodLine(
  { from, to }: { from?: string | null; to: string },
  allTimeLabel: string,
): string {
  // Cutting to ten characters drops any time, so "2026-12-23T19:00:00Z" counts as the 23rd as
  // written.
  const end = formatExportDate(to.slice(0, 10));
  if (!from) return `${allTimeLabel} ${end}`;
  const start = formatExportDate(from.slice(0, 10));
  return start === end ? end : `${start} – ${end}`;
}
