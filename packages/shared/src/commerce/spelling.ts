/**
 * The letters of Indian scripts with a dot below. Many keyboards write them as one character, and the usual form of
 * Unicode as two.
 */
const DOTTED_LETTERS = [
  ..."\u0958\u0959\u095a\u095b\u095c\u095d\u095e\u095f",
  ..."\u09dc\u09dd\u09df",
  ..."\u0a33\u0a36\u0a59\u0a5a\u0a5b\u0a5e",
  ..."\u0b5c\u0b5d",
];

/** The zeros of the digits that keyboards in India write; 1 to 9 follow each of them. */
const INDIAN_ZEROS = [..."٠۰०০੦૦୦௦౦೦൦᱀᱐꯰"].map((zero) => zero.codePointAt(0) ?? 0);

/** Codes, numbers and dates are typed in the digits of any Indian script, and known by 0 to 9. */
export function latinDigits(text: string): string {
  return text.replace(/[^\P{Nd}0-9]/gu, (digit) => {
    const code = digit.codePointAt(0) ?? 0;
    const zero = INDIAN_ZEROS.find((first) => first <= code && code < first + 10);
    return zero === undefined ? digit : String(code - zero);
  });
}

/** Two computers may write what looks the same with other characters: names are sent and compared in this form. */
export const usualSpelling = (text: string) => text.normalize("NFC");

/** How a name that is looked for may be stored: the usual form first, then the others, if there are any. */
export function spellingsOf(text: string): string[] {
  const usual = usualSpelling(text);
  const dotted = DOTTED_LETTERS.reduce(
    (spelt, letter) => spelt.replaceAll(usualSpelling(letter), letter),
    usual,
  );
  const other = dotted === usual ? usual.normalize("NFD") : dotted;
  return [...new Set([usual, other, latinDigits(usual)])];
}
