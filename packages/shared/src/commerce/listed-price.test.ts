/*
 * Checks how a price is restated for another unit, then which of several shop prices wins when
 * more of them become known.
 */
import { expect, test } from "vitest";
import { convertUnitPrice, listedPrice, pricesAtTiers } from "./listed-price.ts";

// Ten for a pack of 24 is 0.41666…, rounded to 0.4167. In the last three cases a part cannot be
// used, so the price comes back as typed.
test.each([
  ["100", "0.25", "1", "25.00"],
  ["1000", "1", "50", "20.00"],
  ["10", "1", "24", "0.4167"],
  ["1,250", "1", "1", "1250.00"],
  ["1.23456", "2", "1", "1.23456"],
  ["10", "2", "0", "10"],
  ["10", "two", "1", "10"],
])("a price of %s for a unit of %s, priced per %s, is %s", (price, factor, priceFactor, converted) => {
  expect(convertUnitPrice(price, factor, priceFactor)).toBe(converted);
});

test("the shop's most particular price holds", () => {
  const loose = { priceOverride: null, factorToPrimary: "2" };
  const tierPrices = [
    { tierId: "wholesale", price: "6" },
    { tierId: "retail", price: "9" },
    { tierId: "staff", price: null },
  ];
  const item = { sellingPrice: "10", branchSellingPrice: null };
  // The staff tier has a null price, so the usual tier's 9 holds, doubled to 18.00 by the unit's
  // factor of 2.
  const usual = { ...item, ...pricesAtTiers({ tierPrices }, { tierId: "staff", usualTierId: "retail" }) };
  const atBranch = { ...usual, branchSellingPrice: "8" };
  const ofBatch = { ...atBranch, batchPrice: "7" };
  const own = { ...ofBatch, ...pricesAtTiers({ tierPrices }, { tierId: "wholesale" }) };
  const prices = [item, usual, atBranch, ofBatch, own].map((known) => listedPrice(known, loose, "1"));
  expect(prices).toEqual(["20.00", "18.00", "16.00", "14.00", "12.00"]);
  // A pack's own price is already for the whole pack and is not doubled.
  expect(listedPrice(own, { ...loose, priceOverride: "15.00" }, "1")).toBe("15.00");
});
