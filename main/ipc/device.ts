/*
 * Gives the page its calls to enrol the counter, sync it, choose a clock and close notices, and
 * runs the background work behind them. One sync pass is shared by the scheduler, the immediate
 * push and the reconnect watcher. Scheduler and heartbeat wait for an enrolment, found at
 * registration or made by the enrol call, and are then created once. What happens along the way
 * goes into the monitor as small patches, and the calls answer with its current state. The caller
 * must keep the returned stop function to end the timers and the watcher.
 */
import { z } from "zod";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { enrolThisDevice, readEnrolment } from "#main/device/enrolment.ts";
import { enrolmentKeyFile } from "#main/device/enrolment-key-file.ts";
import { startHeartbeat } from "#main/device/heartbeat.ts";
import { osLabel } from "#main/device/os-label.ts";
import { probeReachable, RECONNECT_PROBE_PATH, startReconnectWatcher } from "#main/device/reconnect.ts";
import { createDeviceMonitor, readSyncCompletedAt } from "#main/device/state.ts";
import { META_KEYS, readMeta } from "#main/mirror/meta.ts";
import { ApiCallError } from "#main/server/api.ts";
import type { PageTraffic } from "#main/server/proxy.ts";
import { goOnWithoutServer } from "#main/staff/kept-session.ts";
import { type Approve, isQuestion } from "#main/staff/manager-approval.ts";
import type { StaffOnDuty } from "#main/staff/session.ts";
import { clearTransportBackoff, recoverInterrupted, releaseSetAside } from "#main/sync/outbox.ts";
import { createShopCheck, SERVER_NOT_CONFIRMED } from "#main/sync/own-shop.ts";
import { createPageTraffic } from "#main/sync/page-traffic.ts";
import { createSyncPasses } from "#main/sync/passes.ts";
import { createSessionResume } from "#main/sync/resume.ts";
import { SYNC_INTERVAL_MS, type SyncScheduler, startSyncScheduler } from "#main/sync/scheduler.ts";
import type { EnrolDevice } from "#shared/server/devices.ts";
import { BRANCH_HEADER, DEVICE_ID_HEADER } from "#shared/server/headers.ts";
import { NOTICE_KEEPERS, noticeId } from "#shared/sync/counter-notices.ts";
import type { FamilyServices } from "./services.ts";

const ClockNameSchema = z.enum(["computer", "server"]);

export interface DeviceFamily extends Omit<FamilyServices, "paper" | "printQueue" | "desktop" | "saveFile"> {
  /** Throws unless the person at the counter holds the key. */
  assertPermission: (key: string) => void;
  staff: StaffOnDuty;
  /**
   * Asked when an enrolment would take the counter to another shop; staying in the same shop needs
   * no approval here.
   */
  approve: Approve;
}

