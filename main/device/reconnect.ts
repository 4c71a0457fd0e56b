import { networkInterfaces } from "node:os";

export const RECONNECT_POLL_MS = 2000;
export const RECONNECT_PROBE_TIMEOUT_MS = 4000;
export const RECONNECT_PROBE_PATH = "/health";

/** Whether this computer is on any network at all. */
export function isMachineOnline(): boolean {
  return Object.values(networkInterfaces()).some((addresses) => addresses?.some(({ internal }) => !internal));
}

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

interface ReconnectOptions {
  isOnline: () => boolean;
  /** Whether the shop's server answers. */
  probe: () => Promise<boolean>;
  onReconnect: () => Promise<unknown>;
  onError?: (error: unknown) => void;
  pollMs?: number;
}

/** Notices the moment at which the network is back and the server answers again. */
export function startReconnectWatcher(options: ReconnectOptions) {
  const { isOnline, probe, onReconnect, onError, pollMs = RECONNECT_POLL_MS } = options;
  let wasOnline = isOnline();
  let checking = false;
  let stopped = false;

  async function check(): Promise<void> {
    if (stopped || checking) return;
    if (!isOnline()) {
      wasOnline = false;
      return;
    }
    if (wasOnline) return;
    checking = true;
    try {
      if (await probe()) {
        wasOnline = true;
        await onReconnect();
      }
    } catch (error) {
      onError?.(error);
    } finally {
      checking = false;
    }
  }

  const timer = setInterval(check, pollMs);
  return {
    check,
    stop() {
      stopped = true;
      clearInterval(timer);
    },
  };
}
