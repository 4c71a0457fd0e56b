import { queryOptions, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { setShopClock } from "#shared/rules/business-date.ts";
import type { ManagerApproval } from "#shared/staff/manager-approval.ts";
import type { DeviceState } from "#shared/sync/device-state.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { pairedServerKey } from "./paired-server.ts";
import { readAgain } from "./read-again.ts";

export const deviceStateKey = ["device", "state"] as const;

let serverAheadMs = 0;

/**
 * By the server's clock, which dates its records, also when somebody has said that it is wrong: now, or at a moment that this
 * computer's told.
 */
export const serverTime = (computer = Date.now()) => computer + serverAheadMs;

/** Whatever this page dates has the shop's day from then on. */
export function heardFrom(state: DeviceState): DeviceState {
  const { clockAheadMs = 0, clocks } = state;
  setShopClock(clockAheadMs);
  serverAheadMs = clocks?.serverAheadMs ?? clockAheadMs;
  return state;
}

export const deviceStateQuery = ({ device }: Pick<Platform, "device">) =>
  queryOptions({
    queryKey: deviceStateKey,
    queryFn: () => (device.supported ? device.state().then(heardFrom) : null),
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
  });

const LOOK_EVERY_MS = 1_000;
/** Less is a timer that came late. */
const JUMP_MS = 60_000;

const waitingIn = (state: DeviceState | undefined) => state?.sync.outbox.pending ?? 0;

/** Hears each change of the counter, also while no screen shows any of it: the next one would keep what was before. */
export function DeviceStateWatcher() {
  const { device } = usePlatform();
  const queryClient = useQueryClient();
  useEffect(() => {
    if (!device.supported) return;
    return device.onStateChanged((state) => {
      const before = queryClient.getQueryData<DeviceState>(deviceStateKey);
      queryClient.setQueryData(deviceStateKey, heardFrom(state));
      // The server was asked for its bills as soon as it was back, and had these not yet.
      if (waitingIn(state) < waitingIn(before)) void readAgain(queryClient);
    });
  }, [device, queryClient]);
  useEffect(() => {
    if (!device.supported) return;
    let before = Date.now();
    const timer = setInterval(() => {
      const passed = Date.now() - before;
      before += passed;
      // Somebody has set the computer's clock, or it has set itself: the shop's lies otherwise to it now.
      if (Math.abs(passed) > JUMP_MS)
        void queryClient.prefetchQuery({ ...deviceStateQuery({ device }), staleTime: 0 });
    }, LOOK_EVERY_MS);
    return () => clearInterval(timer);
  }, [device, queryClient]);
  return null;
}

/** What this counter is and how its copy of the shop's data stands; null where there is no counter. */
export const useDeviceState = () => useQuery(deviceStateQuery(usePlatform()));

/** A part of that, drawn again only when it changes itself: the copy is brought up to date between two scans, table by table. */
export const useDevice = <Part>(part: (state: DeviceState) => Part) =>
  useQuery({ ...deviceStateQuery(usePlatform()), select: (state) => state && part(state) }).data;

/** What this counter sold in an outage has left the shelf, but the shop's stock only when its bills have arrived there. */
export async function sendSales({ device }: Pick<Platform, "device">): Promise<void> {
  if (!device.supported || (await device.state()).sync.outbox.pending === 0) return;
  // What the shop does not take now keeps nobody from counting.
  await device.sync().catch(() => {});
}

/** A counter that has once copied the shop's data can bill, however long ago that was. */
export const isActivated = (state: DeviceState | null | undefined) =>
  Boolean(state?.enrolled && state.sync.lastCompletedAt !== null);

interface Activation {
  displayName: string;
  approval?: ManagerApproval;
  /** Where it stands, in a shop with several. */
  branchId?: string;
}

/** The answer may be a question: somebody who may manage the counter's shop lets it go to another one. */
export function useEnrolDevice() {
  const { device } = usePlatform();
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: ({ displayName, approval, branchId }: Activation) =>
      device.enrol(displayName, approval, branchId),
    onSuccess(answer) {
      if ("approvers" in answer) return;
      queryClient.setQueryData(deviceStateKey, answer);
      // A new shop comes with its server.
      void queryClient.invalidateQueries({ queryKey: pairedServerKey });
    },
  });
}

export function useRunSync() {
  const { device } = usePlatform();
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: () => device.sync(),
    onSuccess: (state) => queryClient.setQueryData(deviceStateKey, state),
  });
}

/** A changed setting holds offline too, and not only after the next pass: an outage may come before it. */
export function useCopyToCounter() {
  const { device } = usePlatform();
  const { mutate } = useRunSync();
  return () => {
    if (device.supported) mutate();
  };
}
