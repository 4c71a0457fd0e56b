import type { Database } from "better-sqlite3";
import { sendAgain } from "#main/sync/outbox.ts";
import { prepareOnce } from "../prepare-once.ts";
import type { PulledRow } from "../upsert.ts";

/** The server's mark only ever raises the next number: the counter may have issued further ones offline. */
export function advanceLocalSeries(db: Database, rows: readonly PulledRow[]): void {
  const advance = db.prepare(
    `INSERT INTO local_series (series_code, period_key, document_type, next_seq) VALUES (?, ?, ?, ?)
     ON CONFLICT (series_code, period_key, document_type)
     DO UPDATE SET next_seq = max(next_seq, excluded.next_seq)`,
  );
  const mark = db.prepare(
    `INSERT INTO series_marks (series_code, period_key, document_type, server_next_seq) VALUES (?, ?, ?, ?)
     ON CONFLICT (series_code, period_key, document_type)
     DO UPDATE SET server_next_seq = excluded.server_next_seq`,
  );
  for (const { seriesCode, periodKey, docType, nextSeq } of rows) {
    const known = readSeriesMarks(db, String(seriesCode), String(docType)).find(
      (one) => one.periodKey === periodKey,
    );
    // Perhaps the server works with older data, and has lost what it had received since.
    if (known && known.serverNextSeq > Number(nextSeq)) sendAgain(db, { seriesCode, periodKey, nextSeq });
    advance.run(seriesCode, periodKey, docType, nextSeq);
    mark.run(seriesCode, periodKey, docType, nextSeq);
  }
}

/** What a period's numbers are known to have reached: printed here, and in the server's books. */
interface SeriesMark {
  periodKey: string;
  printedSeq: number;
  serverNextSeq: number;
}

export function readSeriesMarks(db: Database, seriesCode: string, docKey: string): SeriesMark[] {
  return db
    .prepare<[string, string], SeriesMark>(
      `SELECT period_key AS periodKey, printed_seq AS printedSeq, server_next_seq AS serverNextSeq
       FROM series_marks WHERE series_code = ? AND document_type = ?`,
    )
    .all(seriesCode, docKey);
}

export function markPrinted(
  db: Database,
  { seriesCode, periodKey, docKey }: { seriesCode: string; periodKey: string; docKey: string },
  seq: number,
): void {
  prepareOnce(
    db,
    `INSERT INTO series_marks (series_code, period_key, document_type, printed_seq) VALUES (?, ?, ?, ?)
     ON CONFLICT (series_code, period_key, document_type) DO UPDATE SET printed_seq = excluded.printed_seq`,
  ).run(seriesCode, periodKey, docKey, seq);
}
