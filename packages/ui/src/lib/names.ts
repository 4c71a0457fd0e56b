import { latinDigits, usualSpelling } from "#shared/commerce/spelling.ts";

/** How names are compared: case, outer blanks, the script of digits and the characters behind a letter don't count. */
export const normalizeName = (name: string) => latinDigits(usualSpelling(name)).trim().toLowerCase();

/** Whether the name has in it what was typed to find it. */
export const nameHolds = (name: string, typed: string) => normalizeName(name).includes(normalizeName(typed));

export const isSameName = (a: string, b: string) => normalizeName(a) === normalizeName(b);

/** Without the letters of Indian scripts, "गणेश 1" and "लक्ष्मी 1" would be one name. */
const compact = (name: string) => normalizeName(name).replace(/[^a-z0-9\u0600-\u06ff\u0900-\u0dff]/g, "");

/** Whether so many characters inserted, deleted or replaced at most lead from one text to the other. */
export function withinEditDistance(a: string, b: string, max: number): boolean {
  let row = Array.from({ length: b.length + 1 }, (_, column) => column);
  for (let line = 1; line <= a.length; line++) {
    const next = [line];
    for (let column = 1; column <= b.length; column++) {
      const replaced = (row[column - 1] ?? 0) + Number(a[line - 1] !== b[column - 1]);
      next.push(Math.min(replaced, (row[column] ?? 0) + 1, (next[column - 1] ?? 0) + 1));
    }
    row = next;
  }
  return (row[b.length] ?? 0) <= max;
}

/** The same name with a few letters mistaken, or in the plural: "Coca Cola" for "coca-cola", "Kgs" for "kg". */
export function isNearSpelling(one: string, other: string): boolean {
  const [a, b] = [compact(one), compact(other)];
  if (!a || !b) return false;
  const mistakes = Math.min(2, Math.floor(Math.max(a.length, b.length) / 5));
  return a === b || a === `${b}s` || b === `${a}s` || (mistakes > 0 && withinEditDistance(a, b, mistakes));
}

/** A letter or two stand in every other name: "g" is not meant by "bag". */
const PART_MIN_LENGTH = 3;

/** The name that is probably meant: one spelled nearly so, else the first that holds the typed one or stands in it. */
export function findNearName<Option extends { label: string }>(
  typed: string,
  options: readonly Option[],
): Option | undefined {
  const name = compact(typed);
  if (!name) return undefined;
  return (
    options.find(({ label }) => isNearSpelling(label, typed)) ??
    options.find((option) => {
      const label = compact(option.label);
      const isPart = Math.min(label.length, name.length) >= PART_MIN_LENGTH;
      return isPart && (label.includes(name) || name.includes(label));
    })
  );
}

/** One name a line; on a single line, commas part them. */
export function splitNameList(typed: string): string[] {
  return typed
    .split(/[\r\n]/.test(typed) ? /[\r\n]+/ : ",")
    .map((name) => name.trim())
    .filter((name) => name !== "");
}
