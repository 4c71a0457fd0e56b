/*
 * Pins the English sentences that the loyalty settings build from numbers, with the shared
 * defaults as input.
 */
import { expect, test } from "vitest";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { redeemInBlocksText } from "./loyalty-panel.tsx";
import { tierRule } from "./tiers-section.tsx";

const { loyalty } = SETTINGS_DEFAULTS;

test("a block of no points still reads as a rule", () => {
  expect(redeemInBlocksText({ ...loyalty, redeemBlockPoints: 0, minRedeemPoints: 50 })).toBe(
    "On: redeem 1, 2, 3… points. Off: any amount from 50.",
  );
});

test("a tier says how it is reached", () => {
  // The expected list depends on the order and amounts of the default tiers, so changing those
  // defaults changes this test.
  expect(loyalty.tiers.map(tierRule)).toEqual([
    "Default tier - all customers start here",
    "Spend above Rs.10,000 - earn 1.5x points",
    "Spend above Rs.50,000 - earn 2x points",
  ]);
});
