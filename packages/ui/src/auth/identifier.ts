import { type IdentifierKind, identifierKindOf } from "#shared/session/one-time-codes.ts";
import { authApi } from "#ui/api/auth-client.ts";
import { normalizeMobileInput, PHONE_DIGITS, withCountryCode } from "#ui/kit/fields/phone.ts";

export const IDENTIFIER_MIN_LENGTHS = { phone: PHONE_DIGITS, username: 3 } as const;

const hasAllDigits = (identifier: string) =>
  identifier.replace(/\D/g, "").length >= IDENTIFIER_MIN_LENGTHS.phone;

export const isFullPhoneIdentifier = (identifier: string) =>
  identifierKindOf(identifier) === "phone" && hasAllDigits(identifier);

/** Long enough that an account could have it. */
export function isCompleteIdentifier(identifier: string): boolean {
  const text = identifier.trim();
  const kind = identifierKindOf(text);
  if (kind === "phone") return hasAllDigits(text);
  if (kind === "email") {
    const sides = text.split("@");
    return sides.length === 2 && sides.every((side) => side.trim() !== "");
  }
  return text.length >= IDENTIFIER_MIN_LENGTHS.username;
}

/** "098765 43210", as it is dialled, is the account of 9876543210. */
export const accountOf = (identifier: string) =>
  identifierKindOf(identifier) === "phone" && !identifier.startsWith("+")
    ? normalizeMobileInput(identifier)
    : identifier;

/** Digits that are no phone number are a username: staff are often known by their number. */
function accountKindOf(identifier: string, mayBePhone: boolean): IdentifierKind {
  const kind = identifierKindOf(identifier);
  return kind === "phone" && !(mayBePhone && hasAllDigits(identifier)) ? "username" : kind;
}

/** `identifier` is what the person typed, without blanks around it. */
export function signInWithPassword(identifier: string, password: string, mayBePhone: boolean) {
  const kind = accountKindOf(identifier, mayBePhone);
  if (kind === "email") return authApi.signInEmailPassword(identifier, password);
  if (kind === "username") return authApi.signInUsernamePassword(identifier, password);
  const phone = identifier.startsWith("+")
    ? identifier.replace(/[\s-]/g, "")
    : withCountryCode(accountOf(identifier));
  return authApi.signInPhonePassword(phone, password);
}
