import { normalizeMobileInput } from "#ui/kit/fields/phone.ts";
import { digitsIn } from "#ui/kit/fields/text-readers.ts";

/** What stands before a copied number. */
const PHONE_WORDS = /\b(?:mob(?:ile)?|ph(?:one)?|tel|cell|whatsapp|no)\b/gi;

/**
 * The number that is typed where a customer is looked for, by number or name; empty while it is a name. "Ravi 98450 12345"
 * stays a name: as a number it would lose him.
 */
export const phoneSought = (typed: string): string =>
  digitsIn(typed) === "" || /\p{L}/u.test(typed.replace(PHONE_WORDS, "")) ? "" : normalizeMobileInput(typed);

/** The name that is typed there, and has chosen nobody yet. */
export const nameSought = (typed: string): string => (phoneSought(typed) ? "" : typed.trim());
