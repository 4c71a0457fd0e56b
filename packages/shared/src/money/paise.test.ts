/*
 * Fixes how money, rates and quantities pass between text and whole bigint units, and how they are
 * rounded. Strict readers throw on malformed text, while those for forms and record checks give
 * zero, null or false instead. The later tests cover the comparison with the MRP and the trimming
 * of tenders.
 */
import { expect, test } from "vitest";
import {
  computedPaise,
  divRound,
  isAboveMrp,
  lineGrossPaise,
  paiseOrZero,
  priceAboveMrp,
  rateToBps,
  readPaise,
  toMilli,
  toPaise,
  toPaiseSigned,
  toRateString,
  toRateUnits,
  toRupees,
  trimTendersToDue,
} from "./paise.ts";

// Each reader has its own scale: paise are hundredths, rate units ten-thousandths, quantities
// thousandths, and basis points hundredths of a percent. So "0.055" is 550 units, and "0.25"
// percent is 25.
test.each([
  [toPaise, "12.5", 1250n],
  [toPaise, " 7 ", 700n],
  [toPaise, "007.05", 705n],
  [toPaise, "9999999999.99", 999_999_999_999n],
  [toRateUnits, "0.055", 550n],
  [toMilli, "1.5", 1500n],
  [rateToBps, "18", 1800n],
  [rateToBps, "0.25", 25n],
  [toPaiseSigned, "-12.50", -1250n],
  [toPaiseSigned, "-0", 0n],
])("%o reads %j", (read, text, value) => {
  expect(read(text)).toBe(value);
});

// Too many decimals are refused and never rounded. The whole part of an amount, unit rate or
// quantity has at most ten digits, so "10000000000" fails with eleven.
test.each([
  [toPaise, ["1,000", "12.345", "-5", ".5", "12.", "", "1e3", "10000000000"], "Not a rupee amount: "],
  [toRateUnits, ["1.23456", "10000000000"], "Not a unit rate: "],
  [toMilli, ["1.2345", "10000000000"], "Not a quantity: "],
  [rateToBps, ["1000", "1.234"], "Not a GST rate: "],
])("%o refuses what is no such number", (read, texts, complaint) => {
  for (const text of texts) expect(() => read(text)).toThrow(new Error(complaint + text));
});

// The limit on length is lifted for computed amounts, but the format is still strict.
test("a computed amount may be longer than a typed one", () => {
  expect(computedPaise("19277014800.00")).toBe(1_927_701_480_000n);
  expect(() => computedPaise("1,000")).toThrow("Not a rupee amount: 1,000");
});

test("a record check reads without throwing", () => {
  expect([readPaise("1.5"), readPaise("abc")]).toEqual([150n, null]);
});

// Four decimals appear only where two would lose something: 1234500 units are "123.45", 1234567
// are "123.4567".
test("money is written with two decimals, unit rates with two or four", () => {
  expect([125_000n, -5n, 0n].map(toRupees)).toEqual(["1250.00", "-0.05", "0.00"]);
  expect([1_234_500n, 1_234_567n, 5n, -15_000n].map(toRateString)).toEqual([
    "123.45",
    "123.4567",
    "0.0005",
    "-1.50",
  ]);
});

// Bigint division cuts toward zero, so halves and negative signs on either side need their own
// cases.
test.each([
  [7n, 2n, 4n],
  [-7n, 2n, -4n],
  [1n, -2n, -1n],
  [-1n, -2n, 1n],
  [5n, 3n, 2n],
  [7n, 3n, 2n],
  [0n, -3n, 0n],
])("%d / %d rounds half away from zero to %d", (numerator, denominator, quotient) => {
  expect(divRound(numerator, denominator)).toBe(quotient);
});

// 2.5 times 99.99 is 249.975, or 24997.5 paise, which rounds up to 24998.
test("a line's value is rounded once", () => {
  expect(lineGrossPaise("2.5", "99.99")).toBe(24_998n);
});

// An unfinished "5." already counts as 500 paise, but ".5" gives zero, as do a minus, commas and a
// third decimal.
test("an amount field reads as it is typed and never fails the screen", () => {
  expect(["12.5", "5.", ".5", "-5", "", "1,000", "1.234", "12345678901"].map(paiseOrZero)).toEqual([
    1250n,
    500n,
    0n,
    0n,
    0n,
    0n,
    0n,
    0n,
  ]);
});

// 100 plus 18% is 118, above the MRP of 110; with tax included it stays 100. A price equal to the
// MRP is allowed, and a blank MRP sets no limit.
test("a price is compared with the MRP as the customer pays it", () => {
  const item = { price: "100", mrp: "110", gstRate: "18" };
  expect(priceAboveMrp({ ...item, gstType: "exclusive" })).toBe(true);
  expect(priceAboveMrp({ ...item, gstType: "inclusive" })).toBe(false);
  expect(priceAboveMrp({ ...item, mrp: "100", gstType: "inclusive" })).toBe(false);
  expect(priceAboveMrp({ price: "?", mrp: " ", gstRate: "18", gstType: "inclusive" })).toBe(false);
});

// An undefined price type is treated as inclusive. "12." gives false although 12 is above 10: the
// warning waits for a complete number.
test("the form's MRP check adds tax only for a price that excludes it, and bears half-typed input", () => {
  expect(isAboveMrp("100", "110", 18, "exclusive")).toBe(true);
  expect(isAboveMrp("100", "110", 18, undefined)).toBe(false);
  expect(isAboveMrp("12.", "10", "18", "exclusive")).toBe(false);
});

// The tenders come to 1000. For 800 due, cash gives up 200 and keeps 300. For 200 due, cash loses
// all 500, the card its 200, and the first "upi" 100 of its 300.
test("tenders are cut back to what is due: cash first, then the last entered", () => {
  const tenders = [
    { method: "cash", amount: "500", note: "a" },
    { method: "upi", amount: "300" },
    { method: "card", amount: "200" },
    { method: "upi", amount: "0" },
  ];
  // With nothing to cut the rows come back as entered, even the one of "0"; after a cut, amounts
  // are rewritten with two decimals and empty rows are gone.
  expect(trimTendersToDue(tenders, "1000")).toEqual(tenders);
  expect(trimTendersToDue(tenders, "800")).toEqual([
    { method: "cash", amount: "300.00", note: "a" },
    { method: "upi", amount: "300.00" },
    { method: "card", amount: "200.00" },
  ]);
  expect(trimTendersToDue(tenders, "200")).toEqual([{ method: "upi", amount: "200.00" }]);
});
