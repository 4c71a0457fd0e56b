/*
 * Checks how a counted quantity is split over an item's stock batches, and when the guards warn,
 * refuse or find a price below cost. The batch cases put lines through `add`, or change a row and
 * spread it again with `linesFromBatches`, then compare the rows as short texts. They share one
 * set of batches, so a changed quantity, price or MRP there shifts the expected rows of several
 * tests. The guard cases need no batches: they build lines straight from an item and pass the
 * shop's rules in.
 */
import { expect, test } from "vitest";
import { addFromBatches, type Batch, type ItemStock, linesFromBatches } from "./batches.ts";
import { plainUnit, rice } from "./cart.fixture.ts";
import { countAsBefore, countedLines, setCount, setCountUnit } from "./counts.ts";
import { type CartItem, type CartLine, cartLineFromItem } from "./line.ts";
import { NO_TIER, setLineUnit, typedPrice } from "./prices.ts";
import { cartStockNotice, checkStock, isBelowCost, type StockRules, stockRefusal } from "./stock-guard.ts";
import { lineMrp, quantityInCart } from "./units.ts";

/**
 * The number gives both the id and the sequence: 2 becomes `b2`, which `firstId` names, and the 2
 * that stands in the expected rows.
 */
const batch = (id: number, qtyRemaining: string, price: string, mrp: string | null = null): Batch => ({
  ...{ id: `b${id}`, batchSeq: id, qtyRemaining, effectiveSellingPrice: price, isPriced: true, mrp },
});
/**
 * 13.5 in all: 3, then nothing, then 10.5. The empty batch 4 must never turn up in a row, and
 * anything counted beyond 13.5 has no batch to come from.
 */
const batches = [
  batch(2, "3", "230.00", "240"),
  batch(4, "0", "250.00"),
  { ...batch(5, "10.5", "280.00", "290"), expiryDate: "2026-12-15" },
];
const stock: ItemStock = { batches, isPriced: true };
/**
 * A row without a batch reads "any", so a text such as "1.5 of any" means goods that no batch was
 * named for.
 */
const shown = (lines: readonly CartLine[]) =>
  lines.map((line) => `${line.quantity} of ${line.batchSeq ?? "any"} at ${line.unitPrice}`);
/**
 * Whatever is neither `lines` nor `item` goes on as the choice (`firstId`, `packId`, `tier`).
 * Without `lines` the cart starts empty.
 */
const add = (
  quantity: string,
  {
    lines = [],
    item = rice,
    ...choice
  }: Partial<Parameters<typeof addFromBatches>[3]> & {
    lines?: readonly CartLine[];
    item?: CartItem;
  } = {},
) => addFromBatches(lines, item, quantity, choice, stock);
/** What stands in the rows after the first of these lines got another quantity there. */
const corrected = (lines: readonly CartLine[], quantity: string, at = 0) =>
  linesFromBatches(
    lines.map((line, place) => (place === at ? { ...line, quantity } : line)),
    "rice",
    stock,
  );

// 15 is 3 from batch 2, 10.5 from batch 5, and 1.5 that no batch holds. That last row falls back
// on the item's own price of 100.00 and its MRP of 310, while the others show their batch's MRP.
test("a quantity is spread over the batches, each with its price, its MRP and its date, and the rest is left to the shop", () => {
  const lines = add("15", { item: { ...rice, mrp: "310" } });
  expect(shown(lines)).toEqual(["3 of 2 at 230.00", "10.5 of 5 at 280.00", "1.5 of any at 100.00"]);
  expect(lines.map(lineMrp)).toEqual(["240.00", "290.00", "310.00"]);
  expect(lines.map(({ expiryDate = null }) => expiryDate)).toEqual([null, "2026-12-15", null]);
});

// Each scan gets the rows that the one before it left. The third empties batch 2, so the fourth
// and fifth land in batch 5 on one row.
test("five single scans do not take more than a batch holds", () => {
  const lines = [1, 2, 3, 4, 5].reduce<readonly CartLine[]>((now) => add("1", { lines: now }), []);
  expect(shown(lines)).toEqual(["3 of 2 at 230.00", "2 of 5 at 280.00"]);
});

