import { PASSWORD_MIN_LENGTH } from "#shared/session/one-time-codes.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";

/** The text of the first rule that a new password breaks, or null. */
export function checkNewPassword(password: string, confirm: string): TextKey | null {
  if (password.length < PASSWORD_MIN_LENGTH) return "account.errorTooShort";
  return password === confirm ? null : "account.errorMismatch";
}
