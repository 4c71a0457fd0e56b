import { DEVICE_ID_HEADER } from "#shared/server/headers.ts";
import { NETWORK_ERROR, type PageRequest, type PageResponse } from "#shell/types.ts";
import type { ServerApi } from "./api.ts";
import { PATIENCE } from "./dead-server.ts";
import { type HttpReply, LostReplyError } from "./http.ts";

const DROPPED_REQUEST_HEADERS = new Set(["host", "connection", "content-length", "origin", "cookie"]);
const DROPPED_RESPONSE_HEADERS = new Set([
  "connection",
  "keep-alive",
  "proxy-authenticate",
  "proxy-authorization",
  "te",
  "trailer",
  "transfer-encoding",
  "upgrade",
  "content-encoding",
  "content-length",
  "set-cookie",
]);
const METHODS_WITHOUT_BODY = new Set(["GET", "HEAD"]);
/** A response with one of these cannot be built with a body, not even an empty one. */
const STATUSES_WITHOUT_BODY = new Set([204, 205, 304]);

const SIGN_OUT_PATH = "/api/auth/sign-out";

export const isForwardableRequestHeader = (name: string) => !DROPPED_REQUEST_HEADERS.has(name.toLowerCase());
export const isForwardableResponseHeader = (name: string) =>
  !DROPPED_RESPONSE_HEADERS.has(name.toLowerCase());

export function forwardableHeaders({ headers }: Pick<PageRequest, "headers">): Record<string, string> {
  const named = Object.entries(headers).map(([name, value]) => [name.toLowerCase(), value] as const);
  return Object.fromEntries(named.filter(([name]) => !DROPPED_REQUEST_HEADERS.has(name)));
}

/** Accepted by the server, or sent to it without any reply. */
export type WriteOutcome = "accepted" | "lost";

/** What the offline counter has to say about the page's requests; it fills this in when it is there. */
export interface PageTraffic {
  /** False keeps a request from the server, as if that were away. */
  admit?: (path: string) => Promise<boolean>;
  /** Gets the path of each write that was not refused; a session that the server set is stored by then. */
  onWrite?: (path: string, outcome: WriteOutcome) => void;
}

export interface ApiProxyOptions {
  api: Pick<ServerApi, "sendToApi">;
  /** The enrolled device, asked for on each request. */
  deviceId: () => string | null;
  traffic?: PageTraffic;
  log: (tag: string, detail: string) => void;
}

/** Sends a request of the page on to the shop's server. */
export function createApiProxy({ api, deviceId, traffic = {}, log }: ApiProxyOptions) {
  return async function proxyToApi(request: PageRequest): Promise<PageResponse | typeof NETWORK_ERROR> {
    const { pathname, search } = new URL(request.url);
    const method = request.method.toUpperCase();
    const isWrite = !METHODS_WITHOUT_BODY.has(method);
    const device = deviceId();
    const headers = { ...forwardableHeaders(request), ...(device && { [DEVICE_ID_HEADER]: device }) };

    try {
      const isAdmitted = (await traffic.admit?.(pathname)) ?? true;
      if (!isAdmitted) throw new Error("the server does not know who works here");
      const reply = await api.sendToApi({
        method,
        path: pathname + search,
        headers,
        body: isWrite ? (request.body ?? new Uint8Array()) : null,
        signal: request.signal,
        patience: PATIENCE,
        endsSession: method === "POST" && pathname === SIGN_OUT_PATH,
      });
      if (isWrite && reply.status < 300) traffic.onWrite?.(pathname, "accepted");
      return toPageResponse(reply);
    } catch (error) {
      if (isWrite && error instanceof LostReplyError) traffic.onWrite?.(pathname, "lost");
      if (!request.signal.aborted) {
        log("api-unreachable", `${method} ${pathname} — ${error instanceof Error ? error.message : error}`);
      }
      return NETWORK_ERROR;
    }
  };
}

export function toPageResponse({ status, headers, body }: HttpReply): PageResponse {
  const kept: Record<string, string> = {};
  for (const [name, value] of Object.entries(headers)) {
    if (value !== undefined && !DROPPED_RESPONSE_HEADERS.has(name.toLowerCase()))
      kept[name] = [value].flat().join(", ");
  }
  return { status, headers: kept, body: STATUSES_WITHOUT_BODY.has(status) ? null : body };
}
