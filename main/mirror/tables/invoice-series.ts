/*
 * Stores the invoice series pulled from the server and reads them back by prefix, with their flags
 * turned from numbers into booleans. Retired series are returned too, so a caller that wants only
 * usable ones must look at the flag.
 */
import type { Database } from "better-sqlite3";
import type { SyncInvoiceSeries } from "#shared/sync/tables.ts";
import { prepareOnce } from "../prepare-once.ts";
import { type PulledRow, prepareUpsert } from "../upsert.ts";

type Flags = "isDefault" | "retired";

/** The series of every branch that the server sent. */
export function readInvoiceSeries(db: Database): SyncInvoiceSeries[] {
  return prepareOnce<[], Omit<SyncInvoiceSeries, Flags> & Record<Flags, number>>(
    db,
    `SELECT id, updated_at AS updatedAt, branch_id AS branchId, prefix, name, is_default AS isDefault, retired
       FROM invoice_series ORDER BY prefix`,
  )
    .all()
    .map((series) => ({ ...series, isDefault: series.isDefault === 1, retired: series.retired === 1 }));
}

/**
 * Nothing is deleted here: a series that is absent from the rows stays as it was.
 */
export function upsertInvoiceSeries(db: Database, rows: readonly PulledRow[]): void {
  const store = prepareUpsert(
    db,
    "invoice_series",
    "id",
    "branch_id prefix name is_default retired updated_at",
  );
  for (const row of rows) store(row);
}
