import { expect, test } from "vitest";
import { marginOf } from "../margin.ts";
import { SUGAR, UNITS } from "./item.fixture.ts";
import { costBasis, formMargin, priceWithMarkup, suggestedSellingPrice } from "./pricing.ts";
import { itemToFormValues } from "./values.ts";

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

test("a margin needs both prices, and counts the one that the branch charges", () => {
  const item = { ...SUGAR, sellingPrice: "100", purchasePrice: "80" };
  expect(marginOf(item)).toEqual({ rupees: "₹20", pct: 20 });
  expect(marginOf({ ...item, branchSellingPrice: "160" })).toEqual({ rupees: "₹80", pct: 50 });
  expect([marginOf({ ...item, purchasePrice: null }), marginOf({ ...item, sellingPrice: "0" })]).toEqual([
    null,
    null,
  ]);
});

const sugar = { ...itemToFormValues(SUGAR), sellingPrice: "50", purchasePrice: "40" };

test("only a blank selling price is suggested", () => {
  const blank = { ...sugar, sellingPrice: " " };
  expect(suggestedSellingPrice(blank, 25, "inclusive", UNITS)).toBe("50.00");
  expect(suggestedSellingPrice(sugar, 25, "inclusive", UNITS)).toBeNull();
  expect(suggestedSellingPrice(blank, 0, "inclusive", UNITS)).toBeNull();
});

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
])("a price is suggested for %s", (_, changes, costType, price) => {
  const values = { ...sugar, gstRate: "18" as const, sellingPrice: "", ...changes };
  expect(suggestedSellingPrice(values, 25, costType, UNITS)).toBe(price);
});

test("the margin compares prices without GST, per primary unit, and waits for whole amounts", () => {
  expect(costBasis(sugar, "exclusive")).toBe("42.00");
  expect(formMargin(sugar, "exclusive", UNITS)).toBeCloseTo(13.38, 2);
  expect(formMargin({ ...sugar, sellingPrice: "0.05", priceUnitId: "gram" }, "exclusive", UNITS)).toBeCloseTo(
    13.38,
    2,
  );
  expect(formMargin({ ...sugar, purchasePrice: "12." }, "exclusive", UNITS)).toBeNull();
  expect(
    formMargin({ ...sugar, sellingPrice: "9999999999", priceUnitId: "gram" }, "exclusive", UNITS),
  ).toBeNull();
});
