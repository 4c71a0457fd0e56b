/*
 * Drives an updater through a fake client, with fake timers in place of real waiting. `start`
 * builds it from options under which checks do run, and a test changes only the option it is
 * about. The updater registers its listener through `onEvent`, which stores it in the shared
 * `emit`; each `check` then replays the events in `found` through it. So `found` has to be filled
 * before the timers advance.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createUpdater, type UpdateClient, type UpdateEvent, type UpdaterOptions } from "./updater.ts";

let emit: (event: UpdateEvent) => void = () => {};
let found: UpdateEvent[] = [];
const client = {
  onEvent: (listener: typeof emit) => {
    emit = listener;
  },
  check: vi.fn(async () => found.forEach(emit)),
  quitAndInstall: vi.fn(),
} satisfies UpdateClient;

function start(changes: Partial<UpdaterOptions> = {}) {
  const updater = createUpdater({
    client,
    packaged: true,
    isServerHost: false,
    feedUrl: "https://updates.example/feed",
    appVersion: "1.0.0",
    platform: "linux",
    macSigned: false,
    // Fixed, so that the expected `lastCheckedAt` can be written out in full.
    clock: () => new Date("2026-03-01T10:00:00Z"),
    ...changes,
  });
  updater.startUpdater();
  return updater;
}

beforeEach(() => {
  // Has to come before `start`, which sets its timers at once.
  vi.useFakeTimers();
  vi.spyOn(console, "log").mockReturnValue();
  vi.spyOn(console, "warn").mockReturnValue();
  found = [];
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test("a downloaded build waits until the cashier restarts", async () => {
  found = [
    { type: "available", version: "1.1.0" },
    { type: "downloaded", version: "1.1.0" },
  ];
  const updater = start();
  // No check has run yet, so the state is still "unconfigured" and nothing can be installed.
  expect(updater.installUpdateNow()).toBe(false);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(updater.updateStatus()).toMatchObject({
    state: "ready",
    readyVersion: "1.1.0",
    lastCheckedAt: "2026-03-01T10:00:00.000Z",
  });
  expect(updater.installUpdateNow()).toBe(true);
  expect(client.quitAndInstall).toHaveBeenCalledOnce();
});

test("a build that fails its check is an error and is not installed", async () => {
  found = [{ type: "error", message: "signature does not match" }];
  const updater = start();
  updater.checkForUpdatesNow();
  // `checkForUpdatesNow` only queues the check; it runs once the fake clock advances below.
  expect(updater.updateStatus().state).toBe("unconfigured");
  await vi.advanceTimersByTimeAsync(1);
  expect(updater.updateStatus()).toMatchObject({ state: "error", error: "signature does not match" });
  expect(updater.installUpdateNow()).toBe(false);
});

test.each<[string, Partial<UpdaterOptions>]>([
  ["an unpacked build", { packaged: false }],
  ["the PC that runs the server", { isServerHost: true }],
  ["no feed", { feedUrl: null }],
  ["a feed without encryption", { feedUrl: "http://updates.example/feed" }],
  ["no update client", { client: null }],
])("%s stays unconfigured and asks nobody", async (_, changes) => {
  // The mock is shared by the whole file, so calls from earlier tests must not count here.
  client.check.mockClear();
  const updater = start(changes);
  updater.checkForUpdatesNow();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(updater.updateStatus().state).toBe("unconfigured");
  expect(client.check).not.toHaveBeenCalled();
});
