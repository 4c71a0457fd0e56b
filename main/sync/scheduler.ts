/**
 * Repeats a pull by timer and on demand, one run at a time: both ways go through runNow, whose two
 * flags turn a call away.
 */
export const SYNC_INTERVAL_MS = 2 * 60 * 1000;

export interface SyncScheduler {
  /** Returns at once while a run goes on, or after the stop. */
  runNow: () => Promise<void>;
  stop: () => void;
  isRunning: () => boolean;
}

export function startSyncScheduler({
  pull,
  intervalMs,
  onError,
}: {
  pull: () => Promise<unknown>;
  intervalMs: number;
  onError?: (error: unknown) => void;
}): SyncScheduler {
  let running = false;
  let stopped = false;

  async function runNow(): Promise<void> {
    if (running || stopped) return;
    running = true;
    try {
      await pull();
    } catch (error) {
      // Nobody awaits the promise of a timer's call, so a failed pull is handed over here.
      onError?.(error);
    } finally {
      running = false;
    }
  }

  const timer = setInterval(runNow, intervalMs);
  return {
    runNow,
    stop: () => {
      stopped = true;
      clearInterval(timer);
    },
    isRunning: () => running,
  };
}
