import type { Database } from "better-sqlite3";

// The documents that the server has numbered for this counter under the counter's letter: as in an outage, it is this counter
// that gave them to customers.

export function noteNumberedForUs(db: Database, id: string, number: string, at: Date): void {
  db.prepare("INSERT OR IGNORE INTO own_numbers (document_id, number, given_at) VALUES (?, ?, ?)").run(
    id,
    number,
    at.toISOString(),
  );
}

export const wasNumberedForUs = (db: Database, id: string): boolean =>
  db.prepare("SELECT 1 FROM own_numbers WHERE document_id = ?").get(id) !== undefined;
