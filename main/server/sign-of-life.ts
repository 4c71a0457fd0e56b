/*
 * Tells a server that answers HTTP from one that merely accepts connections, and from one that
 * cannot be reached. The HTTP probe and a bare TCP connection run side by side, so the verdict
 * takes about one time limit, not two, and an HTTP answer outranks the connection.
 */
import { connect } from "node:net";

export const RECONNECT_PROBE_TIMEOUT_MS = 4000;
export const RECONNECT_PROBE_PATH = "/health";

/** Any answer counts, whatever its status. */
export async function probeReachable(
  url: string,
  request: typeof fetch = fetch,
  limitMs = RECONNECT_PROBE_TIMEOUT_MS,
): Promise<boolean> {
  try {
    const { body } = await request(url, { signal: AbortSignal.timeout(limitMs) });
    await body?.cancel();
    return true;
  } catch {
    return false;
  }
}

/** "listens": the computer runs, but the server on it hangs. */
export type SignOfLife = "answers" | "listens" | "gone";

export async function signOfLife(url: URL, limitMs: number): Promise<SignOfLife> {
  const [answers, listens] = await Promise.all([
    probeReachable(new URL(RECONNECT_PROBE_PATH, url).href, fetch, limitMs),
    takesConnections(url, limitMs),
  ]);
  if (answers) return "answers";
  return listens ? "listens" : "gone";
}

/** Opens a bare connection and closes it. */
function takesConnections(url: URL, limitMs: number): Promise<boolean> {
  return new Promise((resolve) => {
    // A URL keeps the brackets round an IPv6 address, so "[::1]" becomes "::1" here; its port is
    // empty when it is the scheme's default.
    const socket = connect({
      host: url.hostname.replace(/^\[|\]$/g, ""),
      port: Number(url.port) || (url.protocol === "https:" ? 443 : 80),
    });
    const settle = (alive: boolean) => {
      clearTimeout(timer);
      socket.destroy();
      resolve(alive);
    };
    const timer = setTimeout(settle, limitMs, false);
    socket.once("connect", () => settle(true));
    socket.once("error", () => settle(false));
  });
}
