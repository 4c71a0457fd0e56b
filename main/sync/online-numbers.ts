import type { Database } from "better-sqlite3";
import { z } from "zod";
import { readEnrolment } from "#main/device/enrolment.ts";
import { META_KEYS, readMeta, writeMeta } from "#main/mirror/meta.ts";
import { readTillBranch } from "#main/mirror/tables/branches.ts";
import { readInvoiceSeries } from "#main/mirror/tables/invoice-series.ts";
import {
  currentSeries,
  giveBackSeq,
  OFFLINE_DOCUMENTS,
  type OfflineDocument,
  resolveOfflineSeries,
  type Series,
  type SeriesChoice,
  serverKnowsNumbers,
  takeNextSeq,
} from "#main/offline/numbering.ts";
import { ApiCallError, parseJson, type ServerApi } from "#main/server/api.ts";
import type { WriteOutcome } from "#main/server/proxy.ts";
import type { ShopClock } from "#main/server/shop-clock.ts";
import type { PageRequest } from "#shell/types.ts";
import { outboxStats } from "./outbox.ts";

/** The counter code when documents made online carry it too, so that both draw on the same numbers. */
function sharedSeriesCode(db: Database): string | null {
  const isShared = readTillBranch(db)?.numberMode === "counter_always";
  return isShared ? (readEnrolment(db)?.seriesCode ?? null) : null;
}

const BILLS_PATH = "/api/v1/bills";
const ESTIMATES_PATH = "/api/v1/estimates";
const FINALIZE_PATH = /^\/api\/v1\/bills\/[^/]+(?=\/finalize$)/;

const BillRequestSchema = z
  .object({ saveAsDraft: z.boolean().optional(), invoiceSeriesId: z.string().nullish() })
  .catch({});
const NumberedBillSchema = z.object({ status: z.string(), invoiceSeriesId: z.string().nullish() });

const isNumbered = (path: string, { method }: PageRequest) =>
  method !== "GET" && (path.startsWith(BILLS_PATH) || path === ESTIMATES_PATH);

const readBillRequest = ({ body }: PageRequest) =>
  BillRequestSchema.parse(parseJson(Buffer.from(body ?? [])));

/** A draft that is only on its way to be issued has no number yet. */
const drawsNumber = (path: string, request: PageRequest) =>
  FINALIZE_PATH.test(path) ||
  path === ESTIMATES_PATH ||
  (isNumbered(path, request) && readBillRequest(request).saveAsDraft === true);

interface TakenNumber {
  series: Series;
  seq: number;
  /** The server has told since how far its numbers have run. */
  isSettled?: boolean;
}

/** What a request draws a number for: at once, or by the request that follows it. */
interface Draw {
  document: OfflineDocument;
  series?: SeriesChoice;
  isAtOnce: boolean;
}

interface OnlineNumbersOptions {
  db: Database;
  api: Pick<ServerApi, "callApi">;
  clock: Pick<ShopClock, "serverTime"> & (() => Date);
  /** Brings what was made here to the server, and back what its books say of the numbers. */
  catchUp: () => Promise<unknown>;
  /** The same, for somebody who waits for no more than the last few. */
  catchUpSoon: () => Promise<unknown>;
  /** True when it is known how this branch numbers. */
  pullNumbering: () => Promise<boolean>;
  /** True when it is known which of this counter's numbers the server has given. */
  pullSeries: () => Promise<boolean>;
}

/**
 * Keeps the numbers of a counter whose documents carry its own code, wherever they are made. The server numbers one
 * only when it knows of all that were printed here, and its number is taken from the counter's series before the
 * request leaves: whatever becomes of the answer, nothing made here later can carry it too.
 */
