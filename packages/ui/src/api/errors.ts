import { UPGRADE_REQUIRED } from "#shared/server/headers.ts";
import { judgeReply, type ReplyJudgement } from "#shared/server/replies.ts";
import { NO_OFFLINE_ACCESS } from "#shared/settings/security.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";

/** The code of a call that never left the counter, since the server could not be reached. */
export const API_UNREACHABLE = "API_UNREACHABLE";

/** The code of a write that has left, and of which nobody can tell whether it was done. */
export const UNANSWERED = "UNANSWERED";

/** The codes of replies that the shop's server did not write: a gateway's error, a router's sign-in page. */
export const NOT_FROM_SERVER = "BAD_RESPONSE";
export const NOT_FROM_SIGN_IN = "AUTH_ERROR";

/** A refusal or failure by the shop's server, or a reply that is not one of its replies. */
export class ApiError extends Error {
  override readonly name = "ApiError";
  readonly code: string;
  readonly status: number;
  /** What the server says beside code and message. */
  readonly details: Readonly<Record<string, unknown>>;

  constructor(code: string, message: string, status: number, details = {}) {
    super(message);
    this.code = code;
    this.status = status;
    this.details = details;
  }
}

/** What the request began with is not what the shop has by now: somebody else was at it. */
export const isConflict = (error: unknown): error is ApiError =>
  error instanceof ApiError && error.status === 409;

/** There is no such record, or a colleague has deleted it. */
export const isNotFound = (error: unknown): boolean =>
  error instanceof ApiError && error.code === "NOT_FOUND";

/** A refusal by the sign-in routes. */
export class AuthApiError extends Error {
  override readonly name = "AuthApiError";
  readonly code: string;
  readonly status: number;
  readonly body: Readonly<Record<string, unknown>>;

  constructor(code: string, message: string, status: number, body: Readonly<Record<string, unknown>> = {}) {
    super(message);
    this.code = code;
    this.status = status;
    this.body = body;
  }
}

function judgeFailure(error: unknown): ReplyJudgement {
  const isReply = error instanceof ApiError || error instanceof AuthApiError;
  if (!isReply || error.code === API_UNREACHABLE || error.code === UNANSWERED) return "no answer";
  return judgeReply(error.status, error.code !== NOT_FROM_SERVER && error.code !== NOT_FROM_SIGN_IN);
}

/** The shop's server has said no: nothing was done. */
export const isRefusal = (error: unknown): boolean => judgeFailure(error) === "refused";

/**
 * True unless the shop's server itself gave the answer: then the counter may turn to its own copy of the data. A write
 * may have been done all the same, unless it `wasNeverSent`.
 */
export const isApiUnreachable = (error: unknown): boolean => judgeFailure(error) === "no answer";

/** The request never left the counter: nothing was done. */
export const wasNeverSent = (error: unknown): boolean =>
  error instanceof ApiError && error.code === API_UNREACHABLE;

/** The signed-in person may not do this. */
export function isForbiddenError(error: unknown): boolean {
  return error instanceof ApiError && error.status === 403;
}

/** The server knows nobody who is signed in here. */
export function isSignedOutError(error: unknown): boolean {
  return (error instanceof ApiError || error instanceof AuthApiError) && error.status === 401;
}

/** The server no longer speaks with this version. */
export function isUpgradeRequired(error: unknown): boolean {
  const isRefusal = error instanceof ApiError || error instanceof AuthApiError;
  return isRefusal && (error.status === 426 || error.code === UPGRADE_REQUIRED);
}

const RETRY_ON_MOUNT_AFTER_MS = 5_000;

/** A query that has just failed shows its failure instead of asking again with each screen that opens. */
export function retryOnMountAfterError(query: { state: { errorUpdatedAt: number } }): boolean {
  return Date.now() - query.state.errorUpdatedAt >= RETRY_ON_MOUNT_AFTER_MS;
}

const TRANSPORT_FAILURE =
  /^net::ERR_|\b(?:failed to fetch|networkerror|load failed|econnrefused|econnreset|ehostunreach|enotfound|etimedout)\b/i;

/** A refusal or failure of the main process, in words fit to show. */
export class CounterError extends Error {
  override readonly name = "CounterError";
}

/** For a failure that the main process tells in its own words. */
export const mainErrorText = ({ message }: Error): string =>
  TRANSPORT_FAILURE.test(message) ? translate("common.networkError") : message;

/** What a screen shows for a failure. */
export function errorText(error: unknown, fallbackKey: TextKey = "common.errorGeneric"): string {
  if (error instanceof ApiError) return error.message;
  if (error instanceof Error && error.message === NO_OFFLINE_ACCESS) return error.message;
  if (error instanceof Error && TRANSPORT_FAILURE.test(error.message))
    return translate("common.networkError");
  if (error instanceof CounterError) return error.message;
  return translate(fallbackKey);
}
