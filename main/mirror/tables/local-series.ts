import type { Database } from "better-sqlite3";
import type { PulledRow } from "../upsert.ts";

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