test("a corrected quantity is for all that was counted, wherever it came from", () => {
  const twelve = corrected(add("1"), "12");
  expect(shown(twelve)).toEqual(["3 of 2 at 230.00", "9 of 5 at 280.00"]);
  // The first row read 3 before it was corrected to 10. The outcome is 10 in all, 3 and 7, and not
  // 10 beside the 9 of the second row.
  expect(shown(corrected(twelve, "10"))).toEqual(["3 of 2 at 230.00", "7 of 5 at 280.00"]);
  expect(shown(corrected(twelve, "2"))).toEqual(["2 of 2 at 230.00"]);
  // A correction in the second row counts for that row alone: the 3 of batch 2 stay, and 9 become
  // 4.
  expect(shown(corrected(twelve, "4", 1))).toEqual(["3 of 2 at 230.00", "4 of 5 at 280.00"]);
  expect(shown(add("1", { lines: twelve }))).toEqual(["3 of 2 at 230.00", "10 of 5 at 280.00"]);

  // The box beside the search speaks of all of them.
  expect(countedLines(twelve).map(({ quantity }) => quantity)).toEqual(["12"]);
  const [first] = twelve;
  // `setCount` changes the count, and the spreading is a step of its own after it. `countAsBefore`
  // takes the rows from before the change to bring all twelve back.
  const two = setCount(twelve, first?.uid ?? "", "2");
  expect(shown(linesFromBatches(two, "rice", stock))).toEqual(["2 of 2 at 230.00"]);
  expect(shown(countAsBefore(two, twelve, first?.uid ?? ""))).toEqual(shown(twelve));
});

// The split copies the percentage to both rows. A typed price ends the split instead: all 12 stay
// on batch 2 at 200, though it holds only 3.
test("a percentage was given on all that was counted, and a typed price stays with it", () => {
  const [line] = add("1");
  const typed = line ? [{ ...line, discountValue: "10" }] : [];
  expect(corrected(typed, "12").map(({ discountValue }) => discountValue)).toEqual(["10", "10"]);
  expect(
    shown(
      corrected(
        typed.map((one) => ({ ...one, ...typedPrice("200") })),
        "12",
      ),
    ),
  ).toEqual(["12 of 2 at 200"]);
});

// With `b5` first, 10.5 come from it and the other 1.5 from batch 2. In the second case batch 5
// still has plenty, yet choosing `b2` opens a new row.
test("a chosen batch is used up first, and another choice is another line", () => {
  const lines = add("12", { firstId: "b5" });
  expect(shown(lines)).toEqual(["10.5 of 5 at 280.00", "1.5 of 2 at 230.00"]);
  expect(shown(add("1", { lines: add("1", { firstId: "b5" }), firstId: "b2" }))).toEqual([
    "1 of 5 at 280.00",
    "1 of 2 at 230.00",
  ]);
});

test("a pack comes whole from the first batch that holds one; other units go on in the one that was chosen", () => {
  // One kilogram is 0.02 of the primary unit, so 500 kg are 10 of it: 150 kg use up the 3 of batch
  // 2, and 350 kg take 7 from batch 5. The prices scale alike: 230.00 × 0.02 is 4.60.
  const kilo = plainUnit({ unitId: "kg", code: "kg", factorToPrimary: "0.02" });
  const bags = { ...rice, sellableUnits: [...rice.sellableUnits, kilo] };
  // Batch 2 holds 3, too few for a ten. Batch 5 gives one at 10 × 280.00, and its remaining 0.5
  // cannot make the second. A dozen is more than the 10.5 there, so no batch gives one.
  expect(shown(add("2", { packId: "ten" }))).toEqual(["1 of 5 at 2800.00", "1 of any at 1000.00"]);
  expect(shown(add("1", { packId: "dozen" }))).toEqual(["1 of any at 1100.00"]);

  // 500 was typed before the unit was chosen.
  const typed = add("500", { item: bags });
  const weighed = setCountUnit(typed, typed[0]?.uid ?? "", "kg");
  expect(shown(linesFromBatches(weighed, "rice", stock))).toEqual(["150 of 2 at 4.60", "350 of 5 at 5.60"]);
});

test("whoever has a price of his own pays it for every batch, as long as it is not above what is printed there", () => {
  const item = { ...rice, tierPrices: [{ tierId: "wholesale", price: "235.00" }] };
  const tier = { ...NO_TIER, id: "wholesale" };
  expect(shown(add("4", { item, tier }))).toEqual(["4 of any at 235.00"]);
  const dear = { ...item, tierPrices: [{ tierId: "wholesale", price: "245.00" }] };
  expect(shown(add("4", { item: dear, tier }))).toEqual(["3 of 2 at 245.00", "1 of 5 at 245.00"]);
});

