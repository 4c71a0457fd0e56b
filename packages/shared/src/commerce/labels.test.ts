/*
 * Checks which colours, invoice series and price tier names are refused, then the helpers that
 * turn a series choice into request fields and pick colours for new tags. Where the value is a
 * bare text there is no field to name, so its refusals are reported under `record`.
 */
import { expect, test } from "vitest";
import { billSeriesFields, InvoiceSeriesFilterSchema, InvoiceSeriesPrefixSchema } from "./invoice-series.ts";
import { CreatePriceTierSchema } from "./price-tiers.ts";
import { ID, refusals } from "./refusals.fixture.ts";
import { HexColorSchema, leastUsedTagColor, leastUsedTagColors, TAG_COLOR_PALETTE } from "./tags.ts";

const COLOUR = "record: must be a hex colour like #6366f1";
const PREFIX = "record: Use 1–3 letters or digits, starting with a letter";

// A series filter does not correct its input: `prefix:el` is refused, although the prefix schema
// itself turns `el` into capitals.
test.each([
  [HexColorSchema, "#3B82F6", []],
  [HexColorSchema, "#38f", [COLOUR]],
  [HexColorSchema, "3b82f6", [COLOUR]],
  [HexColorSchema, "#3b82f6ff", [COLOUR]],
  [InvoiceSeriesPrefixSchema, "1A", [PREFIX]],
  [InvoiceSeriesPrefixSchema, "ABCD", [PREFIX]],
  [InvoiceSeriesPrefixSchema, "E-1", [PREFIX]],
  [InvoiceSeriesFilterSchema, "standard", []],
  [InvoiceSeriesFilterSchema, ID, []],
  [InvoiceSeriesFilterSchema, "prefix:EL", []],
  [InvoiceSeriesFilterSchema, "prefix:el", ["record"]],
  [InvoiceSeriesFilterSchema, "prefix:", ["record"]],
  [InvoiceSeriesFilterSchema, "all", ["record"]],
  [CreatePriceTierSchema, { name: "  " }, ["name: Name is required"]],
  [CreatePriceTierSchema, { name: "x".repeat(41) }, ["name"]],
])("case %#", (record, value, expected) => {
  expect(refusals(record, value)).toEqual(expected);
});

test("a series prefix is turned to capitals", () => {
  expect(InvoiceSeriesPrefixSchema.parse(" el ")).toBe("EL");
});

// An empty object leaves the series unsaid, whereas null asks for the standard one, so the two
// must not be merged.
test("no series, the standard one and another are three different wishes", () => {
  expect([undefined, "standard", ID].map(billSeriesFields)).toEqual([
    {},
    { invoiceSeriesId: null },
    { invoiceSeriesId: ID },
  ]);
});

test("new tags take the colours used least", () => {
  expect(leastUsedTagColors(["#3B82F6", "#F97316"], 3)).toEqual(["#10b981", "#ec4899", "#8b5cf6"]);
  // Null and a colour outside the palette count for nothing, so the choice starts at the head of
  // the palette.
  expect(leastUsedTagColors(["#000000", null], 2)).toEqual(["#3b82f6", "#f97316"]);
  expect(leastUsedTagColor(TAG_COLOR_PALETTE.slice(0, -1))).toBe("#9f1239");
  // With every colour used once, the tie goes to the first.
  expect(leastUsedTagColor(TAG_COLOR_PALETTE)).toBe("#3b82f6");
});
