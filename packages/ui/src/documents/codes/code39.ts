/*
 * Turns a value into the bars of a Code 39 symbol. The value is trimmed, upper-cased and framed in
 * "*", then each character is looked up by its place in the alphabet and widened into ones and
 * zeros.
 */
import { BarcodeError, type BarcodeSymbol } from "./symbol.ts";

const CODE39_ALPHABET = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ-. $/+%*";
// Nine elements a character, bar first; "w" is wide.
const CODE39_PATTERNS = `
  nnnwwnwnn wnnwnnnnw nnwwnnnnw wnwwnnnnn nnnwwnnnw wnnwwnnnn nnwwwnnnn nnnwnnwnw wnnwnnwnn nnwwnnwnn
  wnnnnwnnw nnwnnwnnw wnwnnwnnn nnnnwwnnw wnnnwwnnn nnwnwwnnn nnnnnwwnw wnnnnwwnn nnwnnwwnn nnnnwwwnn
  wnnnnnnww nnwnnnnww wnwnnnnwn nnnnwnnww wnnnwnnwn nnwnwnnwn nnnnnnwww wnnnnnwwn nnwnnnwwn nnnnwnwwn
  wwnnnnnnw nwwnnnnnw wwwnnnnnn nwnnwnnnw wwnnwnnnn nwwnwnnnn nwnnnnwnw wwnnnnwnn nwwnnnwnn nwnwnwnnn
  nwnwnnnwn nwnnnwnwn nnnwnwnwn nwnnwnwnn`
  .trim()
  .split(/\s+/);

function modulesOf(character: string): string {
  const pattern = CODE39_PATTERNS[CODE39_ALPHABET.indexOf(character)];
  // A character outside the alphabet gives index -1, which finds no pattern.
  if (!pattern) throw new BarcodeError(`Code 39 cannot encode "${character}".`);
  // Even places are bars. "nnnwwnwnn", the pattern of "0", becomes 101001101101.
  return Array.from(pattern, (width, index) =>
    (index % 2 === 0 ? "1" : "0").repeat(width === "w" ? 2 : 1),
  ).join("");
}

export function encodeCode39(value: string): BarcodeSymbol {
  const text = value.trim().toUpperCase();
  // Each pattern begins and ends with a bar, so a single space has to part neighbours.
  const bits = Array.from(`*${text}*`, modulesOf).join("0");
  return { bits, text, symbology: "code39" };
}
