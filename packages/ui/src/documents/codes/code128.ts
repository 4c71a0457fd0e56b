import { BarcodeError, type BarcodeSymbol } from "./symbol.ts";

const CODE_C = 99;
const CODE_B = 100;
const START_B = 104;
const START_C = 105;
const STOP = 106;
/** From so many digits on, pairs take less room than the two switches cost. */
const DIGITS_WORTH_A_SWITCH = 6;

// Widths of bar, space, bar, space, bar, space (ISO/IEC 15417), by symbol value.
const CODE128_PATTERNS = `
  212222 222122 222221 121223 121322 131222 122213 122312 132212 221213 221312 231212 112232 122132 122231
  113222 123122 123221 223211 221132 221231 213212 223112 312131 311222 321122 321221 312212 322112 322211
  212123 212321 232121 111323 131123 131321 112313 132113 132311 211313 231113 231311 112133 112331 132131
  113123 113321 133121 313121 211331 231131 213113 213311 213131 311123 311321 331121 312113 312311 332111
  314111 221411 431111 111224 111422 121124 121421 141122 141221 112214 112412 122114 122411 142112 142211
  241211 221114 413111 241112 134111 111242 121142 121241 114212 124112 124211 411212 421112 421211 212141
  214121 412121 111143 111341 131141 114113 114311 411113 411311 113141 114131 311141 411131 211412 211214
  211232 2331112`
  .trim()
  .split(/\s+/);

const digitsAt = (value: string, position: number) => /^\d*/.exec(value.slice(position))?.[0].length ?? 0;

/** Letters go one by one (subset B), long runs of digits in pairs (subset C). */
function pairedValues(value: string): number[] {
  const leading = digitsAt(value, 0);
  let inPairs = leading >= 4 && leading % 2 === 0;
  const values = [inPairs ? START_C : START_B];
  for (let position = 0; position < value.length; ) {
    const digits = digitsAt(value, position);
    if (inPairs && digits >= 2) {
      values.push(Number(value.slice(position, position + 2)));
      position += 2;
    } else if (inPairs) {
      values.push(CODE_B);
      inPairs = false;
    } else if (digits - (digits % 2) >= DIGITS_WORTH_A_SWITCH) {
      values.push(CODE_C);
      inPairs = true;
    } else {
      values.push(value.charCodeAt(position) - 32);
      position++;
    }
  }
  return values;
}

const modulesOf = (widths: string) =>
  Array.from(widths, (width, index) => (index % 2 === 0 ? "1" : "0").repeat(Number(width))).join("");

const singleValues = (value: string) => [
  START_B,
  ...Array.from(value, (character) => character.charCodeAt(0) - 32),
];

/** Digits in pairs take half the room; one by one every symbol of so many characters is equally wide. */
export function encodeCode128(value: string, { inPairs = true } = {}): BarcodeSymbol {
  if (value === "") throw new BarcodeError("Code 128 needs a value.");
  const foreign = /[^ -~]/u.exec(value);
  if (foreign) throw new BarcodeError(`Code 128 (subset B) cannot encode "${foreign[0]}".`);
  const values = inPairs ? pairedValues(value) : singleValues(value);
  const check = values.reduce((sum, symbol, index) => sum + symbol * Math.max(index, 1), 0) % 103;
  const bits = [...values, check, STOP].map((symbol) => modulesOf(CODE128_PATTERNS[symbol] ?? ""));
  return { bits: bits.join(""), text: value, symbology: "code128" };
}
