import { expect, test } from "vitest";
import { addFromBatches, chosenFirst, spreadBeyondBatch } from "./batches.ts";
import { rice } from "./cart.fixture.ts";
import { type CartLine, cartLineFromItem } from "./line.ts";
import { setLineUnit, typedPrice } from "./prices.ts";
import { cartStockNotice, checkStock, isBelowCost, type StockRules, stockRefusal } from "./stock-guard.ts";
import { quantityInCart } from "./units.ts";

const batches = [
  { id: "b2", batchSeq: 2, qtyRemaining: "3", effectiveSellingPrice: "230.00", isPriced: true, mrp: "240" },
  { id: "b4", batchSeq: 4, qtyRemaining: "0", effectiveSellingPrice: "250.00", isPriced: true, mrp: null },
  {
    id: "b5",
    batchSeq: 5,
    qtyRemaining: "10.5",
    effectiveSellingPrice: "280.00",
    isPriced: true,
    mrp: "290",
  },
];
const shown = (lines: readonly CartLine[]) =>
  lines.map((line) => `${line.quantity} of ${line.batchSeq ?? "any"} at ${line.unitPrice}`);

test("a quantity is spread over the batches, and the rest is left to the shop", () => {
  expect(shown(addFromBatches([], rice, "15", batches))).toEqual([
    "3 of 2 at 230.00",
    "10.5 of 5 at 280.00",
    "1.5 of any at 100.00",
  ]);
});

test("no more may be asked for goods than is printed on them", () => {
  const lines = addFromBatches([], { ...rice, mrp: "110" }, "15", batches);
  expect(lines.map(({ mrp }) => mrp)).toEqual(["240", "290", "110"]);
});

test("five single scans do not take more than a batch holds", () => {
  const scan = (lines: CartLine[]) => addFromBatches(lines, rice, "1", batches);
  expect(shown(scan(scan(scan(scan(scan([]))))))).toEqual(["3 of 2 at 230.00", "2 of 5 at 280.00"]);
});

test("what a batch line holds counts in the item's own unit", () => {
  const [line] = addFromBatches([], rice, "1", batches.slice(2));
  const boxed = line ? [setLineUnit(line, "ten")] : [];
  expect(shown(addFromBatches(boxed, rice, "1", batches.slice(2)))).toEqual([
    "1 of 5 at 2800.00",
    "0.5 of 5 at 280.00",
    "0.5 of any at 100.00",
  ]);
});

test("what was typed beyond a batch goes on with the next, at its price", () => {
  const [line] = addFromBatches([], rice, "1", batches);
  const typed = line ? [{ ...line, quantity: "12", discountValue: "10" }] : [];
  const spread = (lines: readonly CartLine[]) => spreadBeyondBatch(lines, line?.uid ?? "", batches);
  expect(shown(spread(typed))).toEqual(["3 of 2 at 230.00", "9 of 5 at 280.00"]);
  expect(spread(typed).map(({ discountValue }) => discountValue)).toEqual(["10", "10"]);
  // A price that was typed was meant for all of them.
  expect(spread(typed.map((one) => ({ ...one, ...typedPrice("200") })))).toHaveLength(1);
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
  expect(checkStock(rules, item, adding, 1000n)).toEqual({ allowed, message });
});

test("a quantity that was typed later is held against the stock of all its lines", () => {
  const counted = { ...rice, trackInventory: true, currentStock: "20" };
  const [line, box] = [cartLineFromItem(counted, "5"), cartLineFromItem(counted, "2", { packId: "ten" })];
  const warn: StockRules = { ...block, outOfStockPolicy: "warn" };
  expect(cartStockNotice(warn, [line])).toBeNull();
  expect(cartStockNotice(warn, [line, box])).toBe("Rice - stock will go to -5. Billing it anyway.");
  expect(cartStockNotice({ ...warn, outOfStockPolicy: "allow" }, [line, box])).toBeNull();
});

test("without the server a typed quantity is refused like a scan", () => {
  const lines = [cartLineFromItem({ ...rice, trackInventory: true, currentStock: "2" }, "5")];
  const override = { ...block, canOverrideStock: true };
  const warn: StockRules = { ...block, outOfStockPolicy: "warn" };
  expect([block, override, warn].map((rules) => stockRefusal(rules, lines))).toEqual([blocked, null, null]);
});

test("what an issued invoice sold is not on the shelf any more, and not taken from it again", () => {
  const counted = { ...rice, trackInventory: true, currentStock: "2" };
  const issued = { ...cartLineFromItem(counted, "5"), isIssued: true };
  expect(quantityInCart([issued, cartLineFromItem(counted)], "rice")).toBe(1000n);
  expect(cartStockNotice({ ...block, outOfStockPolicy: "warn" }, [issued])).toBeNull();
});

test("a price below cost is found in whatever unit is sold", () => {
  const line = cartLineFromItem({ ...rice, purchasePrice: "95" });
  const box = setLineUnit(line, "ten");
  const lines = [line, { ...line, unitPrice: "90" }, box, { ...box, unitPrice: "900" }];
  expect(lines.map(isBelowCost)).toEqual([false, true, false, true]);
  expect(isBelowCost(cartLineFromItem({ ...rice, purchasePrice: "0" }))).toBe(false);
});

test("of an issued line only what is beyond its own goods goes on, and a draft's batch may be gone", () => {
  const spread = (quantity: string, taken: string, typed = "85") => {
    const agreedBatch = { price: "85", taken };
    const line = { ...cartLineFromItem(rice, quantity), ...typedPrice(typed), batchId: "b1", agreedBatch };
    return shown(spreadBeyondBatch([line], line.uid, batches));
  };
  expect(spread("9", "5")).toEqual(["5 of any at 85", "3 of 2 at 230.00", "1 of 5 at 280.00"]);
  expect(spread("9", "5", "80")).toEqual(["9 of any at 80"]);
  expect(spread("2", "0")).toEqual(["2 of 2 at 230.00"]);
});
