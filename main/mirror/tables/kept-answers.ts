import type { Database } from "better-sqlite3";

// Small lists that every bill rests on and no table of the mirror has: the answer as the server gave it last.

export function keepAnswer(db: Database, path: string, data: unknown): void {
  db.prepare("INSERT OR REPLACE INTO kept_answers (path, data) VALUES (?, ?)").run(
    path,
    JSON.stringify(data),
  );
}

/** Undefined when the server was never asked, or when the shop allows no copy. */
export function readAnswer(db: Database, path: string): unknown {
  const text = db.prepare<[string], string>("SELECT data FROM kept_answers WHERE path = ?").pluck().get(path);
  return text === undefined ? undefined : JSON.parse(text);
}
