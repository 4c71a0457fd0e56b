import { RECONNECT_PROBE_PATH } from "#main/device/reconnect.ts";
import { hasEnvelope, judgeReply, type ReplyJudgement } from "#shared/server/replies.ts";
import { PATIENCE, takesConnections } from "./dead-server.ts";
import { DISCOVERY_HELLO_PATH, HelloReplySchema } from "./discovery.ts";
import { MAX_HELLO_BYTES, sendHttp } from "./http.ts";
import type { OwnServer } from "./own-server.ts";

/** Stands in for an answer that nobody waits for any longer. */
export const AWAY = Symbol("the server is away");

export const SERVER_AWAY = "the server gives no sign of life";

/** Whether the shop's server is there for those who wait at the counter. Another one in its place counts as none. */
export interface Presence {
  isAway(): boolean;
  /** What the work gives, or `AWAY` as soon as the server counts as away; the work itself goes on. */
  unlessAway<Result>(work: Promise<Result>): Promise<Result | typeof AWAY>;
  /** Told what came of each request. Done when it is known whether the server is there for the next one. */
  hear(judgement: ReplyJudgement): Promise<void>;
  /**
   * Whether it is the shop's own that would answer: asked before the first request, and again after each silence, in which
   * the address may have become another one's. `isDoubted`: asked now.
   */
  isOwn(isDoubted?: boolean): Promise<boolean>;
  /** How often it gave no sign of life: another computer, or older data, may answer since. */
  silences(): number;
  stop(): void;
}

/**
 * While somebody waits, the server is asked for a sign of life every `askMs`: its computer has `quietMs` to take a
 * connection, and it has `lateMs` itself to say that it is well. A refusal counts only after `quietMs` too.
 */
const PRESENCE_TIMES = { askMs: 500, quietMs: 2_000, lateMs: 5_000, askAgainMs: 2_000 };

/** What a gateway answers for a server that it cannot reach. */
export const GATEWAY_STATUSES = new Set([502, 503, 504]);

// Not by `fetch`: the first screen would wait for that to be loaded.
const ask = (url: string, limitMs: number) =>
  sendHttp({
    method: "GET",
    url: new URL(url),
    headers: {},
    body: null,
    signal: AbortSignal.timeout(limitMs),
    patience: PATIENCE,
    isAlone: true,
    maxBytes: MAX_HELLO_BYTES,
  });

async function isHealthy(origin: string, limitMs: number): Promise<boolean> {
  try {
    const { status } = await ask(origin + RECONNECT_PROBE_PATH, limitMs);
    return !GATEWAY_STATUSES.has(status);
  } catch {
    return false;
  }
}

/** All must give one, and the first that does not decides. */
const givesSignOfLife = (signs: Promise<boolean>[]) =>
  new Promise<boolean>((resolve) => {
    for (const sign of signs) void sign.then((lives) => lives || resolve(false));
    void Promise.all(signs).then(() => resolve(true));
  });

/**
 * A slow server that lives is waited for. One that gives no sign of life, or for which something else answers, is away for
 * everybody at once, until it answers again: at each scan the cashier would wait as long as at the first one.
 */
