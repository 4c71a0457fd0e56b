import { connect } from "node:net";

export interface Patience {
  /** So long without a byte, and the server is asked for a sign of life. */
  quietMs: number;
  probeMs: number;
  retryMs: number;
  /** The end, even when the server lives. */
  limitMs: number;
}

/** A server that lives may still leave one request unanswered for good: it then counts as a lost reply. */
export const PATIENCE: Patience = { quietMs: 10_000, probeMs: 4_000, retryMs: 1_000, limitMs: 20_000 };
/** For documents and copies of the shop, which nobody waits for. */
const SYNC_PATIENCE: Patience = { ...PATIENCE, limitMs: 60_000 };
/** For files, and for figures over years: they take as long as the server lives. */
export const ENDLESS_PATIENCE: Patience = { ...PATIENCE, limitMs: Number.POSITIVE_INFINITY };

const SYNC_PATHS = "/api/v1/sync/";
const LONG_WORK = /^\/api\/v1\/(reports|insights|support\/backup-now)\b/;

export function patienceWith(path: string): Patience {
  if (path.startsWith(SYNC_PATHS)) return SYNC_PATIENCE;
  return LONG_WORK.test(path) ? ENDLESS_PATIENCE : PATIENCE;
}

/** Why a request ended that nothing on the other side took. */
const NO_SIGN_OF_LIFE = "the server's computer does not answer";

/** Opens a bare connection and closes it: true when the server's computer still takes one. */
export function takesConnections(url: URL, limitMs: number): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect({
      host: url.hostname.replace(/^\[|\]$/g, ""),
      port: Number(url.port) || (url.protocol === "https:" ? 443 : 80),
    });
    const settle = (alive: boolean) => {
      clearTimeout(timer);
      socket.destroy();
      resolve(alive);
    };
    // After a busy moment of this program the connection may stand already, and only its news be late.
    const timer = setTimeout(() => setImmediate(settle, false), limitMs);
    socket.once("connect", () => settle(true));
    socket.once("error", () => settle(false));
  });
}

export interface Watch {
  probe(): Promise<boolean>;
  /** The request has no connection yet. */
  isConnecting(): boolean;
  patience: Patience;
  onDead(reason: string): void;
}

/**
 * Tells a dead server from a slow one. TCP keep-alive cannot: it is silent while sent bytes wait for their
 * acknowledgement, so a request sent to a server without power would hang for many minutes.
 */
export function watchForDeadServer({ probe, isConnecting, patience, onDead }: Watch) {
  const { quietMs, probeMs, retryMs, limitMs } = patience;
  let lastByteAt = Date.now();
  let failures = 0;
  let stopped = false;
  let timer = setTimeout(look, probeMs);

  function lookAgainIn(milliseconds: number) {
    timer = setTimeout(look, milliseconds);
  }

  async function look() {
    const quiet = Date.now() - lastByteAt;
    if (quiet >= limitMs) return onDead(`no answer for ${Math.round(quiet / 1000)} s`);
    // A connection that does not come about in this time is a failed probe in itself.
    if (isConnecting()) failures = Math.max(failures, 1);
    else if (quiet < quietMs) return lookAgainIn(quietMs - quiet);

    const alive = await probe();
    if (stopped) return;
    failures = alive ? 0 : failures + 1;
    if (failures >= 2) return onDead(NO_SIGN_OF_LIFE);
    lookAgainIn(Math.min(alive ? quietMs : retryMs, Math.max(0, limitMs - (Date.now() - lastByteAt))));
  }

  return {
    heard() {
      lastByteAt = Date.now();
      failures = 0;
    },
    stop() {
      stopped = true;
      clearTimeout(timer);
    },
  };
}
