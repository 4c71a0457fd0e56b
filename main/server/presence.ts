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

/** After these waits the server's computer is asked for a connection, and the server for its health. */
export const PRESENCE_TIMES = { quietMs: 2_000, lateMs: 5_000, askAgainMs: 2_000 };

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

/**
 * A slow server that lives is waited for, however slow it is. One that gives no sign of life is away for everybody at
 * once, until it answers again: at each scan the cashier would wait as long as at the first one.
 */
export function watchPresence(
  resolveApiOrigin: () => string | null,
  { quietMs, lateMs, askAgainMs } = PRESENCE_TIMES,
): Presence {
  const waiting = new Map<() => void, number>();
  let awayFrom: string | null = null;
  let isWatching = false;

  const isAway = () => awayFrom !== null && awayFrom === resolveApiOrigin();

  /** Runs while somebody waits or the server is away. */
  async function watch() {
    let healthyAt = 0;
    while (waiting.size || isAway()) {
      await new Promise((resolve) => setTimeout(resolve, isAway() ? askAgainMs : quietMs / 2).unref());
      const origin = resolveApiOrigin();
      if (!origin) continue;
      if (isAway()) {
        if (await isHealthy(origin, lateMs)) awayFrom = null;
        continue;
      }
      const [[longest, since] = []] = waiting;
      if (!longest || since === undefined) continue;
      const waited = Date.now() - since;
      if (waited < quietMs) continue;
      const isLate = Math.min(waited, Date.now() - healthyAt) >= lateMs;
      const lives = await (isLate ? isHealthy(origin, lateMs) : takesConnections(new URL(origin), quietMs));
      if (lives && isLate) healthyAt = Date.now();
      if (lives || !waiting.has(longest)) continue;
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
