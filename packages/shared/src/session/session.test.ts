/*
 * Runs the sign-in schemas and the two helper functions on accepted and refused input. Most of the
 * tables sit close to a limit, so a loosened pattern or length shows up as a failing row.
 */
import { expect, test } from "vitest";
import {
  identifierKindOf,
  isInvalidCredentials,
  OtpCodeSchema,
  PasswordSchema,
  PhoneNumberSchema,
  ResendOtpSchema,
} from "./one-time-codes.ts";

// The refused rows each break a rule: no +91, inner spaces, a first digit of 5, a wrong code
// length, a letter, or a password one character under 8 or over 128.
test.each([
  [PhoneNumberSchema, "+916000000001", true],
  [PhoneNumberSchema, "9876543210", false],
  [PhoneNumberSchema, "+91 98765 43210", false],
  [PhoneNumberSchema, "+915876543210", false],
  [OtpCodeSchema, "012345", true],
  [OtpCodeSchema, "12345", false],
  [OtpCodeSchema, "1234567", false],
  [OtpCodeSchema, "12345a", false],
  [PasswordSchema, "1234567", false],
  [PasswordSchema, "12345678", true],
  [PasswordSchema, "x".repeat(129), false],
])("case %#: %s %s", (schema, text, valid) => {
  expect(schema.safeParse(text).success).toBe(valid);
});

test("a resent code is for signing in unless it says otherwise", () => {
  expect(ResendOtpSchema.parse({ phone: "+919876543210" }).purpose).toBe("login");
});

// The padded number shows that trimming comes before the pattern; "98765a" shows that one letter
// is enough to make a username.
test.each([
  ["meera@shop.example", "email"],
  [" +91 98765-43210 ", "phone"],
  ["98765 43210", "phone"],
  ["meera", "username"],
  ["98765a", "username"],
  ["+ 98765", "username"],
] as const)("%s is a %s", (text, kind) => {
  expect(identifierKindOf(text)).toBe(kind);
});

test("only a refused sign-in counts as wrong credentials", () => {
  expect(isInvalidCredentials("INVALID_EMAIL_OR_PASSWORD", 401)).toBe(true);
  expect(isInvalidCredentials("INVALID_EMAIL_OR_PASSWORD", 500)).toBe(false);
  expect(isInvalidCredentials("SESSION_EXPIRED", 401)).toBe(false);
});
