import type { Database } from "better-sqlite3";
import { z } from "zod";
import { readEnrolment } from "#main/device/enrolment.ts";
import type { Notices } from "#main/device/notices.ts";
import { META_KEYS, readMeta, writeMeta } from "#main/mirror/meta.ts";
import { findByNumber } from "#main/mirror/tables/bills.ts";
import { readTillBranch } from "#main/mirror/tables/branches.ts";
import { readInvoiceSeries } from "#main/mirror/tables/invoice-series.ts";
import { markBooked } from "#main/mirror/tables/local-series.ts";
import { noteNumberedForUs } from "#main/mirror/tables/own-numbers.ts";
import {
  currentSeries,
  giveBackSeq,
  lastHeldSeq,
  OFFLINE_DOCUMENTS,
  type OfflineDocument,
  resolveOfflineSeries,
  type Series,
  type SeriesChoice,
  seriesPrintedAs,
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

const NumberText = z.string().nullish();
const GivenNumberSchema = z.object({
  id: z.string(),
  billNumber: NumberText,
  estimateNumber: NumberText,
  draftNumber: NumberText,
  customerName: NumberText,
  total: NumberText,
});

const OnlineOnlySchema = z.object({
  charges: z.array(z.unknown()).nullish(),
  redeemPoints: z.number().nullish(),
  lines: z.array(z.object({ itemId: z.string(), packId: z.null().optional(), batchId: z.null().optional() })),
});

/** Issues a saved draft, or has something that the counter cannot sell by itself. */
function needsServer({ body }: PageRequest): boolean {
  const { data } = OnlineOnlySchema.safeParse(parseJson(Buffer.from(body ?? [])));
  return !data || Boolean(data.charges?.length || data.redeemPoints);
}

const isNumbered = (path: string, { method }: PageRequest) =>
  method !== "GET" && (path.startsWith(BILLS_PATH) || path === ESTIMATES_PATH);

const readBillRequest = ({ body }: PageRequest) =>
  BillRequestSchema.parse(parseJson(Buffer.from(body ?? [])));

/** A draft that is only on its way to be issued has no number yet. */
const drawsNumber = (path: string, request: PageRequest) =>
  FINALIZE_PATH.test(path) ||
  path === ESTIMATES_PATH ||
  (isNumbered(path, request) && readBillRequest(request).saveAsDraft === true);

const TakenNumberSchema = z.object({
  series: z.object({
    seriesCode: z.string(),
    docKey: z.string(),
    periodKey: z.string(),
    twins: z.array(z.string()).readonly().optional(),
  }),
  seq: z.int(),
});
type TakenNumber = z.output<typeof TakenNumberSchema>;
const KeptDoubtsSchema = z.array(z.array(TakenNumberSchema)).catch([]);

/** The next number of each series of this counter: the server may have given one of them. */
interface Doubt {
  numbers: TakenNumber[];
  /** Settled when the server has told, after its answer, how far its numbers have run. */
  state: "on its way" | "answered" | "settled";
}

/** What a request draws a number for: at once, or by the request that follows it. */
interface Draw {
  document: OfflineDocument;
  series?: SeriesChoice;
  isAtOnce: boolean;
}

export type BooksAnswer = "told" | "not told" | "away";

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
  /** The same after a silence; `isUrgent`: for somebody who waits for no more than a moment. */
  hearBooks: (isUrgent: boolean) => Promise<BooksAnswer>;
  knowsBooks: () => boolean;
  notices: Pick<Notices, "say">;
  /** Whether the server has just been kept from numbering something. */
  tellBehind: (isBehind: boolean) => void;
  allowsOffline: () => boolean;
}

const reportTrouble = (error: unknown) => console.error("[numbering] could not be noted", error);

/**
 * Keeps the numbers of a counter whose documents carry its own code, wherever they are made. The server numbers one
 * only when it knows of all that were printed here, and its number is taken from the counter's series before the
 * request leaves: whatever becomes of the answer, nothing made here later can carry it too.
 */
