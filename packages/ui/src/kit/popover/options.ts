import { isSameName, nameHolds, normalizeName } from "#ui/lib/names.ts";
import { rowMeant, rowNamed } from "./named-row.ts";

export interface SelectOption {
  value: string;
  label: string;
  disabled?: boolean;
  /** Heading shown above the option when the one before it has another. */
  group?: string;
  /** Shown at the right end, and found by its beginning: the code of an account. */
  hint?: string;
  /** Less used: folded behind "More…". These options come after all the others. */
  more?: boolean;
}

/** No real option has a NUL character in its value. */
export const MORE_OPTION_VALUE = "\0more";

/** Whether it is all that was typed, but for a sign behind it: 0 is "0%", and not "0.1%". */
function isWhole({ label }: SelectOption, typed: string): boolean {
  const [name, text] = [normalizeName(label), normalizeName(typed)];
  return text !== "" && name.startsWith(text) && !/[\p{L}\p{M}\p{N}]/u.test(name.slice(text.length));
}

/**
 * Where typed letters lead in a list: to the option that they name whole, else to the next one that begins with them. One
 * letter, typed again, goes from match to match.
 */
export function optionByLetters(options: readonly SelectOption[], letters: string, active: number): number {
  const whole = options.findIndex((option) => isWhole(option, letters));
  if (whole >= 0) return whole;
  const typed = letters.toLowerCase();
  const isOneLetter = new Set(typed).size === 1;
  const text = isOneLetter ? typed.slice(0, 1) : typed;
  const first = isOneLetter ? active + 1 : active;
  const places = options.map((_, place) => (first + place) % options.length);
  return places.find((place) => options[place]?.label.toLowerCase().startsWith(text)) ?? active;
}

/** What was typed into a search that was closed before anything was chosen. */
export interface LeftSearch {
  text: string;
  /** With Enter, before the answer was there. */
  isEntered: boolean;
}

/** The option that it means after all: one of that whole name, number or code. */
export function optionLeft(options: readonly SelectOption[], { text, isEntered }: LeftSearch) {
  const rows = options.map((option) => ({
    id: option.value,
    name: option.label,
    phone: option.hint ?? null,
    option,
  }));
  const found = (isEntered ? rowMeant : rowNamed)(rows, text)?.option;
  return (
    found ??
    options.find((option) => isWhole(option, text)) ??
    options.find(({ hint = "" }) => hint !== "" && isSameName(hint, text))
  );
}

/** What the menu lists: the matches of a search, or the options with the less used ones folded. */
export function shownOptions(
  options: readonly SelectOption[],
  { search, unfolded, moreLabel }: { search: string; unfolded: boolean; moreLabel: string },
): readonly SelectOption[] {
  const text = normalizeName(search);
  if (text) {
    const found = options.filter(
      ({ label, hint = "" }) => nameHolds(label, text) || hint.toLowerCase().startsWith(text),
    );
    const whole = found.filter((option) => isWhole(option, text));
    return [...whole, ...found.filter((option) => !whole.includes(option))];
  }
  const usual = options.filter((option) => !option.more);
  if (unfolded || usual.length === options.length) return options;
  return [...usual, { value: MORE_OPTION_VALUE, label: moreLabel }];
}