export function keepOnlineNumbers(options: OnlineNumbersOptions) {
  const { db, api, clock, catchUp, catchUpSoon, pullNumbering, pullSeries } = options;
  /** The numbers that left with a request. */
  const taken = new WeakMap<PageRequest, TakenNumber>();
  /** Nobody knows whether the server has given these. */
  const doubtful: TakenNumber[] = [];
  /** Requests that draw a number, and of which it isn't settled yet what that means for the numbers here. */
  const onTheirWay = new Set<PageRequest>();

  const take = (series: Series): TakenNumber => ({ series, seq: takeNextSeq(db, series) });
  const giveBack = ({ series, seq }: TakenNumber) => giveBackSeq(db, series, seq);

  /**
   * The office may have changed a moment ago how this branch numbers. Until the server tells, it may have given the next
   * number of any series of this counter: that is taken, where it was not taken before, since the answer may never come.
   */
  async function learnNumbering(isTaken: boolean): Promise<void> {
    if (!isTaken) doubtNumbers(clock());
    const asked = new Set(doubtful);
    if (!(await pullNumbering()) && !(await pullSeries())) return;
    for (const number of asked) number.isSettled = true;
    // The last one taken goes back first, and none before those that were taken after it.
    const kept = doubtful.findLastIndex(({ isSettled }) => !isSettled) + 1;
    const returned = doubtful.splice(kept).reverse();
    // At once: each write of its own would wait for the disk, while the next customer is served.
    db.transaction(() => returned.forEach(giveBack)).immediate();
  }

  function doubtNumbers(at: Date): void {
    const seriesCode = readEnrolment(db)?.seriesCode;
    if (!seriesCode) return;
    const all = [
      ...OFFLINE_DOCUMENTS.map((document) => currentSeries(db, seriesCode, document, at)),
      ...readInvoiceSeries(db).map((series) => currentSeries(db, seriesCode, "invoice", at, series)),
    ];
    doubtful.push(...db.transaction(() => all.map(take)).immediate());
  }

  async function drawOf(path: string, request: PageRequest): Promise<Draw | null> {
    if (path === ESTIMATES_PATH) return { document: "estimate", isAtOnce: true };
    const [billPath] = FINALIZE_PATH.exec(path) ?? [];
    if (billPath) {
      const { status, invoiceSeriesId } = await readBill(billPath);
      return status === "draft"
        ? { document: "invoice", series: seriesOf(invoiceSeriesId), isAtOnce: true }
        : null;
    }
    const { saveAsDraft, invoiceSeriesId } = readBillRequest(request);
    if (saveAsDraft) return { document: "draft", isAtOnce: true };
    if (path !== BILLS_PATH) return null;
    return { document: "invoice", series: seriesOf(invoiceSeriesId), isAtOnce: false };
  }

  /** Whether it would get a number of this counter's own series, of which the server does not know all that were printed. */
  async function isBehind(path: string, request: PageRequest): Promise<boolean> {
    const seriesCode = sharedSeriesCode(db);
    const draw = seriesCode && (await drawOf(path, request));
    return Boolean(
      draw && !serverKnowsNumbers(db, currentSeries(db, seriesCode, draw.document, clock(), draw.series)),
    );
  }

  async function readBill(path: string) {
    try {
      return NumberedBillSchema.parse(await api.callApi("GET", path));
    } catch (error) {
      // Whoever may not see it, or asks for one that is gone, gets the server's own answer to the request.
      if (error instanceof ApiCallError) return { status: "draft" };
      throw error;
    }
  }

  const seriesOf = (id: string | null | undefined): SeriesChoice =>
    id ? (readInvoiceSeries(db).find((series) => series.id === id) ?? null) : resolveOfflineSeries(db, id);

  /** Survives a power cut: the next start then knows that a number may have been given. */
  function noteOnItsWay(isOnItsWay: boolean): void {
    try {
      writeMeta(db, META_KEYS.numberOnItsWay, isOnItsWay ? clock().toISOString() : "");
    } catch (error) {
      // A full disk stops no sale that the server can book.
      console.error("[numbering] could not be noted", error);
    }
  }
  function leaves(request: PageRequest): void {
    onTheirWay.add(request);
    if (onTheirWay.size === 1) noteOnItsWay(true);
  }
  function forget(request: PageRequest): void {
    if (onTheirWay.delete(request) && onTheirWay.size === 0) noteOnItsWay(false);
  }

  const leftAt = readMeta(db, META_KEYS.numberOnItsWay);
  if (leftAt) {
    doubtNumbers(new Date(leftAt));
    writeMeta(db, META_KEYS.numberOnItsWay, "");
  }

  return {
    /** False when the server would give a number that is in use here: then the counter makes the document itself. */
    async admit(path: string, request: PageRequest): Promise<boolean> {
      if (!isNumbered(path, request)) return true;
      // What waits here may carry a number that the server would give by now.
      const { pending, quarantined } = outboxStats(db);
      if (pending + quarantined > 0) {
        // The others of a long outage are still on their way: the counter goes on by itself, and overtakes none of them.
        if (await isBehind(path, request)) await catchUpSoon();
        if (await isBehind(path, request)) return false;
        // The first question may go by a connection from before the outage.
        const isKnown = (await pullNumbering()) || (await pullNumbering());
        if (!isKnown && drawsNumber(path, request)) return false;
      }
      const seriesCode = sharedSeriesCode(db);
      const draw = seriesCode && (await drawOf(path, request));
      if (!draw) {
        if (drawsNumber(path, request)) leaves(request);
        return true;
      }
      const seriesAt = (time: Date) => currentSeries(db, seriesCode, draw.document, time, draw.series);
      const series = seriesAt(clock());
      // Its clock is wrong, as somebody has said: the number would be one of another year.
      if (seriesAt(clock.serverTime()).periodKey !== series.periodKey) return false;
      if (!serverKnowsNumbers(db, series)) await catchUp();
      if (!serverKnowsNumbers(db, series)) return false;
      if (draw.isAtOnce) taken.set(request, take(series));
      return true;
    },
    noteOutcome(path: string, request: PageRequest, outcome: WriteOutcome): void {
      const number = taken.get(request);
      if (outcome === "not done") {
        if (number) giveBack(number);
        forget(request);
        return;
      }
      // The next outage may begin in the next moment.
      if (drawsNumber(path, request))
        learnNumbering(number !== undefined)
          .then(() => forget(request))
          .catch((error) => console.error("[numbering] could not be noted", error));
    },
  };
}
