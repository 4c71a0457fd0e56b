/*
 * Drives the scheduler with fake timers and a pull that settles only when the test rejects it, so
 * that overlap, failure and stop can each be watched.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { startSyncScheduler } from "./scheduler.ts";

test("runs never overlap, a failure does not end them, a stop does", async () => {
  vi.useFakeTimers();
  onTestFinished(() => {
    vi.useRealTimers();
  });
  const ends: (() => void)[] = [];
  const errors: unknown[] = [];
  const scheduler = startSyncScheduler({
    pull: () => new Promise((_, reject) => ends.push(() => reject(new Error("offline")))),
    intervalMs: 1000,
    onError: (error) => errors.push(error),
  });
  expect(ends.length).toBe(0);
  // Ticks fall at 1000, 2000 and 3000 ms: the first opens a pull that stays open, and the later
  // ones start nothing.
  await vi.advanceTimersByTimeAsync(3500);
  await scheduler.runNow();
  expect([ends.length, scheduler.isRunning()]).toEqual([1, true]);

  ends[0]?.();
  await vi.advanceTimersByTimeAsync(1000);
  expect([ends.length, errors]).toEqual([2, [new Error("offline")]]);

  ends[1]?.();
  scheduler.stop();
  await vi.advanceTimersByTimeAsync(5000);
  await scheduler.runNow();
  expect([ends.length, scheduler.isRunning()]).toEqual([2, false]);
});
