/**
 * Spells an amount in words with Indian grouping. `amountInWords` cleans the text and parts rupees
 * from paise, `indianNumberWords` cuts the rupees into crores, lakhs, thousands and a rest, and
 * the two small helpers word each group. Zero groups become empty strings, which `joined` drops.
 * The index in this table is the number itself, so the order must stay.
 */
const UNIT_WORDS = [
  "",
  "One",
  "Two",
  "Three",
  "Four",
  "Five",
  "Six",
  "Seven",
  "Eight",
  "Nine",
  "Ten",
  "Eleven",
  "Twelve",
  "Thirteen",
  "Fourteen",
  "Fifteen",
  "Sixteen",
  "Seventeen",
  "Eighteen",
  "Nineteen",
];
/**
 * Indexed by the tens digit; the first two are blank because numbers below 20 come from
 * `UNIT_WORDS`.
 */
const TENS_WORDS = ["", "", "Twenty", "Thirty", "Forty", "Fifty", "Sixty", "Seventy", "Eighty", "Ninety"];

const CRORE = 10_000_000;
const LAKH = 100_000;

const joined = (...words: (string | undefined)[]) => words.filter(Boolean).join(" ");

function twoDigitWords(n: number): string {
  return n < 20 ? (UNIT_WORDS[n] ?? "") : joined(TENS_WORDS[Math.floor(n / 10)], UNIT_WORDS[n % 10]);
}

/**
 * Takes 0 to 999. For 100 the rest is "", so nothing follows "Hundred".
 */
function threeDigitWords(n: number): string {
  const hundreds = UNIT_WORDS[Math.floor(n / 100)];
  return joined(hundreds && `${hundreds} Hundred`, twoDigitWords(n % 100));
}

/**
 * Takes a whole number from 0 up. 12345678 gives 1 crore, 23 lakh, 45 thousand and 678. Lakhs and
 * thousands stay below 100, but crores have no upper bound, hence the call to itself: 1000 crore
 * is "One Thousand Crore".
 */
export function indianNumberWords(n: number): string {
  if (n === 0) return "Zero";
  const crores = Math.floor(n / CRORE);
  const lakhs = Math.floor((n % CRORE) / LAKH);
  const thousands = Math.floor((n % LAKH) / 1000);
  return joined(
    crores > 0 ? `${indianNumberWords(crores)} Crore` : "",
    lakhs > 0 ? `${twoDigitWords(lakhs)} Lakh` : "",
    thousands > 0 ? `${twoDigitWords(thousands)} Thousand` : "",
    threeDigitWords(n % 1000),
  );
}

/** "Rupees One Lakh and Five Paise only". Currency signs and commas are passed over; paise are cut, not rounded. */
export function amountInWords(
  amount: string,
  { currencyName = "Rupees", minorName = "Paise", suffix = "only" } = {},
): string {
  const kept = amount.replace(/[^\d.-]/g, "");
  if (kept === "" || kept === "-") return "";
  const [whole = "", fraction = ""] = kept.replace("-", "").split(".");
  const rupees = Number(whole);
  // A second minus or one inside the digits can leave text that is no number; that yields no words
  // rather than "NaN".
  if (!Number.isFinite(rupees)) return "";
  // Padding makes ".5" fifty paise and not five.
  const paise = Number(fraction.slice(0, 2).padEnd(2, "0"));
  return joined(
    kept.startsWith("-") ? "Minus" : "",
    currencyName,
    indianNumberWords(rupees),
    paise > 0 ? `and ${twoDigitWords(paise)} ${minorName}` : "",
    suffix,
  );
}
