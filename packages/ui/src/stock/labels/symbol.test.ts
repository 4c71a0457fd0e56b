/*
 * Pins down which kind of bars a barcode gets, on which label sizes they come out too fine, and
 * how copies are clamped.
 */
import { expect, test } from "vitest";
import { clampLabelCopies, LABEL_SIZES } from "./sizes.ts";
import { isTooFine, labelSymbol } from "./symbol.ts";

// The first two differ only in the check digit: the wrong one falls back to Code 128, where 13
// characters take 15 * 11 + 13 = 178 modules.
test.each([
  ["8901234567890", 95, 0.33],
  ["8901234567894", 178, 0.25],
  ["ITM-0001", 123, 0.25],
  ["12345678", 123, 0.25],
])("%s is drawn in %i modules", (barcode, units, moduleMm) => {
  const drawn = labelSymbol(barcode);
  expect([drawn?.symbol.units, drawn?.moduleMm]).toEqual([units, moduleMm]);
  expect(drawn?.symbol.bars[0]?.x).toBe(0);
});

test("what has no bars is printed in letters", () => {
  expect(["", "चीनी"].map(labelSymbol)).toEqual([null, null]);
});

test("copies stay between 1 and 999", () => {
  expect([0, 1000, 2.7, Number.NaN].map(clampLabelCopies)).toEqual([1, 999, 2, 1]);
});

// On 30x20, 178 modules share 27.2 mm, about 0.15 mm each and below the limit of 0.19.
test.each([
  ["8901234567890", []],
  ["8901234567894", ["30x20"]],
  ["ABCDEFGHIJKLMNOPQRSTUVWXYZ", ["40x25", "50x30", "58x40", "30x20"]],
  ["", []],
])("%o is too fine for %j", (barcode, sizes) => {
  expect(LABEL_SIZES.filter((size) => isTooFine(barcode, size)).map(({ id }) => id)).toEqual(sizes);
});
