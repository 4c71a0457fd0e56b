import { UPGRADE_REQUIRED } from "#shared/server/headers.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";

/** The code of a call that could not reach the server. */
export const API_UNREACHABLE = "API_UNREACHABLE";

/** A refusal by the shop's server, or a reply that is not one of its replies. */
export class ApiError extends Error {
  override readonly name = "ApiError";
  readonly code: string;
  readonly status: number;

  constructor(code: string, message: string, status: number) {
    super(message);
    this.code = code;
    this.status = status;
  }
}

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

/** True unless the server itself gave the answer: then the counter may turn to its own copy of the data. */
export function isApiUnreachable(error: unknown): boolean {
  return !(error instanceof ApiError) || error.code === API_UNREACHABLE;
}

/** The signed-in person may not do this. */
export function isForbiddenError(error: unknown): boolean {
  return error instanceof ApiError && error.status === 403;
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
  /^net::ERR_|\b(?:failed to fetch|networkerror|load failed|econnrefused|etimedout)\b/i;

/** What a screen shows for a failure. */
export function errorText(error: unknown, fallbackKey: TextKey = "common.errorGeneric"): string {
  if (error instanceof ApiError) return error.message;
  if (error instanceof Error && TRANSPORT_FAILURE.test(error.message))
    return translate("common.networkError");
  return translate(fallbackKey);
}
