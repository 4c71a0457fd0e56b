import type { Database } from "better-sqlite3";
import { prepareOnce } from "./prepare-once.ts";

export const META_KEYS = {
  tenantId: "tenant_id",
  deviceId: "device_id",
  seriesCode: "series_code",
  branchId: "branch_id",
  enrolledAt: "enrolled_at",
  enrolmentKey: "enrolment_key",
  displayName: "display_name",
  revokedDeviceId: "revoked_device_id",
  billsOnlineOnly: "bills_online_only",
  unknownDeviceId: "unknown_device_id",
  twinDeviceId: "twin_device_id",
  signedInUserId: "signed_in_user_id",
  /** Of the server that last knew this counter. */
  serverId: "server_id",
  machine: "machine",
  copied: "copied",
  lastSyncCompletedAt: "last_sync_completed_at",
  doubtfulNumbers: "doubtful_numbers",
  lateSales: "late_sales",
  billsPurgedBefore: "bills_purged_before",
} as const;

export function readMeta(db: Database, key: string): string | null {
  const row = prepareOnce<[string], { value: string }>(db, "SELECT value FROM meta WHERE key = ?").get(key);
  return row?.value ?? null;
}

/** All of it in one question: whoever needs several would ask as often. */
export function readAllMeta(db: Database): Partial<Record<string, string>> {
  const read = prepareOnce<[], string>(db, "SELECT json_group_object(key, value) FROM meta").pluck();
  return JSON.parse(read.get() ?? "{}");
}

export function writeMeta(db: Database, key: string, value: string): void {
  db.prepare(
    "INSERT INTO meta (key, value) VALUES (?, ?) ON CONFLICT (key) DO UPDATE SET value = excluded.value",
  ).run(key, value);
}

/** The mirror belongs to another shop than the one that was expected. */
export class LocalDbIdentityError extends Error {
  override name = "LocalDbIdentityError";

  constructor(stamped: string, expected: string) {
    super(
      `Local mirror belongs to tenant ${stamped}, not ${expected}. Wipe and re-enrol this device rather than opening it (C6 recovery path).`,
    );
  }
}

/** A mirror that no shop has claimed yet passes. */
export function assertTenant(db: Database, expected: string): void {
  const stamped = readMeta(db, META_KEYS.tenantId);
  if (stamped !== null && stamped !== expected) throw new LocalDbIdentityError(stamped, expected);
}
