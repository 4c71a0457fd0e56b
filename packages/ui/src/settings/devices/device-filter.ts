/*
 * Narrows a device list and judges from its last contact whether a device is online.
 */
import type { DeviceResponse, DeviceStatus, DeviceType } from "#shared/server/devices.ts";

const DEVICE_ONLINE_WINDOW_MS = 5 * 60_000;

/**
 * Both filters must match; "all" switches its own one off.
 */
export const filterDevices = (
  devices: readonly DeviceResponse[],
  type: DeviceType | "all",
  status: DeviceStatus | "all",
) =>
  devices.filter(
    (device) =>
      (type === "all" || device.deviceType === type) && (status === "all" || device.status === status),
  );

/** A device that synced a moment ago is still there. */
export const isOnlineNow = (lastSeenAt: string, now: number) =>
  now - Date.parse(lastSeenAt) < DEVICE_ONLINE_WINDOW_MS;
