import type { Database } from "better-sqlite3";
import { prepareOnce } from "#main/mirror/prepare-once.ts";
import { readTillBranch } from "#main/mirror/tables/branches.ts";
import { readInvoiceSeries } from "#main/mirror/tables/invoice-series.ts";
import { markPrinted, readSeriesMarks } from "#main/mirror/tables/local-series.ts";
import { invoiceSeriesDocKey } from "#shared/commerce/invoice-series.ts";
import { financialYearOf } from "#shared/rules/business-date.ts";
import { numberFormatFor } from "#shared/rules/number-preview.ts";
import {
  formatDocumentNumber,
  HIDDEN_YEAR_PERIOD_PREFIX,
  hiddenYearFinancialYear,
  NEVER_PERIOD_PREFIX,
  NUMBERING_RESETS,
  offlineBillingAllowed,
  printedPeriodYear,
  seriesPeriodKey,
} from "#shared/rules/numbering.ts";
import type { SyncInvoiceSeries } from "#shared/sync/tables.ts";
import { readBillingRules, readNumberingRules } from "./shop-rules.ts";

export const LOCAL_SERIES_START_SEQ = 1;

export const OFFLINE_DOCUMENTS = ["invoice", "estimate", "draft"] as const;
export type OfflineDocument = (typeof OFFLINE_DOCUMENTS)[number];

/** One of the branch's invoice series; null stands for the shop's standard one. */
export type SeriesChoice = { id: string; prefix: string } | null;

export interface IssuedNumber {
  number: string;
  /** The counter code, which keeps this counter's numbers apart from all others. */
  seriesCode: string;
  financialYear: string;
  /** What the sequence is counted by; differs from the financial year under other reset rules. */
  periodKey: string;
  seq: number;
}

interface PrintedNumber {
  seriesCode: string;
  document: OfflineDocument;
  at: Date;
  invoiceSeries: SeriesChoice | undefined;
}

export class OfflineSeriesError extends Error {
  override readonly name = "OfflineSeriesError";
}

/** The document's own format, with what holds for all numbers of the shop. */
export function readNumberFormat(db: Database, document: OfflineDocument) {
  const settings = readNumberingRules(db);
  return { ...settings, ...numberFormatFor(settings, document) };
}

export interface Series {
  seriesCode: string;
  /** The document type, or the invoice series. */
  docKey: string;
  periodKey: string;
  /** Further series of the branch that print the same numbers: all count on together. */
  twins?: readonly string[];
}

/** The series from which a document of this moment is numbered. */
export function currentSeries(
  db: Database,
  seriesCode: string,
  document: OfflineDocument,
  at: Date,
  invoiceSeries: SeriesChoice = null,
  { reset, prefix, showYear } = readNumberFormat(db, document),
): Series {
  const docKey = invoiceSeries ? invoiceSeriesDocKey(invoiceSeries.id) : document;
  const ownPrefix = invoiceSeries?.prefix ?? prefix;
  const alike = document === "invoice" ? invoiceSeriesWith(db, ownPrefix, prefix) : [];
  return {
    seriesCode,
    docKey,
    periodKey: seriesPeriodKey(reset, at, ownPrefix, showYear),
    ...(alike.length > 1 && { twins: alike.filter((other) => other !== docKey) }),
  };
}

/** The invoice series of this counter's branch. */
function readOwnSeries(db: Database): SyncInvoiceSeries[] {
  const series = readInvoiceSeries(db);
  // Most shops have none: then no sale asks for the branch.
  const branch = series.length > 0 ? readTillBranch(db) : null;
  return branch ? series.filter(({ branchId }) => branchId === branch.id) : series;
}

/** No two should have one prefix, but shops from before that was refused may have such series. */
function invoiceSeriesWith(db: Database, prefix: string, standardPrefix: string): string[] {
  const named = readOwnSeries(db).filter((series) => series.prefix === prefix);
  const standard = standardPrefix === prefix ? [invoiceSeriesDocKey()] : [];
  return [...standard, ...named.map(({ id }) => invoiceSeriesDocKey(id))];
}

