import SqliteDatabase, { type Database } from "better-sqlite3";
import { assertTenant } from "./meta.ts";
import { migrateLocalDb } from "./migrate.ts";

export const LOCAL_DB_FILENAME = "tobrenk-local.db";

export const LOCAL_DB_PRAGMAS = [
  "journal_mode = WAL",
  // A finalized bill must survive a power cut in the next second.
  "synchronous = FULL",
  "foreign_keys = ON",
  "busy_timeout = 5000",
] as const;

export function applyPragmas(db: Database): void {
  for (const pragma of LOCAL_DB_PRAGMAS) db.pragma(pragma);
}

/** Opens or creates the mirror and brings its schema up to date. */
export function openLocalDb({ filename, tenantId }: { filename: string; tenantId?: string }): Database {
  const db = new SqliteDatabase(filename);
  try {
    applyPragmas(db);
    migrateLocalDb(db);
    if (tenantId !== undefined) assertTenant(db, tenantId);
    return db;
  } catch (error) {
    db.close();
    throw error;
  }
}
