/*
 * Fixes the exact text each money formatter gives, mostly as tables of amounts beside expected
 * texts, then checks exact sums, balances and decimal text.
 */
import { expect, test } from "vitest";
import { groupDigits, stripTrailingZeros } from "./decimal-text.ts";
import {
  formatAmount,
  formatBalance,
  formatFieldAmount,
  formatQty,
  formatRupees,
  formatRupeesCompact,
  formatRupeesRounded,
  formatRupeesTrim,
  formatUnitPrice,
  sumAmountsExact,
  tidyAmountText,
} from "./money-format.ts";

// Rows hold a formatter, its amounts and the texts in the same order. The sign is taken before
// formatting, so -0.004 keeps its minus, while -0.4 is first rounded to -0 and loses it. The
// compact unit is also chosen before rounding, so 99,999 becomes 100K and not 1L.
test.each([
  [formatAmount, [123456, "-5.5", "", "x"], ["1,23,456.00", "-5.50", "0.00", "-"]],
  [
    formatRupees,
    [1234.5, -1234.5, -0.004, "", "x", null],
    ["₹1,234.50", "-₹1,234.50", "-₹0.00", "₹0.00", "-", "-"],
  ],
  [formatUnitPrice, ["1250", "8.3000", "0.0848", null], ["1,250.00", "8.30", "0.0848", "-"]],
  [formatRupeesTrim, ["1200.00", 1200.5, 1199.996], ["₹1,200", "₹1,200.50", "₹1,200"]],
  [formatRupeesRounded, [1234.5, -2.5, -0.4], ["₹1,235", "-₹2", "₹0"]],
  [
    formatRupeesCompact,
    [950, 12500, 99_999, 1_00_000, -2500, -0.3, 1_20_00_000],
    ["₹950", "₹12.5K", "₹100K", "₹1L", "-₹2.5K", "₹0", "₹1.2Cr"],
  ],
  [formatFieldAmount, [12, "12.5", "1.2.3", null], ["12", "12.50", "1.2.3", ""]],
  [tidyAmountText, [" 12.50 ", "7.00", "", "twelve"], ["12.5", "7", "", "twelve"]],
  [formatQty, ["2.500", 2.0004, 0.125, "a few", null], ["2.5", "2", "0.125", "a few", "-"]],
] as [(amount: never) => string, unknown[], string[]][])(
  "%o writes its amounts",
  (format, amounts, texts) => {
    expect(amounts.map((amount) => format(amount as never))).toEqual(texts);
  },
);

test("a sum of amounts is exact", () => {
  expect(sumAmountsExact("1,000.509", "-0.50")).toBe("1000.00");
  expect(sumAmountsExact("-12", "+.05", "-0.1")).toBe("-12.05");
  // These are past what a number holds exactly, so adding them as numbers would lose paise.
  expect(sumAmountsExact(...Array(3).fill("9999999999999999.99"))).toBe("29999999999999999.97");
  expect(sumAmountsExact()).toBe("0.00");
});

test("a balance says who owes whom", () => {
  // The arrow matters: passed straight to `map`, `formatBalance` would take the index as `trim`
  // and write ₹150. 0.004 is under half a paisa and counts as settled.
  expect([0.004, 150, -150].map((balance) => formatBalance(balance))).toEqual([
    { text: "-", tone: "settled" },
    { text: "₹150.00", tone: "owed" },
    { text: "+₹150.00", tone: "advance" },
  ]);
});

test("decimal text keeps what counts", () => {
  expect(["100", "1.050", "3.", "3.0"].map(stripTrailingZeros)).toEqual(["100", "1.05", "3", "3"]);
  // A point with nothing after it survives, as in half-typed text, and digits after the point are
  // never grouped.
  const typed = ["", "999", "1650.00", "-12345678.905", "1234.", "12a45"];
  expect(typed.map(groupDigits)).toEqual(["", "999", "1,650.00", "-1,23,45,678.905", "1,234.", "12a45"]);
});
