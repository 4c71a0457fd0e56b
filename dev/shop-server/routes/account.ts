/*
 * Answers requests about a person's own account: who they are, their password and their PIN. The
 * two reset routes also serve someone without a session. New passwords all go through
 * `setPassword` for the person, while a PIN is written to the member record of one shop. The PIN
 * routes answer with `pinStatus`, so the page gets the state after each change.
 */
import {
  ChangePasswordSchema,
  RequestOtpSchema,
  ResetPasswordSchema,
  SetPasswordSchema,
} from "#shared/session/one-time-codes.ts";
import type { MeResponse } from "#shared/session/session.ts";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { AccountPinSetSchema, checkPin } from "#shared/staff/pin.ts";
import { type Call, openBranchesOf, settingsOf } from "../call.ts";
import { setPassword } from "../passwords.ts";
import { hashSecret, secretFits } from "../people.ts";
import { invalid, notFound, Refusal } from "../refusal.ts";
import { authRoute, route } from "../router.ts";
import { sendCode, spendCode } from "./sign-in.ts";

const FRESH_SESSION_MS = 24 * 60 * 60_000;

/**
 * Works for a person without a shop too. If the session's shop is not found or the membership is
 * not active, the answer keeps its shape, with null ids, empty lists and default settings, and no
 * role is looked up.
 */
function me(call: Call): MeResponse {
  const { person, session, practice } = call;
  const { id, name, phone, email, username, passwordHash } = person;
  const user = { id, name, phone, email, username, hasPassword: passwordHash !== null };
  const shop = practice.shops.get(session?.tenantId ?? "");
  const member = shop?.members.get(id);
  if (!shop || member?.status !== "active") {
    const { modules, security } = SETTINGS_DEFAULTS;
    const nothing = { tenantId: null, organizationId: null, roleId: null, roleName: null };
    return { user, ...nothing, branchIds: [], permissions: [], modules, security };
  }
  const role = shop.roles.find(member.roleId);
  const { modules, security } = settingsOf(shop);
  return {
    user,
    tenantId: shop.id,
    organizationId: shop.organizationId,
    roleId: role.id,
    roleName: role.name,
    branchIds: openBranchesOf(shop, member),
    permissions: role.permissionKeys,
    modules,
    security,
  };
}

/**
 * The PIN routes call this after changing the member, so `call.member` must show the changed
 * record for the answer to be current.
 */
function pinStatus(call: Call) {
  const { pinHash, pinUpdatedAt } = call.member;
  const { pinLength, pinLoginEnabled } = call.settings.security;
  return { hasPin: pinHash !== null, pinUpdatedAt, pinLength, pinLoginEnabled };
}

async function changePassword(call: Call): Promise<object> {
  const { currentPassword, newPassword } = call.read(ChangePasswordSchema);
  // No session counts as one begun at 0, which is too old. A session of 23 hours passes; one of 25
  // hours is refused and needs a new sign-in.
  const startedAt = call.session?.startedAt ?? 0;
  if (Date.now() - startedAt > FRESH_SESSION_MS) {
    throw new Refusal(403, "SESSION_NOT_FRESH", "Sign in again to change your password");
  }
  const { id, passwordHash } = call.person;
  // Someone without a password gets the same refusal as for a wrong one, before any hash is
  // compared.
  if (!passwordHash || !(await secretFits(passwordHash, currentPassword))) {
    throw new Refusal(400, "INVALID_PASSWORD", "The current password is not right");
  }
  await setPassword(call.practice, id, newPassword);
  return { ok: true };
}

/**
 * The password change has two paths: the one under /api/auth answers bare, the other in the
 * envelope.
 */
export const accountRoutes = [
  route("GET /me", "session", me),
  authRoute("POST /change-password", "session", changePassword),
  route("POST /account/password/change", "session", changePassword),
  route("POST /account/password", "session", async (call) => {
    // Only for a first password. Whoever has one must go through `changePassword`, which asks for
    // the current one.
    if (call.person.passwordHash) throw invalid("You have a password already; change it instead");
    await setPassword(call.practice, call.person.id, call.read(SetPasswordSchema).newPassword);
    return { hasPassword: true };
  }),
  route("POST /auth/password-reset/request-otp", "open", (call) =>
    sendCode(call, call.read(RequestOtpSchema).phone),
  ),
  route("POST /auth/password-reset", "open", async (call) => {
    const { phone, otp, newPassword } = call.read(ResetPasswordSchema);
    // The result is not looked at, so a wrong code has to be refused by `spendCode` throwing. It
    // runs before the lookup, even if no account has the phone.
    spendCode(call, phone, otp);
    const person = call.practice.people.all().find((known) => known.phone === phone);
    if (!person) throw notFound("That account");
    await setPassword(call.practice, person.id, newPassword);
    return { ok: true };
  }),

  route("GET /account/pin", "shop", pinStatus),
  route("PUT /account/pin", "shop", async (call) => {
    const { pin, currentPin } = call.read(AccountPinSetSchema);
    const { id, pinHash } = call.member;
    if (currentPin !== undefined && pinHash && !(await secretFits(pinHash, currentPin))) {
      throw new Refusal(400, "INVALID_PIN", "The current PIN is not right");
    }
    const problem = checkPin(pin, call.settings.security.pinLength);
    if (problem) throw invalid(`That PIN can't be used (${problem})`);
    call.shop.members.change(id, { pinHash: await hashSecret(pin), pinUpdatedAt: call.time });
    return pinStatus(call);
  }),
  route("DELETE /account/pin", "shop", (call) => {
    // Hash and time are cleared together; `hasPin` goes by the hash alone.
    call.shop.members.change(call.member.id, { pinHash: null, pinUpdatedAt: null });
    return pinStatus(call);
  }),
];
