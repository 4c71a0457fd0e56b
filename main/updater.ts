import type { UpdateStatus } from "#shared/server/updates.ts";

const UPDATE_CHECK = { initialDelayMs: 60_000, intervalMs: 6 * 60 * 60_000 };

export type UpdateEvent =
  | { type: "available"; version?: string }
  | { type: "none" }
  | { type: "downloaded"; version?: string }
  | { type: "error"; message: string };

/**
 * Fetches and installs newer builds. It downloads what it finds at once, installs it when the application quits, takes
 * no trial builds, and reports a build that fails its signature check as an error: such a build is never installed.
 */
export interface UpdateClient {
  onEvent(listener: (event: UpdateEvent) => void): void;
  /** What it finds arrives as events. */
  check(feedUrl: string): Promise<void>;
  /** Quits, installs with the installer in sight, and starts the application again. */
  quitAndInstall(): void;
}

export interface UpdaterOptions {
  /** Null where the installation cannot update itself. */
  client: UpdateClient | null;
  packaged: boolean;
  isServerHost: boolean;
  feedUrl: string | null;
  appVersion: string;
  platform: NodeJS.Platform;
  /** macOS installs only builds that are signed. */
  macSigned: boolean;
  clock: () => Date;
}

export interface Updater {
  startUpdater(): void;
  stopUpdater(): void;
  updateStatus(): UpdateStatus;
  checkForUpdatesNow(): void;
  /** False when no downloaded build waits. */
  installUpdateNow(): boolean;
}

const say = (text: string) => console.log(`[updater] ${text}`);

export function createUpdater(options: UpdaterOptions): Updater {
  const { client, packaged, feedUrl, clock } = options;
  const supported = client !== null && (options.platform !== "darwin" || (packaged && options.macSigned));
  // Over plain http anybody on the way could put a build of their own in its place.
  const feed = packaged && feedUrl?.startsWith("https://") ? feedUrl : null;
  let status: UpdateStatus = {
    state: "unconfigured",
    readyVersion: null,
    lastCheckedAt: null,
    error: null,
    appVersion: options.appVersion,
    supported,
  };
  let check: (() => Promise<void>) | null = null;
  let timer: NodeJS.Timeout | undefined;

  function fail(message: string) {
    console.warn(`[updater] check failed: ${message}`);
    status = { ...status, state: "error", error: message };
  }

  function handle(event: UpdateEvent) {
    const answered = { ...status, lastCheckedAt: clock().toISOString(), error: null };
    switch (event.type) {
      case "available":
        return say(`${event.version ?? "a new build"} available — downloading`);
      case "none":
        status = { ...answered, state: "up-to-date" };
        return;
      case "downloaded":
        say(`${event.version ?? "update"} staged — applies when the app is closed`);
        status = { ...answered, state: "ready", readyVersion: event.version ?? null };
        return;
      case "error":
        return fail(event.message);
    }
  }

  return {
    updateStatus: () => status,

    startUpdater() {
      if (!packaged) return say("not checking — not a packaged build");
      if (options.isServerHost) {
        return say("not checking — this is the server PC; the server installer updates it");
      }
      if (!client) return say("not checking — this installation has no update client");
      client.onEvent(handle);
      check = async () => {
        const waits = status.state === "ready";
        if (!feed) {
          if (!waits) status = { ...status, state: "unconfigured" };
          return;
        }
        if (!waits) status = { ...status, state: "checking", error: null };
        try {
          await client.check(feed);
        } catch (error) {
          fail(error instanceof Error ? error.message : String(error));
        }
      };
      setTimeout(check, UPDATE_CHECK.initialDelayMs).unref();
      timer = setInterval(check, UPDATE_CHECK.intervalMs).unref();
    },

    stopUpdater: () => clearInterval(timer),

    checkForUpdatesNow() {
      // Later, so that the answer shows the state from before the check.
      if (check) setImmediate(check);
    },

    installUpdateNow() {
      if (!client || status.state !== "ready") return false;
      client.quitAndInstall();
      return true;
    },
  };
}
