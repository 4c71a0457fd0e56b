/*
 * Checks the watcher on fake timers, with the network and the server's answer switched by hand,
 * and the probe against a real local server.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { listen } from "#main/server/shop.fixture.ts";
import { probeReachable, startReconnectWatcher } from "./reconnect.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("the watcher fires once for each time that the network comes back and the server answers", async () => {
  let online = true;
  let answers = false;
  const probe = vi.fn(async () => answers);
  // It fails on purpose: the error must reach onError, and the watcher must not fire again for the
  // same return of the network.
  const onReconnect = vi.fn(async () => {
    throw new Error("no pass");
  });
  const onError = vi.fn();
  const { stop } = startReconnectWatcher({ isOnline: () => online, probe, onReconnect, onError });
  const seen: number[][] = [];
  const wait = async (milliseconds: number) => {
    await vi.advanceTimersByTimeAsync(milliseconds);
    seen.push([probe.mock.calls.length, onReconnect.mock.calls.length]);
  };
  await wait(10_000);
  online = false;
  await wait(10_000);
  online = true;
  // A poll every 2 s makes three probes in 6 s, all unanswered; the next poll is the fourth, fires
  // once, and later polls no longer probe.
  await wait(6000);
  answers = true;
  await wait(10_000);
  expect(seen).toEqual([
    [0, 0],
    [0, 0],
    [3, 0],
    [4, 1],
  ]);
  expect(onError).toHaveBeenCalledOnce();
  online = false;
  await wait(2000);
  online = true;
  // The poll while offline has armed the watcher again, so only stop() holds back a second call.
  stop();
  await wait(10_000);
  expect(onReconnect).toHaveBeenCalledOnce();
});

test("any answer shows that the server is there; silence does not", async () => {
  vi.useRealTimers();
  const { origin } = await listen((request, reply) => {
    if (request.url === "/health") reply.writeHead(500).end("down");
  });
  expect(await probeReachable(`${origin}/health`)).toBe(true);
  expect(await probeReachable(`${origin}/silent`, fetch, 50)).toBe(false);
  expect(await probeReachable("http://127.0.0.1:1/health")).toBe(false);
});
