/*
 * Picks an icon for a category by comparing the words of its name with those of each icon's label,
 * key and keywords. Both sides go through words, so a change there affects both alike.
 */
import { CATEGORY_ICONS, type CategoryIconKey, DEFAULT_CATEGORY_ICON } from "./category-icons.ts";

/** The words of a text without case, punctuation and most plurals. */
export function words(text: string): string[] {
  // Anything but a to z and 0 to 9 separates words, so a name in another script has none. "fruits"
  // becomes "fruit"; "glass" and "gas" stay.
  return text
    .toLowerCase()
    .split(/[^a-z0-9]+/)
    .filter((piece) => piece.length > 1 && piece !== "and")
    .map((piece) => (piece.length > 3 && /[^s]s$/.test(piece) ? piece.slice(0, -1) : piece));
}

interface IconTerms {
  key: CategoryIconKey;
  labelWords: string[];
  terms: Set<string>;
}

export const CATEGORY_ICON_TERMS: readonly IconTerms[] = CATEGORY_ICONS.map((icon) => ({
  key: icon.key,
  labelWords: words(icon.label),
  terms: new Set([icon.label, icon.key, ...icon.keywords].flatMap(words)),
}));

const LONG_ENOUGH_TO_GUESS = 5;

/**
 * An exact word counts 2, a near one 1. Short words must match exactly, or they would begin too
 * many terms.
 */
function wordScore(word: string, terms: Set<string>): number {
  if (terms.has(word)) return 2;
  if (word.length < LONG_ENOUGH_TO_GUESS) return 0;
  const isNear = [...terms].some(
    (term) => term.startsWith(word) || (term.length >= LONG_ENOUGH_TO_GUESS && word.startsWith(term)),
  );
  return isNear ? 1 : 0;
}

/**
 * The extra point lets a full label win over an icon that merely shares its words. It needs a
 * score above zero, so an empty name gains nothing.
 */
function iconScore(nameWords: readonly string[], icon: IconTerms): number {
  const score = nameWords.reduce((sum, word) => sum + wordScore(word, icon.terms), 0);
  const isLabel =
    nameWords.length === icon.labelWords.length && nameWords.every((word) => icon.labelWords.includes(word));
  return score > 0 && isLabel ? score + 1 : score;
}

/** The icon that best matches a category's name; among equals the first of the catalog. */
export function suggestCategoryIcon(name: string): CategoryIconKey {
  const nameWords = words(name);
  let best = { key: DEFAULT_CATEGORY_ICON, score: 0 };
  for (const icon of CATEGORY_ICON_TERMS) {
    const score = iconScore(nameWords, icon);
    // Strictly greater, so the first of equals stays and a score of zero keeps the default.
    if (score > best.score) best = { key: icon.key, score };
  }
  return best.key;
}
