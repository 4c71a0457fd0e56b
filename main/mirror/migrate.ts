/*
 * Brings the schema of an open SQLite file up to date by running the listed migrations whose
 * version its schema_migrations table does not hold, each in a transaction of its own.
 */
import type { Database } from "better-sqlite3";
import { LOCAL_MIGRATIONS, type Migration } from "./migrations.ts";

export function tableExists(db: Database, name: string): boolean {
  return db.prepare("SELECT 1 FROM sqlite_schema WHERE type = 'table' AND name = ?").get(name) !== undefined;
}

export function appliedVersions(db: Database): Set<number> {
  // A new file has no such table yet: the first migration creates it.
  if (!tableExists(db, "schema_migrations")) return new Set();
  return new Set(db.prepare<[], number>("SELECT version FROM schema_migrations").pluck().all());
}

export function runMigration(db: Database, { version, name, sql }: Migration): void {
  // Schema change and record stand or fall together, so a step that throws is pending again at the
  // next run, while those before it stay applied.
  db.transaction(() => {
    db.exec(sql);
    db.prepare("INSERT INTO schema_migrations (version, name, applied_at) VALUES (?, ?, ?)").run(
      version,
      name,
      new Date().toISOString(),
    );
  })();
}

/** Runs what the file has not seen, in the order of the list, and tells how many that were. */
export function migrateLocalDb(db: Database): number {
  const applied = appliedVersions(db);
  const pending = LOCAL_MIGRATIONS.filter(({ version }) => !applied.has(version));
  for (const migration of pending) runMigration(db, migration);
  return pending.length;
}
