/*
 * Puts the parts of a running counter together and returns the two that its caller needs: what
 * answers the page's requests, and the updater. What can do without the mirror is made first,
 * among it the clock, the link to the server and the cookies; then the mirror is opened, and the
 * parts that read or write it follow. Parts made early reach the mirror through a variable that is
 * null until then. A mirror found damaged is built anew under a new identity before any other part
 * gets it.
 */
import { basename, dirname, join } from "node:path";
import type { Database } from "better-sqlite3";
import { BUILD_SETTINGS } from "#shared/server/build-settings.ts";
import { openPaper } from "#shell/paper.ts";
import { openSecretBox } from "#shell/secrets.ts";
import { thisSystem } from "#shell/system/this-system.ts";
import type { Desktop, DesktopShell } from "#shell/types.ts";
import { type Application, defaultUserDataDir, SECRET_KEY_FILE } from "./application.ts";
import { ensureEnrolmentKey, giveUpIdentity, keepToOneComputer, readEnrolment } from "./device/enrolment.ts";
import { type EnrolmentKeySidecar, enrolmentKeyFile } from "./device/enrolment-key-file.ts";
import { openNotices } from "./device/notices.ts";
import { isMachineOnline } from "./device/reconnect.ts";
import { registerCounter } from "./ipc/counter.ts";
import { registerDiscoveryIpc } from "./ipc/discovery.ts";
import { registerMediaIpc } from "./ipc/media.ts";
import { registerPrintIpc } from "./ipc/print.ts";
import { registerShellIpc } from "./ipc/shell.ts";
import { registerUpdateIpc } from "./ipc/updates.ts";
import type { MainLog } from "./log.ts";
import { buildAnew, finishBuilding, isDamage, isNotedDamaged, lossInWords } from "./mirror/build-anew.ts";
import { mendIndexes } from "./mirror/mend-indexes.ts";
import { LOCAL_DB_FILENAME, openLocalDb } from "./mirror/open.ts";
import { keepNumbersApart } from "./offline/number-keeper.ts";
import { createServerApi } from "./server/api.ts";
import { openCookieJar } from "./server/cookies.ts";
import { createApiOrigins } from "./server/origin.ts";
import { fetchOutside, servePageFrom } from "./server/outside.ts";
import { knowOwnServer } from "./server/own-server.ts";
import { restorePairedServer } from "./server/pairing.ts";
import { watchPresence } from "./server/presence.ts";
import { createApiProxy, type PageTraffic } from "./server/proxy.ts";
import { handleAppScheme, servePageFiles } from "./server/scheme.ts";
import { openShopClock } from "./server/shop-clock.ts";
import { sayMissing } from "./sync/missing-numbers.ts";
import { outboxStats } from "./sync/outbox.ts";
import { createUpdater } from "./updater.ts";

/**
 * The list of endings belongs to the caller. openCounter adds to it as it goes and never runs it,
 * so that an opening that fails halfway still leaves behind how to end what had begun.
 */
interface CounterOptions {
  shell: DesktopShell;
  application: Application;
  desktop: Desktop;
  userDataDir: string;
  serverHostOrigin: string | undefined;
  /** In development: where the page is rebuilt on every change. */
  pageServer: string | undefined;
  log: MainLog["logMain"];
  /** What ends the work of each part; the last to begin is the first to end. */
  endings: (() => unknown)[];
}

type MirrorNeeds = Pick<CounterOptions, "desktop" | "log"> & { identity: EnrolmentKeySidecar };

/** Null when it has to be built anew. */
function openWhole(filename: string, log: CounterOptions["log"]): Database | null {
  // Does nothing at first: openLocalDb may itself throw, and then there is no connection to close.
  let close = () => {};
  try {
    const db = openLocalDb({ filename });
    close = () => void db.close();
    mendIndexes(db, () => [readEnrolment(db), outboxStats(db)]);
    // A mirror may open without an error and still be noted as damaged. It then takes the same way
    // out as one that threw: closed, and null.
    if (!isNotedDamaged(db)) return db;
  } catch (error) {
    // Building anew costs the counter its identity, so any other error goes up to openMirror,
    // which reports it.
    if (!isDamage(error)) throw error;
    log("mirror-damaged", String(error));
  }
  close();
  return null;
}

function openMirror(filename: string, { identity, desktop, log }: MirrorNeeds): Database {
  try {
    finishBuilding(filename);
    const whole = openWhole(filename, log);
    if (whole) return whole;
    // The new mirror gets a fresh key and an empty device id. readEnrolment then answers null, and
    // enrolAgainReason says "damaged" until the counter is activated again.
    const rebuilt = buildAnew(filename, (db) => giveUpIdentity(db, identity, "damaged"));
    log("mirror-built-anew", `kept as ${rebuilt.aside} lost=${rebuilt.lost} unsent=${rebuilt.unsent}`);
    const words = lossInWords(rebuilt);
    // Not awaited, so the counter goes on opening while the message stands. The catch keeps a box
    // that cannot be shown from becoming an unhandled rejection.
    if (words) void desktop.showErrorBox("Some bills could not be read", words).catch(() => {});
    // Opened directly and not through openWhole: if this fails too, it ends in the error below and
    // not in a second rebuild.
    return openLocalDb({ filename });
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error);
    throw new Error(
      `The data of this counter cannot be opened (${reason}). Leave ${filename} where it is: it may hold bills that have not reached the server yet.`,
      { cause: error },
    );
  }
}

/**
 * For what has to outlive the counter's data, also where an older copy of the whole folder is put back. A counter that is tried out
 * in a folder of its own keeps it there.
 */
