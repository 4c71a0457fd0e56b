/*
 * Tests the plain functions behind signing in and setting up a shop, without drawing a screen.
 * Requests are caught by replacing the fetch in the auth client's settings, so no server is
 * needed.
 */
import { expect, test } from "vitest";
import { authApiConfig } from "#ui/api/auth-client.ts";
import { ApiError, AuthApiError } from "#ui/api/errors.ts";
import { checkNewPassword } from "#ui/kit/fields/new-password.ts";
import { staffInitials } from "#ui/lib/avatar.ts";
import { lockRemainingText } from "#ui/lib/lock-time.ts";
import { shopSlugFor } from "./create-shop.ts";
import { isCompleteIdentifier, signInWithPassword } from "./identifier.ts";
import { signInRefusal } from "./sign-in-refusal.ts";
import { counterLabelOf } from "./staff.ts";

// An @ may stand only once and needs text on both sides. Five digits are an unfinished number,
// while a name of four letters already passes.
test.each([
  ["98765 43210", true],
  ["98765", false],
  ["asha@shop", true],
  ["asha@", false],
  ["asha@shop@home", false],
  ["@ shop", false],
  ["asha", true],
  ["as", false],
])("%j may be a whole identifier: %s", (text, isWhole) => {
  expect(isCompleteIdentifier(text)).toBe(isWhole);
});

// Three spellings of one number, with a space, with +91 and a hyphen, or with a leading 0, must
// all be sent as +919876543210. Rows without a fourth value take mayBePhone as true.
test.each([
  ["asha@shop.example", "email", { email: "asha@shop.example" }],
  ["Asha", "username", { username: "Asha" }],
  ["98765 43210", "phone-number", { phoneNumber: "+919876543210" }],
  ["+91 98765-43210", "phone-number", { phoneNumber: "+919876543210" }],
  ["09876543210", "phone-number", { phoneNumber: "+919876543210" }],
  ["101", "username", { username: "101" }],
  // Where accounts have no phone numbers, an owner may well take theirs for a name.
  ["9876543210", "username", { username: "9876543210" }, false],
])("%s signs in by %s", async (identifier, way, sent, mayBePhone = true) => {
  const requests: unknown[] = [];
  authApiConfig.fetch = async (url, request) => {
    requests.push([url, JSON.parse(String(request?.body))]);
    return new Response("{}");
  };
  await signInWithPassword(identifier, "secret", mayBePhone);
  // The whole list is compared, so a second request by another way would fail the test too.
  expect(requests).toEqual([[`/api/auth/sign-in/${way}`, { ...sent, password: "secret" }]]);
});

const refused = (code: string, status: number, body = {}) => new AuthApiError(code, "Said so", status, body);

// The rows hold the edges: 2.5 tries are cut to 2, 0 tries become null, and the wrong-password
// code with status 500 falls through to the error's own message.
test.each([
  [
    refused("INVALID_USERNAME_OR_PASSWORD", 401, { attemptsRemaining: 2.5 }),
    { kind: "wrong-password", attemptsLeft: 2 },
  ],
  [
    refused("INVALID_USERNAME_OR_PASSWORD", 401, { attemptsRemaining: 0 }),
    { kind: "wrong-password", attemptsLeft: null },
  ],
  [refused("INVALID_USERNAME_OR_PASSWORD", 500), { kind: "message", text: "Said so" }],
  [refused("ACCOUNT_TEMPORARILY_LOCKED", 429, { secondsRemaining: 61.9 }), { kind: "locked", seconds: 61 }],
  [new ApiError("ACCOUNT_TEMPORARILY_LOCKED", "Locked", 423), { kind: "locked", seconds: 0 }],
  [new ApiError("PHONE_NOT_REGISTERED", "Unknown", 404), { kind: "no-account" }],
  [
    new TypeError("Failed to fetch"),
    { kind: "message", text: "Could not reach the server. Check the connection and try again." },
  ],
])("refusal %#", (error, shown) => {
  expect(signInRefusal(error)).toEqual(shown);
});

// The second row breaks both rules and shows that the length is reported before the mismatch.
test.each([
  ["12345678", "12345678", null],
  ["1234567", "other", "account.errorTooShort"],
  ["12345678", "12345679", "account.errorMismatch"],
])("new password %s, confirmed as %s", (password, confirm, problem) => {
  expect(checkNewPassword(password, confirm)).toBe(problem);
});

test("what the counter's sign-in says of staff, locks and itself", () => {
  // The clock is fixed. The third time lies 244.2 seconds ahead, which is rounded up to 245 and
  // read as 4:05; a past or unreadable time gives null.
  const now = new Date("2026-06-12T05:00:00Z");
  expect(
    [null, "2026-06-12T04:59:00Z", "2026-06-12T05:04:04.200Z", "soon"].map((time) =>
      lockRemainingText(time, now),
    ),
  ).toEqual([null, null, "4:05", null]);
  // Initials come from the first and the last word, whatever the spaces around them.
  expect(["  asha  mohan rao ", "Meera", " "].map(staffInitials)).toEqual(["AR", "M", "?"]);
  expect([counterLabelOf("A", "Front"), counterLabelOf("A", null), counterLabelOf(null, "Front")]).toEqual([
    "Counter A · Front",
    "Counter A",
    "Front",
  ]);
});

// The ending varies from call to call, so patterns are matched. A name without usable letters
// becomes "shop", and 60 letters are cut to 40 before the ending.
test.each([
  ["Tea & Snacks 2", /^tea-snacks-2-[a-z0-9]{6}$/],
  ["चाय", /^shop-[a-z0-9]{6}$/],
  ["x".repeat(60), /^x{40}-[a-z0-9]{6}$/],
])("a shop called %s", (name, slug) => {
  expect(shopSlugFor(name)).toMatch(slug);
});
