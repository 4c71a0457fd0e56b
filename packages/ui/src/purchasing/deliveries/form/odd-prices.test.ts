/*
 * Runs one delivery line of butter through oddPricesOf, with and without batch pricing, and
 * compares the warnings it returns. The line is built from the item and then overridden with what
 * was typed; the same item is looked up again for its present price and its tiers.
 */
import { expect, test } from "vitest";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { receiptLineFromItem } from "./lines.ts";
import { oddPricesOf } from "./odd-prices.ts";

const butter = {
  ...{ id: "butter", name: "Butter", uom: "pcs", gstRate: "5", gstType: "inclusive", sellingPrice: "58.00" },
  tierPrices: [{ tierId: "retail", price: "49.00" }],
} as ItemWithCostResponse;
const refused = "Butter sells at ₹58.00, above this MRP of ₹50.00: the till will refuse it.";

const givenAway = "Butter is given away: its price is ₹0.00.";

test.each([
  [{ mrp: "50" }, undefined, [refused]],
  [{ mrp: "58" }, undefined, []],
  // What the till charges counts, and not the item's own price.
  [{ mrp: "50" }, "retail", []],
  [{ mrp: "50", sellingPrice: "48" }, undefined, []],
  [{ mrp: "0" }, undefined, [refused.replace("₹50.00", "₹0.00")]],
  [{ sellingPrice: "0" }, undefined, [givenAway]],
  [{ mrp: "50", quantity: "0" }, undefined, []],
])("butter with %o, usually sold at the tier %s: %o", (typed, usualTierId, reasons) => {
  // Both prices start blank, so a case without a new selling price is judged by the item's 58.00,
  // or by the tier's 49.00.
  const line = { ...receiptLineFromItem(butter), ...typed };
  const pricesOf = (batchPricing: boolean) =>
    oddPricesOf([line], new Map([[butter.id, butter]]), { usualTierId, batchPricing });
  expect(pricesOf(false)).toEqual(reasons);
  // By batch, the till sells at the MRP.
  const isFree = [line.mrp, line.sellingPrice].includes("0");
  // An MRP of 0 is an MRP warning without batches, but a giveaway with them.
  expect(pricesOf(true)).toEqual(isFree ? [givenAway] : []);
});
