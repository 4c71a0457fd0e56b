/*
 * Pins what the text schemas for amounts, rates and query flags accept, and the exact messages
 * they give. A table runs one text at a time through one schema; the tests after it cover a rule
 * across two fields, flags, rounding and GST slabs.
 */
import { expect, test } from "vitest";
import { z } from "zod";
import { CompositionRateSchema, gstSlabOf } from "./gst.ts";
import { toPaise } from "./paise.ts";
import { BoolFlag, FactorString, MoneyString, QtyString, twoDecimals, UnitRateString } from "./text-forms.ts";

const money = "must be a rupee amount like 100 or 99.50";
// Leading zeros count towards the ten digits: "0000000001.5" just fits, while "12345678901" has
// eleven. MoneyString refuses " 1" although toPaise would trim it.
test.each([
  [MoneyString, "0.00", []],
  [MoneyString, "0000000001.5", []],
  [MoneyString, "1.", [money]],
  [MoneyString, ".5", [money]],
  [MoneyString, "-1", [money]],
  [MoneyString, "1,000", [money]],
  [MoneyString, " 1", [money]],
  [MoneyString, "12345678901", [money]],
  [MoneyString, "99.999", [money]],
  [UnitRateString, "99.999", []],
  [UnitRateString, "0.05555", ["must be a price like 100, 99.50 or 0.055"]],
  [QtyString, "99.999", []],
  [QtyString, "1.5000", ["must be a quantity like 12 or 1.500"]],
  [FactorString, "0.000000", ["Factor must be greater than zero"]],
  [FactorString, "0.0000001", ["Enter a factor like 24 or 0.5"]],
  [CompositionRateSchema, " 1.5 ", []],
  [CompositionRateSchema, "12.5", ["Enter a rate between 0 and 10"]],
  [CompositionRateSchema, "0", ["Enter a rate between 0 and 10"]],
  [CompositionRateSchema, "100", ["Enter a rate like 1 or 0.5"]],
])("a form accepts %#: %j", (form, text, messages) => {
  // A successful parse has no error, so the empty list stands for acceptance. Comparing the whole
  // list also catches a second message, as when "0.0000001" fails the form.
  expect(form.safeParse(text).error?.issues.map((issue) => issue.message) ?? []).toEqual(messages);
});

test("a rule across fields never sees an amount that is none", () => {
  const Range = z
    .object({ from: MoneyString, to: MoneyString })
    .refine((range) => toPaise(range.from) <= toPaise(range.to), "turned round");
  const messages = (range: object) => Range.safeParse(range).error?.issues.map((issue) => issue.message);
  // Without the abort in decimalText the refinement would run on "abc", and toPaise would throw
  // instead of leaving one message.
  expect(messages({ from: "abc", to: "1" })).toEqual([money]);
  expect(messages({ from: "2", to: "1" })).toEqual(["turned round"]);
});

test("a query's flag reads the text false as false", () => {
  expect([true, "true", "1", false, "false", "0"].map((flag) => BoolFlag.parse(flag))).toEqual([
    true,
    true,
    true,
    false,
    false,
    false,
  ]);
  expect(BoolFlag.safeParse("yes").success).toBe(false);
});

test("two decimals follow the exact binary value", () => {
  // 0.125 is exact in binary and its half goes up; 1.005 is stored slightly below that value, so
  // it gives "1.00".
  expect([0.125, 1.005, 20].map(twoDecimals)).toEqual(["0.13", "1.00", "20.00"]);
});

test("a rate becomes its slab or is refused", () => {
  expect([" 5.0", "18.00", 18].map(gstSlabOf)).toEqual(["5", "18", "18"]);
  expect(() => gstSlabOf("2")).toThrow("2 is not one of this country's GST slabs");
});
