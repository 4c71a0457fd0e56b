import type { ThermalWidth } from "./config.ts";

/** Characters a line. */
export const THERMAL_COLUMNS: Record<ThermalWidth, number> = { "58mm": 32, "80mm": 48 };

/** Everything but line breaks and the printable half of Latin-1. */
const FOREIGN = /[^\n -~\u00a0-\u00ff]/gu;

/**
 * What a receipt printer makes of a text: it has Latin letters alone, and a control character would be a command.
 * The missing rupee sign leaves a blank, which keeps the columns and parts no minus from its amount.
 */
export const asPrintedOnRoll = (text: string): string =>
  text.replaceAll("\r", "").replaceAll("-₹", " -").replace(/[₹\t]/g, " ").replace(FOREIGN, "?");

/** Whether a receipt shows question marks in the place of letters. */
export const hasForeignLetters = (text: string): boolean => text.replace(/[\r\t₹]/g, "").search(FOREIGN) >= 0;

function wrapParagraph(paragraph: string, columns: number): string[] {
  const lines: string[] = [];
  let current = "";
  for (const word of paragraph.split(/\s+/).filter(Boolean)) {
    const joined = current ? `${current} ${word}` : word;
    if (joined.length <= columns) {
      current = joined;
      continue;
    }
    if (current) lines.push(current);
    current = word;
    while (current.length > columns) {
      lines.push(current.slice(0, columns));
      current = current.slice(columns);
    }
  }
  return current ? [...lines, current] : lines;
}

/** Keeps empty lines; a line of blanks only disappears. */
export function wrap(text: string, columns: number): string[] {
  if (columns <= 0) throw new Error("wrap: columns must be positive");
  return text
    .split("\n")
    .flatMap((paragraph) => (paragraph === "" ? [""] : wrapParagraph(paragraph, columns)));
}

/** The right text ends at the last column; it stands below the left one where a word would be cut for it. */
export function twoColumn(left: string, right: string, columns: number): string[] {
  const room = columns - right.length - 1;
  const longestWord = Math.max(...left.split(/\s+/).map((word) => word.length));
  if (room < Math.min(longestWord, columns)) return [...wrap(left, columns), right.padStart(columns)];
  const lines = wrap(left, Math.max(1, room));
  const last = lines.pop() ?? "";
  return [...lines, last + right.padStart(columns - last.length)];
}

export function center(text: string, columns: number): string[] {
  return wrap(text, columns).map((line) => " ".repeat((columns - line.length) >> 1) + line);
}

export const rule = (columns: number, char = "-") => char.repeat(columns);

/** An amount that is not given counts as zero. */
export const isZero = (amount: string) => /^\s*[-+]?0*\.?0*\s*$/.test(amount);
