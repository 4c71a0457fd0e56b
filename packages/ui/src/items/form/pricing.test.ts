/*
 * Checks the price arithmetic of the item form: raising a cost by a percentage, suggesting a
 * selling price, valuing the cost and reckoning the margin. The tables change a few values of one
 * sugar item, so each row shows the effect of GST, units or unusual input by itself. The last test
 * ties the form's margin to its own cost basis, the way the pricing section combines them.
 */
import { expect, test } from "vitest";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { TaxPolicy } from "#shared/money/gst.ts";
import { itemMargin } from "../margin.ts";
import { SUGAR, UNITS } from "./item.fixture.ts";
import { costBasis, formMargin, priceWithMarkup, suggestedSellingPrice } from "./pricing.ts";
import { itemToFormValues } from "./values.ts";

// 99.99 becomes 9999 paise, times 11250 over 10000 is 11248.875, rounded to 112.49. Zero, a comma
// and an empty text are no prices and give null; a negative price is still raised.
test.each([
  ["100", 25, "125.00"],
  ["99.99", 12.5, "112.49"],
  ["-10", 25, "-12.50"],
  ["0", 25, null],
  ["1,000", 25, null],
  ["", 25, null],
])("%s raised by %s %% is %s", (price, percent, raised) => {
  expect(priceWithMarkup(price, percent)).toBe(raised);
});

// The percentage is of the cost: 20 over 80 is 25. Under "regular" the GST in 118.00 is taken off
// first, leaving 100; under "none" the whole 118 counts, so 38 remain over a cost of 80.
test.each<[string, Partial<ItemWithCostResponse>, TaxPolicy, ReturnType<typeof itemMargin>]>([
  ["GST on neither side", { gstType: "exclusive" }, "regular", { rupees: "₹20", pct: 25 }],
  ["a price with GST", { sellingPrice: "118.00", costBasis: "100.00" }, "regular", { rupees: "₹0", pct: 0 }],
  ["a price with GST that the shop keeps", { sellingPrice: "118.00" }, "none", { rupees: "₹38", pct: 47.5 }],
  [
    "a cost typed with GST",
    { purchasePrice: "94.40", costBasis: "80.00" },
    "none",
    { rupees: "₹20", pct: 25 },
  ],
  ["a price of the branch", { branchSellingPrice: "160" }, "none", { rupees: "₹80", pct: 100 }],
  ["a loss", { sellingPrice: "76" }, "none", { rupees: "-₹4", pct: -5 }],
  [
    "a barcode for its price",
    { sellingPrice: "12345678900" },
    "none",
    { rupees: "₹12,34,56,78,820", pct: 15_432_098_525 },
  ],
  ["no cost", { purchasePrice: null }, "regular", null],
  ["no price", { sellingPrice: "0" }, "regular", null],
])("the margin of an item with %s", (_, changes, taxPolicy, margin) => {
  // The changes are spread last, so a row overrides the common prices and rate.
  const item = { ...SUGAR, gstRate: "18", sellingPrice: "100", purchasePrice: "80", ...changes };
  expect(itemMargin(item, taxPolicy)).toEqual(margin);
});

const shop = { costPriceType: "inclusive", taxPolicy: "regular", units: UNITS } as const;
const sugar = { ...itemToFormValues(SUGAR), sellingPrice: "50", purchasePrice: "40" };

test("only a blank selling price is suggested", () => {
  const blank = { ...sugar, sellingPrice: " " };
  expect(suggestedSellingPrice(blank, 25, shop)).toBe("50.00");
  expect(suggestedSellingPrice(sugar, 25, shop)).toBeNull();
  expect(suggestedSellingPrice(blank, 0, shop)).toBeNull();
  // Raised by a quarter these become -50.00 and 12499999998.75. The markup itself accepts both, so
  // the refusal has to come from the later check of the amount.
  for (const purchasePrice of ["-40", "9999999999"]) {
    expect(suggestedSellingPrice({ ...blank, purchasePrice }, 25, shop)).toBeNull();
  }
});

// 100 raised by 25 % is 125.00; at 18 % GST on top it becomes 147.50 for a price that includes it.
// The bag gives 2500 / 50 = 50.00 per Kg, the Kilograms 500 / 1000 = 0.50 per gram.
test.each<[string, Partial<typeof sugar>, "exclusive" | "inclusive", string]>([
  ["both without GST", { purchasePrice: "100", gstType: "exclusive" }, "exclusive", "125.00"],
  ["both with GST", { purchasePrice: "100" }, "inclusive", "125.00"],
  ["a cost without GST for a price with it", { purchasePrice: "100" }, "exclusive", "147.50"],
  [
    "a bag of 50 Kg, priced per Kg",
    { purchasePrice: "2000", unitId: "box", contentQty: "50", contentUnitId: "kg", priceUnitId: "kg" },
    "inclusive",
    "50.00",
  ],
  ["Kilograms, priced per gram", { purchasePrice: "400", priceUnitId: "gram" }, "inclusive", "0.50"],
])("a price is suggested for %s", (_, changes, costPriceType, price) => {
  const values = { ...sugar, gstRate: "18" as const, sellingPrice: "", ...changes };
  expect(suggestedSellingPrice(values, 25, { ...shop, costPriceType })).toBe(price);
});

test("an untaxed shop earns the same from a price with GST as from one without", () => {
  const untaxed = { ...shop, costPriceType: "exclusive", taxPolicy: "composition" } as const;
  const values = { ...sugar, gstRate: "18" as const, purchasePrice: "100", sellingPrice: "" };
  const prices = (["inclusive", "exclusive"] as const).map((gstType) =>
    suggestedSellingPrice({ ...values, gstType }, 25, untaxed),
  );
  // The GST paid stays part of the cost: 100 + 18 = 118.00. The price is 125 + 22.50 whichever way
  // `gstType` is set.
  expect([costBasis(values, untaxed), ...prices]).toEqual(["118.00", "147.50", "147.50"]);
});

test("the form's margin is that of the item, per primary unit, and waits for whole amounts", () => {
  const margin = (changes: Partial<typeof sugar>) => {
    const values = { ...sugar, ...changes };
    return formMargin(values, costBasis(values, shop), shop);
  };
  expect(costBasis(sugar, shop)).toBe("38.10");
  expect(margin({})).toBe(25);
  // 0.05 per gram is 50 per Kg, hence the same margin as above.
  expect(margin({ sellingPrice: "0.05", priceUnitId: "gram" })).toBe(25);
  // "12." is an amount still being typed, so there is no cost yet. The next price has ten digits
  // and outgrows an amount once multiplied by 1000.
  expect(margin({ purchasePrice: "12." })).toBeNull();
  expect(margin({ sellingPrice: "9999999999", priceUnitId: "gram" })).toBeNull();
});
