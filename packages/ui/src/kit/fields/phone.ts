import { codeOrName, digitsIn, readAmount, readPhone, type Typed } from "./text-readers.ts";

/** Digits of an Indian mobile number without its country code. */
export const PHONE_DIGITS = 10;

const DIALLING_CODE = "91";

/** The ten digits, or as many as are typed. One too many stays: cut off, it would leave a stranger's number. */
export function normalizeMobileInput(text: string): string {
  const phone = readPhone(text);
  return phone.is === "value" ? phone.value : digitsIn(text.replace(/^\s*\+\s*91/, ""));
}

/** For fields that check the number themselves. */
export const readMobileInput = (text: string): Typed<string> => ({
  is: "value",
  value: normalizeMobileInput(text),
});

/** What a list is asked for: "+91 98765 43210" and "₹1,250" are shown so, and known by their digits. */
export function soughtText(typed: string): string {
  const text = codeOrName(typed.trim());
  const amount = /[₹,]/.test(text) ? readAmount(text) : null;
  if (amount?.is === "value") return amount.value;
  const phone = /^[+\d\s()-]*[+\s()-][+\d\s()-]*$/.test(text) ? readPhone(text) : null;
  return phone?.is === "value" && /^[6-9]/.test(phone.value) ? phone.value : text;
}

/** The form that is sent to the server and checked there. */
export function withCountryCode(national: string): string {
  return `+${DIALLING_CODE}${digitsIn(national)}`;
}

export function lastTenDigits(phone: string | null | undefined): string {
  return digitsIn(phone ?? "").slice(-PHONE_DIGITS);
}

/** "+91 98765 43210"; a shorter number stays as it is. */
export function formatPhone(phone: string | null | undefined, fallback = "-"): string {
  if (!phone) return fallback;
  const digits = lastTenDigits(phone);
  if (digits.length < PHONE_DIGITS) return phone;
  return `+${DIALLING_CODE} ${digits.slice(0, 5)} ${digits.slice(5)}`;
}
