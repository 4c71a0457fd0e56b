import { setTimeout as sleep } from "node:timers/promises";
import { type Browser, startBrowser } from "../pipe/browser.ts";
import type { Session } from "../pipe/connection.ts";
import { PAGE_ORIGIN } from "../private-origin.ts";
import type { ShellOptions } from "../types.ts";

export interface FirstPage {
  browser: Browser;
  session: Session;
  targetId: string;
}

/** Takes the last of the browser away: the address that shows when the mouse rests on a link. Any id will do. */
const NO_BROWSER_PARTS = ["--class=Tobrenk", "--force-app-mode", `--app-id=${"tobrenk".padEnd(32, "a")}`];
const START_TRIES = 10;
/** An old computer takes its time after it was switched on. */
const START_LIMIT_MS = 120_000;

/** Starts the browser with its one window, which waits for its first line until it is told to run. */
export async function startFirstPage(
  options: ShellOptions,
  profileDir: string,
  tries = START_TRIES,
): Promise<FirstPage> {
  const { window, headless, browserFlags = [] } = options;
  const flags = [
    `--app=${PAGE_ORIGIN}/`,
    `--window-size=${window.width},${window.height}`,
    ...NO_BROWSER_PARTS,
    ...browserFlags,
  ];
  const browser = startBrowser({ profileDir, headless, flags });
  const { connection } = browser;
  const page = new Promise<FirstPage>((resolve) => {
    let found = false;
    connection.on("Target.attachedToTarget", ({ sessionId, targetInfo: { type, targetId, url } }) => {
      const session = connection.session(sessionId);
      const isTools = url.startsWith("devtools:");
      if (type !== "page" && !isTools) return session.post("Runtime.runIfWaitingForDebugger");
      // A second window would have tabs and an address bar, and outlive ours. The browser's tools open by its own keys as
      // long as our page has not loaded.
      if (found || isTools) return connection.post("Target.closeTarget", { targetId });
      found = true;
      resolve({ browser, session, targetId });
    });
  });
  connection.post("Target.setDiscoverTargets", { discover: true });
  connection.post("Target.setAutoAttach", { autoAttach: true, waitForDebuggerOnStart: true, flatten: true });
  const tooLate = sleep(START_LIMIT_MS, null, { ref: false });
  const first = await Promise.race([page, browser.ended, tooLate]);
  if (!first) {
    await browser.close();
    throw new Error(
      'The browser did not open a window. If this computer is managed, its policy "RemoteDebuggingAllowed" must not be off.',
    );
  }
  if ("session" in first) return first;
  // A browser that is just ending after a killed counter takes the new one for a second window of its own.
  if (first.exitCode !== 0 || tries === 1)
    throw new Error(`The browser did not start. ${first.words}`.trim());
  await sleep(200);
  return startFirstPage(options, profileDir, tries - 1);
}
