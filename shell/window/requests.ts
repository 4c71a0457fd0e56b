import type { Protocol } from "devtools-protocol/types/protocol.js";
import type { Session } from "../pipe/connection.ts";
import { toAppUrl, toPageUrl } from "../private-origin.ts";
import { NETWORK_ERROR, type PageRequestHandler, type PageResponse, type WindowEvent } from "../types.ts";
import { toBase64 } from "./page-calls.ts";

interface RequestRoads {
  onRequest: PageRequestHandler;
  /** The page wants to go to an address outside. */
  onOutside: (url: string) => void;
  onWindowEvent: (event: WindowEvent) => void;
}

type Paused = Protocol.Fetch.RequestPausedEvent;

/** What the page's policy lets it fetch from other https addresses. */
const OUTSIDE_TYPES = new Set<Protocol.Network.ResourceType>(["Image", "XHR", "Fetch", "Ping"]);

/** The browser keeps cookies that it sees, and has the body decoded and counted already. */
const DROPPED_HEADERS = new Set(["set-cookie", "content-encoding", "content-length", "transfer-encoding"]);

class LostFileError extends Error {}

/** Answers every request of the page; the browser sends none itself. */
export function answerRequests(session: Session, { onRequest, onOutside, onWindowEvent }: RequestRoads) {
  const running = new Map<string, AbortController>();

  // The page gave it up: nothing else tells.
  session.on("Network.loadingFailed", ({ requestId, canceled }) => {
    if (canceled) running.get(requestId)?.abort();
  });
  session.on("Inspector.targetCrashed", () => {
    for (const control of running.values()) control.abort();
  });

  session.on("Fetch.requestPaused", (paused) => {
    const { request, requestId, resourceType } = paused;
    const inside = toAppUrl(request.url) !== request.url;
    if (inside || (request.url.startsWith("https://") && OUTSIDE_TYPES.has(resourceType))) {
      void answer(paused);
    } else {
      // "Aborted" leaves the page as it stands.
      session.post("Fetch.failRequest", { requestId, errorReason: "Aborted" });
      if (resourceType === "Document") onOutside(request.url);
    }
  });

  async function answer(paused: Paused) {
    const { request, requestId, resourceType, networkId = requestId } = paused;
    const control = new AbortController();
    running.set(networkId, control);
    try {
      const response = await onRequest({
        method: request.method,
        url: toAppUrl(request.url),
        headers: appHeaders(request.headers),
        body: requestBody(request),
        signal: control.signal,
      });
      if (control.signal.aborted) return;
      if (response === NETWORK_ERROR) fail("the server could not be reached");
      else await session.send("Fetch.fulfillRequest", { requestId, ...pageResponse(response) });
    } catch (error) {
      // Without any answer the page would wait for ever.
      if (!control.signal.aborted) fail(error instanceof Error ? error.message : String(error));
      if (error instanceof LostFileError) {
        const where = { source: toAppUrl(request.url), line: 0 };
        onWindowEvent({ type: "console", level: "error", message: error.message, ...where });
      }
    } finally {
      running.delete(networkId);
    }

    function fail(description: string) {
      session.post("Fetch.failRequest", { requestId, errorReason: "Failed" });
      if (resourceType !== "Document") return;
      onWindowEvent({
        type: "load-failed",
        code: -2,
        description,
        url: toAppUrl(request.url),
        mainFrame: true,
      });
    }
  }
}

function appHeaders(headers: Record<string, string>): Record<string, string> {
  return Object.fromEntries(
    Object.entries(headers).map(([name, value]) => [name.toLowerCase(), toAppUrl(value)]),
  );
}

function requestBody({ hasPostData, postDataEntries }: Protocol.Network.Request): Uint8Array | null {
  if (!hasPostData) return null;
  const parts = (postDataEntries ?? []).map(({ bytes }) => {
    // The browser keeps back a file that was picked from disk into a form.
    if (bytes === undefined) throw new LostFileError("A file in a form must be read before it is sent");
    return Buffer.from(bytes, "base64");
  });
  return new Uint8Array(Buffer.concat(parts));
}

function pageResponse({ status, headers, body }: PageResponse) {
  const kept = Object.entries(headers).filter(([name]) => !DROPPED_HEADERS.has(name.toLowerCase()));
  return {
    responseCode: status,
    responseHeaders: kept.map(([name, value]) => ({ name, value: toPageUrl(value) })),
    body: body ? toBase64(body) : "",
  };
}
