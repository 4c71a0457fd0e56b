import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { parseArgs } from "node:util";
import type { Database } from "better-sqlite3";
import type { FileSavedEvent } from "#bridge/types.ts";
import { BUILD_SETTINGS } from "#shared/server/build-settings.ts";
import { systemDesktop } from "#shell/desktop.ts";
import { takeInstanceLock } from "#shell/instance-lock.ts";
import { openPaper } from "#shell/paper.ts";
import { systemPrintQueue } from "#shell/print-queue.ts";
import { openSecretBox } from "#shell/secrets.ts";
import { startShell } from "#shell/start.ts";
import type { DesktopShell } from "#shell/types.ts";
import { defaultUserDataDir, findApplication, SECRET_KEY_FILE } from "./application.ts";
import { readEnrolment } from "./device/enrolment.ts";
import { isMachineOnline } from "./device/reconnect.ts";
import { firstScreen } from "./first-screen.ts";
import { registerDiscoveryIpc } from "./ipc/discovery.ts";
import { MIRROR_FAMILIES } from "./ipc/families.ts";
import { registerMediaIpc } from "./ipc/media.ts";
import { registerShellIpc } from "./ipc/shell.ts";
import { registerUpdateIpc } from "./ipc/updates.ts";
import { createMainLog, LOG_FILENAME } from "./log.ts";
import { LOCAL_DB_FILENAME, openLocalDb } from "./mirror/open.ts";
import { logProcessFailures } from "./process-failures.ts";
import { createServerApi } from "./server/api.ts";
import { openCookieJar } from "./server/cookies.ts";
import { createApiOrigins } from "./server/origin.ts";
import { fetchOutside, servePageFrom } from "./server/outside.ts";
import { restorePairedServer } from "./server/pairing.ts";
import { watchPresence } from "./server/presence.ts";
import { createApiProxy, type PageTraffic } from "./server/proxy.ts";
import { handleAppScheme, servePageFiles } from "./server/scheme.ts";
import { APP_ENTRY_URL } from "./server/where.ts";
import { createUpdater } from "./updater.ts";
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
const { version: appVersion, packaged, rendererDir, resourcesDir, bridgeScriptFile } = findApplication();
const { platform } = process;
const userDataDir = flags["user-data-dir"] ?? defaultUserDataDir(packaged);
// An installed copy takes no instruction from its surroundings.
const { TOBRENK_SERVER_HOST_ORIGIN: serverHostOrigin, TOBRENK_PAGE_URL: pageServer } = packaged
  ? {}
  : process.env;

// The check's own line stands alone on standard output.
if (flags.check) console.log = console.error;
const { initLog, logMain, flushLog } = createMainLog();
const clock = () => new Date();
const desktop = systemDesktop();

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

function openMirror(filename: string): Database {
  try {
    return openLocalDb({ filename });
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error);
    throw new Error(
      `The data of this counter cannot be opened (${reason}). Leave ${filename} where it is: it may hold bills that have not reached the server yet.`,
      { cause: error },
    );
  }
}

async function start() {
  const header = `version=${appVersion} platform=${platform} packaged=${packaged}`;
  initLog(() => userDataDir, header);
  logProcessFailures(logMain);
  logMain("start", header);

  const origins = createApiOrigins(BUILD_SETTINGS.hostedServerOrigin);
  const { resolveApiOrigin } = origins;
  const pairing = restorePairedServer({ userDataDir, resourcesDir, serverHostOrigin, origins });
  if (!pageServer && !existsSync(join(rendererDir, "index.html"))) {
    throw new Error(`The screens are missing from ${rendererDir}. "npm start" builds them.`);
  }

  // The browser comes up while the rest is made ready; the page asks for nothing before its window opens.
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
  const { calls, evaluate, close, openWindow, onAllClosed } = shell;
  onAllClosed(quit);
  endings.push(close);

  const secrets = await openSecretBox({ serviceName: "Tobrenk", keyFile: SECRET_KEY_FILE });
  const cookies = openCookieJar({ file: join(userDataDir, "server-sessions"), secrets, clock });
  endings.push(cookies.settled);
  const presence = watchPresence(resolveApiOrigin);
  const api = createServerApi({ cookies, resolveApiOrigin, appVersion, presence });

  let db: Database | null = null;
  /** Read afresh, so that an enrolment counts from the next request on. */
  function currentDeviceId(): string | null {
    try {
      return db && (readEnrolment(db)?.deviceId ?? null);
    } catch {
      return null;
    }
  }
  const traffic: PageTraffic = {};
  const answerPage = handleAppScheme({
    servePage: pageServer ? servePageFrom(pageServer) : servePageFiles(rendererDir),
    proxyToApi: createApiProxy({
      api,
      deviceId: currentDeviceId,
      presence,
      traffic,
      log: logMain,
    }),
    fetchOutside,
  });

  const updater = createUpdater({
    client: null,
    packaged,
    isServerHost: pairing.isServerHost(),
    feedUrl: BUILD_SETTINGS.updateFeedUrl,
    appVersion,
    platform,
    macSigned: Boolean(process.env.TOBRENK_MAC_SIGNED),
    clock,
  });
  const setTitle = async (title: string) => {
    await evaluate(`document.title = ${JSON.stringify(title)}`);
  };
  registerShellIpc({ calls, log: logMain, setTitle });
  registerMediaIpc({ calls });
  registerUpdateIpc({ calls, updater });
  registerDiscoveryIpc({ calls, clock, pairing });
  endings.push(updater.stopUpdater);

  db = openMirror(join(userDataDir, LOCAL_DB_FILENAME));
  const paper = openPaper({
    userDataDir,
    onPicture: fetchOutside,
    onGone: ({ exitCode }) =>
      logMain("child-process-gone", `type=paper reason=browser-ended exit=${exitCode ?? -1} name=-`),
  });
  endings.push(paper.close);
  const services = {
    calls,
    db,
    apiOrigin: resolveApiOrigin,
    api,
    cookies,
    traffic,
    userDataDir,
    appVersion,
    platform,
    secrets,
    paper,
    printQueue: systemPrintQueue(),
    desktop,
    saveFile: shell.saveFile,
    log: logMain,
    clock,
    isOnline: () => isMachineOnline() && !presence.isAway(),
  };
  for (const register of MIRROR_FAMILIES) endings.push(register(services) ?? (() => {}));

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
      await desktop.showErrorBox("Tobrenk could not start", `${message}\n\n${help}`);
    }
  } finally {
    // Also when the box itself fails: what stays behind without a window would block every later start.
    await quit();
  }
}

try {
  const lock = await takeInstanceLock(userDataDir, () => shell?.focusWindow());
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
