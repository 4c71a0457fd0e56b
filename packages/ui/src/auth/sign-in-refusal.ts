/*
 * Sorts whatever a failed sign-in request threw into one of four cases that the screen can draw.
 * The checks run in a fixed order, unknown phone, lock, wrong password, and anything left over
 * becomes a plain message, errors from outside the API included.
 */
import { isInvalidCredentials, PHONE_NOT_REGISTERED } from "#shared/session/one-time-codes.ts";
import { ApiError, AuthApiError } from "#ui/api/errors.ts";
import { refusalText } from "#ui/data/use-request.ts";

const LOCKED = "ACCOUNT_TEMPORARILY_LOCKED";

/** What the sign-in screen shows for a failed request. */
export type SignInRefusal =
  | { kind: "message"; text: string }
  | { kind: "wrong-password"; attemptsLeft: number | null }
  | { kind: "no-account" }
  | { kind: "locked"; seconds: number };

type Refusal = ApiError | AuthApiError;

const isRefusal = (error: unknown): error is Refusal =>
  error instanceof ApiError || error instanceof AuthApiError;

/** A count in the reply's body, without its fraction; null when it is missing, 0 or no number. */
function countIn(error: Refusal, field: string): number | null {
  // Only an AuthApiError is asked for its body, so an ApiError gives null for any field.
  const value = error instanceof AuthApiError ? error.body[field] : null;
  return typeof value === "number" && Number.isFinite(value) && value > 0 ? Math.trunc(value) : null;
}

export const isWrongPasswordError = (error: unknown): boolean =>
  isRefusal(error) && isInvalidCredentials(error.code, error.status);

/** Null unless the account is locked. */
export function lockoutSecondsFromError(error: unknown): number | null {
  // The code alone is not enough: it counts as a lock only with a status from 400 to 499.
  if (!isRefusal(error) || error.code !== LOCKED || error.status < 400 || error.status > 499) return null;
  // Zero still means locked, because signInRefusal compares with null. A body with 61.9 seconds
  // gives 61; an ApiError with status 423 has no count and gives 0.
  return countIn(error, "secondsRemaining") ?? 0;
}

export const attemptsRemainingFromError = (error: unknown): number | null =>
  isRefusal(error) ? countIn(error, "attemptsRemaining") : null;

export function signInRefusal(error: unknown): SignInRefusal {
  if (error instanceof ApiError && error.code === PHONE_NOT_REGISTERED) return { kind: "no-account" };
  const seconds = lockoutSecondsFromError(error);
  if (seconds !== null) return { kind: "locked", seconds };
  if (isWrongPasswordError(error))
    return { kind: "wrong-password", attemptsLeft: attemptsRemainingFromError(error) };
  return { kind: "message", text: refusalText(error) };
}
