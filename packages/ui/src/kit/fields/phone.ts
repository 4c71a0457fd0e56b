import { digitsIn, latinDigits, readPhone, type Typed } from "./typed.ts";

/** Digits of an Indian mobile number without its country code. */
export const PHONE_DIGITS = 10;

const DIALLING_CODE = "91";

/** The ten digits, or as many as are typed. One too many stays: cut off, it would leave a stranger's number. */
export function normalizeMobileInput(text: string): string {
  const phone = readPhone(text);
  return phone.is === "value" ? phone.value : digitsIn(text.replace(/^\s*\+\s*91/, ""));
}

/** A number as lists show it: records hold its ten digits alone. Bill numbers and barcodes look otherwise. */
const SHOWN_PHONE = /^\s*(?:\+\s*91|0)?[\s-]*(\d{5})[\s-]*(\d{5})\s*$/;

/** What a search is to ask for: "+91 98444 11111" is found by its digits. */
export const searchedText = (text: string): string =>
  SHOWN_PHONE.exec(latinDigits(text))?.slice(1).join("") ?? text;

/** For fields that check the number themselves. */
export const readMobileInput = (text: string): Typed<string> => ({
  is: "value",
  value: normalizeMobileInput(text),
});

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
