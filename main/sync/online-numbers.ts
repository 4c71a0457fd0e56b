import type { Database } from "better-sqlite3";
import { readEnrolment } from "#main/device/enrolment.ts";
import { readTillBranch } from "#main/mirror/tables/branches.ts";
import { issueNextNumber, type OfflineDocument, resolveOfflineSeries } from "#main/offline/numbering.ts";

/** The counter code when documents made online carry it too, so that both draw on the same numbers. */
export function sharedSeriesCode(db: Database): string | null {
  const isShared = readTillBranch(db)?.numberMode === "counter_always";
  return isShared ? (readEnrolment(db)?.seriesCode ?? null) : null;
}

/** Writes by which the server gives a number. */
const NUMBERING_WRITES: [path: RegExp, document: OfflineDocument][] = [
  [/^\/api\/v1\/bills\/[^/]+\/finalize$/, "invoice"],
  [/^\/api\/v1\/bills$/, "draft"],
  [/^\/api\/v1\/estimates$/, "estimate"],
];

/**
 * A write of the page was sent and no reply came. The server may have given the next number to it, and would refuse a
 * second document of that number for good: better that one is missing.
 */
export function skipLostNumber(db: Database, path: string, now: Date): void {
  const seriesCode = sharedSeriesCode(db);
  const [, document] = NUMBERING_WRITES.find(([pattern]) => pattern.test(path)) ?? [];
  if (!seriesCode || !document) return;
  const series = document === "invoice" ? resolveOfflineSeries(db, undefined) : null;
  issueNextNumber(db, seriesCode, document, now, series);
}
