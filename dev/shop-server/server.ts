/*
 * Runs a shop's HTTP API from data held in memory, and can be told to answer badly on purpose.
 * Starting it loads or seeds the data, takes a port and returns handles to the live state and
 * switches. A request first meets the planned misbehaviour and the delay; then it is stored as an
 * upload or goes to the router, with client headers, session and branch checked before the route
 * runs. Refusals thrown on that way become replies in one place, `replyTo`. With a data file,
 * requests other than GET start a delayed save, and closing saves once more.
 */
import { randomInt } from "node:crypto";
import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo, Socket } from "node:net";
import { setTimeout as wait } from "node:timers/promises";
import { z } from "zod";
import {
  APP_VERSION_HEADER,
  AppVersionSchema,
  CLIENT_SURFACE_HEADER,
  ClientSurfaceSchema,
  UPGRADE_REQUIRED,
} from "#shared/server/headers.ts";
import { APP_ORIGIN } from "#shell/private-origin.ts";
import { announce, lanAddress } from "./announce.ts";
import { Call, checked, type Frame, settingsOf } from "./call.ts";
import { sessionToken } from "./cookies.ts";
import { BEGINS_ANEW, isOutdated, readDataFile, writeDataFile } from "./data-file.ts";
import { invalid, notFound, Refusal } from "./refusal.ts";
import { type BranchTable, type Route, Router } from "./router.ts";
import { routes } from "./routes/index.ts";
import { seedBackOffice } from "./seed/back-office.ts";
import { type ShopSize, seedPractice } from "./seed/index.ts";
import type { Practice } from "./store.ts";
import { honestSwitches, type Switches, takeAnswer } from "./switches.ts";
import { recogniseCommission } from "./trade/commission.ts";
import { lapsePoints, turnReturnedPoints } from "./trade/loyalty.ts";
import { answerOnRecord } from "./trail.ts";
import { storeUpload, uploadKeyOf } from "./uploads.ts";

export interface ShopServerOptions {
  /** A free one is taken when left out. */
  port?: number | undefined;
  /**
   * Decides the contents only when a shop is seeded; one read from the data file stays as it is.
   * "large" also puts off saving until the close.
   */
  size?: ShopSize;
  /** Keeps the shop across starts. Without it every start is a freshly seeded shop. */
  dataFile?: string;
  /** Answers on the local network and makes itself known there. */
  announce?: boolean;
  say?: (line: string) => void;
}

export interface ShopServer {
  /**
   * Stays the loopback address, even when the server is announced under its network address.
   */
  readonly origin: string;
  readonly port: number;
  readonly state: Practice;
  /**
   * The object that requests read too, so a change here works on a running server.
   */
  readonly switches: Switches;
  /** The newest one-time code by phone number, as "+91…". */
  readonly codes: ReadonlyMap<string, string>;
  /** The server is gone: connections drop and new ones are refused. */
  unplug(): Promise<void>;
  /** Back at the same port. */
  plugIn(): Promise<void>;
  close(): Promise<void>;
}

/**
 * Spared the check of origin, version and surface; whatever access a route asks for is still
 * checked.
 */
const OPEN_TO_ANYONE = new Set(["/health", "/api/v1/discovery/hello"]);
const SAVE_AFTER_MS = 1000;

/**
 * Only a missing day is optional: an empty "from=" fails, and so does 2026-02-30.
 */
const Day = z.iso.date().optional();
/** Lists and reports ask for days under one of these names. */
const DaysAskedSchema = z.object({
  from: Day,
  to: Day,
  dateFrom: Day,
  dateTo: Day,
  asOf: Day,
  compareFrom: Day,
  compareTo: Day,
});

