import { createBridge } from "./bridge.ts";
import { installErrorReporter } from "./error-reporter.ts";
import type { BridgeTransport, TobrenkBridge } from "./types.ts";

/** Runs in the page before the page's own scripts. */
export default function connectPage(transport: BridgeTransport): TobrenkBridge {
  installErrorReporter(window, transport);
  return createBridge(transport);
}
