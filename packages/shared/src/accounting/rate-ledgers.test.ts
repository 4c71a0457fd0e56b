/*
 * Checks the text form of rate tags, the labels made from them and the rates offered for an
 * account. Labels are built from one fixed set of words, so the expected texts depend on it as
 * well as on the code.
 */
import { expect, test } from "vitest";
import {
  parseRateRowKey,
  parseRateTagValue,
  type RateWords,
  rateOptionLabel,
  rateRowLabel,
  rateTagLabel,
  rateTagValue,
  taxHeadRateOptions,
} from "./rate-ledgers.ts";

const words: RateWords = {
  intra: "CGST/SGST",
  inter: "IGST",
  nil: "(Nil rated)",
  exempt: "(Exempt)",
  non_gst: "(Non-GST)",
  returns: "Returns",
  noRate: "(no rate)",
};

test("a rate tag there and back", () => {
  // "18.00" loses its zeros, and a rate without a kind gives an empty tag.
  expect([
    rateTagValue("18.00", "intra"),
    rateTagValue("0.25", "inter"),
    rateTagValue(null, "exempt"),
    rateTagValue("18", null),
  ]).toEqual(["18|intra", "0.25|inter", "|exempt", ""]);
  expect(["18|intra", "|exempt", "", null].map(parseRateTagValue)).toEqual([
    { gstRate: "18", supplyKind: "intra" },
    { supplyKind: "exempt" },
    {},
    {},
  ]);
  expect(() => parseRateTagValue("17|intra")).toThrow("17 is not one of this country's GST slabs");
});

// Each row holds a key, its short label and its label behind an account name. Only the latter puts
// an @ before the rate.
test.each([
  ["18|intra", "18% CGST/SGST", "Sales @18% CGST/SGST"],
  ["5|inter|r", "Returns 5% IGST", "Sales Returns @5% IGST"],
  ["|exempt", "(Exempt)", "Sales (Exempt)"],
])("the row %s in words", (key, tag, row) => {
  expect([
    rateTagLabel(parseRateRowKey(key), words),
    rateRowLabel("Sales", parseRateRowKey(key), words),
  ]).toEqual([tag, row]);
});

test("lines without a tag", () => {
  const untagged = { rate: null, kind: null, returns: false, untagged: true };
  expect(rateRowLabel("Sales", untagged, words)).toBe("Sales (no rate)");
});

test("the rates an account's lines may carry", () => {
  const labels = (type: "liability" | "income" | "asset", taxHead: "output_cgst" | "output_igst" | null) =>
    taxHeadRateOptions({ type, taxHead }).map((option) => rateOptionLabel(option, taxHead !== null, words));
  // A CGST account shows half of each slab, so the 40 slab appears as 20%.
  expect(labels("liability", "output_cgst")).toEqual([
    ...["0.05%", "0.125%", "0.5%", "0.75%", "1.5%", "2.5%", "3%", "3.75%", "6%", "9%", "14%", "20%"],
  ]);
  expect(labels("liability", "output_igst").at(-1)).toBe("40%");
  const sales = labels("income", null);
  // The common rates come first, each for both kinds of supply, then the kinds without a rate,
  // then the less-used rates.
  expect(sales.slice(0, 10)).toEqual([
    ...["5% CGST/SGST", "5% IGST", "18% CGST/SGST", "18% IGST", "40% CGST/SGST", "40% IGST"],
    ...["(Nil rated)", "(Exempt)", "(Non-GST)", "0.1% CGST/SGST"],
  ]);
  // Twelve rates above zero, two kinds of supply each, plus three kinds without a rate.
  expect(sales).toHaveLength(27);
  expect(labels("asset", null)).toEqual([]);
});
