import { z } from "zod";
import { integerFromText, trimmed, Uuid } from "#shared/commerce/fields.ts";
import { Count } from "./fields.ts";

export const OpsOverviewSchema = z.object({
  accounts: z.object({ total: z.int(), cloud: z.int(), active: z.int(), suspended: z.int() }),
  /** Shops that run a server of their own. */
  offline: z.object({ shops: Count }),
  users: z.object({ total: z.int(), signedInLast7Days: z.int() }),
  devices: z.object({ total: z.int(), online: z.int(), staleOverDay: z.int() }),
  messages: z.object({ last30Days: z.int(), failedLast30Days: z.int() }),
  templates: z.object({ published: z.int(), custom: z.int(), assignments: z.int() }),
  newAccountsLast30Days: z.array(z.object({ day: z.string(), count: z.int() })),
});

export const OpsDeviceSchema = z.object({
  id: Uuid,
  tenantId: Uuid,
  tenantName: z.string(),
  label: z.string().nullable(),
  platform: z.string(),
  appVersion: z.string().nullable(),
  osVersion: z.string().nullable(),
  /** Under which the device bills. */
  counterCode: z.string().nullable(),
  status: z.string(),
  /** Null, as `staleHours`, for a device that has never synced. */
  lastSyncAt: z.string().nullable(),
  staleHours: z.number().nullable(),
  enrolledAt: z.string(),
});

export const OpsDeviceListQuerySchema = z.object({
  tenantId: Uuid.optional(),
  platform: trimmed(30).optional(),
  /** Only devices that have not synced for longer. */
  staleHours: integerFromText(0, 8760).optional(),
  limit: integerFromText(1, 200).default(50),
  cursor: z.string().optional(),
});

export const OpsFleetWarningSchema = z.object({
  tenantId: Uuid,
  tenantName: z.string(),
  kind: z.enum(["counter-depletion", "stale-snapshot"]),
  detail: z.string(),
  count: Count,
});

export const OpsFleetSummarySchema = z.object({
  desktops: Count,
  mobiles: Count,
  web: Count,
  online: Count,
  stale: Count,
  neverSynced: Count,
  countersInUse: Count,
  /** Codes of revoked devices, which come back with the next financial year. */
  countersRetired: Count,
  versions: z.array(z.object({ appVersion: z.string().nullable(), count: Count })),
  /** Of the whole fleet: empty in the summary of one shop. */
  warnings: z.array(OpsFleetWarningSchema),
});

export const HEALTH_STATES = ["ok", "degraded", "down", "unknown"] as const;
export const HealthStateSchema = z.enum(HEALTH_STATES);

export const OpsHealthSignalSchema = z.object({
  key: z.string(),
  label: z.string(),
  state: HealthStateSchema,
  /** As it is shown, with its unit. */
  value: z.string(),
  detail: z.string(),
});

export const OpsHealthSchema = z.object({
  /** The worst of the signals. */
  overall: HealthStateSchema,
  checkedAt: z.string(),
  signals: z.array(OpsHealthSignalSchema),
  /** What is watched in another place, so that nobody takes it for unwatched. */
  elsewhere: z.array(z.object({ label: z.string(), where: z.string() })),
});

export const OpsAuditQuerySchema = z.object({
  action: trimmed(60).optional(),
  staffId: Uuid.optional(),
  tenantId: Uuid.optional(),
  limit: integerFromText(1, 200).default(100),
});

/** As it was written then: which fields there are depends on the action. */
const Snapshot = z.record(z.string(), z.unknown()).nullable();

export const OpsAuditEntrySchema = z.object({
  id: Uuid,
  action: z.string(),
  staffId: Uuid,
  staffName: z.string().nullable(),
  staffRoleName: z.string().nullable(),
  tenantId: Uuid.nullable(),
  tenantName: z.string().nullable(),
  targetType: z.string().nullable(),
  targetId: z.string().nullable(),
  reason: z.string(),
  before: Snapshot,
  after: Snapshot,
  createdAt: z.string(),
});
