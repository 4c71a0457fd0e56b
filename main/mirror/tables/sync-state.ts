import type { Database } from "better-sqlite3";

/** Where the next pull of the table goes on; null pulls it from the beginning. */
export function readCursor(db: Database, table: string): string | null {
  return (
    db
      .prepare<[string], string | null>("SELECT cursor FROM sync_state WHERE table_name = ?")
      .pluck()
      .get(table) ?? null
  );
}

export function stampPull(db: Database, table: string, cursor: string | null, at: Date): void {
  db.prepare(
    `INSERT INTO sync_state (table_name, cursor, last_pull_at) VALUES (?, ?, ?)
     ON CONFLICT (table_name) DO UPDATE SET cursor = excluded.cursor, last_pull_at = excluded.last_pull_at`,
  ).run(table, cursor, at.toISOString());
}

/** The next pull brings the whole table. When it was last pulled stays known. */
export function forgetCursor(db: Database, table: string): void {
  db.prepare("UPDATE sync_state SET cursor = NULL WHERE table_name = ?").run(table);
}

/** The server has other data than before: what it changed since then cannot be told from it. */
export function forgetCursors(db: Database): void {
  db.exec("UPDATE sync_state SET cursor = NULL");
}

export function markFullPull(db: Database, table: string, at: Date): void {
  db.prepare("UPDATE sync_state SET last_full_pull_at = ? WHERE table_name = ?").run(at.toISOString(), table);
}

export function readLastPullAt(db: Database, table: string): string | null {
  return (
    db
      .prepare<[string], string | null>("SELECT last_pull_at FROM sync_state WHERE table_name = ?")
      .pluck()
      .get(table) ?? null
  );
}
