/*
 * Pins percentChange for a missing base, a fall and losses: 24277 after -30000 is 54277 / 30000,
 * rounded to 181.
 */
import { expect, test } from "vitest";
import { percentChange } from "./percent-change.ts";

test.each([
  [150, 0, null],
  [150, null, null],
  [90, 120, -25],
  [24_277, -30_000, 181],
  [-300, -100, -200],
])("%s after %s is a change of %s percent", (current, previous, percent) => {
  expect(percentChange(current, previous)).toBe(percent);
});