export async function startShopServer(options: ShopServerOptions = {}): Promise<ShopServer> {
  const { dataFile } = options;
  if (dataFile && isOutdated(dataFile)) options.say?.(BEGINS_ANEW);
  const saved = dataFile ? readDataFile(dataFile) : null;
  const surroundings = {
    switches: honestSwitches(),
    codes: new Map(),
    origin: "",
    say: options.say ?? (() => {}),
  };
  const practice = saved ?? (await seedPractice(options.size ?? "small", surroundings));
  const frame: Frame = { ...surroundings, practice };
  // Saved data is not seeded a second time. The count is tested first because `practice.shop`
  // throws when there is no shop.
  if (!saved && practice.shops.size > 0) await seedBackOffice(frame, practice.shop);
  // Saved data may have lain unused for days, so this catches up before the first request.
  followUp(practice, new Date());
  const router = new Router(routes);
  const sockets = new Set<Socket>();
  let saving: NodeJS.Timeout | undefined;
  // Writing a large shop stops the server for seconds, so that one is saved when the server closes.
  const savesAtOnce = dataFile !== undefined && options.size !== "large";

  const server = createServer((request, response) => {
    answer(frame, router, request, response)
      .then(() => {
        // The first change starts the timer and later ones share it without pushing it back, so a
        // steady stream of changes can't put off the save.
        if (savesAtOnce && request.method !== "GET") saving ??= setTimeout(save, SAVE_AFTER_MS);
      })
      .catch((error: unknown) => {
        // Reading the body can fail, or the reply may be half written, so the connection is
        // dropped instead of trying to send an error.
        console.error(error);
        response.destroy();
      });
  });
  // `server.close` waits for open connections, so `unplug` needs them at hand to end them.
  server.on("connection", (socket) => {
    sockets.add(socket);
    socket.on("close", () => sockets.delete(socket));
  });

  function save(): void {
    // Emptying `saving` lets the next change start a new timer. When `close` calls this, it also
    // cancels a save that is still pending.
    clearTimeout(saving);
    saving = undefined;
    if (dataFile) writeDataFile(dataFile, practice);
  }

  async function listen(port: number): Promise<void> {
    await new Promise<void>((resolve, reject) => {
      // A port that can't be had is reported as an event, not thrown. The listener goes once
      // listening works, as a settled promise would swallow later errors.
      server.once("error", reject);
      server.listen(port, options.announce ? "0.0.0.0" : "127.0.0.1", () => {
        server.off("error", reject);
        resolve();
      });
    });
  }

  /**
   * Below the ports that the system gives to whoever asks for any, so that an unplugged server finds its own free again; and
   * above those that `fetch` refuses.
   */
  async function listenAnywhere(): Promise<void> {
    try {
      // The upper bound is exclusive, so 29999 is the highest port tried.
      await listen(randomInt(11_000, 30_000));
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== "EADDRINUSE") throw error;
      await listenAnywhere();
    }
  }

  async function unplug(): Promise<void> {
    if (!server.listening) return;
    // Closing comes first, so that no new connection slips in while the known ones are destroyed;
    // only then can the wait end.
    const closed = new Promise((resolve) => server.close(resolve));
    for (const socket of sockets) socket.destroy();
    await closed;
  }

  // A port that was asked for is tried once, and the start fails if it is taken.
  await (options.port === undefined ? listenAnywhere() : listen(options.port));
  const { port } = server.address() as AddressInfo; // A TCP server's address is never a text.
  const origin = `http://127.0.0.1:${port}`;
  const address = options.announce && lanAddress();
  // Set on `frame` itself, which holds its own copy of the text, and only now because the port was
  // unknown before.
  frame.origin = address ? `http://${address}:${port}` : origin;
  const announcement = options.announce ? announce(port, practice.serverId) : null;

  return {
    origin,
    port,
    state: practice,
    switches: frame.switches,
    codes: frame.codes,
    unplug,
    // Needs an `unplug` first: listening twice is an error. The port is the one really taken, so
    // `origin` stays right.
    plugIn: () => listen(port),
    async close() {
      await announcement?.end();
      await unplug();
      save();
    },
  };
}

async function answer(
  frame: Frame,
  router: Router,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  // Leading slashes become one, so "//health" is read as "/health".
  const url = new URL(`${frame.origin}/${request.url?.replace(/^\/+/, "")}`);
  const planned = takeAnswer(frame.switches, `${request.method} ${url.pathname}`);
  const body = await readBody(request);
  // A busy server still gives its sign of life.
  if (frame.switches.delayMs > 0 && url.pathname !== "/health") await wait(frame.switches.delayMs);
  // The response is never ended, so the client is left waiting on an open connection.
  if (planned === "silence") return;
  // The request is held before it has any effect, so later ones can overtake it; then it is
  // answered as usual.
  if (typeof planned === "object" && "after" in planned) await planned.after;
  else if (planned !== "honest" && planned !== "lost-reply") return misbehave(planned, response);

  const uploadKey = uploadKeyOf(url);
  if (uploadKey) {
    storeUpload(
      frame.practice,
      uploadKey,
      request.headers["content-type"] ?? "application/octet-stream",
      body,
    );
    response.writeHead(200).end();
    return;
  }

  const reply = await replyTo(frame, router, request, url, body);
  if (planned === "lost-reply") {
    // The work is already done here: the client loses the reply, not the change.
    request.socket.destroy();
    return;
  }
  response.writeHead(reply.status, {
    "content-type": "application/json; charset=utf-8",
    date: clockOf(frame).toUTCString(),
    ...(reply.cookies.length > 0 && { "set-cookie": reply.cookies }),
  });
  response.end(JSON.stringify(reply.body));
}

/**
 * Serves both the `date` header and `call.now`, so client and routes see the same shift: 3600000
 * at 10:00 gives 11:00.
 */
const clockOf = ({ switches }: Frame) => new Date(Date.now() + switches.clockAheadMs);

interface Reply {
  status: number;
  body: unknown;
  cookies: string[];
}

