/*
 * Signs people in by password or one-time code, keeps their sessions, and covers sign-up and the
 * choice of shop. Both ways in end in startSession, which stores the session and sets its cookies.
 * A code made by sendCode waits in call.frame.codes under the phone number until spendCode uses it
 * up. Sign-up only parks the name in practice.signups; the person is created once the code is
 * confirmed. Someone without a shop still gets a session, and with it can create one.
 */
import { randomInt } from "node:crypto";
import { z } from "zod";
import {
  CheckIdentifierSchema,
  identifierKindOf,
  type OtpSent,
  PHONE_NOT_REGISTERED,
  PhoneNumberSchema,
  RequestOtpSchema,
  ResendOtpSchema,
  SignupRequestSchema,
  VerifyOtpSchema,
} from "#shared/session/one-time-codes.ts";
import { type Call, NOT_ON_THIS_DEVICE } from "../call.ts";
import { expiredCookies, sessionCookies } from "../cookies.ts";
import { newToken, type Person, secretFits } from "../people.ts";
import { forbidden, invalid, notFound, Refusal } from "../refusal.ts";
import { authRoute, route } from "../router.ts";
import { openShop } from "../seed/new-shop.ts";
import { joinShop, roleNamed } from "../seed/staff.ts";
import { newPerson } from "./first-run.ts";

/**
 * Wrong passwords in a row before an account is locked, and how long the lock lasts: 15 minutes.
 */
const ATTEMPTS = 5;
const LOCK_MS = 15 * 60_000;

export function startSession(call: Call, person: Person): { token: string; user: object } {
  const token = newToken();
  const shops = [...call.practice.shops.values()];
  // The first shop where the person is an active member becomes the session's shop; set-active can
  // change it later.
  const shop = shops.find(({ members }) => members.get(person.id)?.status === "active");
  // Checked before anything is stored, so a refusal leaves no session, cookie or activity time
  // behind.
  if (shop && !shop.members.find(person.id).platformAccess[call.surface]) throw forbidden(NOT_ON_THIS_DEVICE);
  shop?.members.change(person.id, { lastActiveAt: call.time });
  const tenantId = shop?.id ?? null;
  call.practice.sessions.set(token, { token, personId: person.id, tenantId, startedAt: Date.now() });
  call.cookies.push(...sessionCookies(token));
  return { token, user: { id: person.id, name: person.name, email: person.email } };
}

/**
 * The field only names the key to read from the body. findPerson looks the value up as e-mail,
 * username or phone alike, and the code is what a mismatch is reported under.
 */
async function signIn(
  call: Call,
  field: "email" | "phoneNumber" | "username",
  code: string,
): Promise<object> {
  const given = call.read(z.object({ [field]: z.string(), password: z.string() }));
  const person = findPerson(call, String(given[field]));
  const refused = (details: object) => new Refusal(401, code, "Those details don't match", { ...details });
  // An unknown identifier, or a person without a password, gets the same answer as a first wrong
  // password: 4 attempts remaining.
  if (!person?.passwordHash) throw refused({ attemptsRemaining: ATTEMPTS - 1 });

  // Tested before the password, so even the right one is refused while the lock lasts.
  const locked = person.lockedUntil - Date.now();
  if (locked > 0) throw lockout(locked);
  if (!(await secretFits(person.passwordHash, String(given.password)))) {
    person.wrongPasswords += 1;
    // Wrong tries one to four report 4, 3, 2 and 1 remaining. The fifth sets the lock and puts the
    // counter back to 0, so five new tries are available when the lock ends.
    if (person.wrongPasswords < ATTEMPTS)
      throw refused({ attemptsRemaining: ATTEMPTS - person.wrongPasswords });
    Object.assign(person, { wrongPasswords: 0, lockedUntil: Date.now() + LOCK_MS });
    throw lockout(LOCK_MS);
  }
  person.wrongPasswords = 0;
  return startSession(call, person);
}

/**
 * Rounds up so that the last fraction of a second still shows as 1 and not 0; a full lock gives
 * 900.
 */
const lockout = (milliseconds: number) =>
  new Refusal(429, "ACCOUNT_TEMPORARILY_LOCKED", "Too many wrong passwords", {
    secondsRemaining: Math.ceil(milliseconds / 1000),
  });

function findPerson(call: Call, identifier: string): Person | undefined {
  const asked = identifier.trim().toLowerCase();
  // Drops spaces and hyphens and keeps the last ten characters, so "00000-12345" and "+91 00000
  // 12345" both become "+910000012345". This is built for any text, which is why isPhone must also
  // hold before it is compared.
  const phone = `+91${asked.replace(/[\s-]/g, "").slice(-10)}`;
  const isPhone = identifierKindOf(asked) === "phone";
  const isTheirs = ({ email, username, phone: own }: Person) =>
    [email, username].includes(asked) || (isPhone && own === phone);
  return call.practice.people.all().find(isTheirs);
}

export function sendCode(call: Call, phone: string): OtpSent {
  // The upper bound is exclusive, so codes run from 100000 to 999999 and have six digits without
  // padding. A new code overwrites the one waiting for the same number.
  const code = String(randomInt(100_000, 1_000_000));
  call.frame.codes.set(phone, code);
  call.frame.say(`One-time code for ${phone}: ${code}`);
  return { otpSent: true, phone, otpProvider: call.frame.switches.otpProvider };
}

export function spendCode(call: Call, phone: string, code: string): void {
  // The phone must be written just as it was when the code was sent, as it is the lookup key. A
  // wrong code leaves the right one in place; a right one is deleted and works once.
  if (call.frame.codes.get(phone) !== code) throw new Refusal(400, "INVALID_OTP", "That code is not right");
  call.frame.codes.delete(phone);
}

