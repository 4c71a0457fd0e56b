/** Digits of an Indian mobile number without its country code. */
export const PHONE_DIGITS = 10;

const DIALLING_CODE = "91";

const digitsOf = (text: string) => text.replace(/\D/g, "");

/** What was typed or pasted, as at most ten digits. */
export function normalizeMobileInput(text: string): string {
  const digits = digitsOf(text);
  const withCode = digits.length === PHONE_DIGITS + DIALLING_CODE.length && digits.startsWith(DIALLING_CODE);
  return (withCode ? digits.slice(DIALLING_CODE.length) : digits).slice(0, PHONE_DIGITS);
}

/** The form that is sent to the server and checked there. */
export function withCountryCode(national: string): string {
  return `+${DIALLING_CODE}${digitsOf(national)}`;
}

export function lastTenDigits(phone: string | null | undefined): string {
  return digitsOf(phone ?? "").slice(-PHONE_DIGITS);
}

/** "+91 98765 43210"; a shorter number stays as it is. */
export function formatPhone(phone: string | null | undefined, fallback = "-"): string {
  if (!phone) return fallback;
  const digits = lastTenDigits(phone);
  if (digits.length < PHONE_DIGITS) return phone;
  return `+${DIALLING_CODE} ${digits.slice(0, 5)} ${digits.slice(5)}`;
}
