import { createHash, randomUUID } from "node:crypto";
import type { Database } from "better-sqlite3";
import { z } from "zod";
import { META_KEYS, readAllMeta, readMeta, writeMeta } from "#main/mirror/meta.ts";
import { clearFreePages, deleteMirrorData } from "#main/mirror/retention.ts";
import { readShopName } from "#main/mirror/tables/settings.ts";
import { forgetCursors } from "#main/mirror/tables/sync-state.ts";
import { changeDevice, changeShop } from "#main/sync/outbox.ts";
import { type EnrolDevice, normalizeDevicePlatform } from "#shared/server/devices.ts";
import type { DeviceState } from "#shared/sync/device-state.ts";
import type { EnrolmentKeySidecar } from "./enrolment-key-file.ts";
import { forgetDeviceTokens } from "./tokens.ts";

export interface Enrolment {
  deviceId: string;
  tenantId: string;
  /** The counter code, allocated by the server, that every number issued here carries. */
  seriesCode: string;
  displayName: string | null;
  enrolledAt: string;
  branchId: string | null;
}

/** Null until the counter is enrolled. */
export function readEnrolment(db: Database): Enrolment | null {
  const meta = readAllMeta(db);
  const [deviceId, tenantId, seriesCode, enrolledAt] = [
    meta[META_KEYS.deviceId],
    meta[META_KEYS.tenantId],
    meta[META_KEYS.seriesCode],
    meta[META_KEYS.enrolledAt],
  ];
  if (!deviceId || !tenantId || !seriesCode || !enrolledAt) return null;
  return {
    deviceId,
    tenantId,
    seriesCode,
    displayName: meta[META_KEYS.displayName] ?? null,
    enrolledAt,
    branchId: meta[META_KEYS.branchId] ?? null,
  };
}

/** Why a counter that was enrolled before has to be again. */
export function enrolAgainReason(db: Database): DeviceState["activateAgain"] | null {
  const deviceId = readEnrolment(db)?.deviceId;
  if (!deviceId) {
    const reason = readMeta(db, META_KEYS.copied);
    return reason ? (reason === "damaged" ? reason : "copied") : null;
  }
  if (deviceId === readMeta(db, META_KEYS.revokedDeviceId)) return "revoked";
  if (deviceId === readMeta(db, META_KEYS.unknownDeviceId)) return "unknown";
  return deviceId === readMeta(db, META_KEYS.twinDeviceId) ? "twin" : null;
}

const REFUSED_DEVICES: Record<string, string> = {
  /** The shop has switched this counter off for good: nothing more is sold here by itself. */
  DEVICE_REVOKED: META_KEYS.revokedDeviceId,
  /** The server's data is older than this counter, or begins anew. */
  DEVICE_NOT_ENROLLED: META_KEYS.unknownDeviceId,
};

export function noteRefusal(db: Database, code: unknown): void {
  const deviceId = readMeta(db, META_KEYS.deviceId);
  const key = REFUSED_DEVICES[String(code)];
  if (key && deviceId) writeMeta(db, key, deviceId);
}

/** The server has its newer data back, or works with a copy from before it switched this counter off. */
export function noteKnown(db: Database): void {
  for (const key of Object.values(REFUSED_DEVICES)) if (readMeta(db, key)) writeMeta(db, key, "");
}

/**
 * The key by which the server recognises a repeated enrolment. A counter that is not enrolled yet follows the
 * file, which may stem from an earlier mirror; an enrolled one puts the file right.
 */
export function ensureEnrolmentKey(db: Database, sidecar?: EnrolmentKeySidecar): string {
  const stored = readMeta(db, META_KEYS.enrolmentKey);
  const beside = sidecar?.read() ?? null;
  const known = readEnrolment(db) ? (stored ?? beside) : (beside ?? stored);
  const key = known ?? randomUUID();
  if (key !== stored) writeMeta(db, META_KEYS.enrolmentKey, key);
  if (key !== beside) sidecar?.write(key);
  return key;
}

/**
 * A data folder that was copied would make one counter into two, which give the same invoice numbers to two customers. The
 * copy gives up who it was.
 */
export function keepToOneComputer(db: Database, machine: string | null, sidecar: EnrolmentKeySidecar): void {
  // It says nothing about the computer to whoever reads the file.
  const mark = machine && createHash("sha256").update(`Tobrenk ${machine}`).digest("base64url");
  const known = readMeta(db, META_KEYS.machine);
  if (!mark || mark === known) return;
  db.transaction(() => {
    writeMeta(db, META_KEYS.machine, mark);
    if (known) giveUpIdentity(db, sidecar, readEnrolment(db) ? "copied" : null);
  })();
}

/** Only a server that has known this counter can say that somebody no longer works at it. */
export function noteServer(db: Database, serverId: string | undefined): void {
  if (serverId && serverId !== readMeta(db, META_KEYS.serverId)) writeMeta(db, META_KEYS.serverId, serverId);
}
export const hasKnownCounter = (db: Database, serverId: string | undefined) =>
  serverId === undefined || [null, serverId].includes(readMeta(db, META_KEYS.serverId));

/**
 * Another sale had a number of this counter's letter already: a copy of its disk sells elsewhere, or its own was set back. It
 * goes on selling, and its next activation makes another counter of it.
 */
export function noteTwin(db: Database, sidecar: EnrolmentKeySidecar): void {
  const deviceId = readMeta(db, META_KEYS.deviceId);
  if (!deviceId || readMeta(db, META_KEYS.twinDeviceId) === deviceId) return;
  const key = randomUUID();
  sidecar.write(key);
  writeMeta(db, META_KEYS.enrolmentKey, key);
  writeMeta(db, META_KEYS.twinDeviceId, deviceId);
}

