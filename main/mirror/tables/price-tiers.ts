/*
 * Stores the price tiers pulled from the server and lists those not marked as deleted, by name. A
 * tier new to the table also resets the sync position of the items.
 */
import type { Database } from "better-sqlite3";
import type { SyncPriceTier } from "#shared/sync/tables.ts";
import { type PulledRow, prepareUpsert } from "../upsert.ts";
import { forgetCursor } from "./sync-state.ts";

export function readPriceTiers(db: Database): SyncPriceTier[] {
  return db
    .prepare<[], Omit<SyncPriceTier, "isDefault"> & { isDefault: number }>(
      `SELECT id, updated_at AS updatedAt, name, is_default AS isDefault
       FROM price_tiers WHERE deleted_at IS NULL ORDER BY name`,
    )
    .all()
    .map((tier) => ({ ...tier, isDefault: tier.isDefault === 1 }));
}

export function upsertPriceTiers(db: Database, rows: readonly PulledRow[]): void {
  const store = prepareUpsert(db, "price_tiers", "id", "name is_default updated_at deleted_at");
  // Must be asked before the rows are stored, as afterwards every id would be known. A row that is
  // merely marked as deleted still counts as known.
  const isKnown = db.prepare("SELECT 1 FROM price_tiers WHERE id = ?");
  // Switched off and on again, it has lost its prices here; the items that have them did not change.
  if (rows.some(({ id }) => !isKnown.get(id))) forgetCursor(db, "items");
  for (const row of rows) store({ ...row, deletedAt: null });
}
