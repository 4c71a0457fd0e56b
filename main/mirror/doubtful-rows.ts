import type { Database } from "better-sqlite3";
import { z } from "zod";
import type { SyncTable } from "#shared/sync/tables.ts";

const RowSchema = z.object({ id: z.string() });

/**
 * What a pull from the beginning may find gone. Bills and number series stay, since lost ones are known by them; so does
 * whoever was written down here and has not arrived, or has become another customer there.
 */
const PULLED_ROWS: Readonly<Record<SyncTable, string | null>> = {
  priceTiers: "price_tiers",
  items: "items",
  customers: "customers WHERE deleted_at IS NULL AND (local_origin = 0 OR synced_at IS NOT NULL)",
  settings: "settings",
  users: "users",
  bills: null,
  templates: "templates",
  branches: "branches",
  savedAddresses: "saved_addresses",
  series: null,
  invoiceSeries: "invoice_series",
  moneyAccounts: "money_accounts",
};

/** Until the server has named it again, nobody knows whether it still has what is here. */
export function doubtRows(db: Database, table: SyncTable): void {
  db.prepare("DELETE FROM doubtful_rows WHERE table_name = ?").run(table);
  const rows = PULLED_ROWS[table];
  if (rows) db.prepare(`INSERT INTO doubtful_rows SELECT ?, id FROM ${rows}`).run(table);
}

export function confirmRows(db: Database, table: SyncTable, rows: readonly unknown[]): void {
  // On a new counter there are none, and the first copy is a large one.
  if (!db.prepare("SELECT 1 FROM doubtful_rows WHERE table_name = ? LIMIT 1").get(table)) return;
  const ids = rows.map((row) => RowSchema.parse(row).id);
  db.prepare("DELETE FROM doubtful_rows WHERE table_name = ? AND id IN (SELECT value FROM json_each(?))").run(
    table,
    JSON.stringify(ids),
  );
}

/** What the server did not name from the first page to the last, but for what documents name that it is still to get. */
export function takeForgottenRows(db: Database, table: SyncTable): string[] {
  const doubtful = db
    .prepare<[string], string>("SELECT id FROM doubtful_rows WHERE table_name = ?")
    .pluck()
    .all(table);
  if (doubtful.length === 0) return [];
  db.prepare("DELETE FROM doubtful_rows WHERE table_name = ?").run(table);
  const waiting = db
    .prepare<[], string>("SELECT body FROM outbox WHERE status <> 'done' AND body IS NOT NULL")
    .pluck()
    .all()
    .join("\n");
  return doubtful.filter((id) => !waiting.includes(id));
}
