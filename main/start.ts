import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { parseArgs } from "node:util";
import type { FileSavedEvent } from "#bridge/types.ts";
import { takeInstanceLock } from "#shell/instance-lock.ts";
import { startShell } from "#shell/start.ts";
import { thisSystem } from "#shell/system/this-system.ts";
import type { DesktopShell } from "#shell/types.ts";
import { defaultUserDataDir, findApplication } from "./application.ts";
import { explainFailedStart } from "./failed-start.ts";
import { firstScreen } from "./first-screen.ts";
import { createMainLog, LOG_FILENAME } from "./log.ts";
import { logProcessFailures } from "./process-failures.ts";
import { APP_ENTRY_URL } from "./server/where.ts";
import { describeWindowEvent, isExternallyOpenable, LIVE_RELOAD_FLAGS, WINDOW } from "./window.ts";

const { values: flags } = parseArgs({
  allowPositionals: true,
  options: {
    "user-data-dir": { type: "string" },
    /** Without a visible window. */
    headless: { type: "boolean", default: false },
    /** Ends after the first screen: 0 when it came, 1 with the reason when it did not. */
    check: { type: "boolean", default: false },
  },
});
const headless = flags.headless || flags.check;
const application = findApplication();
const { version: appVersion, packaged, rendererDir, bridgeScriptFile } = application;
const { platform } = process;
const userDataDir = flags["user-data-dir"] ?? defaultUserDataDir(packaged);
// An installed copy takes no instruction from its surroundings.
const { TOBRENK_SERVER_HOST_ORIGIN: serverHostOrigin, TOBRENK_PAGE_URL: pageServer } = packaged
  ? {}
  : process.env;

// The check's own line stands alone on standard output.
if (flags.check) console.log = console.error;
const { initLog, logMain, flushLog } = createMainLog();
const header = `version=${appVersion} platform=${platform} packaged=${packaged}`;
initLog(() => userDataDir, header);
const desktop = thisSystem.desktop;

/** What ends the work of each part; the last to begin is the first to end. */
const endings: (() => unknown)[] = [];
let shell: DesktopShell | undefined;
let quitting = false;
let exitCode = flags.check ? 1 : 0;

async function quit() {
  if (quitting) return;
  quitting = true;
  for (const end of endings.reverse()) {
    try {
      await end();
    } catch (error) {
      logMain("quit", String(error));
    }
  }
  flushLog();
  process.exit(exitCode);
}

async function start() {
  logProcessFailures(logMain);
  logMain("start", header);

  if (!pageServer && !existsSync(join(rendererDir, "index.html"))) {
    throw new Error(`The screens are missing from ${rendererDir}. "npm start" builds them.`);
  }

  // The page asks for nothing before its window opens.
  shell = await startShell({
    userDataDir,
    headless,
    window: WINDOW,
    onRequest: (request) => answerPage(request),
    bridge: {
      key: "tobrenk",
      script: `(() => { ${readFileSync(bridgeScriptFile, "utf8")}; return tobrenkBridge; })()`,
    },
    isExternallyOpenable,
    onWindowEvent: (event) => {
      const line = describeWindowEvent(event);
      if (line) logMain(...line);
    },
    onFileSaved: (path) => {
      const event: FileSavedEvent = "tobrenk:file-saved";
      const detail = JSON.stringify({ detail: path });
      // A page that has gone meanwhile needs no word.
      void shell?.evaluate(`dispatchEvent(new CustomEvent("${event}", ${detail}))`).catch(() => {});
    },
    browserFlags: pageServer ? LIVE_RELOAD_FLAGS : [],
  });
  const { close, openWindow, onAllClosed } = shell;
  onAllClosed(quit);
  endings.push(close);

  // The rest of the program is loaded while the browser comes up.
  const { openCounter } = await import("./counter.ts");
  const { answerPage, updater } = await openCounter({
    shell,
    application,
    desktop,
    userDataDir,
    serverHostOrigin,
    pageServer,
    log: logMain,
    endings,
  });
  await openWindow(APP_ENTRY_URL);
  updater.startUpdater();
}

async function reportFailedStart(error: unknown) {
  const message = error instanceof Error ? error.message : String(error);
  logMain("main-unhandled-rejection", message);
  // Closed by its user while it loaded, or there to show what is wrong.
  if (quitting || (shell?.hasWindow() && !flags.check)) return;
  exitCode = 1;
  try {
    await shell?.close();
    if (!headless) {
      const help = `Start it again. If this comes back, send the file ${join(userDataDir, LOG_FILENAME)} to your support.`;
      const words = explainFailedStart(error, userDataDir) ?? `${message}\n\n${help}`;
      await desktop.showErrorBox("Tobrenk could not start", words);
    }
  } finally {
    // Also when the box itself fails: what stays behind without a window would block every later start.
    await quit();
  }
}

try {
  const lock = await takeInstanceLock(userDataDir, () => !quitting && (shell?.focusWindow() ?? true));
  if (lock) {
    // "SIGHUP": somebody closes the console window around it.
    for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"] as const) process.on(signal, quit);
    await start();
    if (flags.check && shell) {
      await firstScreen(shell);
      process.stdout.write(`First screen after ${Math.round(performance.now())} ms\n`);
      exitCode = 0;
      await quit();
    }
  } else if (flags.check) {
    throw new Error(`A counter already runs on ${userDataDir}.`);
  }
  // Otherwise the running counter has come to the front, and this one ends.
} catch (error) {
  await reportFailedStart(error);
}
