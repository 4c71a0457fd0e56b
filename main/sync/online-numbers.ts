import type { Database } from "better-sqlite3";
import { z } from "zod";
import { readEnrolment } from "#main/device/enrolment.ts";
import { readTillBranch } from "#main/mirror/tables/branches.ts";
import { readInvoiceSeries } from "#main/mirror/tables/invoice-series.ts";
import {
  currentSeries,
  giveBackSeq,
  type OfflineDocument,
  resolveOfflineSeries,
  type Series,
  type SeriesChoice,
  serverKnowsNumbers,
  takeNextSeq,
} from "#main/offline/numbering.ts";
import { ApiCallError, parseJson, type ServerApi } from "#main/server/api.ts";
import type { WriteOutcome } from "#main/server/proxy.ts";
import type { PageRequest } from "#shell/types.ts";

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

/** What a request draws a number for: at once, or by the request that follows it. */
interface Draw {
  document: OfflineDocument;
  series?: SeriesChoice;
  isAtOnce: boolean;
}

interface NumberKeeperOptions {
  db: Database;
  api: Pick<ServerApi, "callApi">;
  clock: () => Date;
  /** Brings what was made here to the server, and back what its books say of the numbers. */
  catchUp: () => Promise<void>;
  pullNumbering: () => Promise<void>;
  /** The server may have changed how this branch numbers, and this counter not have heard of it. */
  isStranded: () => boolean;
}

/**
 * Keeps the numbers of a counter whose documents carry its own code, wherever they are made. The server numbers one
 * only when it knows of all that were printed here, and its number is taken from the counter's series before the
 * request leaves: whatever becomes of the answer, nothing made here later can carry it too.
 */
export function createNumberKeeper(options: NumberKeeperOptions) {
  const { db, api, clock, catchUp, pullNumbering, isStranded } = options;
  /** The numbers that left with a request. */
  const taken = new WeakMap<PageRequest, { series: Series; seq: number }>();

  async function drawOf(path: string, request: PageRequest): Promise<Draw | null> {
    if (path === ESTIMATES_PATH) return { document: "estimate", isAtOnce: true };
    const [billPath] = FINALIZE_PATH.exec(path) ?? [];
    if (billPath) {
      const { status, invoiceSeriesId } = await readBill(billPath);
      return status === "draft"
        ? { document: "invoice", series: seriesOf(invoiceSeriesId), isAtOnce: true }
        : null;
    }
    const { saveAsDraft, invoiceSeriesId } = BillRequestSchema.parse(
      parseJson(Buffer.from(request.body ?? [])),
    );
    if (saveAsDraft) return { document: "draft", isAtOnce: true };
    if (path !== BILLS_PATH) return null;
    return { document: "invoice", series: seriesOf(invoiceSeriesId), isAtOnce: false };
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

  return {
    /** False when the server would give a number that is in use here: then the counter makes the document itself. */
    async admit(path: string, request: PageRequest): Promise<boolean> {
      const isNumbered = path.startsWith(BILLS_PATH) || path === ESTIMATES_PATH;
      if (request.method === "GET" || !isNumbered) return true;
      if (isStranded()) await pullNumbering();
      const seriesCode = sharedSeriesCode(db);
      const draw = seriesCode && (await drawOf(path, request));
      if (!draw) return true;
      const series = currentSeries(db, seriesCode, draw.document, clock(), draw.series);
      if (!serverKnowsNumbers(db, series)) await catchUp();
      if (!serverKnowsNumbers(db, series)) return false;
      if (draw.isAtOnce) taken.set(request, { series, seq: takeNextSeq(db, series) });
      return true;
    },
    settle(path: string, request: PageRequest, outcome: WriteOutcome): void {
      const number = taken.get(request);
      if (number && outcome === "not done") giveBackSeq(db, number.series, number.seq);
      // The office may have changed the numbering a moment ago, and the next outage may begin in the next.
      if (outcome === "accepted" && (FINALIZE_PATH.test(path) || path === ESTIMATES_PATH))
        void pullNumbering();
    },
  };
}
