import type { Database } from "better-sqlite3";
import { isDamage } from "./build-anew.ts";

/**
 * Tries what the counter begins with. Where a page of an index is damaged, all indexes are built anew from their tables: no
 * row is lost, and the till opens. Throws when a table is damaged as well.
 */
export function mendIndexes(db: Database, begin: () => unknown): void {
  try {
    begin();
  } catch (error) {
    if (!isDamage(error)) throw error;
    buildIndexesAnew(db);
  }
}

/** SQLite's own REINDEX and DROP INDEX read the damaged page. */
function buildIndexesAnew(db: Database): void {
  const own = "FROM sqlite_master WHERE type = 'index' AND sql IS NOT NULL";
  const indexes = db.prepare<[], string>(`SELECT sql ${own}`).pluck().all();
  db.unsafeMode(true);
  try {
    db.transaction(() => {
      db.pragma("writable_schema = ON");
      db.exec(`DELETE ${own}`);
      db.pragma("writable_schema = RESET");
      db.exec(indexes.join(";"));
    }).immediate();
  } finally {
    db.pragma("writable_schema = OFF");
    db.unsafeMode(false);
  }
  // The damaged page belongs to nothing now.
  db.exec("VACUUM");
}
