/*
 * Puts together the state of this counter that its windows show: enrolment, clocks, notices and
 * the progress of syncing. One sync record lives inside the monitor; show merges a change into it
 * and pushes the whole state, not the change alone, while the rest is asked for anew at each call.
 * The time of the last pull is read once when the monitor is made, and filled in from the sync
 * table if none was kept.
 */
import type { Database } from "better-sqlite3";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { META_KEYS, readMeta, writeMeta } from "#main/mirror/meta.ts";
import type { OwnServer } from "#main/server/own-server.ts";
import type { ShopClock } from "#main/server/shop-clock.ts";
import { outboxStats } from "#main/sync/outbox.ts";
import type { DeviceState, SyncStatus } from "#shared/sync/device-state.ts";
import type { PageCalls } from "#shell/types.ts";
import { enrolAgainReason, readEnrolment } from "./enrolment.ts";
import type { Notices } from "./notices.ts";

/**
 * The outbox is left out because its figures are never held here, so show cannot be given stale
 * ones.
 */
type PullStatus = Omit<SyncStatus, "outbox">;

export interface DeviceMonitor {
  currentState(): DeviceState;
  /** When a pull last completed, in this run or an earlier one. */
  lastCompletedAt(): string | null;
  /** Changes the sync status and shows it in every window. */
  show(change: Partial<PullStatus>): void;
}

export function createDeviceMonitor(options: {
  db: Database;
  calls: Pick<PageCalls, "push">;
  log: (tag: string, detail: string) => void;
  clock: Pick<ShopClock, "aheadMs" | "twoClocks">;
  ownServer: OwnServer;
  notices: Pick<Notices, "list">;
  apiOrigin: () => string | null;
}): DeviceMonitor {
  const { db, calls, log, clock, ownServer, notices, apiOrigin } = options;
  const sync: PullStatus = {
    phase: "idle",
    table: null,
    tableIndex: 0,
    tableCount: 0,
    rows: 0,
    lastCompletedAt: readSyncCompletedAt(db, log),
    error: null,
  };

  function currentState(): DeviceState {
    const enrolment = readEnrolment(db);
    const activateAgain = enrolAgainReason(db);
    const clocks = clock.twoClocks();
    const stranger = ownServer.strangerAt(apiOrigin());
    // What comes from the enrolment is null without one, while a second clock, a stranger or
    // notices leave their key out altogether when there is nothing to tell.
    return {
      enrolled: enrolment !== null,
      deviceId: enrolment?.deviceId ?? null,
      tenantId: enrolment?.tenantId ?? null,
      seriesCode: enrolment?.seriesCode ?? null,
      displayName: enrolment?.displayName ?? null,
      branchId: enrolment?.branchId ?? null,
      ...(activateAgain && { activateAgain }),
      clockAheadMs: clock.aheadMs(),
      ...(clocks && { clocks }),
      ...(stranger && { stranger }),
      ...(notices.list().length > 0 && { notices: notices.list() }),
      // Counted afresh: bills are made while no pass runs.
      sync: { ...sync, outbox: outboxStats(db) },
    };
  }

  return {
    currentState,
    lastCompletedAt: () => sync.lastCompletedAt,
    show(change) {
      // Merged before the push, so the windows already get the change; fields it does not name
      // keep their values.
      Object.assign(sync, change);
      calls.push(IPC_CHANNELS.deviceStateChanged, currentState());
    },
  };
}

/** A mirror from before the time was kept takes it from its tables. */
export function readSyncCompletedAt(db: Database, log: (tag: string, detail: string) => void): string | null {
  const known = readMeta(db, META_KEYS.lastSyncCompletedAt);
  if (known) return known;
  // On an empty table max still gives one row, holding null, so a counter that has never pulled
  // writes nothing and stays null.
  const latest = db.prepare<[], string | null>("SELECT max(last_pull_at) FROM sync_state").pluck().get();
  if (!latest) return null;
  // Kept from here on: the next start finds it above and neither searches nor logs again.
  writeMeta(db, META_KEYS.lastSyncCompletedAt, latest);
  log("mirror", `back-filled last_sync_completed_at from sync_state (${latest})`);
  return latest;
}
