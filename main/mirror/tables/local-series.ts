import type { Database } from "better-sqlite3";
import type { SyncSeriesMark } from "#shared/sync/tables.ts";
import { META_KEYS, readMeta } from "../meta.ts";
import { prepareOnce } from "../prepare-once.ts";
import type { PulledRow } from "../upsert.ts";

/** The server's mark only ever raises the next number: the counter may have issued further ones offline. */
export function advanceLocalSeries(db: Database, rows: readonly PulledRow[]): void {
  const advance = db.prepare(
    `INSERT INTO local_series (series_code, period_key, document_type, next_seq) VALUES (?, ?, ?, ?)
     ON CONFLICT (series_code, period_key, document_type)
     DO UPDATE SET next_seq = excluded.next_seq WHERE next_seq < excluded.next_seq`,
  );
  const mark = db.prepare(
    `INSERT INTO series_marks (series_code, period_key, document_type, server_next_seq) VALUES (?, ?, ?, ?)
     ON CONFLICT (series_code, period_key, document_type)
     DO UPDATE SET server_next_seq = excluded.server_next_seq,
       handed_in_from = iif(handed_in_from < excluded.server_next_seq, NULL, handed_in_from)`,
  );
  for (const { seriesCode, periodKey, docType, nextSeq } of rows) {
    advance.run(seriesCode, periodKey, docType, nextSeq);
    mark.run(seriesCode, periodKey, docType, nextSeq);
  }
}

/** What a period's numbers are known to have reached: held by somebody, and in the server's books. */
interface SeriesMark {
  periodKey: string;
  printedSeq: number;
  serverNextSeq: number;
}

export interface NumberedSeries {
  seriesCode: string;
  periodKey: string;
  docKey: string;
}

export function readSeriesMarks(db: Database, seriesCode: string, docKey: string): SeriesMark[] {
  return db
    .prepare<[string, string], SeriesMark>(
      `SELECT period_key AS periodKey, printed_seq AS printedSeq, server_next_seq AS serverNextSeq
       FROM series_marks WHERE series_code = ? AND document_type = ?`,
    )
    .all(seriesCode, docKey);
}

/** Somebody holds a paper with this number. */
export function markPrinted(
  db: Database,
  { seriesCode, periodKey, docKey }: NumberedSeries,
  seq: number,
): void {
  prepareOnce(
    db,
    `INSERT INTO series_marks (series_code, period_key, document_type, printed_seq) VALUES (?, ?, ?, ?)
     ON CONFLICT (series_code, period_key, document_type)
     DO UPDATE SET printed_seq = max(printed_seq, excluded.printed_seq)`,
  ).run(seriesCode, periodKey, docKey, seq);
}

/** How often the books were heard to hold a further number: what was asked before that says less. */
const timesBooked = new WeakMap<Database, number>();
export const bookedSoFar = (db: Database): number => timesBooked.get(db) ?? 0;

/** The server's books have this number, as an answer has just said; `isNew`: they had not had it before. */
export function markBooked(db: Database, series: NumberedSeries, seq: number, isNew = true): void {
  timesBooked.set(db, bookedSoFar(db) + 1);
  markPrinted(db, series, seq);
  db.prepare(
    `UPDATE series_marks SET server_next_seq = max(server_next_seq, ?),
       handed_in_from = iif(?, NULL, handed_in_from)
     WHERE series_code = ? AND period_key = ? AND document_type = ?`,
  ).run(seq + 1, Number(isNew), series.seriesCode, series.periodKey, series.docKey);
}

export interface LostNumbers extends NumberedSeries {
  /** The first that the books do not have any more. */
  nextSeq: number;
}

/**
 * Holds the server's whole list against what its books had before, and gives what they have lost since: a restored server
 * is behind, or knows nothing of a series. Customers keep their papers, so that no number up to the last one is given again.
 */
export function compareSeries(db: Database, told: readonly SyncSeriesMark[]): LostNumbers[] {
  const next = new Map(
    told.map(({ seriesCode, periodKey, docType, nextSeq }) => [
      [seriesCode, periodKey, docType].join("|"),
      nextSeq,
    ]),
  );
  const lost = db
    .prepare<[string | null], NumberedSeries & { serverNextSeq: number; handedInFrom: number | null }>(
      `SELECT series_code AS seriesCode, period_key AS periodKey, document_type AS docKey,
         server_next_seq AS serverNextSeq, handed_in_from AS handedInFrom
       FROM series_marks WHERE series_code = ? AND server_next_seq > 1`,
    )
    .all(readMeta(db, META_KEYS.seriesCode))
    .flatMap(({ serverNextSeq, ...series }) => {
      const nextSeq = next.get([series.seriesCode, series.periodKey, series.docKey].join("|")) ?? 1;
      return nextSeq < serverNextSeq ? [{ ...series, nextSeq }] : [];
    });
  const forget = db.prepare(
    `UPDATE series_marks AS mark SET server_next_seq = @nextSeq, handed_in_from = @nextSeq,
       printed_seq = max(printed_seq, server_next_seq - 1, coalesce((
         SELECT next_seq - 1 FROM local_series AS own
         WHERE own.series_code = mark.series_code AND own.period_key = mark.period_key
           AND own.document_type = mark.document_type), 0))
     WHERE series_code = @seriesCode AND period_key = @periodKey AND document_type = @docKey`,
  );
  for (const { handedInFrom: _, ...series } of lost) forget.run(series);
  return lost.filter(({ handedInFrom, nextSeq }) => handedInFrom !== nextSeq);
}
