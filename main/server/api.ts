import { z } from "zod";
import { APP_VERSION_HEADER, CLIENT_SURFACE_HEADER } from "#shared/server/headers.ts";
import { hasEnvelope, judgeReply, type ReplyJudgement } from "#shared/server/replies.ts";
import { APP_ORIGIN } from "#shell/private-origin.ts";
import { type CookieJar, toCookieHeader } from "./cookies.ts";
import { patienceWith } from "./dead-server.ts";
import { type HttpReply, type HttpRequest, NeverSentError, sendHttp } from "./http.ts";
import { AWAY, GATEWAY_STATUSES, type Presence, SERVER_AWAY } from "./presence.ts";

export interface ApiRequest {
  method: string;
  /** Path and query on the server. */
  path: string;
  headers?: Record<string, string> | undefined;
  body?: Uint8Array | null;
  signal?: AbortSignal;
  /** Whoever asks watches by themselves whether the server is there. */
  isWatched?: boolean;
  /** Goes to a server that waits for its set-up, in the place of the shop's own. */
  isSetUp?: boolean;
  /**
   * Signs out: the session's cookies leave the store before the request does and come back only when the server itself
   * says so. Otherwise whoever stands at the counter when the server returns would be signed in as the former person.
   */
  endsSession?: boolean;
}

export interface ApiReply extends HttpReply {
  judgement: ReplyJudgement;
  /** What the body says; undefined when it is not JSON. */
  json: unknown;
  /** Whoever it was asked for has signed out meanwhile: it says nothing of who is here now. */
  isLate?: boolean;
}

export interface AuthReply {
  status: number;
  /** Null when it is not JSON. */
  body: unknown;
}

export interface ReportedReply {
  status: number;
  code: string | null;
  message: string | null;
  data: unknown;
}

/** A reply of the server that is no success; a server that cannot be reached is any other error. */
export class ApiCallError extends Error {
  override readonly name = "ApiCallError";
  readonly code: string;
  readonly status: number;

  constructor(code: string, message: string, status: number) {
    super(message);
    this.code = code;
    this.status = status;
  }
}

/** Every call to the shop's server goes through here. The origin is asked for on each call. */
export interface ServerApi {
  /** Resolves for every status; the store holds the reply's cookies before the caller sees the reply. */
  sendToApi(request: ApiRequest): Promise<ApiReply>;
  /** The envelope's data, or an `ApiCallError`. */
  callApi(method: string, path: string, body?: unknown, headers?: Record<string, string>): Promise<unknown>;
  /** For the sign-in routes, which have no envelope. Never throws for a status or a body. */
  callAuthApi(method: string, path: string, body: unknown): Promise<AuthReply>;
  /** For the outbox, which keeps its bodies as JSON text. Never throws for a status or a body. */
  callApiReporting(method: string, path: string, bodyText: string | null): Promise<ReportedReply>;
  /** Null when nobody is signed in on the server in use. */
  apiCookieHeader(): string | null;
  /** Grows whenever the server was silent: what its books had before, they may have lost since. */
  silences(): number;
}

interface ServerApiOptions {
  cookies: CookieJar;
  resolveApiOrigin: () => string | null;
  appVersion: string;
  /**
   * Hears what came of each request, and ends the calls of the main process as soon as the server is away; without it each
   * waits for its own end.
   */
  presence?: Presence;
}

const EnvelopeSchema = z.object({
  success: z.boolean().optional().catch(undefined),
  data: z.unknown().optional(),
  error: z
    .object({
      code: z.string().optional().catch(undefined),
      message: z.string().optional().catch(undefined),
    })
    .optional()
    .catch(undefined),
});

const JSON_BODY = { "content-type": "application/json" };

export function setCookieHeaders(headers: HttpReply["headers"]): string[] {
  return [headers["set-cookie"] ?? []].flat();
}

export function parseJson(body: Buffer): unknown {
  try {
    return JSON.parse(body.toString("utf8"));
  } catch {
    return undefined;
  }
}

/** The sign-in routes answer without the envelope. */
export const SIGN_IN_PATHS = "/api/auth/";

/** Whether the shop's server wrote the reply, and not what stands in front of it. */
function isFromServer(path: string, { status, body }: HttpReply, json: unknown): boolean {
  if (!path.startsWith(SIGN_IN_PATHS)) return hasEnvelope(json);
  const isRedirect = status >= 300 && status <= 399;
  return !isRedirect && !GATEWAY_STATUSES.has(status) && (json !== undefined || body.length === 0);
}

