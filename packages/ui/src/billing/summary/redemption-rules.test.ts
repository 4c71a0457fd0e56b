/*
 * Runs the check with no points, too few, a broken block and a number that meets both rules.
 */
import { expect, test } from "vitest";
import { redemptionRuleMessage } from "./redemption-rules.ts";

const rules = { minRedeemPoints: 20, redeemBlockPoints: 10, redeemInBlocks: true };

test.each([
  [0, null],
  [10, "Redeem at least 20 points"],
  [25, "Redeem in blocks of 10"],
  [30, null],
])("%i points: %o", (points, message) => {
  expect(redemptionRuleMessage(points, rules)).toBe(message);
});
