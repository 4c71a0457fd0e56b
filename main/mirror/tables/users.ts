/*
 * Stores the staff of a pulled page, with permissions and branch ids as JSON text.
 */
import type { Database } from "better-sqlite3";
import { SyncDeviceUserSchema } from "#shared/staff/pin.ts";
import { type PulledRow, prepareUpsert } from "../upsert.ts";

/** Leaves the lockout of wrong PINs alone: that is this counter's own knowledge. */
export function upsertDeviceUsers(db: Database, rows: readonly PulledRow[]): void {
  // All rows are parsed before the first is stored, so a bad one throws with nothing written yet,
  // and applyPage gives up the page.
  const users = rows.map((row) => SyncDeviceUserSchema.parse(row));
  const store = prepareUpsert(
    db,
    "users",
    "id",
    "name pin_hash pin_updated_at updated_at permissions role_name branch_ids",
  );
  for (const user of users) {
    store({
      ...user,
      permissions: JSON.stringify(user.permissions),
      branchIds: JSON.stringify(user.branchIds),
    });
  }
}
