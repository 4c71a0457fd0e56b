/*
 * Checks what points are worth: 1 point at 3 for 10.00 gives 3.33, and a block of 0 gives 0.00.
 */
import { expect, test } from "vitest";
import { redemptionValue } from "./loyalty.ts";

test.each([
  [150, 100, "10.00", "15.00"],
  [1, 100, "10.00", "0.10"],
  [1, 3, "10.00", "3.33"],
  [0, 100, "10.00", "0.00"],
  [5, 0, "10.00", "0.00"],
])("%i points at %i for %s are worth something", (points, block, value, worth) => {
  expect(redemptionValue(points, block, value)).toBe(worth);
});
