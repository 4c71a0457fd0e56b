/*
 * Checks how added quantities are spread over stock batches, when the stock rules let an item be
 * added, and when a price counts as below cost. The batch tests start from an empty cart or a
 * prepared line and compare short texts of quantity, batch and unit price. They share one batch
 * list and the rice fixture, whose unit "ten" holds ten of its primary unit.
 */
import { expect, test } from "vitest";
import { addFromBatches, chosenFirst } from "./batches.ts";
import { rice } from "./cart.fixture.ts";
import { type CartLine, cartLineFromItem } from "./line.ts";
import { checkStock, isBelowCost, type StockRules } from "./stock-guard.ts";
import { setLineUnit } from "./units.ts";

/**
 * `b4` is empty and should never receive a line.
 */
const batches = [
  { id: "b2", batchSeq: 2, qtyRemaining: "3", effectiveSellingPrice: "230.00" },
  { id: "b4", batchSeq: 4, qtyRemaining: "0", effectiveSellingPrice: "250.00" },
  { id: "b5", batchSeq: 5, qtyRemaining: "10.5", effectiveSellingPrice: "280.00" },
];
const shown = (lines: readonly CartLine[]) =>
  lines.map((line) => `${line.quantity} of ${line.batchSeq ?? "any"} at ${line.unitPrice}`);

test("a quantity is spread over the batches, and the rest is left to the shop", () => {
  // 3 + 10.5 + 1.5 = 15: the last part finds no batch left and takes the item's own price.
  expect(shown(addFromBatches([], rice, "15", batches))).toEqual([
    "3 of 2 at 230.00",
    "10.5 of 5 at 280.00",
    "1.5 of any at 100.00",
  ]);
});

test("five single scans do not take more than a batch holds", () => {
  const scan = (lines: CartLine[]) => addFromBatches(lines, rice, "1", batches);
  // Scans one to three fill batch 2, and four and five go to batch 5, merged into one line each.
  expect(shown(scan(scan(scan(scan(scan([]))))))).toEqual(["3 of 2 at 230.00", "2 of 5 at 280.00"]);
});

test("what a batch line holds counts in the item's own unit", () => {
  const [line] = addFromBatches([], rice, "1", batches.slice(2));
  const boxed = line ? [setLineUnit(line, "ten")] : [];
  // The box of ten takes 10 of the batch's 10.5, so the next scan gets 0.5 from it and 0.5 without
  // a batch. The box costs 10 × 280.
  expect(shown(addFromBatches(boxed, rice, "1", batches.slice(2)))).toEqual([
    "1 of 5 at 2800.00",
    "0.5 of 5 at 280.00",
    "0.5 of any at 100.00",
  ]);
});

test("a chosen batch is used up first", () => {
  expect(shown(addFromBatches([], rice, "12", chosenFirst(batches, "b5")))).toEqual([
    "10.5 of 5 at 280.00",
    "1.5 of 2 at 230.00",
  ]);
});

const block: StockRules = { outOfStockPolicy: "block", canOverrideStock: false };
const blocked =
  "Rice is out of stock, and this shop blocks billing it. A manager can override, or correct the stock first.";

// Columns after the name: rules, current stock, quantity being added, whether it is allowed, and
// the message.
test.each<[string, StockRules, string | null, string, boolean, string | null]>([
  [
    "warned",
    { ...block, outOfStockPolicy: "warn" },
    "2",
    "2",
    true,
    "Rice - stock will go to -1. Billing it anyway.",
  ],
  ["refused", block, "2", "2", false, blocked],
  [
    "overridden",
    { ...block, canOverrideStock: true },
    "1.5",
    "2.25",
    true,
    "Rice - stock will go to -1.75. Billing it anyway.",
  ],
  ["used up exactly", block, "1.3", "0.3", true, null],
  ["without a figure", block, null, "5", true, null],
  ["in a shop that does not mind", { ...block, outOfStockPolicy: "allow" }, "0", "5", true, null],
])("stock %s", (_, rules, currentStock, adding, allowed, message) => {
  const item = { name: "Rice", trackInventory: true, currentStock };
  // 1000n is in thousandths: one unit is already in the cart. Hence 2 - 1 - 2 = -1 and 1.5 - 1 -
  // 2.25 = -1.75, while 1.3 - 1 - 0.3 leaves exactly 0, which passes without a message even under
  // the blocking rule.
  expect(checkStock(rules, item, adding, 1000n)).toEqual({ allowed, message });
});

test("a price below cost is found in whatever unit is sold", () => {
  const line = cartLineFromItem({ ...rice, purchasePrice: "95" });
  const box = setLineUnit(line, "ten");
  // Against a cost of 95, a price of 90 is too low, and so is 900 for the box, which is 90 for
  // each of its ten.
  const lines = [line, { ...line, unitPrice: "90" }, box, { ...box, unitPrice: "900" }];
  expect(lines.map(isBelowCost)).toEqual([false, true, false, true]);
  expect(isBelowCost(cartLineFromItem({ ...rice, purchasePrice: "0" }))).toBe(false);
});
