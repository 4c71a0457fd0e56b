import { DEVICE_ID_HEADER, NEVER_SENT_HEADER } from "#shared/server/headers.ts";
import { NETWORK_ERROR, type PageRequest, type PageResponse } from "#shell/types.ts";
import { type ApiReply, type ApiRequest, type ServerApi, SIGN_IN_PATHS } from "./api.ts";
import { DISCOVERY_HELLO_PATH } from "./discovery.ts";
import { type HttpReply, NeverSentError } from "./http.ts";
import type { OwnServer } from "./own-server.ts";
import { AWAY, type Presence, SERVER_AWAY } from "./presence.ts";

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
  // Only this process knows.
  NEVER_SENT_HEADER,
]);
const METHODS_WITHOUT_BODY = new Set(["GET", "HEAD"]);
/** A response with one of these cannot be built with a body, not even an empty one. */
const STATUSES_WITHOUT_BODY = new Set([204, 205, 304]);

const NEVER_SENT: PageResponse = { status: 503, headers: { [NEVER_SENT_HEADER]: "1" }, body: null };

export const SIGN_OUT_PATH = `${SIGN_IN_PATHS}sign-out`;
/** Accepted, they sign somebody in. */
const SIGNING_IN = /^\/api\/auth\/(sign-in\/|(phone-number|msg91-otp)\/verify$)/;

export function forwardableHeaders({ headers }: Pick<PageRequest, "headers">): Record<string, string> {
  const named = Object.entries(headers).map(([name, value]) => [name.toLowerCase(), value] as const);
  return Object.fromEntries(named.filter(([name]) => !DROPPED_REQUEST_HEADERS.has(name)));
}

/**
 * What became of a write: the server accepted it; nothing was done, since the server refused it or it never left; or it
 * may have been done all the same.
 */
export type WriteOutcome = "accepted" | "not done" | "lost";

/** What the offline counter has to say about the page's requests; it fills this in when it is there. */
export interface PageTraffic {
  /** The page begins, and nobody has told it yet who works here. */
  onPageOpened?: () => void;
  /** What the counter knows itself of an answer that the server does not give; undefined when it does not. */
  standIn?: (url: URL) => unknown;
  /** False keeps a request from the server, as if that were away. */
  admit?: (path: string, request: PageRequest) => Promise<boolean>;
  /** Gets what became of each write, one that was not admitted too; a session that the server set is stored by then. */
  onWrite?: (path: string, outcome: WriteOutcome, request: PageRequest) => void;
  /**
   * Gets each answer with which the server did as it was asked, or refused to, unless whoever asked has signed out
   * meanwhile; the page gets it after that.
   */
  onAnswer?: (
    path: string,
    reply: ApiReply,
    isAccepted: boolean,
    request: PageRequest,
  ) => void | Promise<void>;
}

interface ApiProxyOptions {
  api: Pick<ServerApi, "sendToApi">;
  /** The enrolled device, asked for on each request. */
  deviceId: () => string | null;
  /** Without it every request waits for its own end. */
  presence?: Presence;
  apiOrigin?: () => string | null;
  ownServer?: OwnServer;
  traffic?: PageTraffic;
  log: (tag: string, detail: string) => void;
}

