import { expect, test } from "vitest";
import { SUGAR, UNITS } from "./item.fixture.ts";
import { costBasis, formMargin, marginOf, priceWithMarkup, suggestedSellingPrice } from "./pricing.ts";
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

test("a margin needs both prices", () => {
  expect(marginOf("100", "80")).toEqual({ rupees: "20", pct: 20 });
  expect([marginOf("100", null), marginOf("0", "80"), marginOf("x", "80")]).toEqual([null, null, null]);
});

const sugar = { ...itemToFormValues(SUGAR), sellingPrice: "50", purchasePrice: "40" };

test("only a blank selling price is suggested", () => {
  expect(suggestedSellingPrice({ ...sugar, sellingPrice: " " }, 25)).toBe("50.00");
  expect(suggestedSellingPrice(sugar, 25)).toBeNull();
  expect(suggestedSellingPrice({ ...sugar, sellingPrice: "" }, 0)).toBeNull();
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
