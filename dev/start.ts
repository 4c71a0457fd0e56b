import { type ChildProcess, spawn } from "node:child_process";
import { mkdirSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { parseArgs } from "node:util";
import { defaultUserDataDir } from "#main/application.ts";
import { LOG_FILENAME } from "#main/log.ts";
import { LOCAL_DB_FILENAME, openLocalDb } from "#main/mirror/open.ts";
import { readPrinterConfig, writePrinterConfig } from "#main/print/config.ts";
import { assignPrinterRole, upsertPrinterEntry } from "#shared/printing/config.ts";
import { practicePrinter, startPracticePrinter } from "./practice-printer.ts";
import { BEGINS_ANEW, isOutdated } from "./shop-server/data-file.ts";
import { staffList } from "./shop-server/seed/staff.ts";
import { startShopServer } from "./shop-server/server.ts";

const root = resolve(import.meta.dirname, "..");
const { values: flags } = parseArgs({
  options: {
    /** Starts without a window, says how long the first screen took, and ends. */
    check: { type: "boolean", default: false },
    /** Changes of the page show at once. */
    live: { type: "boolean", default: false },
    /** "large" seeds a shop with 50,000 items. */
    size: { type: "string", default: "small" },
    /** Forgets what was tried before. */
    fresh: { type: "boolean", default: false },
  },
});
const size = flags.size === "large" || flags.size === "empty" ? flags.size : "small";

/** Whoever stayed signed in did so at one address: each shop comes back to its own while that is free. */
const PORTS = { small: 4111, large: 4112, empty: 4113 };

/** Runs a program of the project and gives back its exit code. */
function run(
  args: string[],
  env: NodeJS.ProcessEnv = {},
  output: "inherit" | "ignore" = "inherit",
): { child: ChildProcess; ended: Promise<number> } {
  const child = spawn(process.execPath, args, {
    cwd: root,
    stdio: ["inherit", output, "inherit"],
    env: { ...process.env, ...env },
  });
  return { child, ended: new Promise((done) => child.on("exit", (code) => done(code ?? 1))) };
}

/** The practice printer takes a new port at each start; another printer that was chosen stays chosen. */
function setUpPrinter(userDataDir: string, port: number) {
  const db = openLocalDb({ filename: join(userDataDir, LOCAL_DB_FILENAME) });
  const config = readPrinterConfig(db);
  const entry = practicePrinter(port);
  const receipts = config.receiptsPrinterId ?? entry.id;
  writePrinterConfig(
    db,
    receipts === entry.id ? assignPrinterRole(config, entry, "receipts") : upsertPrinterEntry(config, entry),
  );
  db.close();
}

const built = await run(["--import", "tsx", "dev/build.ts", "--quiet"]).ended;
if (built !== 0) process.exit(built);

const scratch = flags.check ? mkdtempSync(join(tmpdir(), "tobrenk-check-")) : null;
// A counter belongs to one shop: each of them has its own.
const userDataDir = scratch ?? defaultUserDataDir(false) + (size === "small" ? "" : `-${size}`);
const say = flags.check ? () => {} : console.log;
const dataFile = join(userDataDir, `practice-shop-${size}.json`);
const beginsAnew = isOutdated(dataFile);
if (beginsAnew) say(BEGINS_ANEW);
// The counter's own copy belongs to the shop that it was made from.
if (flags.fresh || beginsAnew) rmSync(userDataDir, { recursive: true, force: true, maxRetries: 10 });
mkdirSync(userDataDir, { recursive: true });
const startShop = (port: number) => startShopServer({ port, size, say, ...(!scratch && { dataFile }) });
const shop = await startShop(scratch ? 0 : PORTS[size]).catch(() => startShop(0));
const printer = await startPracticePrinter((text) => say(`\n${text}\n`));
setUpPrinter(userDataDir, printer.port);
function whoIsThere(): string {
  if (size !== "empty") return staffList();
  return shop.state.shops.size > 0
    ? "Sign in as the owner that you made."
    : "Nobody has set it up yet: the counter begins with that.";
}
say(`The practice shop answers at ${shop.origin}. ${whoIsThere()}`);
say(`The counter's log: ${join(userDataDir, LOG_FILENAME)}`);

/** Each Enter in the terminal takes the shop's server away, or brings it back. */
async function playOutages() {
  say("Press Enter here to take the shop's server away, and once more to bring it back.");
  let isThere = true;
  for await (const _ of process.stdin) {
    isThere = !isThere;
    await (isThere ? shop.plugIn() : shop.unplug());
    say(isThere ? "The shop's server is back." : "The shop's server is gone. The counter bills on.");
  }
}
if (process.stdin.isTTY && !flags.check) void playOutages();

const pages = flags.live ? await (await import("./live-pages.ts")).servePages(root) : null;
const counter = run(
  ["dist/main/start.js", `--user-data-dir=${userDataDir}`, ...(flags.check ? ["--check"] : [])],
  { TOBRENK_SERVER_HOST_ORIGIN: shop.origin, ...(pages && { TOBRENK_PAGE_URL: pages.url }) },
  // The terminal is for the person who tries the product: what the counter logs stands in its file.
  flags.check ? "inherit" : "ignore",
);
// On Windows the console has told the counter already, and a signal would end it unasked.
const passOn = (signal: NodeJS.Signals) => process.platform !== "win32" && counter.child.kill(signal);
for (const signal of ["SIGINT", "SIGTERM"] as const) process.on(signal, passOn);
const exitCode = await counter.ended;
if (exitCode !== 0) say("The counter ended with an error. Its log says why.");
await Promise.all([shop.close(), printer.close(), pages?.close()]);
if (scratch) rmSync(scratch, { recursive: true, force: true, maxRetries: 10 });
process.exit(exitCode);
