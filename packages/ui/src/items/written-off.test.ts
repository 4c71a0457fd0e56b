/*
 * Runs stockLost on small hand-made lists of goods and compares the stock text and the worth it
 * returns, with neither rendering nor a query.
 */
import { expect, test } from "vitest";
import { SUGAR } from "./form/item.fixture.ts";
import { stockLost } from "./written-off.tsx";

const goods = (name: string, currentStock: string | null, purchasePrice?: string) => ({
  ...SUGAR,
  id: name,
  name,
  currentStock,
  costBasis: null,
  purchasePrice: purchasePrice ?? null,
});

// In the list of several, 2 × 100 + 1.5 × 10 makes 215.00; the Lamp at -3 and the Visit without a
// stock add to neither text nor sum.
test.each([
  ["one item", [goods("Fan", "120", "1540.4")], { stock: "120 Kg", worth: "₹1,84,848.00" }],
  ["costs that are not to be seen", [goods("Fan", "120")], { stock: "120 Kg", worth: null }],
  [
    "several items, of which some are gone",
    [goods("Fan", "2", "100"), goods("Lamp", "-3", "50"), goods("Bulb", "1.5", "10"), goods("Visit", null)],
    { stock: "Fan 2 Kg, Bulb 1.5 Kg", worth: "₹215.00" },
  ],
  ["an empty shelf", [goods("Fan", "0.000", "100")], null],
])("%s", (_, items, lost) => {
  expect(stockLost(items)).toEqual(lost);
});
