import { expect, test } from "vitest";
import { convertUnitPrice, listedPrice } from "./listed-price.ts";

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
  const prices = [
    { sellingPrice: "10" },
    { sellingPrice: "10", branchSellingPrice: "9" },
    { sellingPrice: "10", branchSellingPrice: "9", tierPrice: "8" },
    { sellingPrice: "10", branchSellingPrice: "9", tierPrice: "8", batchPrice: "7" },
  ];
  expect(prices.map((known) => listedPrice(known, loose, "1"))).toEqual(["20.00", "18.00", "16.00", "14.00"]);
  expect(
    listedPrice({ sellingPrice: "10", batchPrice: "7" }, { ...loose, priceOverride: "15.00" }, "1"),
  ).toBe("15.00");
});