/** Series that print alike are counted together, and each by itself as well: one of them may get another prefix. */
const countedAs = ({ docKey, twins = [] }: Series): string[] => [docKey, ...twins];

/** Whether numbers of the other period may look like those of this one. */
function printsAlike(periodKey: string, other: string): boolean {
  const year = printedPeriodYear(periodKey);
  if (year) return printedPeriodYear(other) === year;
  // Without a printed year, numbers that restart each year and those that never do look alike.
  const isHiddenYear = hiddenYearFinancialYear(periodKey) !== null;
  return other.startsWith(isHiddenYear ? NEVER_PERIOD_PREFIX : HIDDEN_YEAR_PERIOD_PREFIX);
}

const isSameOrAlike = (periodKey: string, other: string) =>
  other === periodKey || printsAlike(periodKey, other);

/** The first number that neither another period nor another series has printed, whatever rule was changed, and that nobody holds. */
export function localContinuationStart(db: Database, series: Series): number {
  const { seriesCode, periodKey } = series;
  const counted = prepareOnce<[string, string], { periodKey: string; nextSeq: number }>(
    db,
    `SELECT period_key AS periodKey, next_seq AS nextSeq FROM local_series
     WHERE series_code = ? AND document_type = ?`,
  );
  const alike = countedAs(series)
    .flatMap((key) => counted.all(seriesCode, key))
    .filter((other) => isSameOrAlike(periodKey, other.periodKey));
  return Math.max(
    LOCAL_SERIES_START_SEQ,
    lastHeldSeq(db, series) + 1,
    ...alike.map(({ nextSeq }) => nextSeq),
  );
}

const marksAlike = (db: Database, { seriesCode, periodKey }: Series, docKey: string) =>
  readSeriesMarks(db, seriesCode, docKey).filter((mark) => isSameOrAlike(periodKey, mark.periodKey));

/** The last number of this series that somebody holds, as far as is known here. */
export function lastHeldSeq(db: Database, series: Series): number {
  const own = marksAlike(db, series, series.docKey).map(({ printedSeq }) => printedSeq);
  // The server counts each series by itself: what it gave to another one it would give here once more.
  const others = (series.twins ?? [])
    .flatMap((key) => marksAlike(db, series, key))
    .flatMap((mark) => [mark.printedSeq, mark.serverNextSeq - 1]);
  return Math.max(0, ...own, ...others);
}

/** Whether the server would number behind all of them. */
export function serverKnowsNumbers(db: Database, series: Series): boolean {
  const told = marksAlike(db, series, series.docKey).map(({ serverNextSeq }) => serverNextSeq);
  return lastHeldSeq(db, series) < Math.max(LOCAL_SERIES_START_SEQ, ...told);
}

/** Takes the next number; a document that is made elsewhere under it may give it back. */
export function takeNextSeq(db: Database, series: Series): number {
  // Not the period's own count alone: the office may have gone back to a rule, behind numbers of another one.
  const seq = localContinuationStart(db, series);
  const count = prepareOnce(
    db,
    `INSERT INTO local_series (series_code, period_key, document_type, next_seq) VALUES (?, ?, ?, ?)
     ON CONFLICT (series_code, period_key, document_type) DO UPDATE SET next_seq = excluded.next_seq`,
  );
  for (const key of countedAs(series)) count.run(series.seriesCode, series.periodKey, key, seq + 1);
  return seq;
}