async function replyTo(
  frame: Frame,
  router: Router,
  request: IncomingMessage,
  url: URL,
  body: Buffer,
): Promise<Reply> {
  if (url.pathname === "/health") return { status: 200, body: { ok: true }, cookies: [] };
  const match = router.match(request.method ?? "GET", url.pathname);
  // Decided before anything can throw, because refusals take the same shape as the route's
  // answers. Unknown paths go by their prefix.
  const bare = match?.route.bare ?? url.pathname.startsWith("/api/auth/");
  try {
    if (!OPEN_TO_ANYONE.has(url.pathname)) checkClient(frame, request);
    if (!match) throw notFound(`${request.method} ${url.pathname}`);
    const call = new Call(frame, {
      params: match.params,
      query: Object.fromEntries(url.searchParams),
      headers: request.headers,
      body: parseBody(body),
      session: frame.practice.sessions.get(sessionToken(request) ?? ""),
      now: clockOf(frame),
    });
    checkAccess(match.route, call);
    // The result isn't used; the call is there to refuse malformed days before the route runs.
    checked(DaysAskedSchema, call.query);
    // JSON leaves out undefined, so without the null a route that returns nothing would send no
    // `data` at all.
    const data = (await answerOnRecord(router, match.route, call)) ?? null;
    if (match.route.method !== "GET") followUp(frame.practice, call.now);
    return { status: 200, body: bare ? data : { success: true, data }, cookies: call.cookies };
  } catch (error) {
    const refusal = error instanceof Refusal ? error : unexpected(error);
    const said = { code: refusal.code, message: refusal.message, ...refusal.details };
    // Cookies set by the call before it failed are not sent.
    return { status: refusal.status, body: bare ? said : { success: false, error: said }, cookies: [] };
  }
}

/** What follows from a change of documents has followed before the reply goes out. */
function followUp({ shops }: Practice, now: Date): void {
  // The caller doesn't say which shop changed, so all are gone through.
  for (const shop of shops.values()) {
    recogniseCommission(shop, now.toISOString());
    turnReturnedPoints(shop, settingsOf(shop), now.toISOString());
    lapsePoints(shop, settingsOf(shop), now);
  }
}

function unexpected(error: unknown): Refusal {
  console.error(error);
  return new Refusal(500, "INTERNAL_ERROR", "The practice shop failed; its window says why");
}

function checkClient(frame: Frame, request: IncomingMessage): void {
  const { origin, [APP_VERSION_HEADER]: version, [CLIENT_SURFACE_HEADER]: surface } = request.headers;
  if (origin !== APP_ORIGIN) throw new Refusal(403, "ORIGIN_REFUSED", `Expected the origin ${APP_ORIGIN}`);
  if (!AppVersionSchema.safeParse(version).success) throw invalid(`${APP_VERSION_HEADER} is missing`);
  if (!ClientSurfaceSchema.safeParse(surface).success) throw invalid(`${CLIENT_SURFACE_HEADER} is missing`);
  if (isOlder(String(version), frame.switches.minimumVersion)) {
    throw new Refusal(426, UPGRADE_REQUIRED, "This version is no longer supported. Update the application.");
  }
}

function isOlder(version: string, than: string): boolean {
  // Parts are compared as numbers, and the first that differs decides: with a minimum of 1.10.0,
  // 1.9.3 is older since 9 is below 10. A missing part counts as 0, so 1.10 passes.
  const asked = than.split(".").map(Number);
  const given = version.split(".").map((part) => Number.parseInt(part, 10));
  const at = asked.findIndex((number, index) => number !== given[index]);
  return at >= 0 && (given[at] ?? 0) < (asked[at] ?? 0);
}

function checkAccess(route: Route, call: Call): void {
  if (route.access === "open") return;
  // Both throw: nobody is signed in, or not somebody who works in the shop.
  if (route.access === "session") void call.person;
  else if (route.access === "shop") void call.member;
  else call.refuseWithout(route.access);
  if (route.of) checkBranch(call, [route.of].flat());
}

function checkBranch(call: Call, tables: BranchTable[]): void {
  for (const table of tables) {
    // An id found in none of the tables passes here and is left to the route.
    const document = call.shop[table].get(call.param("id"));
    if (document) call.refuseOtherBranch(document.branchId);
  }
}

function misbehave(answer: "html" | { status: number; code?: string }, response: ServerResponse): void {
  if (answer === "html") {
    response
      .writeHead(200, { "content-type": "text/html" })
      .end("<!doctype html><title>Sign in to the Wi-Fi</title>");
  } else if (answer.code) {
    const error = { code: answer.code, message: "The practice shop was told to refuse" };
    response.writeHead(answer.status, { "content-type": "application/json" });
    // The code stands both inside `error` and at the top, so it is found by readers of wrapped and
    // of bare replies.
    response.end(JSON.stringify({ success: false, error, ...error }));
  } else response.writeHead(answer.status, { "content-type": "text/plain" }).end("Not available");
}

async function readBody(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk);
  // Joined as bytes, since uploads need them unchanged and a character may be split between two
  // chunks.
  return Buffer.concat(chunks);
}

function parseBody(body: Buffer): unknown {
  // No body is not an error: the route gets undefined.
  if (body.length === 0) return undefined;
  try {
    return JSON.parse(body.toString("utf8"));
  } catch {
    throw invalid("The body is not JSON");
  }
}
