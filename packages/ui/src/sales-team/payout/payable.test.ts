/*
 * Checks the amount and the limit flag that payable gives for sums in full, in part, too high,
 * zero or malformed, and for balances at or below zero.
 */
import { expect, test } from "vitest";
import { payable } from "./payable.ts";

/**
 * payable reads only outstanding; the other figures fill out the type and need not add up.
 */
const owed = (outstanding: string) => ({
  salespersonId: "s1",
  salespersonName: "Omkari",
  earned: "500.00",
  reversed: "0.00",
  paid: "0.00",
  outstanding,
  unpaidCount: 1,
});

test.each([
  ["234.50", null, "234.50", false],
  ["234.50", "234.5", "234.50", false],
  ["234.50", "300", null, true],
  ["234.50", "0", null, false],
  ["234.50", "12.345", null, false],
  ["234.50", "1.2.3", null, false],
  ["-300.00", null, null, false],
  ["-300.00", "10", null, false],
  ["0.00", null, null, false],
])("owed %s, typed %s: pays %s", (outstanding, typed, amount, isOverLimit) => {
  expect(payable(owed(outstanding), typed)).toMatchObject({ amount, isOverLimit });
});
