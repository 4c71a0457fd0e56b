/*
 * Calls the sign-in routes and gives back their JSON as a plain record. Each method of authApi
 * goes through authRequest, which builds the request from authApiConfig, sends it with the API
 * client's `send`, and passes on a new bearer token if the reply has one. Failed or unreadable
 * replies become an AuthApiError. The configuration is one shared object, read afresh on each
 * call.
 */
import { APP_VERSION_HEADER, CLIENT_SURFACE_HEADER } from "#shared/server/headers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ApiConfig, bearer, type HttpMethod, jsonRequest, send } from "./client.ts";
import { AuthApiError, NOT_FROM_SIGN_IN } from "./errors.ts";

export interface AuthApiConfig
  extends Pick<ApiConfig, "baseUrl" | "fetch" | "credentials" | "getAuthToken" | "appVersion" | "surface"> {
  /** Given the bearer token that a reply hands out. */
  onAuthToken?: (token: string) => void;
}

/**
 * Kept apart from apiConfig: configureApi does not change it, so the fields for these routes are
 * set on this object.
 */
export const authApiConfig: AuthApiConfig = {
  baseUrl: "",
  // The wrapper looks up the global fetch on each call, so a replacement made after this module
  // has loaded still takes effect.
  fetch: (...request) => fetch(...request),
};

export type AuthReply = Readonly<Record<string, unknown>>;

/** Calls a sign-in route; these answer with the record itself, without an envelope. */
export async function authRequest(method: HttpMethod, path: string, body?: unknown): Promise<AuthReply> {
  // A header without a value is left out by jsonRequest, so a missing token sends no authorization
  // header.
  const request = jsonRequest(method, body, authApiConfig.credentials, {
    authorization: bearer(authApiConfig.getAuthToken?.()),
    [APP_VERSION_HEADER]: authApiConfig.appVersion,
    [CLIENT_SURFACE_HEADER]: authApiConfig.surface,
  });
  return send(authApiConfig, `/api/auth${path}`, request, async (reply) => {
    // The token is passed on before the body is read and the status checked, so whoever takes it
    // has it by the time the caller gets the answer.
    const token = reply.headers.get("set-auth-token");
    if (token) authApiConfig.onAuthToken?.(token);
    const answer = readAnswer(await reply.text());
    // An empty record is truthy, so a successful reply with no body passes as {}. Only null, for
    // text that is not JSON, fails in spite of a good status.
    if (reply.ok && answer) return answer;
    const { code, message } = answer ?? {};
    throw new AuthApiError(
      typeof code === "string" ? code : NOT_FROM_SIGN_IN,
      typeof message === "string" ? message : translate("common.serverProblem"),
      reply.status,
      answer ?? {},
    );
  });
}

/** Null for the page of a gateway or a router. */
function readAnswer(text: string): AuthReply | null {
  try {
    // Empty text and the JSON value null both become {}, while "<html>" makes the parser throw and
    // gives null.
    return (text && JSON.parse(text)) || {};
  } catch {
    return null;
  }
}

/**
 * The two services name the number and the code differently in the body, so the calls cannot share
 * one shape.
 */
const verifyPhoneOtp = (phoneNumber: string, code: string) =>
  authRequest("POST", "/phone-number/verify", { phoneNumber, code });
const verifyMsg91Otp = (phone: string, otp: string) =>
  authRequest("POST", "/msg91-otp/verify", { phone, otp });

export const authApi = {
  sendPhoneOtp: (phoneNumber: string) => authRequest("POST", "/phone-number/send-otp", { phoneNumber }),
  verifyPhoneOtp,
  verifyMsg91Otp,
  /** The reply that sent the code names the service that checks it. */
  verifyOtpWithProvider: (provider: string | null | undefined, phone: string, code: string) =>
    provider === "msg91" ? verifyMsg91Otp(phone, code) : verifyPhoneOtp(phone, code),
  // jsonRequest sends fields named like a password character for character; other strings, such as
  // the name in createOrganization, go out in the usual spelling.
  signInPhonePassword: (phoneNumber: string, password: string) =>
    authRequest("POST", "/sign-in/phone-number", { phoneNumber, password }),
  signInUsernamePassword: (username: string, password: string) =>
    authRequest("POST", "/sign-in/username", { username, password }),
  signInEmailPassword: (email: string, password: string) =>
    authRequest("POST", "/sign-in/email", { email, password }),
  getSession: () => authRequest("GET", "/get-session"),
  updateUser: (fields: object) => authRequest("POST", "/update-user", fields),
  // A successful change also asks the server to end the user's other sessions.
  changePassword: (currentPassword: string, newPassword: string) =>
    authRequest("POST", "/change-password", { currentPassword, newPassword, revokeOtherSessions: true }),
  changeEmail: (newEmail: string) => authRequest("POST", "/change-email", { newEmail }),
  // The empty record makes jsonRequest send a JSON body with its content type; without it neither
  // would go out.
  signOut: () => authRequest("POST", "/sign-out", {}),
  createOrganization: (name: string, slug: string) =>
    authRequest("POST", "/organization/create", { name, slug }),
  setActiveOrganization: (organizationId: string) =>
    authRequest("POST", "/organization/set-active", { organizationId }),
  listOrganizations: () => authRequest("GET", "/organization/list"),
};
