/*
 * Keeps pulled addresses with their parts as JSON text in a single column, and parses that text
 * again on reading.
 */
import type { Database } from "better-sqlite3";
import type { MirrorSearch } from "#bridge/types.ts";
import type { SyncSavedAddress } from "#shared/sync/tables.ts";
import { boundedLimit } from "../search.ts";
import { type PulledRow, prepareUpsert } from "../upsert.ts";

/**
 * Blank text drops the WHERE clause. Other text is matched as one phrase, in which % and _ keep
 * their LIKE meaning.
 */
export function readSavedAddresses(db: Database, { search, limit }: MirrorSearch): SyncSavedAddress[] {
  const text = search?.trim();
  // Without a search this is "%undefined%", which does no harm because it is bound only when there
  // is text.
  const pattern = `%${text}%`;
  return db
    .prepare<unknown[], Omit<SyncSavedAddress, "parts"> & { parts: string }>(
      `SELECT id, updated_at AS updatedAt, name, phone, parts FROM saved_addresses
       ${text ? "WHERE name LIKE ? OR phone LIKE ?" : ""} ORDER BY name LIMIT ?`,
    )
    .all(...(text ? [pattern, pattern] : []), boundedLimit(limit))
    .map((address) => ({ ...address, parts: JSON.parse(address.parts) }));
}

export function upsertSavedAddresses(db: Database, rows: readonly PulledRow[]): void {
  const store = prepareUpsert(db, "saved_addresses", "id", "name phone parts updated_at");
  for (const row of rows) store({ ...row, parts: JSON.stringify(row.parts) });
}
