import { invoiceSeriesDocKey } from "#shared/commerce/invoice-series.ts";
import { financialYearOf, type Instant } from "#shared/rules/business-date.ts";
import { numberFormatFor } from "#shared/rules/number-preview.ts";
import {
  formatDocumentNumber,
  isOnlineOnlyDocument,
  maxSequenceOf,
  type NumberedDocument,
  printedPeriodYear,
  type SeriesState,
  type StartableDocument,
  seriesPeriodKey,
} from "#shared/rules/numbering.ts";
import { DEVICE_ID_HEADER } from "#shared/server/headers.ts";
import type { Call } from "../call.ts";
import { conflict, invalid } from "../refusal.ts";
import type { Shop } from "../store.ts";
import { activeDevice } from "./counters.ts";

interface Series {
  key: string;
  periodKey: string;
  financialYear: string;
  counterCode: string;
  format: (seq: number) => string;
}

/** The series that numbers a document made online at a branch. */
function seriesFor(
  call: Call,
  doc: NumberedDocument,
  branchId: string,
  invoiceSeriesId?: string | null,
  at: Instant = call.now,
): Series {
  const { shop } = call;
  const { numbering } = call.settings;
  const branch = shop.branches.find(branchId);
  const own = shop.invoiceSeries.get(invoiceSeriesId);
  const format = numberFormatFor(numbering, doc);
  const prefix = own?.prefix ?? format.prefix;
  const counterCode =
    branch.numberMode === "counter_always" && !isOnlineOnlyDocument(doc)
      ? (shop.devices.get(call.header(DEVICE_ID_HEADER))?.seriesCode ?? "")
      : "";
  // The counter that shares a series keeps its numbers by the day on which they are given.
  const day = counterCode ? call.now : at;
  const periodKey = seriesPeriodKey(numbering.reset, day, prefix, numbering.showYear);
  const docKey = doc === "invoice" ? invoiceSeriesDocKey(own?.id) : doc;
  return {
    key: counterCode
      ? counterSeriesKey(counterCode, docKey, periodKey)
      : `${branchId}|${docKey}|${periodKey}`,
    periodKey,
    financialYear: financialYearOf(day),
    counterCode,
    format: (seq) =>
      formatDocumentNumber({
        ...format,
        prefix,
        separator: numbering.separator,
        branchCode: branch.invoiceCode,
        counterCode,
        periodKey,
        seq,
        forceSeparator: own !== undefined,
      }),
  };
}

export const counterSeriesKey = (counterCode: string, docKey: string, periodKey: string) =>
  `counter ${counterCode}|${docKey}|${periodKey}`;

/** The first number that no other period has printed with the same year. */
function firstFree(shop: Shop, { key, periodKey }: Series): number {
  const series = key.slice(0, key.length - periodKey.length);
  const year = printedPeriodYear(periodKey);
  const others = [...shop.sequences].filter(
    ([other]) =>
      other !== key && other.startsWith(series) && printedPeriodYear(other.slice(series.length)) === year,
  );
  return Math.max(1, ...others.map(([, next]) => next));
}

/** Behind all of them each time, so that none repeats when the shop goes back to a rule that it had. */
const nextSequence = (shop: Shop, series: Series): number =>
  Math.max(firstFree(shop, series), shop.sequences.get(series.key) ?? 1);

interface IssuedNumber {
  number: string;
  seriesCode: string;
  financialYear: string;
  seq: number;
}

export function peekNumber(call: Call, doc: NumberedDocument, seriesId?: string | null): string {
  const series = seriesFor(call, doc, call.branchId, seriesId);
  return series.format(nextSequence(call.shop, series));
}

export function takeNumber(
  call: Call,
  doc: NumberedDocument,
  branchId: string = call.branchId,
  seriesId?: string | null,
  at?: Instant,
): IssuedNumber {
  const deviceId = call.header(DEVICE_ID_HEADER);
  if (call.shop.devices.get(deviceId)) activeDevice(call.shop, deviceId ?? "");
  const series = seriesFor(call, doc, branchId, seriesId, at);
  const seq = nextSequence(call.shop, series);
  call.shop.sequences.set(series.key, seq + 1);
  call.shop.usedSeries.set(series.key, true);
  if (series.counterCode) {
    markSeries(call.shop, series.counterCode, series.key, seq);
    claimSequence(call.shop, series.key, seq, "issued online");
  }
  const { counterCode: seriesCode, financialYear } = series;
  return { number: series.format(seq), seriesCode, financialYear, seq };
}

/** How far each series of a branch has run, for its counters to keep. */
export const givenNumbers = (shop: Shop, branchId: string): string[] => [
  branchId,
  ...[...shop.sequences].flatMap(([key, next]) =>
    key.startsWith(`${branchId}|`) ? `${key.slice(branchId.length)}=${next}` : [],
  ),
];

/** Books restored from a backup never give again what a counter knows to be given. */
export function goOnBehind(shop: Shop, [branchId, ...numbers]: string[]): void {
  if (!shop.branches.get(branchId)) return;
  for (const [series, next] of numbers.map((number) => number.split("="))) {
    const key = `${branchId}${series}`;
    if (!(Number(next) > (shop.sequences.get(key) ?? 1))) continue;
    shop.sequences.set(key, Number(next));
    shop.usedSeries.set(key, true);
  }
}

/** The code of a new record. None is given twice, not even after its record is gone. */
export function takeCode(shop: Shop, codes: readonly string[], write: (seq: number) => string): string {
  const taken = new Set(codes);
  const key = `code ${write(0)}`;
  let seq = shop.sequences.get(key) ?? 1;
  while (taken.has(write(seq))) seq += 1;
  shop.sequences.set(key, seq + 1);
  return write(seq);
}

export const salespersonCode = (shop: Shop) =>
  takeCode(
    shop,
    shop.salespersons.all().map(({ code }) => code),
    (seq) => `SM${String(seq).padStart(3, "0")}`,
  );

/** Whether a counter's sequence is free, or was this very document's already. */
export function claimSequence(shop: Shop, key: string, seq: number, documentId: string): boolean {
  const used = `${key}|${seq}`;
  const owner = shop.done.get(used) ?? documentId;
  if (owner === documentId) shop.done.set(used, documentId);
  return owner === documentId;
}

/** Tells the counter how far its own series has run, so that it never issues a number twice. */
export function markSeries(shop: Shop, seriesCode: string, key: string, usedSeq: number): void {
  const [, docType = "", periodKey = ""] = key.split("|");
  const nextSeq = Math.max(usedSeq + 1, shop.seriesMarks.get(key)?.nextSeq ?? 1);
  shop.sequences.set(key, nextSeq);
  shop.seriesMarks.put({ id: key, docType, seriesCode, periodKey, nextSeq });
}

export function seriesState(call: Call, docType: StartableDocument): SeriesState {
  const series = seriesFor(call, docType, call.branchId);
  const nextSeq = nextSequence(call.shop, series);
  return {
    docType,
    nextSeq,
    nextNumber: series.format(nextSeq),
    issued: call.shop.usedSeries.has(series.key),
    minStart: firstFree(call.shop, series),
    maxStart: maxSequenceOf(numberFormatFor(call.settings.numbering, docType)),
  };
}

export function startSeries(call: Call, docType: StartableDocument, startAt: number): void {
  const { issued, minStart, maxStart } = seriesState(call, docType);
  if (issued) throw conflict("This series has already issued a number");
  if (startAt < minStart || startAt > maxStart) throw invalid(`Start between ${minStart} and ${maxStart}`);
  call.shop.sequences.set(seriesFor(call, docType, call.branchId).key, startAt);
}
