/*
 * Checks the arithmetic of a line: the stock it leaves, the adjustment it sends, when it is
 * pending, and what a further scan does to it. The cases share one item with 10 in stock, sold by
 * the piece or in boxes of 12.
 */
import { expect, test } from "vitest";
import { SUGAR } from "#ui/items/form/item.fixture.ts";
import { counted, edited, isPending, lineAdjustment, newLine, newStockOf } from "./line.ts";

const piece = { unitId: "pcs", code: "pcs", name: "Piece", factorToPrimary: "1", priceOverride: null };
const item = {
  ...SUGAR,
  currentStock: "10.000",
  sellableUnits: [
    { ...piece, isPrimary: true },
    { ...piece, isPrimary: false, packId: "box", factorToPrimary: "12" },
  ],
};

// 2.5 boxes in are 30 pieces on top of 10, sent as 2.5 with the pack's id. A recount of 2 boxes is
// 24 pieces and is sent as the difference, 14, in pieces and without a pack.
test.each([
  ["in", "5", "primary", 15, { qtyDelta: "5" }],
  ["out", "12", "primary", -2, { qtyDelta: "-12" }],
  ["recount", "0", "primary", 0, { qtyDelta: "-10" }],
  ["in", "2.50", "pack:box", 40, { qtyDelta: "2.5", packId: "box" }],
  ["recount", "2", "pack:box", 24, { qtyDelta: "14" }],
] as const)("%s %s %s leaves %s", (mode, entered, unitKey, left, sent) => {
  const line = { ...newLine(item, { mode, quantity: entered }), unitKey };
  expect([newStockOf(line), lineAdjustment(line)]).toEqual([left, sent]);
});

test("a count of a stock that is not known yet is sent, whatever it says", () => {
  const unknown = { ...item, currentStock: null };
  const line = newLine(unknown, { mode: "recount", quantity: "0" });
  // A count of 0 against an unknown stock gives a change of 0, so the line is pending only because
  // its stock hasn't been read.
  expect([isPending(line), newStockOf(newLine(unknown, { mode: "in", quantity: "5" }))]).toEqual([
    true,
    null,
  ]);
});

test.each([
  ["recount", "10"],
  ["in", ""],
  ["in", "0.0004"],
] as const)("%s %s changes nothing", (mode, entered) => {
  // The stock has to be marked as read here: a recount of 10 against 10 would otherwise be pending
  // as a count of unknown stock. The 0.0004 rounds to 0 thousandths.
  expect(isPending({ ...newLine(item, { mode, quantity: entered }), isStockRead: true })).toBe(false);
});

test.each([
  ["that waited is counted", newLine(item), 3],
  ["keeps the type that it got in the list", edited(newLine(item), { mode: "out" }), 7],
  ["that was begun goes on as it was", newLine(item, { quantity: "2" }), 15],
] as const)("of goods scanned for a count, a line %s", (_, line, left) => {
  // The waiting line takes the recount and leaves 3; the one with its own type takes 3 out of 10;
  // the begun one stays "in" and grows to 2 + 3, leaving 15.
  expect(newStockOf(counted(line, { mode: "recount", quantity: "3", unitKey: "primary" }))).toBe(left);
});
