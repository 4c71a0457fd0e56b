/*
 * Validates the requests and replies of signing up, signing in by one-time code or password, and
 * changing a password. The phone, code and password rules are each written once and reused by the
 * request schemas, so a change to one reaches all of its users. Two plain functions stand beside
 * the schemas: one sorts a typed identifier into a kind, the other recognises a refusal for wrong
 * credentials.
 */
import { z } from "zod";

/**
 * Nothing is trimmed or rewritten, so the caller must supply the full form: "9876543210" and "+91
 * 98765 43210" both fail.
 */
export const PhoneNumberSchema = z
  .string()
  .regex(/^\+91[6-9][0-9]{9}$/, "must be an Indian mobile like +919876543210");
/**
 * The code stays text because a number would lose a leading zero: "012345" would become 12345.
 */
export const OtpCodeSchema = z.string().regex(/^[0-9]{6}$/, "must be the 6-digit code");

/** The service that sent a code; it is verified through the same one. */
export const OtpProviderSchema = z.enum(["betterauth", "msg91"]);
export type OtpProvider = z.infer<typeof OtpProviderSchema>;

export const OTP_RESEND_PURPOSES = ["login", "signup"] as const;
export const OtpResendPurposeSchema = z.enum(OTP_RESEND_PURPOSES).default("login");

export const SignupRequestSchema = z.object({
  name: z.string().min(1).max(120),
  shopName: z.string().min(1).max(120),
  phone: PhoneNumberSchema,
  consent: z.literal(true),
});

export const OtpSentSchema = z.object({
  otpSent: z.literal(true),
  phone: z.string(),
  otpProvider: OtpProviderSchema,
});
export type OtpSent = z.infer<typeof OtpSentSchema>;

export const RequestOtpSchema = z.object({ phone: PhoneNumberSchema });

export const ResendOtpSchema = z.object({ phone: PhoneNumberSchema, purpose: OtpResendPurposeSchema });

export const VerifyOtpSchema = z.object({ phone: PhoneNumberSchema, otp: OtpCodeSchema });

export const PASSWORD_MIN_LENGTH = 8;
export const PASSWORD_MAX_LENGTH = 128;
export const PasswordSchema = z
  .string()
  .min(PASSWORD_MIN_LENGTH, `must be at least ${PASSWORD_MIN_LENGTH} characters`)
  .max(PASSWORD_MAX_LENGTH);

export const IDENTIFIER_KINDS = ["phone", "username", "email"] as const;
export const IdentifierKindSchema = z.enum(IDENTIFIER_KINDS);
export type IdentifierKind = z.infer<typeof IdentifierKindSchema>;

/** What a person typed to sign in with. */
export function identifierKindOf(text: string): IdentifierKind {
  // Outer spaces go first, since the phone pattern below is anchored at both ends and would refuse
  // a leading one.
  const identifier = text.trim();
  if (identifier.includes("@")) return "email";
  // A digit must follow the optional plus at once: "98765 43210" is a phone, "+ 98765" a username.
  // A username made of digits alone is therefore taken for a phone.
  return /^\+?\d[\d\s-]*$/.test(identifier) ? "phone" : "username";
}

export const CheckIdentifierSchema = z.object({ identifier: z.string().min(1).max(254) });

export const CheckIdentifierResultSchema = z.object({ exists: z.boolean(), kind: IdentifierKindSchema });
export type CheckIdentifierResult = z.infer<typeof CheckIdentifierResultSchema>;

export const SetPasswordSchema = z.object({ newPassword: PasswordSchema });

export const SetPasswordResultSchema = z.object({ hasPassword: z.literal(true) });
export type SetPasswordResult = z.infer<typeof SetPasswordResultSchema>;

/**
 * The current password need only be non-empty, so one that breaks the present length rules can
 * still be replaced.
 */
export const ChangePasswordSchema = z.object({
  currentPassword: z.string().min(1),
  newPassword: PasswordSchema,
});

export const ResetPasswordSchema = z.object({
  phone: PhoneNumberSchema,
  otp: OtpCodeSchema,
  newPassword: PasswordSchema,
});

export const OkSchema = z.object({ ok: z.literal(true) });
export type Ok = z.infer<typeof OkSchema>;

/** The code of a phone sign-in for a number without an account. */
export const PHONE_NOT_REGISTERED = "PHONE_NOT_REGISTERED";
export const INVALID_CREDENTIAL_CODES: readonly string[] = [
  "INVALID_EMAIL_OR_PASSWORD",
  "INVALID_PHONE_NUMBER_OR_PASSWORD",
  "INVALID_USERNAME_OR_PASSWORD",
];

export function isInvalidCredentials(code: string, status: number): boolean {
  return (status === 401 || status === 403) && INVALID_CREDENTIAL_CODES.includes(code);
}
