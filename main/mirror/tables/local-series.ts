import type { Database } from "better-sqlite3";
import type { PulledRow } from "../upsert.ts";

/** Leaves one number out of each series of the document, the shop's own invoice series included. */
export function skipLocalNumber(db: Database, seriesCode: string, document: string): void {
  db.prepare(
    `UPDATE local_series SET next_seq = next_seq + 1
     WHERE series_code = ? AND (document_type = ? OR document_type LIKE ? || ':%')`,
  ).run(seriesCode, document, document);
}

/** The server's mark only ever raises the next number: the counter may have issued further ones offline. */
export function advanceLocalSeries(db: Database, rows: readonly PulledRow[]): void {
  const advance = db.prepare(
    `INSERT INTO local_series (series_code, period_key, document_type, next_seq) VALUES (?, ?, ?, ?)
     ON CONFLICT (series_code, period_key, document_type)
     DO UPDATE SET next_seq = max(next_seq, excluded.next_seq)`,
  );
  for (const { seriesCode, periodKey, docType, nextSeq } of rows) {
    advance.run(seriesCode, periodKey, docType, nextSeq);
  }
}
