import { spawn } from "node:child_process";
import { existsSync, mkdirSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { createInterface } from "node:readline";
import { setTimeout as wait } from "node:timers/promises";
import { build } from "vite";
import { expect, onTestFinished, test, vi } from "vitest";
import { type ShopServer, startShopServer } from "#dev/shop-server/server.ts";
import { randomFrom } from "./random.ts";
import { startWindowlessCounter } from "./windowless-counter.ts";

const COUNTERS = 10;
const KILLS_PER_COUNTER = 20;
/** A counter lives until it has said so many lines, and the next one a line less: "up" first, then its bills … */
const MOST_LINES = 3;
/** … and so long after the last of them. */
const LONGEST_WAIT_MS = 40;
/** Nothing is worth optimising in lives that short. */
const SHORT_LIFE = ["--no-opt", "--max-lazy", "--single-threaded-gc", "--v8-pool-size=0"];
/** A killed process loses nothing that the system holds for it, so that memory does as well as a disk. */
const FASTEST_FOLDER = existsSync("/dev/shm") ? "/dev/shm" : tmpdir();
/** Another number gives other moments: KILL_SEED=7 npm test -- tests/killed-counter.test.ts */
const seed = Number(process.env.KILL_SEED ?? 1);

/** One file, so that two hundred starts take seconds. */
async function buildProgram(): Promise<string> {
  // Inside the project, where the program finds its packages.
  const cache = resolve(import.meta.dirname, "../.cache");
  mkdirSync(cache, { recursive: true });
  const outDir = mkdtempSync(join(cache, "killed-counter-"));
  onTestFinished(() => rmSync(outDir, { recursive: true, maxRetries: 10 }));
  await build({
    configFile: false,
    logLevel: "warn",
    ssr: { noExternal: ["zod"] },
    build: {
      ssr: resolve(import.meta.dirname, "killed-counter.program.ts"),
      outDir,
      target: "node20",
      minify: true,
      copyPublicDir: false,
    },
  });
  return join(outDir, "killed-counter.program.js");
}

/** Starts the counter on its folder, kills it soon after it has said the lines, and gives the bills it made. */
async function runAndKill(
  program: string,
  folder: string,
  shop: ShopServer,
  lines: number,
  random: () => number,
) {
  const waitMs = random() * LONGEST_WAIT_MS;
  const itsSeed = String(Math.floor(random() * 2 ** 32));
  const child = spawn(process.execPath, [...SHORT_LIFE, program, folder, shop.origin, itsSeed], {
    stdio: ["ignore", "pipe", "pipe"],
  });
  const said: string[] = [];
  let complaint = "";
  child.stderr.on("data", (chunk) => {
    complaint += chunk;
  });
  const ended = new Promise((done) => child.on("close", (_, signal) => done(signal)));
  const saidEnough = new Promise<void>((enough) => {
    createInterface(child.stdout).on("line", (line) => {
      if (said.push(line) === lines) enough();
    });
  });
  await Promise.race([saidEnough, ended]);
  await wait(waitMs);
  child.kill("SIGKILL");
  if ((await ended) !== "SIGKILL") throw new Error(`The counter ended by itself: ${complaint}`);
  return said.slice(1);
}

test("nothing is lost and nothing arrives twice, whenever the counter is killed", async () => {
  const program = await buildProgram();
  const shop = await startShopServer();
  const folders = Array.from({ length: COUNTERS }, () =>
    mkdtempSync(join(FASTEST_FOLDER, "tobrenk-killed-")),
  );
  onTestFinished(async () => {
    await shop.close();
    for (const folder of folders) rmSync(folder, { recursive: true, force: true, maxRetries: 10 });
  });

  const openCounter = async (userDataDir: string) => {
    const counter = startWindowlessCounter({ userDataDir, shop: shop.origin });
    await counter.signIn("owner");
    return counter;
  };
  for (const folder of folders) {
    const counter = await openCounter(folder);
    await counter.device.enrol("Counter");
    await expect.poll(async () => (await counter.device.state()).sync.lastCompletedAt).not.toBeNull();
    await counter.stop();
  }

  const acknowledged = await Promise.all(
    folders.map(async (folder, index) => {
      const random = randomFrom(seed + index);
      const said: string[] = [];
      for (let kill = 0; kill < KILLS_PER_COUNTER; kill += 1) {
        const lines = MOST_LINES - (kill % MOST_LINES);
        said.push(...(await runAndKill(program, folder, shop, lines, random)));
      }
      return said;
    }),
  );

  const mirrors: unknown[] = [];
  for (const userDataDir of folders) {
    const counter = await openCounter(userDataDir);
    // A pass may be under way, and then a call starts none.
    const { outbox } = await vi.waitUntil(
      async () => {
        const { sync } = await counter.device.sync();
        return sync.outbox.pending === 0 && sync;
      },
      { timeout: 30_000 },
    );
    mirrors.push({ ...outbox, state: counter.mirror.pragma("integrity_check", { simple: true }) });
    await counter.stop();
  }
  const whole = { pending: 0, quarantined: 0, oldestPendingAt: null, state: "ok" };
  expect(mirrors, `seed ${seed}`).toEqual(folders.map(() => whole));

  const arrived = shop.state.shop.bills.all();
  const numbers = arrived.map(({ billNumber }) => billNumber);
  expect(new Set(numbers).size, `seed ${seed}`).toBe(numbers.length);
  const inBooks = new Set(arrived.map(({ id, billNumber }) => `${id} ${billNumber}`));
  const made = acknowledged.flat();
  expect(made.length).toBeGreaterThan(COUNTERS * KILLS_PER_COUNTER);
  expect(
    made.filter((bill) => !inBooks.has(bill)),
    `seed ${seed}`,
  ).toEqual([]);
});
