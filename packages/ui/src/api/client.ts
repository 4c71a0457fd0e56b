import { usualSpelling } from "#shared/commerce/spelling.ts";
import {
  ALL_BRANCHES,
  APP_VERSION_HEADER,
  BRANCH_HEADER,
  CLIENT_SURFACE_HEADER,
  type ClientSurface,
  DEVICE_ID_HEADER,
  NEVER_SENT_HEADER,
} from "#shared/server/headers.ts";
import { hasEnvelope } from "#shared/server/replies.ts";
import { translate } from "#ui/i18n/translate.ts";
import { API_UNREACHABLE, ApiError, isApiUnreachable, NOT_FROM_SERVER, UNANSWERED } from "./errors.ts";

export type HttpMethod = "GET" | "POST" | "PUT" | "PATCH" | "DELETE";

export interface ApiConfig {
  /** Put in front of every path; "" is the page's own origin. */
  baseUrl: string;
  fetch: typeof fetch;
  credentials?: RequestCredentials;
  getAuthToken?: () => string | null | undefined;
  getDeviceId?: () => string | null | undefined;
  appVersion?: string;
  surface?: ClientSurface;
  /** The branch that a request is for: an id, or "all". */
  getBranchHeader?: (method: HttpMethod) => string | null | undefined;
  /** Hears of every call that the shop's server did not answer. */
  onNoAnswer?: (error: unknown) => void;
}

export const apiConfig: ApiConfig = {
  baseUrl: "",
  fetch: (...request) => fetch(...request),
};

export function configureApi(settings: Partial<ApiConfig>): void {
  Object.assign(apiConfig, settings);
}

export function configuredAppVersion(): string | undefined {
  return apiConfig.appVersion;
}

/** "?name=value&…", or "". Leaves out what is not set: null, "", an empty list, an empty record. */
export function toQueryString(filters?: object | null): string {
  const pairs = new URLSearchParams();
  for (const [name, value] of Object.entries(filters ?? {})) {
    const text = queryValue(value);
    if (text !== "") pairs.set(name, text);
  }
  const text = pairs.toString();
  return text && `?${text}`;
}

function queryValue(value: unknown): string {
  if (value === null || value === undefined) return "";
  if (Array.isArray(value)) return value.join(",");
  if (typeof value === "object") return Object.keys(value).length ? JSON.stringify(value) : "";
  return String(value);
}

/** Somebody has to type these again: they are sent character for character. */
const AS_TYPED = /[Pp]assword|^pin|Pin$|[Cc]ode|[Kk]ey|[Tt]oken|[Ss]ecret|^username|^identifier/;

const inUsualSpelling = (name: string, value: unknown) =>
  typeof value === "string" && !AS_TYPED.test(name) ? usualSpelling(value) : value;

/** The settings of a JSON request. Only an absent body sends none: null is a value. */
export function jsonRequest(
  method: HttpMethod,
  body: unknown,
  credentials: RequestCredentials | undefined,
  headers: Record<string, string | null | undefined>,
): RequestInit {
  const request: RequestInit = { method, credentials: credentials ?? "include" };
  const sent: [string, string][] = body === undefined ? [] : [["content-type", "application/json"]];
  for (const [name, value] of Object.entries(headers)) if (value) sent.push([name, value]);
  if (body !== undefined) request.body = JSON.stringify(body, inUsualSpelling);
  if (sent.length) request.headers = Object.fromEntries(sent);
  return request;
}

export const bearer = (token: string | null | undefined) => (token ? `Bearer ${token}` : undefined);

/**
 * Sends a request by way of the main process, which says when it never left the counter, and gives what `read` finds in
 * the reply.
 */
export async function send<Data>(
  { fetch, baseUrl }: Pick<ApiConfig, "fetch" | "baseUrl">,
  path: string,
  request: RequestInit,
  read: (reply: Response) => Promise<Data>,
): Promise<Data> {
  try {
    const reply = await fetch(baseUrl + path, request);
    if (!reply.headers.has(NEVER_SENT_HEADER)) return await read(reply);
    throw new ApiError(API_UNREACHABLE, translate("common.networkError"), 0);
  } catch (error) {
    if (isApiUnreachable(error)) apiConfig.onNoAnswer?.(error);
    throw error;
  }
}

interface Envelope {
  success: boolean;
  data?: unknown;
  error?: { code: string; message: string };
}

/**
 * Calls the shop's server and gives the reply's data. The shapes of replies are trusted here: whoever
 * names the type names the record that the route answers with.
 */
export async function apiRequest<Data>(
  method: HttpMethod,
  path: string,
  body?: unknown,
  /** Reads for the branch that a write would go to, when what is read will be written; or for every branch. */
  branchOf: HttpMethod | typeof ALL_BRANCHES = method,
): Promise<Data> {
  const request = jsonRequest(method, body, apiConfig.credentials, {
    authorization: bearer(apiConfig.getAuthToken?.()),
    [DEVICE_ID_HEADER]: apiConfig.getDeviceId?.(),
    [APP_VERSION_HEADER]: apiConfig.appVersion,
    [CLIENT_SURFACE_HEADER]: apiConfig.surface,
    [BRANCH_HEADER]: branchOf === ALL_BRANCHES ? branchOf : apiConfig.getBranchHeader?.(branchOf),
  });
  const fetch: typeof apiConfig.fetch = (...given) =>
    apiConfig.fetch(...given).catch((error) => {
      // It may have been done all the same.
      if (method !== "GET") throw new ApiError(UNANSWERED, translate("common.unanswered"), 0);
      throw error;
    });
  return send({ ...apiConfig, fetch }, path, request, async (reply) => {
    const envelope: Envelope | null = await reply.json().catch(() => null);
    const problem = translate("common.serverProblem");
    if (!hasEnvelope(envelope)) throw new ApiError(NOT_FROM_SERVER, problem, reply.status);
    if (reply.ok && envelope.success) return envelope.data as Data;
    const { code, message, ...details } = envelope.error ?? { code: "UNKNOWN", message: problem };
    throw new ApiError(code, message, reply.status, details);
  });
}
