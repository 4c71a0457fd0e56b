/*
 * Checks how a typed stock change is reckoned in the primary unit and what is sent for it, then
 * that avatar colours stay fixed. The cases centre on recounts, where the difference from the
 * current stock has to survive the conversion between units.
 */
import { expect, test } from "vitest";
import type { SellableUnit } from "#shared/commerce/units.ts";
import { itemAvatarColors } from "./avatar-gradients.ts";
import { stockAdjustment, stockChange } from "./stock-change.ts";

const unit = { unitId: "piece", code: "pcs", name: "Piece", factorToPrimary: "1", priceOverride: null };
const units: SellableUnit[] = [
  { ...unit, isPrimary: true },
  { ...unit, isPrimary: false, packId: "box12", code: "box", factorToPrimary: "12" },
  { ...unit, isPrimary: false, unitId: "kg", code: "kg", factorToPrimary: "0.02" },
  { ...unit, isPrimary: false, unitId: "dozen", code: "dozen", factorToPrimary: "12" },
];

// Three boxes are 36, so a stock of 40 loses 4, and that is sent in the primary unit without a
// packId. 1997.33 kg × 0.02 = 39.9466, a change of -0.0534, which is -2.67 kg. 1999.98 kg comes to
// 39.9996, and so small a gap must count as none.
test.each([
  ["in", "2.5", "primary", 2.5, { qtyDelta: "2.5" }],
  ["out", "2", "pack:box12", -24, { qtyDelta: "-2", packId: "box12" }],
  ["in", "1", "unit:dozen", 12, { qtyDelta: "1", unitId: "dozen" }],
  ["recount", "3", "pack:box12", -4, { qtyDelta: "-4" }],
  ["recount", "1997.33", "unit:kg", -0.0534, { qtyDelta: "-2.67", unitId: "kg" }],
  ["recount", "40", "primary", 0, { qtyDelta: "0" }],
  ["recount", "1999.98", "unit:kg", 0, { qtyDelta: "0", unitId: "kg" }],
] as const)("%s %s %s changes the stock of 40 by %s", (mode, quantity, unitKey, change, sent) => {
  const typed = { mode, quantity, unitKey, units, currentStock: "40" };
  // Compares to two decimals by default; the exact figure is held by the string below.
  expect(stockChange(typed)).toBeCloseTo(change);
  expect(stockAdjustment(typed)).toEqual(sent);
});

test("grams out of bags of 30 Kg are counted to the gram", () => {
  const bags: SellableUnit[] = [
    { ...unit, isPrimary: true, factorToStock: "30" },
    { ...unit, isPrimary: false, unitId: "g", factorToPrimary: "0.000033", factorToStock: "0.001" },
  ];
  const counted = { mode: "recount", quantity: "299000", unitKey: "unit:g", units: bags } as const;
  // 10 bags × 30 = 300 and 299000 × 0.001 = 299, so 1 is gone, or 1000 g. Through the rounded
  // factorToPrimary it would be 299000 × 0.000033 = 9.867 bags, and about 4030 g would seem to be
  // missing.
  expect(stockAdjustment({ ...counted, currentStock: "10" })).toEqual({ qtyDelta: "-1000", unitId: "g" });
});

test("pieces out of a box are counted to the piece, though its stock is told in boxes", () => {
  const boxes: SellableUnit[] = [
    { ...unit, isPrimary: true, factorToStock: "144" },
    { ...unit, isPrimary: false, unitId: "pcs", factorToPrimary: "0.006944", factorToStock: "1" },
  ];
  // 268 pieces are 1.861 boxes.
  const counted = { mode: "recount", quantity: "273", unitKey: "unit:pcs", units: boxes } as const;
  // 1.861 × 144 = 267.984, which leaves 5.016 up to 273; a whole 5 is expected.
  expect(stockAdjustment({ ...counted, currentStock: "1.861" })).toEqual({ qtyDelta: "5", unitId: "pcs" });
});

test("what is no quantity changes nothing", () => {
  const change = (quantity: string) =>
    stockChange({ mode: "recount", quantity, unitKey: "primary", units, currentStock: "40" });
  // Read as zero, a blank would wipe out the stock with a change of -40.
  expect(["", " ", ".", "-1"].map(change)).toEqual([0, 0, 0, 0]);
});

test("a name keeps its colours", () => {
  expect(
    [itemAvatarColors("A"), itemAvatarColors("Rice"), itemAvatarColors("")].map(([dark]) => dark),
  ).toEqual(["#1a2a3a", "#1a2a1a", "#1e3a5f"]);
});
