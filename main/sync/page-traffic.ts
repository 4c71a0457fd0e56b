import { setTimeout as wait } from "node:timers/promises";
import type { Database } from "better-sqlite3";
import { z } from "zod";
import { noteRefusal } from "#main/device/enrolment.ts";
import type { Notices } from "#main/device/notices.ts";
import { forgetEstimate, noteEstimate } from "#main/mirror/tables/estimates.ts";
import { keepBill } from "#main/mirror/tables/kept-bills.ts";
import { ApiCallError, type ServerApi, SIGN_IN_PATHS } from "#main/server/api.ts";
import { type PageTraffic, SIGN_OUT_PATH } from "#main/server/proxy.ts";
import type { ShopClock } from "#main/server/shop-clock.ts";
import { readKeptUser } from "#main/staff/kept-session.ts";
import { noteManager } from "#main/staff/managers.ts";
import { keepPasswordProof, readPasswordProof, readTypedPassword } from "#main/staff/password-proof.ts";
import { pinRefusal } from "#main/staff/pin.ts";
import type { StaffOnDuty } from "#main/staff/session.ts";
import { readUser } from "#main/staff/users.ts";
import type { PageRequest, SecretBox } from "#shell/types.ts";
import { answerFor, hearAnswer } from "./kept-answers.ts";
import { type BooksAnswer, keepOnlineNumbers } from "./online-numbers.ts";
import { undeliveredRecords } from "./outbox.ts";
import { type OwnShop, SignInSchema } from "./own-shop.ts";
import type { SyncPasses } from "./passes.ts";

const EnvelopeSchema = z.object({ data: z.unknown() });
const RefusalSchema = z.object({ error: z.object({ code: z.unknown() }) }).catch({ error: { code: null } });

const WHO_IS_THERE_PATH = "/api/v1/me";
/** Signing in and out, also with the recovery code, and the question who is signed in. */
const SESSION_PATHS = /^\/api\/(auth|v1\/(auth|me|first-run))(\/|$)/;
/** Accepted, they show that somebody knows the password that is typed there. */
const PASSWORD_PATHS = /^\/api\/(auth\/(sign-in\/|change-password$)|v1\/account\/password(\/|$))/;
/** Makes somebody belong to this shop, which is not known of the session before. */
const JOIN_PATH = /^\/api\/v1\/users\/invitations\/[^/]+\/accept$/;
const BILLS_PATH = "/api/v1/bills/";
const ESTIMATES_PATH = "/api/v1/estimates/";
const FINALIZE_PATH = /^\/api\/v1\/bills\/[^/]+\/finalize$/;
/** So long a cashier waits for a customer or an estimate to arrive; then the counter makes the new document itself. */
const DELIVERY_PATIENCE_MS = 5_000;
/** And so long for earlier numbers: the last one is there by then, a whole outage's are not. */
const NUMBERS_PATIENCE_MS = 500;

interface TrafficOptions extends Omit<SyncPasses, "syncPass"> {
  db: Database;
  api: Pick<ServerApi, "callApi">;
  clock: ShopClock;
  /** The shop's time is another one than the page was told. */
  tellTime: () => void;
  tellBehind: (isBehind: boolean) => void;
  notices: Pick<Notices, "say">;
  secrets: SecretBox;
  staff: StaffOnDuty;
  ownShop: Pick<OwnShop, "hearWhoIsThere" | "askWhoIsThere">;
  isServerConfirmed: () => boolean;
  resumeIfOffline: () => Promise<boolean>;
  pushOutboxNow: () => void;
}