function signInByCode(call: Call, phone: string, code: string): object {
  spendCode(call, phone, code);
  const { people, signups } = call.practice;
  const name = signups.get(phone);
  signups.delete(phone);
  // An existing account wins over a parked sign-up name. A new person is created only if a name
  // was parked, and with neither the code is spent and the number reported as not registered.
  const person = findPerson(call, phone) ?? (name ? people.put(newPerson({ name, phone })) : undefined);
  if (!person) throw new Refusal(404, PHONE_NOT_REGISTERED, "No account uses this number yet");
  return { status: true, ...startSession(call, person) };
}

function requestLoginCode(call: Call, phone: string): OtpSent {
  // Only numbers with an account get a login code. Sign-up and resending call sendCode directly,
  // because a newcomer has no account yet.
  if (!findPerson(call, phone)) {
    throw new Refusal(404, PHONE_NOT_REGISTERED, "No account uses this number yet");
  }
  return sendCode(call, phone);
}

const session = (call: Call) => {
  if (!call.session) throw forbidden("Sign in first");
  return call.session;
};

export const signInRoutes = [
  authRoute("POST /sign-in/email", "open", (call) => signIn(call, "email", "INVALID_EMAIL_OR_PASSWORD")),
  authRoute("POST /sign-in/phone-number", "open", (call) =>
    signIn(call, "phoneNumber", "INVALID_PHONE_NUMBER_OR_PASSWORD"),
  ),
  authRoute("POST /sign-in/username", "open", (call) =>
    signIn(call, "username", "INVALID_USERNAME_OR_PASSWORD"),
  ),
  authRoute("POST /phone-number/send-otp", "open", (call) =>
    requestLoginCode(call, call.read(z.object({ phoneNumber: PhoneNumberSchema })).phoneNumber),
  ),
  authRoute("POST /phone-number/verify", "open", (call) => {
    const { phoneNumber, code } = call.read(z.object({ phoneNumber: z.string(), code: z.string() }));
    return signInByCode(call, phoneNumber, code);
  }),
  authRoute("POST /msg91-otp/verify", "open", (call) => {
    const { phone, otp } = call.read(VerifyOtpSchema);
    return signInByCode(call, phone, otp);
  }),
  authRoute("POST /sign-out", "open", (call) => {
    // Signing out without a session also succeeds and still expires the cookies.
    if (call.session) call.practice.sessions.delete(call.session.token);
    call.cookies.push(...expiredCookies());
    return { success: true };
  }),
  authRoute("GET /get-session", "open", (call) =>
    call.session
      ? { session: { userId: call.person.id }, user: { id: call.person.id, name: call.person.name } }
      : null,
  ),
  authRoute("POST /update-user", "session", (call) => {
    const { name } = call.read(z.object({ name: z.string().trim().min(1).optional() }));
    if (name) call.practice.people.change(call.person.id, { name });
    return { status: true };
  }),
  authRoute("POST /change-email", "session", (call) => {
    // Lower-cased because findPerson lower-cases what it is asked for and compares exactly.
    const email = call.read(z.object({ newEmail: z.email() })).newEmail.toLowerCase();
    const owner = findPerson(call, email);
    // Sending one's own current address again is allowed.
    if (owner && owner.id !== call.person.id) throw invalid("That e-mail address is already in use");
    call.practice.people.change(call.person.id, { email });
    return { status: true };
  }),

  authRoute("POST /organization/create", "session", (call) => {
    const { name, slug } = call.read(z.object({ name: z.string().trim().min(1), slug: z.string().min(1) }));
    const shop = openShop({ name, slug, ownerPhone: call.person.phone });
    // The creator joins as owner before the shop is added to the practice. The session keeps its
    // current shop until set-active is called.
    joinShop(shop, call.person.id, roleNamed(shop, "Owner"), null, call.time);
    call.practice.shops.set(shop.id, shop);
    return { id: shop.organizationId, name, slug };
  }),
  authRoute("POST /organization/set-active", "session", (call) => {
    const { organizationId } = call.read(z.object({ organizationId: z.string() }));
    const shop = [...call.practice.shops.values()].find((known) => known.organizationId === organizationId);
    // A shop that doesn't exist and one the person doesn't belong to get the same answer.
    if (!shop?.members.get(call.person.id)) throw notFound("That shop");
    // Changes the session in place, so token and cookies stay the same.
    session(call).tenantId = shop.id;
    return { id: organizationId, name: shop.name };
  }),
  authRoute("GET /organization/list", "session", (call) =>
    [...call.practice.shops.values()]
      .filter((shop) => shop.members.get(call.person.id))
      .map((shop) => ({ id: shop.organizationId, name: shop.name, slug: shop.slug })),
  ),

  route("POST /auth/check-identifier", "open", (call) => {
    const { identifier } = call.read(CheckIdentifierSchema);
    return { exists: findPerson(call, identifier) !== undefined, kind: identifierKindOf(identifier) };
  }),
  route("POST /auth/login/request-otp", "open", (call) =>
    requestLoginCode(call, call.read(RequestOtpSchema).phone),
  ),
  route("POST /auth/resend-otp", "open", (call) => sendCode(call, call.read(ResendOtpSchema).phone)),
  route("POST /auth/signup", "open", (call) => {
    const { name, phone } = call.read(SignupRequestSchema);
    if (findPerson(call, phone))
      throw new Refusal(409, "PHONE_REGISTERED", "That number already has an account");
    // Keeps the name until signInByCode picks it up; signing up again with the same number before
    // that replaces it.
    call.practice.signups.set(phone, name);
    return sendCode(call, phone);
  }),
];
