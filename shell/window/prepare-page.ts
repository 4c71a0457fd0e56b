import type { Session } from "../pipe/connection.ts";
import { PAGE_ORIGIN } from "../private-origin.ts";
import type { ShellOptions } from "../types.ts";
import type { StorageKeeper } from "./local-storage.ts";
import { BINDING } from "./page-calls.ts";
import { bootScript, restoreScript } from "./page-script.ts";

/** Everything stands before the page runs its first line: the browser takes these in their order. */
export function preparePage(session: Session, { bridge }: ShellOptions, storage: StorageKeeper) {
  session.post("Page.enable");
  session.post("Page.setLifecycleEventsEnabled", { enabled: true });
  session.post("Runtime.enable");
  session.post("Log.enable");
  session.post("DOMStorage.enable");
  // Only for its word on given-up requests; it would keep a copy of every reply.
  session.post("Network.enable", { maxTotalBufferSize: 0, maxResourceBufferSize: 0 });
  session.post("Fetch.enable", { patterns: [{ urlPattern: "*" }] });
  session.post("Runtime.addBinding", { name: BINDING });
  session.post("Page.addScriptToEvaluateOnNewDocument", { source: bootScript(bridge) });

  const kept = storage.kept();
  const restoring =
    kept && session.send("Page.addScriptToEvaluateOnNewDocument", { source: restoreScript(kept) });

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
}
