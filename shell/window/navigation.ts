import { PAGE_ORIGIN, toAppUrl, toPageUrl } from "../private-origin.ts";
import type { WindowEvent } from "../types.ts";
import type { FirstPage } from "./first-page.ts";

export interface Navigation {
  /** Resolves when the page has painted for the first time. */
  load(url: string): Promise<void>;
  currentUrl(): string;
}

const PAINT_LIMIT_MS = 2_000;
/** A page that falls over again within this time starts from its first address. */
const CRASH_LOOP_MS = 10_000;

/** Knows where the page is, and brings it back there when its process falls over. */
export function steerPage(
  { browser, session, targetId }: FirstPage,
  onWindowEvent: (event: WindowEvent) => void,
): Navigation {
  let firstUrl = `${PAGE_ORIGIN}/`;
  let url = firstUrl;
  let crashedAt = 0;

  session.on("Page.frameNavigated", ({ frame }) => {
    if (frame.id === targetId) url = frame.url + (frame.urlFragment ?? "");
  });
  session.on("Page.navigatedWithinDocument", (moved) => {
    if (moved.frameId === targetId) url = moved.url;
  });

  browser.connection.on("Target.targetCrashed", (crash) => {
    if (crash.targetId !== targetId) return;
    onWindowEvent({ type: "page-gone", reason: crash.status, exitCode: crash.errorCode, url: toAppUrl(url) });
    const again = Date.now() - crashedAt < CRASH_LOOP_MS;
    crashedAt = Date.now();
    setTimeout(() => session.post("Page.navigate", { url: again ? firstUrl : url }), again ? 1_000 : 0);
  });

  /** A window that is covered or minimised paints nothing: then the loaded page has to do. */
  const firstPaint = () =>
    new Promise<void>((resolve) => {
      session.on("Page.lifecycleEvent", ({ name }) => {
        if (name === "firstPaint") resolve();
        else if (name === "load") setTimeout(resolve, PAINT_LIMIT_MS).unref();
      });
    });

  return {
    currentUrl: () => toAppUrl(url),
    async load(appUrl) {
      firstUrl = toPageUrl(appUrl);
      const painted = firstPaint();
      // Takes the place of the browser's own first request before the page runs. That one came too early to be caught: on a
      // busy computer its error would stand in a process of its own, and the page in a third one.
      session.post("Page.navigate", { url: firstUrl });
      session.post("Runtime.runIfWaitingForDebugger");
      const ended = browser.ended.then(() => {
        throw new Error("The window was closed while it loaded.");
      });
      await Promise.race([painted, ended]);
    },
  };
}