export function keepOnlineNumbers(options: OnlineNumbersOptions) {
  const { db, api, clock, catchUp, catchUpSoon, pullNumbering, pullSeries } = options;
  const { knowsBooks, allowsOffline, notices } = options;
  /** The numbers that left with a request, and for what. */
  const taken = new WeakMap<PageRequest, TakenNumber & { draw: Draw }>();
  /** In the order in which they were taken; noted, since a power cut settles none. */
  const doubts: Doubt[] = KeptDoubtsSchema.parse(
    parseJson(Buffer.from(readMeta(db, META_KEYS.doubtfulNumbers) ?? "")),
  ).map((numbers) => ({ numbers, state: "answered" }));
  const doubtOf = new WeakMap<PageRequest, Doubt>();

  const take = (series: Series): TakenNumber => ({ series, seq: takeNextSeq(db, series) });
  const giveBack = ({ series, seq }: TakenNumber) => giveBackSeq(db, series, seq);

  const noteDoubts = () =>
    writeMeta(db, META_KEYS.doubtfulNumbers, JSON.stringify(doubts.map(({ numbers }) => numbers)));

  /**
   * The office may have changed a moment ago how this branch numbers. Until the server tells, it may give the request the next
   * number of any series of this counter: that is taken before it leaves, since what is made here meanwhile needs another one,
   * and the answer may never come.
   */
  function doubtNumbers(request: PageRequest): void {
    const seriesCode = readEnrolment(db)?.seriesCode;
    if (!seriesCode) return;
    const at = clock();
    const all = [
      ...OFFLINE_DOCUMENTS.map((document) => currentSeries(db, seriesCode, document, at)),
      ...readInvoiceSeries(db).map((series) => currentSeries(db, seriesCode, "invoice", at, series)),
    ];
    const doubt: Doubt = { numbers: [], state: "on its way" };
    doubts.push(doubt);
    doubtOf.set(request, doubt);
    try {
      // At once: each write of its own would wait for the disk, while the customer waits too.
      db.transaction(() => {
        doubt.numbers = all.map(take);
        noteDoubts();
      }).immediate();
    } catch (error) {
      // A full disk stops no sale that the server can book.
      doubt.numbers = [];
      reportTrouble(error);
    }
  }

  function settle(settled: Doubt[]): void {
    for (const doubt of settled) doubt.state = "settled";
    // The last one taken goes back first, and none before those that were taken after it.
    const kept = doubts.findLastIndex(({ state }) => state !== "settled") + 1;
    const returned = doubts.splice(kept).reverse();
    if (returned.length === 0) return;
    const give = db.transaction(() => {
      for (const { numbers } of returned) numbers.forEach(giveBack);
      noteDoubts();
    });
    try {
      give.immediate();
    } catch (error) {
      // Then they are left out.
      reportTrouble(error);
    }
  }

  async function learnNumbering(): Promise<void> {
    const asked = doubts.filter(({ state }) => state !== "on its way");
    if ((await pullNumbering()) || (await pullSeries())) settle(asked);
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

  /** "behind": the server is there, and would give a number that somebody holds, or might. */
  async function judge(path: string, request: PageRequest): Promise<"may number" | "behind" | "away"> {
    const mayGoOn = sharedSeriesCode(db) !== null && allowsOffline();
    const leadsToNumber = path === BILLS_PATH || drawsNumber(path, request);
    // A restored server would give numbers that customers have on their invoices.
    if (mayGoOn && leadsToNumber && !knowsBooks()) {
      const hear = () => options.hearBooks(!needsServer(request));
      const answer = await hear();
      // The first question may go by a connection from before the outage.
      const latest = answer === "away" ? await hear() : answer;
      if (latest !== "told") return latest === "away" ? latest : "behind";
    }
    // What waits here may carry a number that the server would give by now.
    const { pending, quarantined } = outboxStats(db);
    if (pending + quarantined > 0) {
      // The others of a long outage are still on their way: the counter goes on by itself, and overtakes none of them.
      if (await isBehind(path, request)) await catchUpSoon();
      if (mayGoOn && (await isBehind(path, request))) return "behind";
      // The first question may go by a connection from before the outage.
      const isKnown = (await pullNumbering()) || (await pullNumbering());
      if (!isKnown && drawsNumber(path, request)) return "away";
    }
    const seriesCode = sharedSeriesCode(db);
    const draw = seriesCode && (await drawOf(path, request));
    if (!draw) {
      if (drawsNumber(path, request)) doubtNumbers(request);
      return "may number";
    }
    const seriesAt = (time: Date) => currentSeries(db, seriesCode, draw.document, time, draw.series);
    const series = seriesAt(clock());
    // Its clock is wrong, as somebody has said: the number would be one of another year.
    if (seriesAt(clock.serverTime()).periodKey !== series.periodKey) return "away";
    if (!serverKnowsNumbers(db, series)) await catchUp();
    if (mayGoOn && !serverKnowsNumbers(db, series)) return "behind";
    if (draw.isAtOnce) taken.set(request, { ...take(series), draw });
    return "may number";
  }

  return {
    /** False when the server would give a number that is in use here: then the counter makes the document itself. */
    async admit(path: string, request: PageRequest): Promise<boolean> {
      if (!isNumbered(path, request)) return true;
      const judgement = await judge(path, request);
      options.tellBehind(judgement === "behind");
      return judgement === "may number";
    },
    /** The number is somebody's from now on, whatever becomes of the server's books. */
    noteGiven(request: PageRequest, answer: unknown): void {
      const number = taken.get(request);
      const given = GivenNumberSchema.safeParse(answer).data;
      if (!number || !given) return;
      const { document, series: invoiceSeries } = number.draw;
      const printed = { invoice: given.billNumber, estimate: given.estimateNumber, draft: given.draftNumber };
      const text = printed[document];
      if (!text) return;
      const { seriesCode } = number.series;
      // Under a prefix that the counter has not heard of yet it is the one that was taken.
      const { series, seq } =
        seriesPrintedAs(db, text, { seriesCode, document, at: clock(), invoiceSeries }) ?? number;
      // Where the counter may make nothing itself, the server numbers whatever its books have lost.
      if (seq <= lastHeldSeq(db, series)) {
        const { id, customerName, total } = given;
        const latest = { id, customerName, total, at: clock().toISOString() };
        const former = findByNumber(db, text).filter((other) => other.id !== id);
        const documents = [...(former.length > 0 ? former : [{}]), latest];
        notices.say({ kind: "number given twice", number: text, documents });
      }
      markBooked(db, series, seq);
      noteNumberedForUs(db, given.id, text, clock());
    },
    noteOutcome(path: string, request: PageRequest, outcome: WriteOutcome): void {
      const number = taken.get(request);
      const doubt = doubtOf.get(request);
      if (outcome === "not done") {
        if (number) giveBack(number);
        if (doubt) settle([doubt]);
        return;
      }
      if (doubt) doubt.state = "answered";
      // The next outage may begin in the next moment.
      if (drawsNumber(path, request)) learnNumbering().catch(reportTrouble);
    },
  };
}