// Five fit in the first batch, so its 2099 date stands. Seven take two from the second as well,
// and the earlier 2026 date counts for the whole row. Neither result depends on `isPriced`.
test("goods that cost the same from every batch bear the first date among those that leave the shelf", () => {
  const dates = ["2099-01-31", "2026-12-15"].map((expiryDate, at) => ({
    ...batch(at + 1, "5", "100.00"),
    expiryDate,
  }));
  const marked = (quantity: string, isPriced: boolean) =>
    linesFromBatches([cartLineFromItem(rice, quantity)], "rice", { batches: dates, isPriced }).map(
      (line) => `${line.quantity} of ${line.batchSeq ?? "any"}, ${line.expiryDate}`,
    );
  for (const isPriced of [true, false]) {
    expect(marked("5", isPriced)).toEqual(["5 of any, 2099-01-31"]);
    expect(marked("7", isPriced)).toEqual(["7 of any, 2026-12-15"]);
  }
});

const block: StockRules = { outOfStockPolicy: "block", canOverrideStock: false };
const blocked =
  "Rice is out of stock, and this shop blocks billing it. A manager can override, or correct the stock first.";

// Each row is held against one unit already in the cart, the `1000n` below: 2 - 1 - 2 gives -1,
// and 1.5 - 1 - 2.25 gives -1.75. Exactly zero is still fine, and a null stock is no figure to
// refuse by.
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

// The five alone leave 15 of 20. Two packs of ten add 20 more, so the item needs 25 and ends at
// -5; neither line would go below zero by itself.
test("a quantity that was typed later is held against the stock of all its lines", () => {
  const counted = { ...rice, trackInventory: true, currentStock: "20" };
  const [line, box] = [cartLineFromItem(counted, "5"), cartLineFromItem(counted, "2", { packId: "ten" })];
  const warn: StockRules = { ...block, outOfStockPolicy: "warn" };
  expect(cartStockNotice(warn, [line])).toBeNull();
  expect(cartStockNotice(warn, [line, box])).toBe("Rice - stock will go to -5. Billing it anyway.");
  expect(cartStockNotice({ ...warn, outOfStockPolicy: "allow" }, [line, box])).toBeNull();
});

// Only a blocking shop without the right to override gets a text here. Under `warn` the same cart
// has a notice, but `stockRefusal` returns null for it.
test("without the server a typed quantity is refused like a scan", () => {
  const lines = [cartLineFromItem({ ...rice, trackInventory: true, currentStock: "2" }, "5")];
  const override = { ...block, canOverrideStock: true };
  const warn: StockRules = { ...block, outOfStockPolicy: "warn" };
  expect([block, override, warn].map((rules) => stockRefusal(rules, lines))).toEqual([blocked, null, null]);
});

// The issued five are left out of both sums: `quantityInCart` sees only the other line's one unit,
// and the notice has no line left to look at.
test("what an issued invoice sold is not on the shelf any more, and not taken from it again", () => {
  const counted = { ...rice, trackInventory: true, currentStock: "2" };
  const issued = { ...cartLineFromItem(counted, "5"), isIssued: true };
  expect(quantityInCart([issued, cartLineFromItem(counted)], "rice")).toBe(1000n);
  expect(cartStockNotice({ ...block, outOfStockPolicy: "warn" }, [issued])).toBeNull();
});

test("a price below cost is found in whatever unit is sold, both without GST", () => {
  const line = cartLineFromItem({ ...rice, gstRate: "5", costBasis: "95", purchasePrice: "99.75" });
  const box = setLineUnit(line, "ten");
  const at = (of: CartLine, ...prices: string[]) => prices.map((unitPrice) => ({ ...of, unitPrice }));
  const lines = [...at(line, "99.75", "99.70"), ...at(box, "997.50", "997")];
  expect(lines.map((one) => isBelowCost(one, "regular"))).toEqual([false, true, false, true]);
  expect(isBelowCost({ ...line, unitPrice: "95" }, "composition")).toBe(false);
  expect(isBelowCost(cartLineFromItem({ ...rice, purchasePrice: "0" }), "regular")).toBe(false);
});

// Batch `b1` is not among the stock. Five of the nine were already taken and keep the agreed 85;
// the other four are spread at today's prices. A typed 80 differs from the agreed price, so it
// holds for all nine. With nothing taken, the line is spread afresh at 230.00.
test("of an issued line only what is beyond its own goods goes on, and a draft's batch may be gone", () => {
  const spread = (quantity: string, taken: string, typed = "85") => {
    const agreedBatch = { price: "85", taken };
    const line = { ...cartLineFromItem(rice, quantity), ...typedPrice(typed), batchId: "b1", agreedBatch };
    return shown(linesFromBatches([line], "rice", stock));
  };
  expect(spread("9", "5")).toEqual(["5 of any at 85", "3 of 2 at 230.00", "1 of 5 at 280.00"]);
  expect(spread("9", "5", "80")).toEqual(["9 of any at 80"]);
  expect(spread("2", "0")).toEqual(["2 of 2 at 230.00"]);
});
