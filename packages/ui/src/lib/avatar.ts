/** Letters mixed from each of them read well on its tint, in both themes. */
export const AVATAR_COLOURS = [
  "#9f3a38",
  "#a1521f",
  "#8a6100",
  "#5c7000",
  "#2f7a2f",
  "#1f7a55",
  "#0f7676",
  "#1f6f96",
  "#2f62b0",
  "#4b55b8",
  "#6a4bb3",
  "#8540a5",
  "#a0358a",
  "#a83565",
  "#5f6673",
] as const;

function colourOf(name: string, start: number, mix: (hash: number, unit: number) => number): string {
  let hash = start;
  for (let index = 0; index < name.length; index++) hash = mix(hash, name.charCodeAt(index));
  return AVATAR_COLOURS[(hash >>> 0) % AVATAR_COLOURS.length] ?? AVATAR_COLOURS[0];
}

/** A name keeps its colour everywhere. */
export const avatarColor = (name: string) => colourOf(name, 5381, (hash, unit) => Math.imul(hash, 33) ^ unit);

/** The customers list mixes its colours in its own way. */
export const customerListAvatarColor = (name: string) =>
  colourOf(name, 0, (hash, unit) => Math.imul(hash, 31) + unit);

/** What stands before a word's first letter is no part of it: quotes, a bracket, an "&" alone. */
const wordsIn = (name: string): string[] => name.match(/[\p{L}\p{N}]\S*/gu) ?? [];

const firstLetters = (words: readonly string[]) =>
  words
    .map(([letter = ""]) => letter)
    .join("")
    .toUpperCase();

/** "AK" for "Asha Kumari Rao", "R" for "Ravi". */
export const initialsOf = (name: string) => firstLetters(wordsIn(name).slice(0, 2));

/** "AK" for "Asha Kumari Rao", "RA" for "Ravi". */
export function nameInitials(name: string): string {
  const [first = "", second] = wordsIn(name);
  return second ? initialsOf(name) : [...first].slice(0, 2).join("").toUpperCase();
}

/** "AR" for "Asha Kumari Rao". */
export const staffInitials = (name: string) =>
  firstLetters(wordsIn(name).filter((_, at, { length }) => at === 0 || at === length - 1)) || "?";
