/*
 * Pins the wording of amounts: Indian grouping, paise cut to two digits ("100.999" ends in Ninety
 * Nine), a leading minus, and an empty result for a lone "-". Ten thousand million shows that
 * crores are themselves spelled out as a number.
 */
import { expect, test } from "vitest";
import { amountInWords } from "./words.ts";

test.each([
  ["₹4,934.50", "Rupees Four Thousand Nine Hundred Thirty Four and Fifty Paise only"],
  ["0", "Rupees Zero only"],
  [".5", "Rupees Zero and Fifty Paise only"],
  ["100.999", "Rupees One Hundred and Ninety Nine Paise only"],
  ["-1200", "Minus Rupees One Thousand Two Hundred only"],
  ["1,00,101", "Rupees One Lakh One Hundred One only"],
  [
    "12345678.90",
    "Rupees One Crore Twenty Three Lakh Forty Five Thousand Six Hundred Seventy Eight and Ninety Paise only",
  ],
  ["10000000000", "Rupees One Thousand Crore only"],
  ["-", ""],
])("%s in words", (amount, words) => {
  expect(amountInWords(amount)).toBe(words);
});
