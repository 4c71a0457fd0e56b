import { IPC_CHANNELS } from "#bridge/channels.ts";
import { enrolThisDevice, readEnrolment } from "#main/device/enrolment.ts";
import { enrolmentKeyFile } from "#main/device/enrolment-key-file.ts";
import { startHeartbeat } from "#main/device/heartbeat.ts";
import { osLabel } from "#main/device/os-label.ts";
import {
  isMachineOnline,
  probeReachable,
  RECONNECT_PROBE_PATH,
  startReconnectWatcher,
} from "#main/device/reconnect.ts";
import { createDeviceMonitor } from "#main/device/state.ts";
import type { PageTraffic } from "#main/server/proxy.ts";
import type { StaffOnDuty } from "#main/staff/session.ts";
import { skipLostNumber } from "#main/sync/online-numbers.ts";
import { clearTransportBackoff, recoverInterrupted, releaseGivenUp } from "#main/sync/outbox.ts";
import { createSyncPasses } from "#main/sync/passes.ts";
import { createSessionResume } from "#main/sync/resume.ts";
import { SYNC_INTERVAL_MS, type SyncScheduler, startSyncScheduler } from "#main/sync/scheduler.ts";
import type { FamilyServices } from "./services.ts";

type Services = Pick<
  FamilyServices,
  | "calls"
  | "db"
  | "api"
  | "apiOrigin"
  | "cookies"
  | "traffic"
  | "secrets"
  | "userDataDir"
  | "appVersion"
  | "platform"
  | "log"
  | "clock"
>;

export interface DeviceFamily extends Services {
  staff: StaffOnDuty;
  isOnline?: () => boolean;
}

const SIGN_IN_PATHS = "/api/auth/";
/** Signing in and out, and the question who is signed in. */
const SESSION_PATHS = /^\/api\/(auth|v1\/(auth|me))(\/|$)/;
/** Documents that the server numbers as they are saved. */
const NUMBERED_PATHS = /^\/api\/v1\/(bills|estimates)(\/|$)/;

export interface DeviceSync {
  /** Starts a pass and waits for nothing. */
  pushOutboxNow: () => void;
  stopDeviceSync: () => void;
}

/** The counter's place in the shop, and everything that keeps its mirror and the server in step. */
export function registerDeviceIpc(options: DeviceFamily): DeviceSync {
  const { calls, db, api, apiOrigin, log, platform, isOnline = isMachineOnline } = options;
  const monitor = createDeviceMonitor({ db, calls, log });
  const resumeIfOffline = createSessionResume({
    ...options,
    onResumed: () => calls.push(IPC_CHANNELS.authSessionChanged),
  });
  const { syncPass, pullSeries } = createSyncPasses({ ...options, monitor, resumeIfOffline });

  const interrupted = recoverInterrupted(db);
  if (interrupted > 0) console.warn(`[outbox] requeued ${interrupted} interrupted entr(ies)`);
  releaseGivenUp(db);

  let scheduler: SyncScheduler | null = null;
  let stopHeartbeat: (() => void) | null = null;

  /** Does nothing until the counter is enrolled. */
  async function syncNow(): Promise<void> {
    if (!readEnrolment(db)) return;
    scheduler ??= startSyncScheduler({ pull: syncPass, intervalMs: SYNC_INTERVAL_MS, onError: reportPass });
    await scheduler.runNow();
  }

  function startWork() {
    if (!readEnrolment(db)) return;
    void syncNow();
    stopHeartbeat ??= startHeartbeat(db, api);
  }

  const reportPass = (error: unknown) => console.error("[sync] pass failed", error);
  const pushOutboxNow = () => void syncPass().catch(reportPass);

  calls.handle(IPC_CHANNELS.deviceState, monitor.currentState);
  calls.handle(IPC_CHANNELS.deviceEnrol, async (name) => {
    const displayName = typeof name === "string" ? name.trim() : "";
    if (!displayName) throw new TypeError("device:enrol expects a display name");
    await enrolThisDevice({
      db,
      displayName,
      platform,
      osVersion: osLabel(platform),
      appVersion: options.appVersion,
      enrolmentKeySidecar: enrolmentKeyFile(options.userDataDir),
      enrol: (request) => api.callApi("POST", "/api/v1/devices/enrol", request),
    });
    startWork();
    return monitor.currentState();
  });
  calls.handle(IPC_CHANNELS.deviceSync, async () => {
    releaseGivenUp(db);
    await syncNow();
    return monitor.currentState();
  });

  startWork();
  Object.assign<PageTraffic, PageTraffic>(options.traffic, {
    // The server may still know the person before, whose sign-in must not cover what somebody else does by PIN.
    admit: async (path) => SESSION_PATHS.test(path) || resumeIfOffline(),
    onWrite(path, outcome) {
      if (outcome === "not done") return;
      if (outcome === "lost") skipLostNumber(db, path, options.clock());
      // The rights of the person before hold until the server has named the new one.
      else if (path.startsWith(SIGN_IN_PATHS)) pushOutboxNow();
      else if (NUMBERED_PATHS.test(path)) void pullSeries().catch(reportPass);
    },
  });
  const watcher = startReconnectWatcher({
    isOnline,
    probe: async () => {
      const origin = apiOrigin();
      return origin !== null && probeReachable(origin + RECONNECT_PROBE_PATH);
    },
    onReconnect: async () => {
      if (!readEnrolment(db)) return;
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