export function createServerApi(options: ServerApiOptions): ServerApi {
  const { cookies, resolveApiOrigin, appVersion, presence } = options;
  let unanswered = 0;

  async function sendOwn(request: HttpRequest): Promise<HttpReply> {
    if (!presence) return sendHttp(request);
    if (presence.isAway()) throw new NeverSentError(SERVER_AWAY);
    const reply = await presence.unlessAway(sendToOwn(request, presence));
    if (reply === AWAY) throw new Error(SERVER_AWAY);
    return reply;
  }

  async function sendToOwn(request: HttpRequest, { isOwn }: Presence): Promise<HttpReply> {
    if (!(await isOwn())) throw new NeverSentError(SERVER_AWAY);
    return sendHttp(request);
  }

  async function judged(request: HttpRequest, send: typeof sendHttp): Promise<ApiReply> {
    const reply = await send(request);
    const json = parseJson(reply.body);
    return {
      ...reply,
      json,
      judgement: judgeReply(reply.status, isFromServer(request.url.pathname, reply, json)),
    };
  }

  async function exchange(request: HttpRequest, isWatched = false): Promise<ApiReply> {
    let reply: ApiReply;
    try {
      reply = await judged(request, isWatched ? sendHttp : sendOwn);
      if (reply.judgement === "no answer") unanswered += 1;
      await presence?.hear(reply.judgement);
    } catch (error) {
      unanswered += 1;
      if (!request.signal?.aborted) await presence?.hear("no answer");
      throw error;
    }
    // Only the shop's own server can refuse somebody, and another one may have come to its address a moment ago.
    if (reply.judgement === "refused" && presence && !(await presence.isOwn(true)))
      throw new NeverSentError(SERVER_AWAY);
    return reply;
  }

  async function sendToApi(request: ApiRequest): Promise<ApiReply> {
    const origin = resolveApiOrigin();
    if (!origin) throw new NeverSentError("no shop server is set up on this counter");

    const session = request.endsSession ? cookies.takeOut(origin) : cookies.read(origin);
    const takenOutBefore = cookies.timesTakenOut();
    const cookie = toCookieHeader(session);
    const sent: HttpRequest = {
      method: request.method,
      url: new URL(origin + request.path),
      headers: {
        ...request.headers,
        origin: APP_ORIGIN,
        [APP_VERSION_HEADER]: appVersion,
        [CLIENT_SURFACE_HEADER]: "desktop",
        ...(cookie && { cookie }),
      },
      body: request.body ?? null,
      signal: request.signal,
      patience: patienceWith(request.path),
    };
    // What signs somebody in is for no stranger, also when it is to end.
    if (request.endsSession && presence && !(await presence.isOwn())) throw new NeverSentError(SERVER_AWAY);
    const reply = await (request.isSetUp ? judged(sent, sendHttp) : exchange(sent, request.isWatched));
    // Nothing that a former server says counts at the one in use: it could name somebody as signed in.
    if (resolveApiOrigin() !== origin) throw new Error("the counter works with another server by now");
    // Somebody else has signed in since: what this answer says of cookies is not about them.
    if (request.endsSession && cookies.read(origin).length > 0) return reply;
    // What it renews is the session of somebody who has signed out meanwhile.
    if (cookies.timesTakenOut() > takenOutBefore) return { ...reply, isLate: true };
    const isJudged = reply.judgement === "done" || reply.judgement === "refused";
    if (request.endsSession && isJudged) cookies.putBack(session, origin);
    cookies.persistApiCookies(setCookieHeaders(reply.headers), origin);
    return reply;
  }

  return {
    sendToApi,

    async callApi(method, path, body, headers) {
      const json =
        body === undefined
          ? { headers }
          : { headers: { ...JSON_BODY, ...headers }, body: Buffer.from(JSON.stringify(body)) };
      const reply = await sendToApi({ method, path, ...json });
      if (reply.isLate) throw new Error("Somebody signed out while the shop's server was asked.");
      if (reply.json === undefined) {
        throw new ApiCallError(
          "BAD_RESPONSE",
          `Server returned a non-JSON response (${reply.status})`,
          reply.status,
        );
      }
      const envelope = EnvelopeSchema.safeParse(reply.json).data;
      if (!envelope?.success || envelope.data === undefined) {
        const { code = "UNKNOWN", message = "Request failed" } = envelope?.error ?? {};
        throw new ApiCallError(code, message, reply.status);
      }
      return envelope.data;
    },

    async callAuthApi(method, path, body) {
      const reply = await sendToApi({
        method,
        path,
        headers: JSON_BODY,
        body: Buffer.from(JSON.stringify(body)),
      });
      return { status: reply.status, body: reply.json ?? null };
    },

    async callApiReporting(method, path, bodyText) {
      const json = bodyText === null ? {} : { headers: JSON_BODY, body: Buffer.from(bodyText) };
      const reply = await sendToApi({ method, path, ...json });
      const envelope = EnvelopeSchema.safeParse(reply.json).data;
      return {
        status: reply.status,
        code: envelope?.error?.code ?? null,
        message: envelope?.error?.message ?? null,
        data: envelope?.data ?? null,
      };
    },

    apiCookieHeader() {
      const origin = resolveApiOrigin();
      return origin ? toCookieHeader(cookies.read(origin)) : null;
    },

    silences: () => unanswered + (presence?.silences() ?? 0),
  };
}
