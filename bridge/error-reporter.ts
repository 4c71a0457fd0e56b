import { IPC_CHANNELS } from "./channels.ts";
import type { BridgeTransport } from "./types.ts";

function describeReason(reason: unknown): string {
  return reason instanceof Error
    ? `${reason.constructor.name}: ${reason.message}\n${reason.stack ?? ""}`
    : String(reason);
}

/** Tells the main process's log of errors that nothing in the page has caught. Needs none of the page's own code. */
export function installErrorReporter(page: Window, { send }: Pick<BridgeTransport, "send">) {
  function report(kind: string, describe: () => string) {
    try {
      send(IPC_CHANNELS.shellReportError, { kind, detail: describe() });
    } catch {
      // The last resort has none of its own.
    }
  }

  page.addEventListener("error", (event) => {
    const { message, filename, lineno, colno, error } = event;
    report(
      "renderer-error",
      () =>
        `${message} at ${filename}:${lineno}:${colno}\n${error instanceof Error ? (error.stack ?? "") : ""}`,
    );
  });
  page.addEventListener("unhandledrejection", (event) => {
    report("renderer-unhandled-rejection", () => describeReason(event.reason));
  });
}
