import type { Database } from "better-sqlite3";
import { SYNC_BILL_WINDOW_DAYS } from "#shared/sync/tables.ts";
import { META_KEYS, readMeta, writeMeta } from "./meta.ts";
import { forgetCursor } from "./tables/sync-state.ts";

export const LOCAL_BILL_RETENTION_DAYS = SYNC_BILL_WINDOW_DAYS;
const DAY_MS = 24 * 60 * 60 * 1000;

/** Drops what is past the window: own bills counted from their delivery, mirrored ones from their creation. */
export function purgeExpiredLocalBills(
  db: Database,
  now = new Date(),
): { bills: number; payments: number; mirrored: number } {
  const cutoff = new Date(now.getTime() - LOCAL_BILL_RETENTION_DAYS * DAY_MS).toISOString();
  return db.transaction(() => {
    const purgedBefore = Date.parse(readMeta(db, META_KEYS.billsPurgedBefore) ?? cutoff);
    // The clock was ahead, and bills went that belong here: the next pull brings them again.
    if (purgedBefore - Date.parse(cutoff) > DAY_MS) forgetCursor(db, "bills");
    writeMeta(db, META_KEYS.billsPurgedBefore, cutoff);
    db.prepare("DELETE FROM kept_bills WHERE kept_at < ?").run(cutoff);
    db.prepare("DELETE FROM own_numbers WHERE given_at < ?").run(cutoff);
    return {
      bills: db.prepare("DELETE FROM bills WHERE synced_at < ?").run(cutoff).changes,
      payments: db.prepare("DELETE FROM payments WHERE synced_at < ?").run(cutoff).changes,
      mirrored: db.prepare("DELETE FROM mirror_bills WHERE created_at < ?").run(cutoff).changes,
    };
  })();
}

/** Within the transaction that says why. `clearFreePages` belongs behind it. */
export function deleteMirrorData(db: Database): void {
  db.exec(`
      DELETE FROM mirror_bill_items;
      DELETE FROM mirror_bills;
      DELETE FROM kept_bills;
      DELETE FROM kept_answers;
      DELETE FROM stock_hints;
      DELETE FROM item_prices;
      DELETE FROM items;
      DELETE FROM price_tiers;
      DELETE FROM saved_addresses;
      DELETE FROM invoice_series;
      DELETE FROM money_accounts;
      DELETE FROM settings;
      DELETE FROM users;
      DELETE FROM customers WHERE local_origin = 0 OR synced_at IS NOT NULL;
      DELETE FROM bills WHERE synced_at IS NOT NULL;
      DELETE FROM payments WHERE synced_at IS NOT NULL;
      DELETE FROM local_estimates WHERE synced_at IS NOT NULL;
      DELETE FROM sync_state;
      DELETE FROM doubtful_rows;
      UPDATE outbox SET body = NULL WHERE status = 'done';
    `);
}

/** Names and phone numbers would stay readable in the file's free pages and in its log. */
export function clearFreePages(db: Database): void {
  db.exec("VACUUM");
  db.pragma("wal_checkpoint(TRUNCATE)");
}

/**
 * Empties the mirror of the shop's data. Stays: the counter's identity and number series, the outbox, and every
 * document and customer that the server has not received yet.
 */
export function wipeMirrorData(db: Database): { keptUndelivered: number } {
  const wiped = db.transaction(() => {
    const keptUndelivered =
      db.prepare<[], number>("SELECT count(*) FROM bills WHERE synced_at IS NULL").pluck().get() ?? 0;
    deleteMirrorData(db);
    return { keptUndelivered };
  })();
  clearFreePages(db);
  return wiped;
}
