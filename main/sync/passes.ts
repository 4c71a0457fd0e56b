import { setTimeout as wait } from "node:timers/promises";
import type { Database } from "better-sqlite3";
import { z } from "zod";
import { noteKnown, noteRefusal, noteServer, noteTwin, readEnrolment } from "#main/device/enrolment.ts";
import { enrolmentKeyFile } from "#main/device/enrolment-key-file.ts";
import type { Notices } from "#main/device/notices.ts";
import { keepOwnName } from "#main/device/own-name.ts";
import type { DeviceMonitor } from "#main/device/state.ts";
import { ensureDeviceToken, issueDeviceToken } from "#main/device/tokens.ts";
import { noteDamage } from "#main/mirror/build-anew.ts";
import { META_KEYS, writeMeta } from "#main/mirror/meta.ts";
import { markBooked } from "#main/mirror/tables/local-series.ts";
import { SYNC_BILLS_PATH } from "#main/offline/bill.ts";
import { applyOfflineCustomerReceipt } from "#main/offline/customer.ts";
import { ApiCallError, type ServerApi } from "#main/server/api.ts";
import type { OwnServer } from "#main/server/own-server.ts";
import type { StaffOnDuty } from "#main/staff/session.ts";
import { DeviceProvisionResultSchema } from "#shared/staff/pin.ts";
import { OfflineCustomerReceiptSchema } from "#shared/sync/offline-documents.ts";
import { NUMBER_TAKEN } from "#shared/sync/waiting-documents.ts";
import type { SecretBox } from "#shell/types.ts";
import { drainOutbox } from "./drain.ts";
import { inTurn } from "./in-turn.ts";
import { copyAnswers } from "./kept-answers.ts";
import { checkLateSales, noteArrival } from "./late-sales.ts";
import { checkMissing } from "./missing-numbers.ts";
import { sayNumbersTwice } from "./numbers-twice.ts";
import {
  clearTransportBackoff,
  firstRestEnd,
  noteReason,
  numberedIn,
  numberOf,
  outboxStats,
  readEntry,
  releaseSetAside,
  SENT_AGAIN,
} from "./outbox.ts";
import type { OwnShop } from "./own-shop.ts";
import { NotNowError, sendEntry } from "./sending.ts";
import { createShopCopy } from "./shop-copy.ts";

/** The server may answer the page and still refuse what waits: not every answer starts another try. */
const RETRY_AFTER_MS = 5_000;
const CLOSED_AFTER_MS = 100;

interface PassOptions {
  db: Database;
  api: ServerApi;
  secrets: SecretBox;
  staff: StaffOnDuty;
  monitor: DeviceMonitor;
  notices: Notices;
  ownShop: OwnShop;
  log: (tag: string, detail: string) => void;
  userDataDir: string;
  apiOrigin: () => string | null;
  ownServer: Pick<OwnServer, "idAt">;
  clock: () => Date;
  /** Signs in on the server whoever works here by PIN; false when that cannot be done now. */
  resumeIfOffline: () => Promise<boolean>;
}

const ReplaySchema = z.object({ replayed: z.boolean() });

export interface SyncPasses {
  /** Brings what was made here to the server, then what changed there to the mirror. */
  syncPass: () => Promise<void>;
  /** Brings what was made here to the server, and learns how far that has used this counter's own numbers. */
  catchUp: () => Promise<void>;
  /** Learns how this branch numbers, and how far the server has used this counter's own numbers. */
  pullNumbering: () => Promise<void>;
  /** Learns the latter alone: not everybody may read the former. */
  pullSeries: () => Promise<void>;
  /** Learns who may do what here, and which branches are open: somebody has just been refused something. */
  pullRights: () => Promise<void>;
  /** Whether that is known since the server was last silent: its books may be those of an earlier day by now. */
  knowsBooks: () => boolean;
  /** Whether the counter may go on by itself. */
  allowsOffline: () => boolean;
  /** Fetches what has just been issued: its receipt may not have come out when the server goes. */
  pullBills: () => Promise<void>;
  /** Told when the server answers the page: what did not arrive before is tried again, when it has rested. */
  tryAgain: () => Promise<void>;
}

