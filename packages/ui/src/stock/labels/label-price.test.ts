/*
 * Checks which amounts labelPrices offers, and in which order, with each row changing the base
 * item, the price list or the lots. The item's own price is 50 and its retail tier 65, so an
 * amount tells which source has won.
 */
import { expect, test } from "vitest";
import { type Lot, labelPrices } from "./label-price.ts";

const item = {
  mrp: null,
  minSellingPrice: null,
  sellingPrice: "50",
  branchSellingPrice: null,
  tierPrices: [{ tierId: "retail", tierName: "Retail", price: "65", effectivePrice: "65" }],
};
const list = { usualTierId: "retail", keepsFloor: false };
/**
 * A null price makes a lot without one of its own: isPriced is false, and the 50 filled in must
 * not reach a label.
 */
const lot = (batchSeq: number, price: string | null, more: Partial<Lot> = {}): Lot => ({
  ...{ id: `lot ${batchSeq}`, batchSeq, qtyRemaining: "4", mrp: null },
  ...{ isPriced: price !== null, effectiveSellingPrice: price ?? "50", ...more },
});

// Lots 1 and 3 both cost 60, so 60 is expected once, in the place of lot 1.
test.each([
  ["the shop's usual tier goes before the item's price", {}, list, [], ["65"]],
  [
    "without one, the branch's own price does",
    { branchSellingPrice: "55" },
    { ...list, usualTierId: null },
    [],
    ["55"],
  ],
  [
    "no bill goes below the lowest price",
    { minSellingPrice: "70" },
    { ...list, keepsFloor: true },
    [],
    ["70"],
  ],
  ["the MRP is what a label shows", { mrp: "80" }, list, [], ["80"]],
  ["what is sold next comes first", {}, list, [lot(1, "60"), lot(2, "62"), lot(3, "60")], ["60", "62"]],
  ["what is sold out has no label", {}, list, [lot(1, "60", { qtyRemaining: "0" }), lot(2, null)], ["65"]],
  [
    "a lot has an MRP of its own",
    { mrp: "80" },
    list,
    [lot(1, null), lot(2, null, { mrp: "90" })],
    ["80", "90"],
  ],
])("%s", (_, own, prices, lots, amounts) => {
  expect(labelPrices({ ...item, ...own }, prices, lots).map(({ amount }) => amount)).toEqual(amounts);
});
