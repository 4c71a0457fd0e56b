import { RECONNECT_PROBE_PATH } from "#main/device/reconnect.ts";
import { takesConnections } from "./dead-server.ts";

/** Stands in for an answer that nobody waits for any longer. */
export const AWAY = Symbol("the server is away");

export const SERVER_AWAY = "the server gives no sign of life";

/** Whether the shop's server is there for those who wait at the counter. */
export interface Presence {
  isAway(): boolean;
  /** What the work gives, or `AWAY` as soon as the server counts as away; the work itself goes on. */
  unlessAway<Result>(work: Promise<Result>): Promise<Result | typeof AWAY>;
}

/**
 * While somebody waits, the server is asked for a sign of life every `askMs`: its computer has `quietMs` to take a
 * connection, and it has `lateMs` itself to say that it is well. A refusal counts only after `quietMs` too.
 */
export const PRESENCE_TIMES = { askMs: 500, quietMs: 2_000, lateMs: 5_000, askAgainMs: 2_000 };

/** What a gateway answers for a server that it cannot reach. */
const GATEWAY_STATUSES = new Set([502, 503, 504]);

async function isHealthy(origin: string, limitMs: number): Promise<boolean> {
  try {
    const { status, body } = await fetch(origin + RECONNECT_PROBE_PATH, {
      signal: AbortSignal.timeout(limitMs),
    });
    await body?.cancel();
    return !GATEWAY_STATUSES.has(status);
  } catch {
    return false;
  }
}

/** Both must give one, and the first that does not decides. */
const givesSignOfLife = (signs: Promise<boolean>[]) =>
  new Promise<boolean>((resolve) => {
    for (const sign of signs) void sign.then((lives) => lives || resolve(false));
    void Promise.all(signs).then(() => resolve(true));
  });

/**
 * A slow server that lives is waited for, however slow it is. One that gives no sign of life is away for everybody at
 * once, until it answers again: at each scan the cashier would wait as long as at the first one.
 */
export function watchPresence(
  resolveApiOrigin: () => string | null,
  { askMs, quietMs, lateMs, askAgainMs } = PRESENCE_TIMES,
): Presence {
  const waiting = new Map<() => void, number>();
  let awayFrom: string | null = null;
  let isWatching = false;

  const isAway = () => awayFrom !== null && awayFrom === resolveApiOrigin();

  /** Runs while somebody waits or the server is away. */
  async function watch() {
    while (waiting.size || isAway()) {
      await new Promise((resolve) => setTimeout(resolve, isAway() ? askAgainMs : askMs).unref());
      const origin = resolveApiOrigin();
      if (!origin) continue;
      if (isAway()) {
        // A question from before its return may never be answered; nobody waits for that.
        void isHealthy(origin, lateMs).then((isBack) => {
          if (isBack && awayFrom === origin) awayFrom = null;
        });
        continue;
      }
      const [[longest, since] = []] = waiting;
      if (!longest || since === undefined) continue;
      const lives = await givesSignOfLife([
        takesConnections(new URL(origin), quietMs),
        isHealthy(origin, lateMs),
      ]);
      if (lives || Date.now() - since < quietMs || !waiting.has(longest)) continue;
      awayFrom = origin;
      for (const giveUp of waiting.keys()) giveUp();
    }
    isWatching = false;
  }

  const unlessAway: Presence["unlessAway"] = (work) =>
    new Promise((resolve, reject) => {
      if (isAway()) return resolve(AWAY);
      const giveUp = () => resolve(AWAY);
      waiting.set(giveUp, Date.now());
      work.then(resolve, reject).finally(() => waiting.delete(giveUp));
      if (isWatching) return;
      isWatching = true;
      void watch();
    });

  // Between two customers nobody waits; the next one need not be the first to find out.
  setInterval(() => {
    const origin = resolveApiOrigin();
    if (origin && waiting.size === 0 && !isAway()) void unlessAway(isHealthy(origin, 3 * lateMs));
  }, lateMs).unref();

  return { isAway, unlessAway };
}