export function createSyncPasses(options: PassOptions): SyncPasses {
  const { db, api, secrets, staff, monitor, clock, log, resumeIfOffline } = options;
  const { assertOwnShop, askWhoIsThere, turnAway } = options.ownShop;
  /** When the last delivery broke off or could not begin, as long as none has come through since. */
  let strandedAt: number | null = null;
  /** When the first document that the server failed to take may go again. */
  let restEnd: string | null = null;
  let isTryingAgain = false;

  /** Whichever question the shop refuses because it has switched this counter off tells so. */
  async function ask(method: string, path: string, body?: unknown): Promise<unknown> {
    try {
      const call = () => api.callApi(method, path, body);
      // It went by a connection that the server had closed; a question does no harm when it is asked once more.
      return await call().catch((error) => {
        const isBrokenOff = method === "GET" && error instanceof Error && "code" in error;
        if (isBrokenOff && error.code === "ECONNRESET") return call();
        throw error;
      });
    } catch (error) {
      if (error instanceof ApiCallError) noteRefusal(db, error.code);
      if (error instanceof ApiCallError && error.status === 403) await askWhoIsThere();
      throw error;
    }
  }

  const { silences } = api;
  const shopCopy = createShopCopy({ db, ask, silences, monitor, assertOwnShop, clock });
  const { allowsOffline, pullAll, pullOnly, knowsBooks } = shopCopy;
  const pullSeries = () => pullOnly("series");
  const pullNumbering = () => pullOnly("series", "branches");
  const pullRights = async () => {
    if (!allowsOffline()) return;
    await pullOnly("users").catch((error) => {
      if (!(error instanceof ApiCallError) || error.status !== 403) throw error;
      return turnAway();
    });
    await pullOnly("branches");
  };
  const pullBills = inTurn(async () => {
    if (allowsOffline()) await pullOnly("bills");
  });

  /** Whatever is delivered before would hide what books from a backup have lost. */
  async function learnBooks(): Promise<void> {
    if (!knowsBooks()) await pullSeries();
  }

  /** Shown only while the counter has never synced; later its windows keep the last state. */
  function reportSilentBail(reason: string) {
    if (monitor.lastCompletedAt() === null) monitor.show({ phase: "error", error: reason });
  }

  const drain = () =>
    drainOutbox(db, {
      now: clock,
      async send(entry) {
        await assertOwnShop();
        await learnBooks();
        return sendEntry(options, entry).catch(async (error) => {
          // Refused to this person, who may have been dismissed.
          if (error instanceof NotNowError && error.refusedWith !== null) await askWhoIsThere();
          throw error;
        });
      },
      isReachable: () =>
        assertOwnShop({ isFresh: true })
          .then(learnBooks)
          .then(
            () => true,
            () => false,
          ),
      onQuarantine(entry, reason, reply) {
        log("outbox", `${numberOf(entry) ?? "a customer"} needs attention (${entry.url}): ${reason}`);
        if (reply.code === NUMBER_TAKEN) noteTwin(db, enrolmentKeyFile(options.userDataDir));
      },
      onDelivered: ({ id, entityTable, url, lastError }, { data }) => {
        const isReplay = ReplaySchema.safeParse(data).data?.replayed ?? true;
        const numbered = numberedIn(db, id);
        if (numbered) markBooked(db, numbered.series, numbered.seq, !isReplay);
        // The answer to its first arrival may have been lost.
        const wasHeard = isReplay && lastError === SENT_AGAIN;
        if (url === SYNC_BILLS_PATH && !wasHeard) noteArrival(db, readEntry(db, id)?.body ?? null);
        if (entityTable !== "customers") return;
        const receipt = OfflineCustomerReceiptSchema.safeParse(data);
        if (receipt.success) applyOfflineCustomerReceipt(db, receipt.data, clock());
        else console.error(`[outbox] ${url} answered a receipt this build cannot read`);
      },
    });

  // Whoever waits for a delivery also waits for what another one has in hand.
  const pushInTurn = inTurn(async () => {
    let { sent, quarantined, offline } = await drain();
    // The server works: what it refused or failed to take before gets another try.
    if (sent > 0 && !offline && releaseSetAside(db, "all") + clearTransportBackoff(db) > 0) {
      const again = await drain();
      quarantined += again.quarantined;
      offline = again.offline;
    }
    strandedAt = offline ? clock().getTime() : null;
    restEnd = firstRestEnd(db, clock());
    if (sent + quarantined > 0) monitor.show({});
  });

  // Two pulls side by side would undo each other where the one wipes what the other has read.
  const pullInTurn = inTurn(async () => {
    const enrolment = readEnrolment(db);
    if (!enrolment) return;
    await pullAll(enrolment.deviceId);
    const lastCompletedAt = clock().toISOString();
    if (releaseSetAside(db, "given up") > 0) restEnd = lastCompletedAt;
    writeMeta(db, META_KEYS.lastSyncCompletedAt, lastCompletedAt);
    monitor.show({ phase: "idle", lastCompletedAt, error: null });
  });

  async function runPull(deviceId: string): Promise<void> {
    monitor.show({ phase: "syncing", error: null, signInNeeded: false });
    try {
      await assertOwnShop();
      await checkMissing(options);
      const provisioned = await ask("POST", "/api/v1/devices/provision-user", { deviceId });
      const { userId } = DeviceProvisionResultSchema.parse(provisioned);
      staff.recordOnlineUser(userId);
      noteKnown(db);
      noteServer(db, options.ownServer.idAt(options.apiOrigin() ?? ""));
      const issue = (id: string) => issueDeviceToken(api, id);
      // It lets somebody work by PIN, which takes a staff list here.
      if (allowsOffline()) await ensureDeviceToken({ db, secrets, deviceId, userId, now: clock(), issue });
      await pullInTurn();
      sayNumbersTwice(db, options.notices);
      void checkLateSales(options).catch((error) =>
        log("stock", `late sales could not be compared: ${error}`),
      );
      // Behind the pass: a counter sells as well under its old name, and whoever asks for the next pass gets one.
      if (allowsOffline())
        void copyAnswers(db, ask).catch((error) =>
          log("mirror", `the shop's lists could not be kept: ${error}`),
        );
      void keepOwnName(db, { deviceId, userId }, ask)
        .then(() => monitor.show({}))
        .catch((error) => log("device", `its name could not be read: ${error}`));
    } catch (error) {
      noteDamage(db, error);
      monitor.show({ phase: "error", error: error instanceof Error ? error.message : String(error) });
    }
  }

  async function syncPass(): Promise<void> {
    if (!(await resumeIfOffline())) {
      strandedAt = clock().getTime();
      return reportSilentBail("This counter could not resume its session.");
    }
    if (api.apiCookieHeader() === null) return reportSilentBail("Nobody is signed in on this counter yet.");
    const enrolment = readEnrolment(db);
    if (!enrolment) return;
    try {
      // The first question may go by a connection from before an outage, of which the others are closed a moment later.
      await pullSeries().catch(() => wait(CLOSED_AFTER_MS, undefined, { ref: false }).then(pullSeries));
    } catch (error) {
      // Nothing is delivered before the server has told what its books have.
      if (error instanceof ApiCallError) noteReason(db, `${error.status} ${error.code}: ${error.message}`);
      strandedAt = clock().getTime();
      return runPull(enrolment.deviceId);
    }
    try {
      // Not behind the pass: the badge names the series as long as it is missing.
      releaseSetAside(db, "without series");
      await pushInTurn();
    } catch (error) {
      console.error("[outbox] push pass failed", error);
    }
    await runPull(enrolment.deviceId);
  }

  async function tryAgain(): Promise<void> {
    const hasRested = restEnd !== null && restEnd <= clock().toISOString();
    if (isTryingAgain || (strandedAt === null && !hasRested)) return;
    isTryingAgain = true;
    try {
      if (strandedAt === null) return await syncPass();
      const rested = Math.abs(clock().getTime() - strandedAt);
      await wait(Math.max(0, RETRY_AFTER_MS - rested), undefined, { ref: false });
      if (strandedAt === null) return;
      clearTransportBackoff(db);
      await syncPass();
    } finally {
      isTryingAgain = false;
    }
  }

  async function catchUp(): Promise<void> {
    await learnBooks();
    if (outboxStats(db).pending > 0) await pushInTurn();
    await pullNumbering();
  }

  return {
    syncPass,
    catchUp,
    pullNumbering,
    pullSeries,
    pullRights,
    knowsBooks,
    allowsOffline,
    pullBills,
    tryAgain,
  };
}
