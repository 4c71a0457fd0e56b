/*
 * Calls for the signed-in user, signup and one-time codes, passwords and the account PIN. The
 * calls that send a code answer with OtpSent, and nothing of it is kept here, so the caller has to
 * hold on to whatever the next step needs.
 */
import type {
  ChangePasswordSchema,
  CheckIdentifierResult,
  CheckIdentifierSchema,
  Ok,
  OtpSent,
  RequestOtpSchema,
  ResendOtpSchema,
  ResetPasswordSchema,
  SetPasswordResult,
  SetPasswordSchema,
  SignupRequestSchema,
} from "#shared/session/one-time-codes.ts";
import type { MeResponse } from "#shared/session/session.ts";
import type { AccountPinSetSchema, AccountPinStatus } from "#shared/staff/pin.ts";
import { get, path, post, put, remove, type Sent } from "../calls.ts";

export const me = {
  get: () => get<MeResponse>(path`/me`),
};

export const auth = {
  signup: (request: Sent<typeof SignupRequestSchema>) => post<OtpSent>(path`/auth/signup`, request),
  requestLoginOtp: (request: Sent<typeof RequestOtpSchema>) =>
    post<OtpSent>(path`/auth/login/request-otp`, request),
  resendOtp: (request: Sent<typeof ResendOtpSchema>) => post<OtpSent>(path`/auth/resend-otp`, request),
  // Takes the same request type as `requestLoginOtp`; the address alone tells a reset from a
  // login.
  requestPasswordResetOtp: (request: Sent<typeof RequestOtpSchema>) =>
    post<OtpSent>(path`/auth/password-reset/request-otp`, request),
  checkIdentifier: (request: Sent<typeof CheckIdentifierSchema>) =>
    post<CheckIdentifierResult>(path`/auth/check-identifier`, request),
};

export const account = {
  setPassword: (request: Sent<typeof SetPasswordSchema>) =>
    post<SetPasswordResult>(path`/account/password`, request),
  changePassword: (request: Sent<typeof ChangePasswordSchema>) =>
    post<Ok>(path`/account/password/change`, request),
  // Sits under /auth, while setting and changing a password go to /account.
  resetPassword: (request: Sent<typeof ResetPasswordSchema>) => post<Ok>(path`/auth/password-reset`, request),
};

export const accountPin = {
  status: () => get<AccountPinStatus>(path`/account/pin`),
  set: (request: Sent<typeof AccountPinSetSchema>) => put<AccountPinStatus>(path`/account/pin`, request),
  // The inner `remove` is the imported verb, not this property, so the call doesn't recurse.
  remove: () => remove(path`/account/pin`),
};
