import type { Session } from "../pipe/connection.ts";
import { PAGE_ORIGIN } from "../private-origin.ts";
import type { ShellOptions } from "../types.ts";
import type { StorageKeeper } from "./local-storage.ts";
import { BINDING } from "./page-calls.ts";
import { bootScript, frameScript, restoreScript } from "./page-script.ts";

/**
 * Gives the promise that everything stands. A document of another process takes over only what the page has confirmed
 * by then: one that came earlier would find no bridge, or not the storage that a power cut took.
 */
export function preparePage(
  session: Session,
  { bridge }: ShellOptions,
  storage: StorageKeeper,
): Promise<unknown> {
  const standing: Promise<unknown>[] = [
    session.send("Page.enable"),
    session.send("Page.setLifecycleEventsEnabled", { enabled: true }),
    session.send("Runtime.enable"),
    session.send("Log.enable"),
    session.send("DOMStorage.enable"),
    // Only for its word on given-up requests; it would keep a copy of every reply.
    session.send("Network.enable", { maxTotalBufferSize: 0, maxResourceBufferSize: 0 }),
    session.send("Fetch.enable", { patterns: [{ urlPattern: "*" }] }),
    session.send("Runtime.addBinding", { name: BINDING }),
    session.send("Page.addScriptToEvaluateOnNewDocument", { source: bootScript(bridge) }),
    // In a world of its own it also runs where the document's scripts may not.
    session.send("Page.addScriptToEvaluateOnNewDocument", { source: frameScript(), worldName: "shell" }),
  ];
  const kept = storage.kept();
  const restoring =
    kept && session.send("Page.addScriptToEvaluateOnNewDocument", { source: restoreScript(kept) });
  if (restoring) standing.push(restoring);

  let followed = false;
  session.on("Page.frameNavigated", async ({ frame }) => {
    if (followed || frame.parentId || !frame.url.startsWith(`${PAGE_ORIGIN}/`)) return;
    followed = true;
    await Promise.all([
      storage.follow(session),
      // Later documents find newer values.
      restoring?.then(({ identifier }) =>
        session.send("Page.removeScriptToEvaluateOnNewDocument", { identifier }),
      ),
    ]).catch(() => {
      // The window is gone again.
    });
  });
  return Promise.all(standing);
}
