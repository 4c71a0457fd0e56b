import { EmailAddress } from "#shared/commerce/fields.ts";
import { itemCodeText } from "#shared/commerce/item-codes.ts";
import { latinDigits } from "#shared/commerce/spelling.ts";
import { monthShortName } from "#shared/rules/business-date.ts";
import { type DateParts, joinDateParts } from "#ui/kit/dates/date-parts.ts";

/** What a text means. "unfinished" is half a value or none that can be read: never to be taken for "empty". */
export type Typed<Value> = { is: "empty" } | { is: "value"; value: Value } | { is: "unfinished" };

export const digitsIn = (text: string) => latinDigits(text).replace(/\D/g, "");

/** What is looked for: a code is known by 0 to 9, and a name has the digits that somebody typed it with. */
export const codeOrName = (text: string) => (/\p{L}/u.test(text) ? text : itemCodeText(text));

const read = <Value>(text: string, value: Value | undefined): Typed<Value> => {
  if (text.trim() === "") return { is: "empty" };
  return value === undefined ? { is: "unfinished" } : { is: "value", value };
};

/** How prices are written: "Rs. 1,250/-", "45.00 Rs". */
const PRICE_MARKS = /^(?:₹|rs\.?|inr)\s*|\s*(?:\/-|₹|rs\.?|inr)$/gi;
/** 1250, 1,250 or 12,50,000: a comma that groups no thousands may be a decimal one. */
const WHOLE = /^\d*$|^\d{1,3}(?:,\d{3})+$|^\d{1,2}(?:,\d{2})*,\d{3}$/;

function numberIn(text: string, decimals: number, digits: number): string | undefined {
  // "1 250" is grouped too; a tab or a new line stands between two cells.
  const plain = latinDigits(text.trim())
    .replace(PRICE_MARKS, "")
    .replace(/(?<=\d)[^\S\t\r\n](?=\d)/g, ",");
  const [whole = "", fraction = "", ...rest] = plain.split(".");
  const ofWhole = whole.replaceAll(",", "");
  const isNumber =
    WHOLE.test(whole) && /^\d*$/.test(fraction) && rest.length === 0 && ofWhole + fraction !== "";
  if (!isNumber || ofWhole.length > digits || fraction.length > decimals) return undefined;
  return (ofWhole || "0") + (fraction && `.${fraction}`);
}

const numberReader =
  (decimals: number, digits = 10) =>
  (text: string) =>
    read(text, numberIn(text, decimals, digits));

/** "Rs. 1,250.50" is 1250.50, "12." is 12 and ".5" is 0.5; "12,50" may be two things, so it is none. */
export const readAmount = numberReader(2);
export const readQuantity = numberReader(3);
export const readWholeNumber = numberReader(0);
/** Any other number; what it may be, its record says. */
export const readNumber = numberReader(Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY);

export function readSignedNumber(text: string): Typed<string> {
  const [, sign = "", size = ""] = /^\s*([-−]?)(.*)$/.exec(text) ?? [];
  const number = readNumber(size);
  if (number.is === "value") return { is: "value", value: (sign && "-") + number.value };
  return read<string>(text, undefined);
}

/** An amount with its sign. */
export const readBalance: typeof readSignedNumber = (text) => readSignedNumber(text);

const MONTHS = Array.from({ length: 12 }, (_, month) => monthShortName(month).toLowerCase());

/** What stands around a date in letters and other programs: "5th", "10:30". */
const DATE_TRIMMINGS = /(?<=\d)(?:st|nd|rd|th)\b|[\sT]+\d{1,2}:\d\d.*$/gi;
/** 05122026, and 20261205 where that is none. */
const DATE_IN_ONE = /^(\d\d)(0\d|1[0-2])(\d{4})$|^(\d{4})(\d\d)(\d\d)$/;

const monthNamed = (name: string) => MONTHS.indexOf(name.slice(0, 3).toLowerCase()) + 1;

/** The day first, as it is written in India: 5/12/26, 05-12-2026, 5 Dec 2026; also 2026-12-05 and Dec 5, 2026. */
export function datePartsIn(text: string): DateParts {
  const plain = latinDigits(text.trim()).replace(DATE_TRIMMINGS, "");
  const inOne = DATE_IN_ONE.exec(plain)?.slice(1).filter(Boolean);
  const parts = inOne ?? plain.split(/[\s/.,-]+/);
  const [first = "", second = "", y = "", ...more] = parts[0]?.length === 4 ? parts.toReversed() : parts;
  const [d, month] = monthNamed(first) ? [second, first] : [first, second];
  if (more.length > 0) return { d: "", m: "", y: "" };
  return { d, m: String(monthNamed(month) || month), y: wholeYear(y) };
}

export const readDate = (text: string): Typed<string> =>
  read(text, joinDateParts(datePartsIn(text)) || undefined);

/** 26 is 2026. */
export const wholeYear = (year: string) => (year.length === 2 ? `20${year}` : year);

/** Ten digits in any dress, without the country's code or the 0 in front of a call: "Mob: +91 98765/43210". */
export function readPhone(text: string): Typed<string> {
  const isAbroad = /\+\s*(?!91)\d/.test(latinDigits(text));
  const [, number] = (!isAbroad && /^(?:(?:00)?91|0)?(\d{10})$/.exec(digitsIn(text))) || [];
  return read(text, number);
}

export const isEmailAddress = (text: string) => EmailAddress.safeParse(text).success;

/** "1905 90 20", as the tariff has it, is the HSN code 19059020. */
export const withoutBlanks = (text: string) => latinDigits(text).replace(/\s/g, "");

/** "29abcpg 1234k 1zu" as the tax office writes it; a PAN and a bank's IFSC are written alike. */
export const gstinText = (text: string) => withoutBlanks(text).toUpperCase();

/** "560 034" is 560034; abroad, a code may have a blank. */
export const pincodeText = (text: string) => latinDigits(text.trim()).replace(/^(\d{3})\s(\d{3})$/, "$1$2");

/** "www.shop.in" is written without its scheme, and kept with one. */
export const webAddress = (text: string) => text.trim().replace(/^(?![a-z]+:)(?=[^\s/]+\.\w)/i, "https://");

/** While an input method still puts a text together; `compositionend` brings the whole. */
export const isComposing = (event: Event) => event instanceof InputEvent && event.isComposing;
