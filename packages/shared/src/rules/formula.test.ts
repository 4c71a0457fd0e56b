/*
 * Runs the formula module from text to shown value: what a formula evaluates to, which message
 * refuses it, which references it may use, and how raw figures become numbers. Results go through
 * `shownFor`, so a case covers parsing, evaluation and rounding together. There `undefined` means
 * that the field is left out, not that it is shown empty.
 */
import { expect, test } from "vitest";
import {
  ALL_BUILTIN_REFS,
  billFormulaValues,
  checkFormulaRefs,
  evaluateFormulaFields,
  FORMULA_BILL_REFS,
  parseFormula,
  toFiniteNumber,
  visibleItemFormulaRefs,
} from "./formula.ts";

/** What a formula field of an item shows. */
function shownFor(formula: string, values: object = {}): string | undefined {
  // `margin` is stored as 9, yet `{custom.margin}` must give nothing, because its definition is a
  // formula and only number fields feed formulas.
  const definitions = [
    { key: "weight", label: "Weight", fieldType: "number" },
    { key: "margin", label: "Margin", fieldType: "formula", formula },
  ];
  const [field] = evaluateFormulaFields(definitions, { ...values }, { weight: "2.5", margin: 9 });
  return field?.value;
}

test.each([
  ["2 * -3", "-6.00"],
  ["--3", "3.00"],
  ["2 + 3 * 4 - 6 / 2", "11.00"],
  ["(2 + 3) * 4", "20.00"],
  ["10 - 2 - 3", "5.00"],
  ["10 / 4", "2.50"],
  ["1 / 3", "0.33"],
  ["2/3", "0.67"],
  ["1 / 8", "0.13"],
  ["10000000000000 * 1000000000", "10000000000000000000000.00"],
  ["-1 / 8", "-0.12"],
  ["-1 / 1000", "0.00"],
  ["{ mrp } - {sellingPrice}", "20.50"],
  ["{custom.weight} * 2", "5.00"],
  ["{minSellingPrice} + 1", undefined],
  ["{custom.margin} + 1", undefined],
  ["1 / 0", undefined],
  ["1 / ({mrp} - {mrp})", undefined],
])("%s is %s", (formula, value) => {
  expect(shownFor(formula, { mrp: "120", sellingPrice: 99.5, minSellingPrice: "" })).toBe(value);
});

// The parser names the first character that it can't use. In "1." it has already read the 1, so
// the point is what is left over.
test.each([
  ["   ", "Enter a formula"],
  ["1".repeat(501), "Keep the formula under 500 characters"],
  ["(1 + 2", "A bracket is not closed"],
  ["1 +", "The formula ends too early"],
  ["{mrp", "A field name is missing its closing }"],
  ["1 ++ 2", 'Unexpected "+"'],
  ["2 {mrp}", 'Unexpected "{"'],
  ["1.", 'Unexpected "."'],
  [".5", 'Unexpected "."'],
  ["1)", 'Unexpected ")"'],
  ["{price}", '"price" is not a field a formula can use'],
  ["{custom.Weight}", '"custom.Weight" is not a field a formula can use'],
])("%j is refused: %s", (formula, error) => {
  expect(parseFormula(formula)).toEqual({ ok: false, error });
});

test("references are read in order; a formula of 500 characters is allowed", () => {
  expect(parseFormula(" {mrp} - { sellingPrice }")).toEqual({
    ok: true,
    refs: ["mrp", "sellingPrice"],
    node: {
      kind: "bin",
      op: "-",
      left: { kind: "ref", ref: "mrp" },
      right: { kind: "ref", ref: "sellingPrice" },
    },
  });
  // The spaces around it don't count towards the limit, since the text is trimmed first.
  expect(parseFormula(` ${"1".repeat(500)} `).ok).toBe(true);
  // The three lists hold 6, 8 and 7 names; `gstRate`, `taxable`, `discount` and `tax` stand in two
  // of them, which leaves 17.
  expect(ALL_BUILTIN_REFS).toHaveLength(17);
});

test("a formula is checked against its record and the shop's number fields", () => {
  expect(checkFormulaRefs("{mrp}", [], FORMULA_BILL_REFS)).toBe('"mrp" is not a field a formula can use');
  expect(checkFormulaRefs("{custom.weight}", [])).toBe(
    "{custom.weight} is not one of this shop's number fields",
  );
  expect(checkFormulaRefs("{custom.weight}", ["weight"])).toBeNull();
  // `hsn` is no formula reference, so hiding it removes nothing; only `mrp` drops out.
  expect(visibleItemFormulaRefs(["mrp", "hsn"])).toEqual([
    "sellingPrice",
    "minSellingPrice",
    "currentStock",
    "lowStockAlertQty",
    "gstRate",
  ]);
});

test("only whole finite decimal numbers count as numbers", () => {
  expect(["99.50", " -1e3 ", ".5", 7].map(toFiniteNumber)).toEqual([99.5, -1000, 0.5, 7]);
  // "1e999" has the form of a decimal number but overflows to Infinity, so the form alone is not
  // enough.
  for (const none of [
    "",
    " ",
    "0x10",
    "Infinity",
    "1e999",
    "12abc",
    "1,000",
    Number.NaN,
    null,
    undefined,
    true,
  ]) {
    expect(toFiniteNumber(none)).toBeNull();
  }
});

test("a bill's figures come as numbers", () => {
  const totals = {
    taxable: "100.00",
    discount: "5",
    tax: "18.00",
    charges: "",
    roundOff: "-0.25",
    total: "112.75",
  };
  // An empty charge stays null, whereas the unreadable quantity adds 0 and its line is still
  // counted.
  expect(billFormulaValues(totals, [{ quantity: "1.5" }, { quantity: "?" }])).toEqual({
    taxable: 100,
    discount: 5,
    tax: 18,
    charges: null,
    roundOff: -0.25,
    total: 112.75,
    lineCount: 2,
    totalQuantity: 1.5,
  });
});
