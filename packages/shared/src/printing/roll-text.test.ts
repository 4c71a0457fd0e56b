/*
 * Pins how text is wrapped, paired and centred for a narrow receipt roll, with exact expected
 * lines, so a changed blank fails.
 */
import { expect, test } from "vitest";
import { center, twoColumn, wrap } from "./roll-text.ts";

test.each([
  ["", [""]],
  ["   ", []],
  ["a\n\nb", ["a", "", "b"]],
  ["  two   words ", ["two words"]],
  ["abc abcdefghijklm no", ["abc", "abcdefghij", "klm no"]],
  ["exactly te", ["exactly te"]],
])("%j wraps to ten columns", (text, lines) => {
  expect(wrap(text, 10)).toEqual(lines);
});

// Basmati row: 20 columns less 8 for the amount and one blank leave 11, and the amount joins the
// last wrapped line.
test.each([
  ["Subtotal", "120.00", ["Subtotal      120.00"]],
  ["", "120.00", ["              120.00"]],
  ["Basmati rice, long grain", "1,080.00", ["Basmati", "rice, long", "grain       1,080.00"]],
  ["Customer", "Asha Krishnan", ["Customer", "       Asha Krishnan"]],
  ["Reference", "UPI/2026/01234567890", ["Reference", "UPI/2026/01234567890"]],
])("%j and %j share twenty columns", (left, right, lines) => {
  expect(twoColumn(left, right, 20)).toEqual(lines);
});

test("centred text has no blanks after it", () => {
  // "abc" leaves 7 spare columns, halved downwards to 3.
  expect(center("abc\nlonger than ten", 10)).toEqual(["   abc", "  longer", " than ten"]);
});