/** The counter's place in the shop, and everything that keeps its mirror and the server in step. */
export function registerDeviceIpc(options: DeviceFamily) {
  const { calls, db, api, apiOrigin, log, platform, isOnline, isServerConfirmed } = options;
  const monitor = createDeviceMonitor(options);
  const tellSessionChanged = () => calls.push(IPC_CHANNELS.authSessionChanged);
  // The callbacks run later than this call: onResumed reads pushOutboxNow, a const set further
  // down, and would throw if it fired before that line.
  const resumeSession = createSessionResume({
    ...options,
    onResumed() {
      tellSessionChanged();
      // The pass at the start found nobody signed in.
      pushOutboxNow();
    },
    onTurnedAway: tellSessionChanged,
    onRefused() {
      // Each request of the page tries again.
      if (!monitor.currentState().sync.signInNeeded) monitor.show({ signInNeeded: true });
    },
  });
  /** What signs people in goes to no server that is not confirmed. */
  const resumeIfOffline = async () =>
    isServerConfirmed() ? resumeSession() : options.staff.currentLocalSession() === null;
  const ownShop = createShopCheck({ ...options, onDismissed: tellSessionChanged });
  const passes = createSyncPasses({ ...options, monitor, ownShop, resumeIfOffline });
  const { syncPass } = passes;

  // Comes before startWork begins the first pass, so what it finds interrupted was left by an
  // earlier run.
  const interrupted = recoverInterrupted(db);
  if (interrupted > 0) console.warn(`[outbox] requeued ${interrupted} interrupted entr(ies)`);
  releaseSetAside(db, "all");

  // Both stay null while the counter is not enrolled, which is why stopping has to allow for it.
  let scheduler: SyncScheduler | null = null;
  let stopHeartbeat: (() => void) | null = null;

  /** Does nothing until the counter is enrolled. */
  async function syncNow(): Promise<void> {
    if (!readEnrolment(db)) return;
    // A later call keeps the scheduler that exists and merely asks it for one more run.
    scheduler ??= startSyncScheduler({ pull: syncPass, intervalMs: SYNC_INTERVAL_MS, onError: reportPass });
    await scheduler.runNow();
  }

  // May be called again, as after a second enrolment: that adds a pass but neither a second
  // scheduler nor a second heartbeat.
  function startWork() {
    if (!readEnrolment(db)) return;
    void syncNow();
    stopHeartbeat ??= startHeartbeat(db, api);
  }

  // syncNow reads this const, so startWork may be called only below this line.
  const reportPass = (error: unknown) => console.error("[sync] pass failed", error);
  // Calls the pass directly and needs no scheduler. A failure is logged and does not reach whoever
  // asked for the push.
  const pushOutboxNow = () => void syncPass().catch(reportPass);

  /** As the counter that it was, and at the branch where it was unless another is asked for: what waits here was sold there. */
  async function enrol(request: EnrolDevice, askedBranchId: string | null): Promise<unknown> {
    const deviceId = readEnrolment(db)?.deviceId;
    const send = (atBranch?: Record<string, string>) =>
      api.callApi("POST", "/api/v1/devices/enrol", request, {
        ...(deviceId && { [DEVICE_ID_HEADER]: deviceId }),
        ...atBranch,
      });
    // With no branch asked for and "b1" in the mirror, the request goes out for b1, and a 403
    // sends it once more without a branch. With "b2" asked for, a 403 goes to the caller, since
    // dropping a branch that was chosen would enrol the counter somewhere else.
    const branchId = askedBranchId ?? readMeta(db, META_KEYS.branchId);
    if (!branchId) return send();
    return send({ [BRANCH_HEADER]: branchId }).catch((error) => {
      // Another shop has no such branch.
      if (!askedBranchId && error instanceof ApiCallError && error.status === 403) return send();
      throw error;
    });
  }

  options.ownServer.onChange(() => {
    monitor.show({});
    // To a server that the state calls a stranger nothing is pushed.
    if (!monitor.currentState().stranger) pushOutboxNow();
  });
  calls.handle(IPC_CHANNELS.deviceState, monitor.currentState);
  // Each refusal and each question comes before enrolThisDevice, so a call that ends there has not
  // touched the enrolment. The page repeats the call with an approval to go on.
  calls.handle(IPC_CHANNELS.deviceEnrol, async (name, approval, branchId) => {
    const displayName = typeof name === "string" ? name.trim() : "";
    if (!displayName) throw new TypeError("device:enrol expects a display name");
    // A first enrolment leaves no shop, so isElsewhere is not asked then.
    const leavesShop = readEnrolment(db) !== null && (await ownShop.isElsewhere());
    // To another shop it goes with nothing of its own.
    if (!leavesShop && !isServerConfirmed()) throw new Error(SERVER_NOT_CONFIRMED);
    // Stays false when the counter remains in its shop. Then neither check below applies and
    // confirmServer is called without a name.
    const answer = leavesShop && (await options.approve(approval, { leavesShop }));
    if (isQuestion(answer)) return answer;
    // Leaving the shop passed the first check without a confirmed server. If nobody could approve
    // it either, the confirmation is required after all.
    if (answer === "nobody" && !isServerConfirmed()) throw new Error(SERVER_NOT_CONFIRMED);
    await enrolThisDevice({
      db,
      displayName,
      platform,
      osVersion: osLabel(platform),
      appVersion: options.appVersion,
      enrolmentKeySidecar: enrolmentKeyFile(options.userDataDir),
      // Anything but a string counts as no branch asked for, which lets enrol fall back on the one
      // in the mirror.
      enrol: (request) => enrol(request, typeof branchId === "string" ? branchId : null),
      leavesShop,
      activatedById: options.staff.actingUserId(),
    });
    // Under its new letter it delivers what was refused under the old one.
    releaseSetAside(db, "all");
    // Follows the enrolment, so one that throws confirms no server.
    await options.confirmServer(typeof answer === "object" ? answer.believedBy : undefined);
    const lastCompletedAt = readSyncCompletedAt(db, log);
    // The first copy begins at once: nobody is to start it.
    monitor.show({ phase: lastCompletedAt === null ? "syncing" : "idle", error: null, lastCompletedAt });
    startWork();
    return monitor.currentState();
  });
  calls.handle(IPC_CHANNELS.deviceBelieveClock, (clock) => {
    // Parsing comes first: a name other than the two throws before the choice is changed.
    options.clock.choose(ClockNameSchema.parse(clock));
    monitor.show({});
    return monitor.currentState();
  });
  options.notices.onChange(() => monitor.show({}));
  calls.handle(IPC_CHANNELS.deviceCloseNotice, (id) => {
    // The id is looked up among the open notices because its kind decides which permission is
    // needed. An unknown or already closed id changes nothing and still gets the state.
    const notice = options.notices.list().find((known) => noticeId(known) === id);
    if (notice) {
      options.assertPermission(NOTICE_KEEPERS[notice.kind]);
      options.notices.close(noticeId(notice));
    }
    return monitor.currentState();
  });
  calls.handle(IPC_CHANNELS.deviceSync, async () => {
    // Both releases precede the pass, so that it finds these entries ready to send.
    releaseSetAside(db, "all");
    clearTransportBackoff(db);
    // Read before syncNow, which starts a run itself and would blur the answer.
    const isUnderWay = scheduler?.isRunning();
    await syncNow();
    // That pass may have been past what waits here.
    if (isUnderWay) await passes.catchUp().catch(reportPass);
    return monitor.currentState();
  });

  startWork();
  const traffic = createPageTraffic({
    ...options,
    ...passes,
    ownShop,
    resumeIfOffline,
    pushOutboxNow,
    tellTime: () => monitor.show({}),
    tellBehind(isBehind) {
      // A missing flag counts as false: undefined followed by false shows nothing, undefined
      // followed by true does.
      if (isBehind !== (monitor.currentState().sync.isBehind ?? false)) monitor.show({ isBehind });
    },
  });
  function onPageOpened() {
    // It may open at the sign-in screen, where anybody could give the counter another server with their rights.
    options.staff.doubtOnlineUser();
    void goOnWithoutServer(options).then((goesOn) => goesOn && tellSessionChanged());
  }
  // Fills the object that was handed in instead of making a new one, so whoever already holds it
  // reaches these handlers.
  Object.assign<PageTraffic, PageTraffic>(options.traffic, { ...traffic, onPageOpened });
  const watcher = startReconnectWatcher({
    isOnline,
    probe: async () => {
      const origin = apiOrigin();
      // Without an address the answer is false and no request is made.
      return origin !== null && probeReachable(origin + RECONNECT_PROBE_PATH);
    },
    onReconnect: async () => {
      if (!readEnrolment(db)) return;
      // The waiting times are cleared before the pass, or entries parked while the wire was down
      // could sit it out.
      const freed = clearTransportBackoff(db);
      log("reconnect", `wire is back — unparked ${freed} queued entr(ies)`);
      await syncPass();
    },
    onError: (error) => log("reconnect-failed", error instanceof Error ? error.message : String(error)),
  });

  return {
    pushOutboxNow,
    stopDeviceSync() {
      scheduler?.stop();
      stopHeartbeat?.();
      watcher.stop();
    },
  };
}
