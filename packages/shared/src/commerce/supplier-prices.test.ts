/*
 * Converts each price to its cost without GST and back, expecting the quoted price again.
 */
import { expect, test } from "vitest";
import { costWithoutGst, quotedCost, quotedGstType } from "./supplier-prices.ts";

// Composition and none count as inclusive although their flag is false. At 18 percent, 10.00 /
// 1.18 gives 8.4746.
test.each([
  ["regular", true, "118.00", "100.00"],
  ["regular", false, "118.00", "118.00"],
  ["composition", false, "118.00", "100.00"],
  ["none", false, "10.00", "8.4746"],
  ["regular", true, "0.01", "0.0085"],
] as const)("a %s shop, prices with GST: %s. %s is %s without it, and the same again with it", (...row) => {
  const [policy, purchasePriceIncludesGst, quoted, cost] = row;
  const terms = { gstType: quotedGstType(policy, { purchasePriceIncludesGst }), gstRate: "18" };
  expect(costWithoutGst(quoted, terms)).toBe(cost);
  expect(quotedCost(cost, terms)).toBe(quoted);
});
