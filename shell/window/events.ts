import type { Session } from "../pipe/connection.ts";
import { toAppUrl } from "../private-origin.ts";
import type { WindowEvent } from "../types.ts";
import { ANNOUNCEMENT } from "./page-calls.ts";

const CHECK_EVERY_MS = 10_000;

/** What the page's console says, with what the browser says about the page. */
export function watchConsole(session: Session, onEvent: (event: WindowEvent) => void) {
  function report(level: string, message: string, url = "", line = 0) {
    onEvent({ type: "console", level, message, source: toAppUrl(url), line });
  }
  session.on("Runtime.consoleAPICalled", ({ type, args, stackTrace }) => {
    if (args[0]?.value === ANNOUNCEMENT) return;
    const message = args.map((arg) => String(arg.value ?? arg.description ?? arg.type)).join(" ");
    const [place] = stackTrace?.callFrames ?? [];
    report(type === "assert" ? "error" : type, message, place?.url, place && place.lineNumber + 1);
    // The browser would keep every object that was ever printed.
    if (args.some(({ objectId }) => objectId)) {
      session.post("Runtime.releaseObjectGroup", { objectGroup: "console" });
    }
  });
  session.on("Runtime.exceptionThrown", ({ exceptionDetails: { text, exception, url, lineNumber } }) => {
    report("error", [text, exception?.description].filter(Boolean).join(" "), url, lineNumber + 1);
  });
  session.on("Log.entryAdded", ({ entry: { level, text, url, lineNumber } }) => {
    report(level, text, url, lineNumber);
  });
}

/** Tells when the page stops answering, and when it answers again. */
export function watchAnswers(
  session: Session,
  currentUrl: () => string,
  onEvent: (event: WindowEvent) => void,
  ended: Promise<unknown>,
) {
  let asked = false;
  let silent = false;

  async function ask() {
    asked = true;
    await session.send("Runtime.evaluate", { expression: "0" }).catch(() => {});
    if (silent) onEvent({ type: "responsive", url: currentUrl() });
    asked = false;
    silent = false;
  }

  const timer = setInterval(() => {
    if (!asked) return void ask();
    if (!silent) onEvent({ type: "unresponsive", url: currentUrl() });
    silent = true;
  }, CHECK_EVERY_MS);
  timer.unref();
  void ended.then(() => clearInterval(timer));
}