/** What the offline counter does about the page's requests to the server. */
export function createPageTraffic(options: TrafficOptions): PageTraffic {
  const { db, clock, tellTime, staff, ownShop, resumeIfOffline, pushOutboxNow, tryAgain } = options;
  const { isServerConfirmed } = options;
  const inTime =
    (work: () => Promise<void>, patienceMs = DELIVERY_PATIENCE_MS) =>
    () =>
      Promise.race([
        work().then(
          () => true,
          () => false,
        ),
        wait(patienceMs, false, { ref: false }),
      ]);
  const catchUp = inTime(options.catchUp);
  const catchUpSoon = inTime(options.catchUp, NUMBERS_PATIENCE_MS);
  const pullNumbering = inTime(options.pullNumbering);
  const pullSeries = inTime(options.pullSeries);
  const pullRights = inTime(options.pullRights);
  /** A server that is there and does not say it is another matter than one that has gone. */
  const hearBooks = (isUrgent: boolean): Promise<BooksAnswer> =>
    Promise.race([
      options.pullSeries().then(
        () => "told" as const,
        (error) => (error instanceof ApiCallError ? "not told" : "away"),
      ),
      wait(isUrgent ? NUMBERS_PATIENCE_MS : DELIVERY_PATIENCE_MS, "not told" as const, { ref: false }),
    ]);
  const numbers = keepOnlineNumbers({
    ...options,
    catchUp,
    catchUpSoon,
    pullNumbering,
    pullSeries,
    hearBooks,
  });

  /** The server must have what was made here before anything is asked or written about it. */
  async function knowsRecords({ url, body }: PageRequest): Promise<boolean> {
    const isUnknown = () => {
      const waiting = undeliveredRecords(db);
      if (waiting.length === 0) return false;
      const text = url + Buffer.from(body ?? []).toString();
      return waiting.some((id) => text.includes(id));
    };
    if (!isUnknown()) return true;
    await catchUp();
    return !isUnknown();
  }

  let remembering = Promise.resolve();
  /** Of whoever has just signed in, or changed it: the last one typed is the last one kept. */
  function rememberPassword(password: string | null, answer: unknown) {
    const userId = SignInSchema.safeParse(answer).data?.user.id ?? staff.actingUserId();
    if (userId === null || password === null) return;
    remembering = remembering
      .then(() => keepPasswordProof(options, userId, password))
      .catch((error) => console.error("[staff] the password's proof could not be kept", error));
  }

  /** A full disk stops no sale that the server has booked, and no answer. */
  function inSpiteOfDisk(keep: () => void): void {
    try {
      keep();
    } catch (error) {
      console.error("[mirror] an answer could not be kept", error);
    }
  }

  /** What the answer says of numbers and of estimates that were made here. */
  function noteDocument(path: string, request: PageRequest, data: unknown): void {
    inSpiteOfDisk(() => numbers.noteGiven(request, data));
    if (!path.startsWith(BILLS_PATH) && !path.startsWith(ESTIMATES_PATH)) return;
    const isDeleted = request.method === "DELETE" && path.startsWith(ESTIMATES_PATH);
    inSpiteOfDisk(() =>
      isDeleted ? forgetEstimate(db, path.slice(ESTIMATES_PATH.length)) : noteEstimate(db, data),
    );
  }

  /** A strange server may call anybody signed in: by a password that this counter knows, it tells itself who is there. */
  async function recognise(path: string, json: unknown, password: string | null): Promise<void> {
    const isQuestion = path === WHO_IS_THERE_PATH;
    const answer = isQuestion ? EnvelopeSchema.parse(json).data : json;
    const userId = SignInSchema.safeParse(answer).data?.user.id;
    if (!userId || userId === staff.actingUserId()) return;
    // Without a copy of the shop nobody could work here as in an outage: they read what that server has.
    if (!readUser(db, userId)) return staff.recordOnlineUser(null);
    const proof = () => readPasswordProof(options, userId);
    const isKnown = isQuestion
      ? userId === readKeptUser(db)
      : (await pinRefusal(db, userId, password ?? "", clock.steady(), proof)) === null;
    staff.recordOnlineUser(isKnown ? userId : null);
  }

  return {
    standIn: (url) => answerFor(db, staff.actingUserId(), url),
    async admit(path, request) {
      // At once: without an answer, the person's rights would be left to whoever comes next; a late one would take
      // theirs away.
      if (path === SIGN_OUT_PATH) {
        staff.endLocalSession();
        staff.recordOnlineUser(null);
      }
      if (SESSION_PATHS.test(path)) return true;
      // What only a stranger's machine knows of is in nobody's books: whoever works here does so as in an outage.
      if (!isServerConfirmed()) return request.method === "GET" && staff.actingUserId() === null;
      // The server may still know the person before, whose sign-in must not cover what somebody else does by PIN.
      return (
        (await resumeIfOffline()) && (await knowsRecords(request)) && (await numbers.admit(path, request))
      );
    },
    onWrite(path, outcome, request) {
      numbers.noteOutcome(path, request, outcome);
      const signsIn = path.startsWith(SIGN_IN_PATHS) && path !== SIGN_OUT_PATH;
      if (outcome === "accepted" && (signsIn || JOIN_PATH.test(path))) pushOutboxNow();
    },
    async onAnswer(path, { status, headers, json }, isAccepted, request) {
      const { method, body } = request;
      if (path === WHO_IS_THERE_PATH && status === 401) staff.forgetKeptSession();
      if (!isServerConfirmed())
        return isAccepted ? recognise(path, json, readTypedPassword(body)) : undefined;
      // A router's own page may answer a sign-in: nothing tells it from the server's there.
      if (!path.startsWith(SIGN_IN_PATHS) && clock.hear(headers.date)) tellTime();
      if (!isAccepted) {
        noteRefusal(db, RefusalSchema.parse(json).error.code);
        if (status !== 403 || method === "GET") return;
        await ownShop.askWhoIsThere();
        // Without the server, the counter's copy alone would keep them from it.
        await pullRights();
        return;
      }
      if (path === WHO_IS_THERE_PATH) {
        const { data } = EnvelopeSchema.parse(json);
        ownShop.hearWhoIsThere(data);
        inSpiteOfDisk(() => noteManager(db, data));
      } else if (path.startsWith(SIGN_IN_PATHS)) {
        ownShop.hearWhoIsThere(json);
        // Whoever went on without the server is back on it, also where it has forgotten this counter's token.
        const userId = SignInSchema.safeParse(json).data?.user.id;
        if (userId && userId === staff.currentLocalSession()?.userId) staff.endLocalSession();
      }
      noteDocument(path, request, EnvelopeSchema.safeParse(json).data?.data);
      if (path.startsWith(BILLS_PATH)) inSpiteOfDisk(() => keepBill(db, EnvelopeSchema.parse(json).data));
      if (method === "GET")
        inSpiteOfDisk(() => hearAnswer(db, path, EnvelopeSchema.safeParse(json).data?.data));
      if (FINALIZE_PATH.test(path))
        options.pullBills().catch((error) => console.error("[mirror] a bill could not be fetched", error));
      if (PASSWORD_PATHS.test(path)) rememberPassword(readTypedPassword(body), json);
      tryAgain().catch((error) => console.error("[sync] pass failed", error));
    },
  };
}