/** The next activation makes another counter of this one: with the old key it would get the same letter again. */
export function giveUpIdentity(
  db: Database,
  sidecar: EnrolmentKeySidecar,
  reason: "copied" | "damaged" | null,
): void {
  const key = randomUUID();
  sidecar.write(key);
  writeMeta(db, META_KEYS.enrolmentKey, key);
  if (reason) writeMeta(db, META_KEYS.copied, reason);
  writeMeta(db, META_KEYS.deviceId, "");
}

/** What the counter keeps of the server's reply. */
const EnrolReplySchema = z.object({
  id: z.string().min(1),
  tenantId: z.string().min(1),
  seriesCode: z.string().nullish(),
  branchId: z.string().nullish(),
  displayName: z.string(),
  enrolledAt: z.string().min(1),
  status: z.string().optional(),
});

export interface EnrolOptions {
  db: Database;
  displayName: string;
  /** The runtime's name of the operating system. */
  platform: string;
  osVersion?: string | undefined;
  appVersion?: string | undefined;
  enrolmentKeySidecar?: EnrolmentKeySidecar;
  /** Sends the request and answers the server's reply. */
  enrol: (request: EnrolDevice) => Promise<unknown>;
  /** For a shop other than its own. */
  leavesShop?: boolean;
  /** Works here on, while the new staff list is on its way. */
  activatedById?: string | null;
}

/**
 * Registers this machine as a counter of the shop, once: a repeat after a lost reply carries the same key. Only a shop that
 * does not know the counter registers it again.
 */
export async function enrolThisDevice(options: EnrolOptions): Promise<Enrolment> {
  const { db } = options;
  const existing = readEnrolment(db);
  const reason = enrolAgainReason(db);
  if (existing && !reason && !options.leavesShop) return existing;

  const reply = await register(options);
  if (!reply.seriesCode) {
    throw new Error("Enrolment returned no counter code. This desktop cannot bill without one (C2-ALLOC).");
  }
  const { id, tenantId, seriesCode } = reply;
  const facts: [key: string, value: string | null | undefined][] = [
    [META_KEYS.tenantId, tenantId],
    [META_KEYS.deviceId, id],
    [META_KEYS.seriesCode, seriesCode],
    [META_KEYS.branchId, reply.branchId],
    [META_KEYS.displayName, reply.displayName],
    [META_KEYS.enrolledAt, reply.enrolledAt],
  ];
  const former = readMeta(db, META_KEYS.tenantId);
  const hasMoved = former !== null && former !== tenantId;
  const formerBranchId = readMeta(db, META_KEYS.branchId);
  db.transaction(() => {
    if (hasMoved) leaveShop(db, former, tenantId);
    if (former || reason) {
      changeDevice(db, { id, seriesCode, wasForgotten: reason === "unknown" });
      forgetServer(db);
    }
    // Branches may keep goods and customers apart: a pull brings those of the new one, and takes none away. What a server
    // has lost that had forgotten this counter waits again by now, and stays.
    const changesBranch = formerBranchId && reply.branchId && formerBranchId !== reply.branchId;
    if (!hasMoved && changesBranch) forgetCopy(db);
    // The server tells this counter of those alone who have worked at it: nobody would hear that one of the others is dismissed.
    if (readMeta(db, META_KEYS.deviceId) !== id)
      db.prepare("DELETE FROM users WHERE id IS NOT ?").run(options.activatedById ?? null);
    for (const [key, value] of facts) if (value) writeMeta(db, key, value);
    if (readMeta(db, META_KEYS.copied)) writeMeta(db, META_KEYS.copied, "");
    noteKnown(db);
  })();
  if (hasMoved) clearFreePages(db);
  const enrolment = readEnrolment(db);
  if (!enrolment) throw new Error("The enrolment was not stored.");
  return enrolment;
}

async function register(options: EnrolOptions) {
  const { db, displayName, platform, osVersion, appVersion, enrolmentKeySidecar, enrol } = options;
  const ask = async (idempotencyKey: string) =>
    EnrolReplySchema.parse(
      await enrol({
        idempotencyKey,
        deviceType: "desktop",
        displayName,
        platform: normalizeDevicePlatform(platform),
        osVersion,
        appVersion,
      }),
    );
  const former = ensureEnrolmentKey(db, enrolmentKeySidecar);
  const reply = await ask(former);
  if (reply.status !== "revoked") return reply;
  // What the shop has switched off stays so: this machine becomes another counter. A double click makes it one, not two.
  const later = readMeta(db, META_KEYS.enrolmentKey);
  if (later && later !== former) return ask(later);
  const key = randomUUID();
  writeMeta(db, META_KEYS.enrolmentKey, key);
  enrolmentKeySidecar?.write(key);
  return ask(key);
}

/** Nothing of the one shop may show in the other. */
function leaveShop(db: Database, from: string, to: string): void {
  changeShop(db, { tenantId: from, name: readShopName(db) ?? "" }, to);
  forgetCopy(db);
  db.exec("DELETE FROM customers; DELETE FROM branches; DELETE FROM templates");
  writeMeta(db, META_KEYS.branchId, "");
}

/** The next pull copies everything, as on a new counter. */
function forgetCopy(db: Database): void {
  deleteMirrorData(db);
  writeMeta(db, META_KEYS.lastSyncCompletedAt, "");
  writeMeta(db, META_KEYS.billsOnlineOnly, "");
}

/** What it told before was told to another counter, or by other books; its numbers go on from the last one here. */
function forgetServer(db: Database): void {
  forgetCursors(db);
  forgetDeviceTokens(db);
  db.exec("UPDATE series_marks SET server_next_seq = 1");
}
