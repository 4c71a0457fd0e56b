import { join } from "node:path";
import { createBridge } from "#bridge/bridge.ts";
import { STAFF_PASSWORD } from "#dev/shop-server/seed/staff.ts";
import { readEnrolment } from "#main/device/enrolment.ts";
import { openNotices } from "#main/device/notices.ts";
import { registerCounter } from "#main/ipc/counter.ts";
import { LOCAL_DB_FILENAME, openLocalDb } from "#main/mirror/open.ts";
import { keepNumbersApart } from "#main/offline/number-keeper.ts";
import { createServerApi } from "#main/server/api.ts";
import { openCookieJar } from "#main/server/cookies.ts";
import { knowOwnServer } from "#main/server/own-server.ts";
import { watchPresence } from "#main/server/presence.ts";
import { createApiProxy, type PageTraffic } from "#main/server/proxy.ts";
import { openShopClock, type ShopClock } from "#main/server/shop-clock.ts";
import { sayMissing } from "#main/sync/missing-numbers.ts";
import { NETWORK_ERROR, type PageCalls, type SecretBox } from "#shell/types.ts";

/** Turns the text round: enough to see that it is protected at all. */
const secrets: SecretBox = {
  encrypt: (text) => [...text].reverse().join(""),
  decrypt: (sealed) => [...sealed].reverse().join(""),
};

/** The counter's main process without shell and window: mirror, sync, offline documents and staff, on a real folder. */
export function startProgram(options: {
  userDataDir: string;
  apiOrigin: () => string;
  clock: ShopClock;
  isOnline: () => boolean;
  isServerConfirmed?: (() => boolean) | undefined;
  /** Looks by itself whether the server is there, and which one. */
  watchesServer?: boolean | undefined;
  /** The one on file. */
  serverId?: (() => string | null) | undefined;
  /** Where it keeps what has to outlive its data. */
  apart?: string | undefined;
}) {
  const {
    userDataDir,
    apart,
    apiOrigin,
    clock,
    isServerConfirmed = () => true,
    serverId = () => null,
  } = options;
  const handlers = new Map<string, (...args: unknown[]) => unknown>();
  const pushed: { channel: string; payload: unknown }[] = [];
  const logged: string[] = [];
  const traffic: PageTraffic = {};
  const calls: PageCalls = {
    handle: (channel, handler) => void handlers.set(channel, handler),
    receive: () => {},
    push: (channel, payload) => void pushed.push({ channel, payload }),
  };
  const db = openLocalDb({ filename: join(userDataDir, LOCAL_DB_FILENAME) });
  function deviceId(): string | null {
    try {
      return readEnrolment(db)?.deviceId ?? null;
    } catch {
      // The program has ended.
      return null;
    }
  }
  const notices = openNotices(join(apart ?? userDataDir, "notices.json"));
  const numbersKept = apart
    ? keepNumbersApart(db, join(apart, "numbers.json"), (papers) => sayMissing(notices, papers))
    : notices.settled;
  const ownServer = knowOwnServer({ serverId, belongsToShop: () => deviceId() !== null });
  const hearTime = (date: unknown) => {
    if (clock.hear(date)) ownServer.tellChange();
  };
  const presence = options.watchesServer
    ? watchPresence(apiOrigin, undefined, ownServer, hearTime)
    : undefined;
  const cookies = openCookieJar({ file: join(userDataDir, "server-sessions"), secrets, clock });
  const appVersion = "1.0.0";
  const api = createServerApi({ cookies, resolveApiOrigin: apiOrigin, appVersion, presence });
  const log = (tag: string, detail: string) => void logged.push(`${tag} ${detail}`);
  const proxyToApi = createApiProxy({ api, apiOrigin, deviceId, presence, ownServer, traffic, log });
  const counter = registerCounter({
    calls,
    db,
    api,
    apiOrigin,
    secrets,
    cookies,
    userDataDir,
    appVersion,
    platform: process.platform,
    log,
    clock,
    traffic,
    isOnline: () => options.isOnline() && !presence?.isAway(),
    isServerConfirmed,
    confirmServer: async () => {},
    isFormerServerThere: async () => false,
    ownServer,
    notices,
  });
  function stop() {
    counter.stop();
    presence?.stop();
  }
  const settled = () => Promise.all([numbersKept(), notices.settled(), cookies.settled()]);
  return { handlers, pushed, logged, traffic, db, cookies, proxyToApi, stop, settled };
}

export type WindowlessCounter = ReturnType<typeof startWindowlessCounter>;

/** That program with a page that only asks, and a clock of its own. */
export function startWindowlessCounter(options: {
  userDataDir: string;
  shop: string;
  /** The time that passes, and what the computer's clock shows of it. */
  passed?: () => number;
  computer?: () => number;
  isOnline?: () => boolean;
  isServerConfirmed?: () => boolean;
  watchesServer?: boolean;
  serverId?: () => string | null;
  apart?: string;
}) {
  const { userDataDir, shop, passed = Date.now, isOnline = () => true } = options;
  const shopClock = openShopClock({
    file: join(userDataDir, "server-time.json"),
    computer: options.computer ?? passed,
    watch: passed,
  });
  // The practice shop knows nothing of time that only the test lets pass.
  const hear = (date: unknown) =>
    shopClock.hear(new Date(Date.parse(String(date)) + passed() - Date.now()).toISOString());
  const clock = Object.assign(() => shopClock(), { ...shopClock, hear });
  const apiOrigin = () => shop;
  const program = startProgram({ ...options, apiOrigin, clock, isOnline });
  const { handlers, pushed, logged, traffic, db, cookies, proxyToApi } = program;
  const openPage = () => traffic.onPageOpened?.();
  openPage();

  /** A request of the page, through the proxy: a write when it has a body. Gives the reply's data. */
  async function ask(path: string, body?: unknown) {
    const reply = await proxyToApi({
      method: body ? "POST" : "GET",
      url: `tobrenk://app${path}`,
      headers: { "content-type": "application/json" },
      body: body ? Buffer.from(JSON.stringify(body)) : null,
      signal: new AbortController().signal,
    });
    if (reply === NETWORK_ERROR || reply.status >= 300) throw new Error(`${path} failed`);
    return JSON.parse(Buffer.from(reply.body ?? []).toString()).data;
  }

  const bridge = createBridge({
    invoke: async (channel, ...args) => handlers.get(channel)?.(...args) as never,
    subscribe: () => () => {},
  });

  return {
    ...bridge,
    mirror: db,
    cookies,
    pushed,
    logged,
    ask,
    openPage,
    async signIn(username: string) {
      await ask("/api/auth/sign-in/username", { username, password: STAFF_PASSWORD });
    },
    async stop() {
      program.stop();
      await Promise.all([program.settled(), clock.settled()]);
    },
  };
}