function fileApart(userDataDir: string, packaged: boolean): (name: string) => string {
  // In the usual folder of an installed copy, "notices" becomes Tobrenk.notices.json beside the
  // secret key; in any other folder it is notices.json inside it. The folder's name in front keeps
  // the files of a development build apart.
  const isUsual = userDataDir === defaultUserDataDir(packaged);
  return (name) =>
    isUsual
      ? join(dirname(SECRET_KEY_FILE), `${basename(userDataDir)}.${name}.json`)
      : join(userDataDir, `${name}.json`);
}

/** All that the page speaks to: the link to the shop's server, the mirror and the printers. */
export async function openCounter({
  shell,
  application: { version: appVersion, packaged, rendererDir, resourcesDir },
  desktop,
  userDataDir,
  serverHostOrigin,
  pageServer,
  log,
  endings,
}: CounterOptions) {
  const { platform } = process;
  const { calls, evaluate } = shell;
  const clock = openShopClock({ file: join(userDataDir, "server-time.json") });
  endings.push(clock.settled);
  const origins = createApiOrigins(BUILD_SETTINGS.hostedServerOrigin);
  const { resolveApiOrigin } = origins;
  const pairing = restorePairedServer({ userDataDir, resourcesDir, serverHostOrigin, origins });

  // Started here and awaited only after the mirror is open, so the two run side by side. A failure
  // becomes null at once, and keepToOneComputer then leaves the identity as it is.
  const machine = thisSystem.machineId().catch(() => null);
  const secrets = await openSecretBox({ serviceName: "Tobrenk", keyFile: SECRET_KEY_FILE });
  const cookies = openCookieJar({ file: join(userDataDir, "server-sessions"), secrets, clock });
  endings.push(cookies.settled);
  // The proxy and the presence watch are made before the mirror and ask through this variable, so
  // it has to be assigned and not replaced by a second one.
  let db: Database | null = null;

  /** Read afresh, so that an enrolment counts from the next request on. */
  function currentDeviceId(): string | null {
    try {
      return db && (readEnrolment(db)?.deviceId ?? null);
    } catch {
      // A read that fails, as on a closed database, counts as not enrolled and does not break the
      // request that asked.
      return null;
    }
  }
  const belongsToShop = () => currentDeviceId() !== null;
  const ownServer = knowOwnServer({ serverId: pairing.serverId, belongsToShop });
  const presence = watchPresence(resolveApiOrigin, undefined, ownServer, (date) => {
    // The order matters: the clock does not hear a date from a server that is not confirmed. Only
    // when the clock reports something for it is the change passed on.
    if (pairing.isConfirmed() && clock.hear(date)) ownServer.tellChange();
  });
  const api = createServerApi({ cookies, resolveApiOrigin, appVersion, presence });

  // Empty on purpose: the proxy and the later services hold this same object, and its handler is
  // looked up each time a page opens. One that is set later therefore still counts.
  const traffic: PageTraffic = {};
  const answerPage = handleAppScheme({
    servePage: pageServer ? servePageFrom(pageServer) : servePageFiles(rendererDir),
    proxyToApi: createApiProxy({
      api,
      apiOrigin: resolveApiOrigin,
      deviceId: currentDeviceId,
      presence,
      ownServer,
      traffic,
      log,
    }),
    fetchOutside,
    onPageOpened: () => traffic.onPageOpened?.(),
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
    // JSON.stringify turns the title into a quoted literal, so a quote or backslash in a shop's
    // name cannot break the script.
    await evaluate(`document.title = ${JSON.stringify(title)}`);
  };
  registerShellIpc({ calls, log, setTitle });
  registerMediaIpc({ calls, apiOrigin: resolveApiOrigin });
  registerUpdateIpc({ calls, updater });
  endings.push(updater.stopUpdater);

  const identity = enrolmentKeyFile(userDataDir);
  db = openMirror(join(userDataDir, LOCAL_DB_FILENAME), { identity, desktop, log });
  // TypeScript does not keep the narrowing of a reassignable variable inside a closure; this
  // constant is never null.
  const store = db;
  // The last of all: the page and the paper still ask it. Closed, its log goes into it, where no bad sector can cut it off.
  endings.unshift(() => void store.close());
  // Comes before the number keeper and the services get the mirror: a copied folder must have
  // given up its identity before anything there works under it.
  keepToOneComputer(db, await machine, identity);
  const keptApart = fileApart(userDataDir, packaged);
  const notices = openNotices(keptApart("notices"));
  endings.push(notices.settled);
  ensureEnrolmentKey(db, identity);
  endings.push(keepNumbersApart(db, keptApart("numbers"), (papers) => sayMissing(notices, papers)));
  const paper = openPaper({
    userDataDir,
    onPicture: fetchOutside,
    onGone: ({ exitCode }) =>
      log("child-process-gone", `type=paper reason=browser-ended exit=${exitCode ?? -1} name=-`),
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
    printQueue: thisSystem.printQueue,
    desktop,
    saveFile: shell.saveFile,
    log,
    clock,
    isServerConfirmed: pairing.isConfirmed,
    confirmServer: pairing.confirm,
    isFormerServerThere: pairing.isFormerThere,
    ownServer,
    notices,
    isOnline: () => isMachineOnline() && !presence.isAway(),
  };
  // Has to be registered first, since discovery and printing need the approval, staff and
  // permission functions that it returns.
  const { assertPermission, approve, staff, stop } = registerCounter(services);
  endings.push(stop);
  endings.push(registerDiscoveryIpc({ ...services, pairing, approve, staff }));
  registerPrintIpc({ ...services, assertPermission });
  // Asked before the page's first request, which would wait for the answer, while the browser comes up.
  void presence.isOwn();
  return { answerPage, updater };
}