/** The number was not used after all. It stays away when a later one was taken since, or the server did use it. */
export function giveBackSeq(db: Database, series: Series, seq: number): void {
  const giveBack = db.prepare(
    `UPDATE local_series SET next_seq = ?
     WHERE series_code = ? AND period_key = ? AND document_type = ? AND next_seq = ? AND NOT EXISTS (
       SELECT 1 FROM series_marks AS mark
       WHERE mark.series_code = local_series.series_code AND mark.period_key = local_series.period_key
         AND mark.document_type = local_series.document_type AND server_next_seq > ?)`,
  );
  for (const key of countedAs(series))
    giveBack.run(seq, series.seriesCode, series.periodKey, key, seq + 1, seq);
}

/** How a number of this series is printed. */
function printerOf(
  db: Database,
  { seriesCode, periodKey }: Series,
  invoiceSeries: SeriesChoice,
  format: ReturnType<typeof readNumberFormat>,
): (seq: number) => string {
  const branchCode = readTillBranch(db)?.invoiceCode;
  return (seq) =>
    formatDocumentNumber({
      ...format,
      ...(invoiceSeries && { prefix: invoiceSeries.prefix }),
      branchCode,
      counterCode: seriesCode,
      periodKey,
      seq,
      forceSeparator: invoiceSeries !== null,
    });
}

/**
 * From which series a number of this moment comes, as it is printed. The office may have changed a moment ago how numbers
 * restart, or whether the year stands in them: the counter's own copy of its rules does not decide.
 */
export function seriesPrintedAs(
  db: Database,
  number: string,
  { seriesCode, document, at, invoiceSeries }: PrintedNumber,
): { series: Series; seq: number } | null {
  const ends = (number.match(/\d+/g) ?? []).flatMap((run) =>
    [...run].map((_, start) => Number(run.slice(start))),
  );
  const own = readNumberFormat(db, document);
  const others = NUMBERING_RESETS.flatMap((reset) =>
    [true, false].map((showYear) => ({ ...own, reset, showYear })),
  );
  for (const format of [own, ...others]) {
    const series = currentSeries(db, seriesCode, document, at, invoiceSeries, format);
    const print = printerOf(db, series, invoiceSeries ?? null, format);
    const seq = ends.find((end) => end >= LOCAL_SERIES_START_SEQ && print(end) === number);
    if (seq !== undefined) return { series, seq };
  }
  return null;
}

/** Runs inside the transaction that stores the document: if that fails, the next one gets the same number. */
export function issueNextNumber(
  db: Database,
  seriesCode: string,
  document: OfflineDocument,
  at: Date,
  invoiceSeries: SeriesChoice = null,
): IssuedNumber {
  const format = readNumberFormat(db, document);
  const series = currentSeries(db, seriesCode, document, at, invoiceSeries, format);
  const { periodKey } = series;
  const seq = takeNextSeq(db, series);
  for (const docKey of countedAs(series)) markPrinted(db, { ...series, docKey }, seq);
  const number = printerOf(db, series, invoiceSeries, format)(seq);
  return { number, seriesCode, financialYear: financialYearOf(at), periodKey, seq };
}

/** An absent request takes the branch's default series, null the shop's standard one. */
export function resolveOfflineSeries(db: Database, requested: string | null | undefined): SeriesChoice {
  if (requested === null || !readBillingRules(db).invoiceSeriesEnabled) return null;
  const live = readOwnSeries(db).filter(({ retired }) => !retired);
  const chosen = live.find(({ id, isDefault }) => (requested === undefined ? isDefault : id === requested));
  if (chosen) return { id: chosen.id, prefix: chosen.prefix };
  if (requested === undefined) return null;
  throw new OfflineSeriesError("That invoice series is not available at this counter. Choose another.");
}

/** Why this counter makes no documents by itself, or null when its branch lets it. */
export function offlineIssuingRefusal(
  db: Database,
  what: "a bill" | "an estimate" | "a draft",
): string | null {
  const branch = readTillBranch(db);
  if (!branch || offlineBillingAllowed(branch.numberMode)) return null;
  return `This branch bills online only (Settings → Numbering), so this counter cannot issue ${what} until it is back online.`;
}
