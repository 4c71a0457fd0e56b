/*
 * Encodes EAN-13, EAN-8 and UPC-A as strings of modules. Each value is first reduced to checked
 * digits, with the check digit added where it is missing, and then drawn from the L, G and R
 * tables between guard bars. UPC-A goes through the EAN-13 encoder.
 */
import { BarcodeError, type BarcodeSymbol } from "./symbol.ts";

// Seven modules a digit (ISO/IEC 15420): odd parity; R is its inverse, and G is R read backwards.
const L = "0001101 0011001 0010011 0111101 0100011 0110001 0101111 0111011 0110111 0001011".split(" ");
/**
 * For 0, L is 0001101, so R is 1110010 and G is 0100111.
 */
const R = L.map((code) => Array.from(code, (module) => (module === "0" ? "1" : "0")).join(""));
const G = R.map((code) => Array.from(code).reverse().join(""));
/** How the left half of an EAN-13 tells its first digit. */
const PARITY = "LLLLLL LLGLGG LLGGLG LLGGGL LGLLGG LGGLLG LGGGLL LGLGLG LGLGGL LGGLGL".split(" ");
const EDGE = "101";
const MIDDLE = "01010";

export function gs1CheckDigit(digits: string): number {
  // Weights run from the right, so the last digit counts three times whatever the length. For
  // 1234567 the sum is 60.
  const sum = Array.from(digits, Number)
    .reverse()
    .reduce((total, digit, index) => total + digit * (index % 2 === 0 ? 3 : 1), 0);
  // The outer remainder turns 10 into 0, as for a sum of 60.
  return (10 - (sum % 10)) % 10;
}

function digitsOf(value: string, name: string): string {
  const digits = value.trim();
  if (!/^\d+$/.test(digits)) throw new BarcodeError(`${name} takes digits only.`);
  return digits;
}

/** Adds the check digit where it was left out, and refuses a wrong one. */
function withCheckDigit(value: string, name: string, length: number): string {
  const digits = digitsOf(value, name);
  const whole = digits.length === length - 1 ? `${digits}${gs1CheckDigit(digits)}` : digits;
  if (whole.length !== length) throw new BarcodeError(`${name} needs ${length - 1} or ${length} digits.`);
  if (Number(whole.at(-1)) !== gs1CheckDigit(whole.slice(0, -1))) {
    throw new BarcodeError(`${name} check digit does not match.`);
  }
  return whole;
}

const encoded = (digits: string, codes: readonly string[]) =>
  Array.from(digits, (digit) => codes[Number(digit)]).join("");

export function encodeEan13(value: string): BarcodeSymbol {
  const digits = withCheckDigit(value, "EAN-13", 13);
  // The first digit gets no bars of its own: it only picks the L and G order of the next six.
  const parity = PARITY[Number(digits[0])] ?? "";
  const left = Array.from(parity, (set, index) => encoded(digits[index + 1] ?? "", set === "L" ? L : G));
  // 3 + 42 + 5 + 42 + 3 gives 95 modules.
  const bits = [EDGE, ...left, MIDDLE, encoded(digits.slice(7), R), EDGE].join("");
  return { bits, text: digits, symbology: "ean13" };
}

export function encodeEan8(value: string): BarcodeSymbol {
  const digits = withCheckDigit(value, "EAN-8", 8);
  const bits = [EDGE, encoded(digits.slice(0, 4), L), MIDDLE, encoded(digits.slice(4), R), EDGE].join("");
  return { bits, text: digits, symbology: "ean8" };
}

/** An EAN-13 that begins with 0, printed without it. */
export function encodeUpcA(value: string): BarcodeSymbol {
  const digits = digitsOf(value, "UPC-A");
  // Checked before the zero is added, so that the message gives the lengths of UPC-A. The zero
  // adds nothing to the weighted sum, so the check digit stays the same.
  if (digits.length !== 11 && digits.length !== 12) {
    throw new BarcodeError("UPC-A needs 11 or 12 digits.");
  }
  const { bits, text } = encodeEan13(`0${digits}`);
  return { bits, text: text.slice(1), symbology: "upca" };
}
