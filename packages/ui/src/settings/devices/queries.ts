/*
 * Reads the device list, derives the counter codes in use from it, and renames devices.
 */
import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { useDevice } from "#ui/data/device-state.ts";
import { readOf } from "#ui/data/reads.ts";
import { type Change, useWrite } from "#ui/data/writes.ts";
import { usePermission } from "#ui/session/permissions.ts";

const DEVICE_LIST_LIMIT = 100;

export const useDevices = (enabled: boolean) =>
  useQuery({
    ...readOf(api.devices.list, { limit: DEVICE_LIST_LIMIT }),
    enabled,
    staleTime: 15_000,
    // Callers get the bare array, while the cache keeps the whole answer.
    select: ({ items }) => items,
  });

/** What stands in the numbers of the shop's counters; only this one's for who may not look after them. */
export function useCounterCodes(): string[] {
  // Comes from this device's own state, so it is there even when the list may not be read.
  const own = useDevice(({ seriesCode }) => seriesCode);
  const { data = [] } = useDevices(usePermission("devices.manage"));
  // Drops repeats and missing codes: "A", "A" and null give just "A".
  return [...new Set([own, ...data.map(({ seriesCode }) => seriesCode)])].flatMap((code) => code || []);
}

/**
 * The 1 keeps an empty list from giving minus infinity.
 */
export const longestCode = (codes: readonly string[]) => Math.max(1, ...codes.map(({ length }) => length));

export const useRenameDevice = () =>
  useWrite(({ id, input }: Change<typeof api.devices.rename>) => api.devices.rename(id, input), "settings");