/** Sends a request of the page on to the shop's server. */
export function createApiProxy(options: ApiProxyOptions) {
  const { api, deviceId, presence, apiOrigin = () => null, ownServer, traffic = {}, log } = options;
  return async function proxyToApi(request: PageRequest): Promise<PageResponse | typeof NETWORK_ERROR> {
    const { pathname, search } = new URL(request.url);
    const method = request.method.toUpperCase();
    const isWrite = !METHODS_WITHOUT_BODY.has(method);
    const endsSession = method === "POST" && pathname === SIGN_OUT_PATH;
    if (endsSession) ownServer?.endSetUp();
    const isSetUp = ownServer?.isSetUp(apiOrigin(), pathname) ?? false;
    let hasLeft = false;
    let isGivenUp = false;
    const lateSignIn = new AbortController();

    async function send(): Promise<ApiReply> {
      const isAdmitted = (await traffic.admit?.(pathname, request)) ?? true;
      if (!isAdmitted) throw new Error("the server does not know yet who works here, or what this names");
      const isOwn = isSetUp || endsSession || ((await presence?.isOwn()) ?? true);
      if (!isOwn || isGivenUp) throw new Error(SERVER_AWAY);
      const device = deviceId();
      hasLeft = true;
      const sent: ApiRequest = {
        method,
        path: pathname + search,
        headers: { ...forwardableHeaders(request), ...(device && { [DEVICE_ID_HEADER]: device }) },
        body: isWrite ? (request.body ?? new Uint8Array()) : null,
        signal: AbortSignal.any([request.signal, lateSignIn.signal]),
        isWatched: true,
        isSetUp,
        endsSession,
      };
      const reply = await api.sendToApi(sent).catch((error) => {
        // A question does no harm when it is asked once more.
        if (isWrite || error instanceof NeverSentError || request.signal.aborted) throw error;
        return api.sendToApi(sent);
      });
      // The browser would follow it, with the request's contents, to wherever a router's sign-in page stands.
      if (isRedirect(reply)) throw new Error(`sent elsewhere (${reply.status})`);
      return reply;
    }

    const tell = (outcome: WriteOutcome) => isWrite && traffic.onWrite?.(pathname, outcome, request);

    function unanswered(reason: string) {
      // The page asks for the hello again and again until the server is back.
      if (!request.signal.aborted && pathname !== DISCOVERY_HELLO_PATH) {
        log("api-unreachable", `${method} ${pathname} — ${reason}`);
      }
      const data = isWrite || request.signal.aborted ? undefined : traffic.standIn?.(new URL(request.url));
      if (data !== undefined) return inEnvelope(data);
      return hasLeft ? NETWORK_ERROR : NEVER_SENT;
    }

    /** What a stranger says changes nothing of who works here. */
    async function setUp() {
      const reply = await send();
      const wasBegunBefore = reply.status === CONFLICT;
      if (isWrite && (reply.judgement === "done" || wasBegunBefore)) {
        ownServer?.noteSetUp(pathname, wasBegunBefore);
        // It may be the shop's own now.
        await presence?.isOwn(true);
      }
      return toPageResponse(reply);
    }

    async function answer() {
      let reply: ApiReply;
      try {
        reply = await send();
      } catch (error) {
        if (error instanceof NeverSentError) hasLeft = false;
        tell(hasLeft ? "lost" : "not done");
        return unanswered(error instanceof Error ? error.message : String(error));
      }
      const outcome = OUTCOMES[reply.judgement];
      if (outcome !== "lost" && !reply.isLate)
        await traffic.onAnswer?.(pathname, reply, outcome === "accepted", request);
      tell(outcome);
      return toPageResponse(reply);
    }

    if (isSetUp) return setUp().catch((error) => unanswered(String(error)));
    // A sign-out holds at this counter at once, whether the server hears of it or not.
    if (presence?.isAway() && !endsSession) {
      tell("not done");
      return unanswered(SERVER_AWAY);
    }
    const answered = await (presence ? presence.unlessAway(answer()) : answer());
    if (answered !== AWAY) return answered;
    // What has not left by now never will: the page may do the same work on the counter.
    isGivenUp = !hasLeft && !endsSession;
    // Whoever was told that it failed may have left: the counter must not open as them later.
    if (SIGNING_IN.test(pathname)) lateSignIn.abort();
    return unanswered(SERVER_AWAY);
  };
}

const inEnvelope = (data: unknown): PageResponse => ({
  status: 200,
  headers: { "content-type": "application/json" },
  body: Buffer.from(JSON.stringify({ success: true, data })),
});

const CONFLICT = 409;

const isRedirect = ({ status }: HttpReply) => status >= 300 && status <= 399 && status !== 304;

const OUTCOMES: Record<ApiReply["judgement"], WriteOutcome> = {
  done: "accepted",
  refused: "not done",
  failed: "lost",
  "no answer": "lost",
};

export function toPageResponse({ status, headers, body }: HttpReply): PageResponse {
  const kept: Record<string, string> = {};
  for (const [name, value] of Object.entries(headers)) {
    if (value !== undefined && !DROPPED_RESPONSE_HEADERS.has(name.toLowerCase()))
      kept[name] = [value].flat().join(", ");
  }
  return { status, headers: kept, body: STATUSES_WITHOUT_BODY.has(status) ? null : body };
}
