/*
 * Stores one pulled page in the mirror. applyPage checks the table's name and the shape of the
 * rows, then opens a transaction in which the table's own writer stores the rows, deleteRows
 * removes what the server dropped, and the cursor is stamped last. Anything that throws on the way
 * undoes the whole page, so the next pull starts from the old cursor and gets it again.
 */
import type { Database } from "better-sqlite3";
import { type SyncPage, type SyncTable, SyncTableSchema } from "#shared/sync/tables.ts";
import { upsertBills } from "./tables/bills.ts";
import { upsertBranches } from "./tables/branches.ts";
import { upsertCustomers } from "./tables/customers.ts";
import { upsertInvoiceSeries } from "./tables/invoice-series.ts";
import { upsertItems } from "./tables/items.ts";
import { advanceLocalSeries } from "./tables/local-series.ts";
import { upsertMoneyAccounts } from "./tables/money-accounts.ts";
import { upsertPriceTiers } from "./tables/price-tiers.ts";
import { upsertSavedAddresses } from "./tables/saved-addresses.ts";
import { upsertSettings } from "./tables/settings.ts";
import { stampPull } from "./tables/sync-state.ts";
import { upsertTemplates } from "./tables/templates.ts";
import { upsertDeviceUsers } from "./tables/users.ts";
import type { PulledRow } from "./upsert.ts";

/**
 * The type asks for an entry for each SyncTable, so a table added to the schema does not compile
 * until it has a writer here. Most writers upsert rows; that of series moves the counter's own
 * numbering forward.
 */
export const UPSERT: Readonly<Record<SyncTable, (db: Database, rows: readonly PulledRow[]) => void>> = {
  priceTiers: upsertPriceTiers,
  items: upsertItems,
  customers: upsertCustomers,
  settings: upsertSettings,
  users: upsertDeviceUsers,
  bills: upsertBills,
  templates: upsertTemplates,
  branches: upsertBranches,
  savedAddresses: upsertSavedAddresses,
  series: advanceLocalSeries,
  invoiceSeries: upsertInvoiceSeries,
  moneyAccounts: upsertMoneyAccounts,
};

/**
 * Typed as plain strings so that any name can be looked up, even one that is no SyncTable.
 */
export const APPLIABLE_SYNC_TABLES: ReadonlySet<string> = new Set(Object.keys(UPSERT));

/** Null where the server never deletes. */
const DELETE_SQL: Readonly<Record<SyncTable, string | null>> = {
  priceTiers: "DELETE FROM price_tiers WHERE id = ?",
  items: "DELETE FROM items WHERE id = ?",
  customers: "DELETE FROM customers WHERE id = ?",
  settings: "DELETE FROM settings WHERE id = ?",
  users: "DELETE FROM users WHERE id = ?",
  bills: "DELETE FROM mirror_bills WHERE id = ?",
  templates: "DELETE FROM templates WHERE id = ?",
  branches: "DELETE FROM branches WHERE id = ?",
  savedAddresses: "DELETE FROM saved_addresses WHERE id = ?",
  series: null,
  invoiceSeries: "DELETE FROM invoice_series WHERE id = ?",
  moneyAccounts: null,
};

export function deleteRows(db: Database, table: SyncTable, ids: readonly string[]): void {
  const sql = DELETE_SQL[table];
  // For a table without a statement the ids are passed over silently.
  if (ids.length === 0 || sql === null) return;
  // Prepared once and then run for each id; for price tiers the same id goes to both statements.
  const statements = [db.prepare(sql)];
  // A retired tier's price must never be charged again.
  if (table === "priceTiers") statements.push(db.prepare("DELETE FROM item_prices WHERE tier_id = ?"));
  for (const id of ids) for (const statement of statements) statement.run(id);
}

/**
 * Asks only for an object; which fields it must have is left to the table's writer and the
 * columns.
 */
function isPulledRow(row: unknown): row is PulledRow {
  return typeof row === "object" && row !== null;
}

/** Rows, deletions and cursor of a page are stored together or not at all. One that came late moves no cursor. */
export function applyPage(
  db: Database,
  table: string,
  { rows, deletedIds, cursor }: Pick<SyncPage, "rows" | "deletedIds" | "cursor">,
  at = new Date(),
  isLate = false,
): void {
  // Both checks come before the transaction, so a page they refuse has written nothing.
  const known = SyncTableSchema.safeParse(table);
  if (!known.success) {
    throw new Error(
      `sync-down: this build cannot store "${table}" — the server offered a table added after it shipped. Update the app.`,
    );
  }
  if (!rows.every(isPulledRow)) throw new TypeError(`sync-down: ${table} sent a row that is no record`);
  // Rows go before deletions, so an id that is in both lists ends up deleted. The stamp belongs
  // inside: a cursor saved without its rows would make the next pull skip them.
  db.transaction(() => {
    UPSERT[known.data](db, rows);
    deleteRows(db, known.data, deletedIds);
    // Stamping a late page could put a cursor back where forgetCursor had cleared it, and the full
    // pull it asked for would not happen.
    if (!isLate) stampPull(db, table, cursor, at);
  })();
}
