import type { WindowEvent, WindowGeometry } from "#shell/types.ts";

export const WINDOW: WindowGeometry = { width: 1366, height: 768, minWidth: 1024, minHeight: 640 };

/** Live reload speaks to the server that rebuilds the page; a proxy on this computer would stand between them. */
export const LIVE_RELOAD_FLAGS = [
  "--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1",
  "--no-proxy-server",
];

const EXTERNAL_PROTOCOLS = new Set(["https:", "mailto:", "tel:", "sms:"]);
const KEPT_CONSOLE_LEVELS = new Set(["warning", "error"]);

/** Which addresses the page may hand to the system's browser, mail and telephone. */
export function isExternallyOpenable(url: string): boolean {
  return URL.canParse(url) && EXTERNAL_PROTOCOLS.has(new URL(url).protocol);
}

/** A load given up for a newer one is no failure. */
const LOAD_ABORTED = -3;

/** The line that an event of the window leaves in the main log, if any. */
export function describeWindowEvent(event: WindowEvent): [tag: string, detail: string] | null {
  switch (event.type) {
    case "page-gone":
      return ["render-process-gone", `reason=${event.reason} exit=${event.exitCode} url=${event.url}`];
    case "unresponsive":
    case "responsive":
      return [event.type, `url=${event.url}`];
    case "bridge-failed":
      return ["bridge-failed", event.message];
    case "load-failed": {
      const { code, description, url, mainFrame } = event;
      if (code === LOAD_ABORTED) return null;
      return ["did-fail-load", `code=${code} ${description} url=${url} mainFrame=${mainFrame}`];
    }
    case "console": {
      const { level, message, source, line } = event;
      return KEPT_CONSOLE_LEVELS.has(level)
        ? ["renderer-console", `${level}: ${message} (${source}:${line})`]
        : null;
    }
  }
}