export function watchPresence(
  resolveApiOrigin: () => string | null,
  { askMs, quietMs, lateMs, askAgainMs } = PRESENCE_TIMES,
  ownServer?: OwnServer,
  hearTime: (date: unknown) => void = () => {},
): Presence {
  const waiting = new Map<() => void, number>();
  let awayFrom: string | null = null;
  let isWatching = false;
  let doubting: Promise<void> | null = null;
  let hasStopped = false;
  let silences = 0;
  /** Was asked who it is, and has not been silent since. */
  let askedOrigin: string | null = null;

  const hasStranger = () => Boolean(ownServer?.strangerAt(resolveApiOrigin()));
  const isAway = () => (awayFrom !== null && awayFrom === resolveApiOrigin()) || hasStranger();

  /** Whether a server of this kind itself answers: a gateway may be healthy alone, and a router says yes to everything. */
  async function greets(origin: string, limitMs: number): Promise<boolean> {
    try {
      const { status, headers, body } = await ask(origin + DISCOVERY_HELLO_PATH, limitMs);
      const answer: unknown = JSON.parse(body.toString());
      const hello = HelloReplySchema.safeParse(answer).data?.data;
      if (hello) ownServer?.meet(origin, hello);
      if (hasStranger()) turnAway();
      // Between two customers too: the next invoice is to have the right day.
      else if (hello) hearTime(headers.date);
      return judgeReply(status, hasEnvelope(answer)) !== "no answer";
    } catch {
      return false;
    }
  }

  const answersItself = (origin: string, limitMs: number) =>
    givesSignOfLife([isHealthy(origin, limitMs), greets(origin, limitMs)]);

  function startWatching() {
    if (isWatching) return;
    isWatching = true;
    void watch();
  }

  /** Runs while somebody waits or the server is away. */
  async function watch() {
    while (!hasStopped && (waiting.size || isAway())) {
      await new Promise((resolve) => setTimeout(resolve, isAway() ? askAgainMs : askMs).unref());
      const origin = resolveApiOrigin();
      if (!origin) continue;
      if (isAway()) {
        if ((await answersItself(origin, lateMs)) && awayFrom === origin) awayFrom = null;
        continue;
      }
      const [[longest, since] = []] = waiting;
      if (!longest || since === undefined) continue;
      const lives = await givesSignOfLife([
        takesConnections(new URL(origin), quietMs),
        isHealthy(origin, lateMs),
      ]);
      if (lives || Date.now() - since < quietMs || !waiting.has(longest)) continue;
      leave(origin);
    }
    isWatching = false;
  }

  function leave(origin: string) {
    silences += 1;
    awayFrom = origin;
    turnAway();
  }

  function turnAway() {
    for (const giveUp of waiting.keys()) giveUp();
    startWatching();
  }

  async function isOwn(isDoubted = false): Promise<boolean> {
    const origin = resolveApiOrigin();
    if (ownServer && origin && (isDoubted || askedOrigin !== origin)) {
      await greets(origin, lateMs);
      // One that is too slow to say so is not asked before each request.
      askedOrigin = origin;
    }
    return !hasStranger();
  }

  /**
   * One lost reply says little: the server itself is asked, and a second silence decides. Where no connection is taken,
   * each request finds out by itself, and first that the server is back.
   */
  async function askItself(): Promise<void> {
    const origin = resolveApiOrigin();
    if (!origin || isAway() || !(await takesConnections(new URL(origin), quietMs))) return;
    if (!(await answersItself(origin, lateMs)) && !hasStopped) leave(origin);
  }

  async function hear(judgement: ReplyJudgement): Promise<void> {
    if (judgement !== "no answer") return;
    askedOrigin = null;
    silences += 1;
    doubting ??= askItself().finally(() => {
      doubting = null;
    });
    await doubting;
  }

  const unlessAway: Presence["unlessAway"] = (work) =>
    new Promise((resolve, reject) => {
      if (isAway()) return resolve(AWAY);
      const giveUp = () => resolve(AWAY);
      waiting.set(giveUp, Date.now());
      work.then(resolve, reject).finally(() => waiting.delete(giveUp));
      startWatching();
    });

  // Between two customers nobody waits; the next one need not be the first to find out.
  const idle = setInterval(() => {
    const origin = resolveApiOrigin();
    if (!origin || waiting.size > 0 || isAway()) return;
    const asked = answersItself(origin, 3 * lateMs);
    void unlessAway(asked).then((answers) => {
      if (answers === false) void hear("no answer");
    });
  }, lateMs);
  idle.unref();

  return {
    isAway,
    unlessAway,
    hear,
    isOwn,
    silences: () => silences,
    stop() {
      hasStopped = true;
      clearInterval(idle);
    },
  };
}
