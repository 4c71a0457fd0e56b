/*
 * Runs the main log against a real folder, with a mocked `print` and a clock that moves only when
 * a test advances it. Most expectations read the file back, so they cover stripping, counting,
 * rate limit and rotation together. `lines` cuts 25 characters from each line: the ISO time has
 * 24, and a space follows.
 */
import { readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { createMainLog, LOG_FILENAME, LOG_MAX_BYTES, LOG_PREVIOUS_FILENAMES } from "./log.ts";

let folder = "";
const read = (name: string = LOG_FILENAME) => readFileSync(join(folder, name), "utf8");
/** The lines without their times. */
const lines = (name?: string) =>
  read(name)
    .trimEnd()
    .split("\n")
    .map((line) => line.slice(25));

function openLog(header?: string) {
  const print = vi.fn();
  const log = createMainLog({ print });
  log.initLog(() => folder, header);
  return { ...log, print };
}

beforeEach(() => {
  folder = testFolder();
  // The sweep runs on an interval, so that has to be faked along with the date: advancing the
  // clock then also fires the summaries.
  vi.useFakeTimers({ now: new Date("2026-03-01T09:30:05.120Z") });
});
afterEach(() => void vi.useRealTimers());

test("what somebody searched for is not written down", () => {
  const { logMain } = openLog();
  // The cut ends before the closing bracket, so that stays while `:0` goes. In the next call "on?"
  // keeps its question mark because no path leads up to it.
  logMain("renderer-console", "error: Failed (tobrenk://app/api/v1/customers?search=98765&limit=5:0)");
  logMain("api", "GET /api/v1/items?search=Asha#row failed. Is the server on? Yes.");
  expect(lines()).toEqual([
    "[renderer-console] error: Failed (tobrenk://app/api/v1/customers)",
    "[api] GET /api/v1/items failed. Is the server on? Yes.",
  ]);
});

test("a line that comes again is counted, not written again", () => {
  const { logMain, flushLog, print } = openLog();
  for (let times = 0; times < 30; times += 1) {
    // The page number differs each time but is stripped before the key is made, so all 30 calls
    // share one burst: 1 written, 29 counted.
    logMain("api-unreachable", `GET /api/v1/items?page=${times} — down`);
    vi.advanceTimersByTime(50);
  }
  expect(read()).toBe("2026-03-01T09:30:05.120Z [api-unreachable] GET /api/v1/items — down\n");
  vi.advanceTimersByTime(10_000);
  logMain("reconnect", "back");
  logMain("reconnect", "back");
  // The outage was already summed up by the sweep at 10 seconds and has counted nothing since, so
  // it is dropped silently. "back" has one repeat after 0 seconds, which is shown as at least 1s.
  flushLog();
  const first = "[api-unreachable] GET /api/v1/items — down";
  expect(lines()).toEqual([
    first,
    "[api-unreachable] repeated 29 more times in 10s — GET /api/v1/items — down",
    "[reconnect] back",
    "[reconnect] repeated 1 more times in 1s — back",
  ]);
  expect(print).toHaveBeenCalledTimes(4);
});

test("a line that goes on for a day is written once an hour", () => {
  const { logMain } = openLog();
  for (let second = 0; second < 24 * 3600; second += 5) {
    logMain("api-unreachable", "GET /api/v1/me — down");
    vi.advanceTimersByTime(5_000);
  }
  // It comes to 25: the first line, a summary after 10 seconds, and 23 more at hourly distance,
  // each for 3600 / 5 = 720 calls.
  expect(lines().length).toBeLessThan(27);
  expect(lines().at(-1)).toMatch(/repeated 7\d\d more times in 36\d\ds/);
});

test("a flood is cut to fifty lines a second and says so", () => {
  const { logMain } = openLog();
  for (let line = 0; line < 60; line += 1) logMain("renderer-console", `line ${line}`);
  vi.advanceTimersByTime(1_000);
  // Dropped lines are reported only when a line arrives in a later second, and ahead of that line.
  logMain("start", "next");
  expect(lines().slice(49)).toEqual([
    "[renderer-console] line 49",
    "[log-dropped] 10 lines over the 50/s limit",
    "[start] next",
  ]);
});

test("the oldest of too many held lines is settled first", () => {
  const { logMain } = openLog();
  for (let line = 0; line < 256; line += 1) {
    logMain("t", `line ${line}`);
    // At 25 ms apart, 40 lines fall in a second, below the limit of 50, and all 256 take 6.4
    // seconds, so no sweep empties the map first.
    vi.advanceTimersByTime(25);
  }
  logMain("t", "line 0");
  logMain("t", "one too many");
  expect(lines().slice(-2)).toEqual(["[t] repeated 1 more times in 6s — line 0", "[t] one too many"]);
});

test("a full file moves aside twice and is then gone", () => {
  const { logMain } = openLog("version=1.2.3");
  const full = "x".repeat(LOG_MAX_BYTES);
  writeFileSync(join(folder, LOG_FILENAME), `${full}first`);
  logMain("start", "a");
  expect(lines()).toEqual(["[log-rotated] version=1.2.3", "[start] a"]);
  writeFileSync(join(folder, LOG_FILENAME), `${full}second`);
  // The older file has to move on before the newer one takes its name, or "first" would be
  // overwritten by "second".
  logMain("start", "b");
  expect(LOG_PREVIOUS_FILENAMES.map((name) => read(name).slice(full.length))).toEqual(["second", "first"]);
});

test("a log without a folder still prints, and never throws", () => {
  const print = vi.fn();
  const { logMain, initLog } = createMainLog({ print });
  logMain("start", "early");
  // The resolver is only stored here. It throws inside the next `logMain`, after the line was
  // printed. The three details differ, since an equal one would be held back and not printed.
  initLog(() => {
    throw new Error("no such disk");
  });
  logMain("start", "late");
  print.mockImplementation(() => {
    throw new Error("no console");
  });
  logMain("start", "later");
  expect(print).toHaveBeenCalledTimes(3);
});
