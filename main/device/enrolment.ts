import { randomUUID } from "node:crypto";
import type { Database } from "better-sqlite3";
import { z } from "zod";
import { assertTenant, META_KEYS, readMeta, writeMeta } from "#main/mirror/meta.ts";
import { type EnrolDevice, normalizeDevicePlatform } from "#shared/server/devices.ts";
import type { EnrolmentKeySidecar } from "./enrolment-key-file.ts";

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
  const deviceId = readMeta(db, META_KEYS.deviceId);
  const tenantId = readMeta(db, META_KEYS.tenantId);
  const seriesCode = readMeta(db, META_KEYS.seriesCode);
  const enrolledAt = readMeta(db, META_KEYS.enrolledAt);
  if (!deviceId || !tenantId || !seriesCode || !enrolledAt) return null;
  return {
    deviceId,
    tenantId,
    seriesCode,
    displayName: readMeta(db, META_KEYS.displayName),
    enrolledAt,
    branchId: readMeta(db, META_KEYS.branchId),
  };
}

/** The shop has switched this counter off for good. */
const REVOKED = "DEVICE_REVOKED";

/** Whatever the server refuses because the counter was switched off, nothing more is sold here by itself. */
export function noteRefusal(db: Database, code: unknown): void {
  const deviceId = readMeta(db, META_KEYS.deviceId);
  if (code === REVOKED && deviceId) writeMeta(db, META_KEYS.revokedDeviceId, deviceId);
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

/** What the counter keeps of the server's reply. */
const EnrolReplySchema = z.object({
  id: z.string().min(1),
  tenantId: z.string().min(1),
  seriesCode: z.string().nullish(),
  branchId: z.string().nullish(),
  displayName: z.string(),
  enrolledAt: z.string().min(1),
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
}

/** Registers this machine as a counter of the shop, once: a repeat after a lost reply carries the same key. */
export async function enrolThisDevice(options: EnrolOptions): Promise<Enrolment> {
  const { db, displayName, platform, osVersion, appVersion, enrolmentKeySidecar, enrol } = options;
  const existing = readEnrolment(db);
  if (existing) return existing;

  const reply = EnrolReplySchema.parse(
    await enrol({
      idempotencyKey: ensureEnrolmentKey(db, enrolmentKeySidecar),
      deviceType: "desktop",
      displayName,
      platform: normalizeDevicePlatform(platform),
      osVersion,
      appVersion,
    }),
  );
  if (!reply.seriesCode) {
    throw new Error("Enrolment returned no counter code. This desktop cannot bill without one (C2-ALLOC).");
  }
  assertTenant(db, reply.tenantId);

  const facts: [key: string, value: string | null | undefined][] = [
    [META_KEYS.tenantId, reply.tenantId],
    [META_KEYS.deviceId, reply.id],
    [META_KEYS.seriesCode, reply.seriesCode],
    [META_KEYS.branchId, reply.branchId],
    [META_KEYS.displayName, reply.displayName],
    [META_KEYS.enrolledAt, reply.enrolledAt],
  ];
  db.transaction(() => {
    for (const [key, value] of facts) if (value) writeMeta(db, key, value);
  })();
  const enrolment = readEnrolment(db);
  if (!enrolment) throw new Error("The enrolment was not stored.");
  return enrolment;
}
