import type { Database } from "better-sqlite3";

interface PullState {
  /** Of the last pull from the beginning, which only its own pages continue. */
  pullId: number;
  /** Where the next pull goes on; null begins anew. */
  cursor: string | null;
  lastRowAt: string | null;
}

export const readPullState = (db: Database, table: string): PullState =>
  db
    .prepare<[string], PullState>(
      `SELECT pull_id AS pullId, cursor, last_row_at AS lastRowAt FROM sync_state WHERE table_name = ?`,
    )
    .get(table) ?? { pullId: 0, cursor: null, lastRowAt: null };

export function beginPull(db: Database, table: string): void {
  db.prepare(
    `INSERT INTO sync_state (table_name, pull_id) VALUES (?, 1)
     ON CONFLICT (table_name) DO UPDATE SET pull_id = pull_id + 1, cursor = NULL, last_row_at = NULL`,
  ).run(table);
}

export function noteLastRow(db: Database, table: string, updatedAt: string): void {
  db.prepare("UPDATE sync_state SET last_row_at = ? WHERE table_name = ?").run(updatedAt, table);
}

export function stampPull(db: Database, table: string, cursor: string | null, at: Date): void {
  db.prepare(
    `INSERT INTO sync_state (table_name, cursor, last_pull_at) VALUES (?, ?, ?)
     ON CONFLICT (table_name) DO UPDATE SET cursor = excluded.cursor, last_pull_at = excluded.last_pull_at`,
  ).run(table, cursor, at.toISOString());
}

/** The next pull brings the whole table, whatever one that is under way still stores. When it was last pulled stays known. */
export function forgetCursor(db: Database, table: string): void {
  db.prepare("UPDATE sync_state SET cursor = NULL, pull_id = pull_id + 1 WHERE table_name = ?").run(table);
}

/** The server has other data than before: what it changed since then cannot be told from it. */
export function forgetCursors(db: Database): void {
  db.exec("UPDATE sync_state SET cursor = NULL, pull_id = pull_id + 1");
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
