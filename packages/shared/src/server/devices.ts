/*
 * Defines what a device may send to enrol, rename or list, and what is answered about it. The
 * lists of types, platforms and statuses feed both the schemas and the TypeScript types, so a
 * value added to a list reaches both. Raw runtime names go through `normalizeDevicePlatform`
 * before they meet the platform schema.
 */
import { z } from "zod";

export const DEVICE_TYPES = ["desktop", "mobile", "web"] as const;
export const DeviceTypeSchema = z.enum(DEVICE_TYPES);
export type DeviceType = z.infer<typeof DeviceTypeSchema>;

export const DEVICE_PLATFORMS = ["windows", "macos", "linux", "android", "ios"] as const;
export const DevicePlatformSchema = z.enum(DEVICE_PLATFORMS);
export type DevicePlatform = z.infer<typeof DevicePlatformSchema>;

export const DEVICE_STATUSES = ["active", "revoked"] as const;
export const DeviceStatusSchema = z.enum(DEVICE_STATUSES);
export type DeviceStatus = z.infer<typeof DeviceStatusSchema>;

export const DEVICE_DISPLAY_NAME_MAX = 60;
export const DEVICE_OS_VERSION_MAX = 80;
const APP_VERSION_MAX = 40;

/** The names that a runtime reports for itself. */
export const PLATFORM_ALIASES: ReadonlyMap<string, DevicePlatform> = new Map([
  ["darwin", "macos"],
  ["macos", "macos"],
  ["win32", "windows"],
  ["windows", "windows"],
  ["linux", "linux"],
  ["android", "android"],
  ["ios", "ios"],
]);

/**
 * " DARWIN " is trimmed and lowered to "darwin", which gives "macos". Empty, absent and unknown
 * names all give undefined, which the optional `platform` of an enrolment accepts.
 */
export function normalizeDevicePlatform(raw: string | null | undefined): DevicePlatform | undefined {
  return raw ? PLATFORM_ALIASES.get(raw.trim().toLowerCase()) : undefined;
}

/**
 * Trimming comes before the length checks, so a name of blanks is refused as empty and outer
 * blanks do not count towards the 60.
 */
const DisplayName = z.string().trim().min(1).max(DEVICE_DISPLAY_NAME_MAX);

export const EnrolDeviceSchema = z.object({
  /** Made once by the device, so that a retried enrolment is recognised as the same machine. */
  idempotencyKey: z.uuid(),
  deviceType: DeviceTypeSchema,
  displayName: DisplayName,
  platform: DevicePlatformSchema.optional(),
  osVersion: z.string().trim().max(DEVICE_OS_VERSION_MAX).optional(),
  appVersion: z.string().trim().max(APP_VERSION_MAX).optional(),
});
export type EnrolDevice = z.infer<typeof EnrolDeviceSchema>;

export const DeviceResponseSchema = z.object({
  id: z.string(),
  deviceType: DeviceTypeSchema,
  displayName: z.string(),
  /** The counter code; only desktops have one. */
  seriesCode: z.string().nullable(),
  platform: DevicePlatformSchema.nullable(),
  appVersion: z.string().nullable(),
  status: DeviceStatusSchema,
  enrolledAt: z.string(),
  lastSeenAt: z.string().nullable(),
  revokedAt: z.string().nullable(),
});
export type DeviceResponse = z.infer<typeof DeviceResponseSchema>;

/**
 * Inherits each field of the device answer, so a change there changes the enrolment answer too.
 */
export const EnrolDeviceResultSchema = DeviceResponseSchema.extend({
  tenantId: z.string(),
  branchId: z.string().optional(),
});
export type EnrolDeviceResult = z.infer<typeof EnrolDeviceResultSchema>;

export const RenameDeviceSchema = z.object({ displayName: DisplayName });

/**
 * Numbers and booleans are coerced because a query string carries only text. An absent `limit`
 * becomes 50; 0 and 101 are refused, not moved into the range.
 */
export const ListDevicesQuerySchema = z.object({
  type: DeviceTypeSchema.optional(),
  status: DeviceStatusSchema.optional(),
  cursor: z.string().optional(),
  limit: z.coerce.number().int().min(1).max(100).default(50),
  withTotal: z.coerce.boolean().optional(),
});
export type ListDevicesQuery = z.infer<typeof ListDevicesQuerySchema>;
