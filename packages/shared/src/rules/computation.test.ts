/*
 * Checks the money arithmetic of a bill, first with figures worked out by hand and then with
 * thousands of generated bills. The hand-made cases fix single lines, the sharing out of odd
 * paise, rounding, both discount modes and the order in which discounts are refused. The generated
 * bills are held to sums that must agree whatever the input: shares to their discount, and lines,
 * charges and round-off to the totals. They take their limits from the same module, so their
 * discounts stay within what `computeDocument` accepts.
 */
import { expect, test } from "vitest";
import { GST_SLABS } from "#shared/money/gst.ts";
import { type Paise, toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import {
  applyRounding,
  apportion,
  billDiscountBase,
  computeDocument,
  computeLine,
  type DocumentInput,
  type LineInput,
  pointsDiscountBase,
} from "./computation.ts";

const line = (
  quantity: string,
  unitPrice: string,
  gstRate: string,
  gstType: LineInput["gstType"],
  discountAmount = "0",
): LineInput => ({ quantity, unitPrice, discountAmount, gstRate, gstType });

// In the first row the price holds the tax, so 118.00 splits into 100.00 and 18.00; in the second
// 21.24 is added on top. In the third, 1.5 × 33.3333 comes to 50.00, the discount leaves 49.00,
// and 5% of that is 2.45.
test.each([
  [line("2", "59", "18", "inclusive"), ["100.00", "18.00", "118.00"]],
  [line("2", "59", "18", "exclusive"), ["118.00", "21.24", "139.24"]],
  [line("1.5", "33.3333", "5", "exclusive", "1.00"), ["49.00", "2.45", "51.45"]],
  [line("1", "10", "5", "inclusive", "10"), ["0.00", "0.00", "0.00"]],
])("the line %j", (input, figures) => {
  // The figures are compared by position, so the key order of the result matters: taxable value,
  // tax, line total.
  expect(Object.values(computeLine(input))).toEqual(figures);
});

test("leftover paise go to the largest remainder, then to the earlier line, never to a line of nothing", () => {
  // Each line gets 33 with the same remainder, so the one paisa left goes to the first line.
  expect(apportion(100n, [5n, 5n, 5n])).toEqual([34n, 33n, 33n]);
  expect(apportion(5n, [0n, 3n, 3n])).toEqual([0n, 3n, 2n]);
  expect(apportion(5n, [0n, 0n])).toEqual([0n, 0n]);
});

// An unknown mode and a missing policy both round to the nearest rupee; only `enabled: false`
// leaves the paise.
test.each([
  ["123.50", { enabled: true, mode: "nearest" }, "124.00"],
  ["123.50", { enabled: true, mode: "down" }, "123.00"],
  ["123.49", { enabled: true, mode: "nearest" }, "123.00"],
  ["123.01", { enabled: true, mode: "up" }, "124.00"],
  ["123.50", { enabled: false, mode: "up" }, "123.50"],
  ["123.50", { enabled: true, mode: "sideways" }, "124.00"],
  ["123.50", undefined, "124.00"],
])("%s rounded by %j is %s", (value, policy, rounded) => {
  expect(toRupees(applyRounding(toPaise(value), policy))).toBe(rounded);
});

/**
 * After the first line's own discount the two are worth 108.00 and 100.00, so 208.00 is the base
 * for points, and for a bill discount before tax.
 */
const lines = [line("1", "118", "18", "inclusive", "10.00"), line("2", "50", "5", "exclusive")];

test("discounts before tax", () => {
  // The 20.00 splits into 10.38 and 9.61, and the odd paisa goes to the second line, whose
  // remainder is larger. The first line is then 118 - 10 - 10.38 = 97.62 with tax inside. Together
  // the lines make 192.52, which rounds to 193.00.
  expect(computeDocument({ lines, billDiscount: "20", mode: "beforeTax" })).toEqual({
    lines: [
      {
        taxableValue: "82.73",
        taxAmount: "14.89",
        lineTotal: "97.62",
        billDiscountShare: "10.38",
        pointsShare: "0.00",
      },
      {
        taxableValue: "90.38",
        taxAmount: "4.52",
        lineTotal: "94.90",
        billDiscountShare: "9.62",
        pointsShare: "0.00",
      },
    ],
    totals: {
      subtotal: "173.11",
      taxAmount: "19.41",
      discountAmount: "20.00",
      chargesTotal: "0.00",
      roundOff: "0.48",
      total: "193.00",
      afterTaxDiscount: "0.00",
      discountAfterTax: false,
      pointsDiscount: "0.00",
    },
  });
});

test("discounts after tax leave the taxable value and the tax alone; points come off the price first", () => {
  // Here the weights include tax, 108.00 and 105.00, so the shares are 10.14 and 9.86.
  // `afterTaxDiscount` is 30.00 because it also holds the first line's own 10.00.
  const bill = computeDocument({ lines, billDiscount: "20", mode: "afterTax" });
  expect(bill.lines.map((one) => [one.taxableValue, one.taxAmount, one.lineTotal])).toEqual([
    ["100.00", "18.00", "97.86"],
    ["100.00", "5.00", "95.14"],
  ]);
  expect(bill.totals).toMatchObject({ afterTaxDiscount: "30.00", total: "193.00", roundOff: "0.00" });

  // The 52 points are a quarter of 208.00, so each line gives up a quarter of its worth: 27.00 and
  // 25.00. Tax is then worked out on 91.00 and 75.00.
  const withPoints = computeDocument({ lines, billDiscount: "0", pointsDiscount: "52", mode: "afterTax" });
  expect(withPoints.lines.map((one) => [one.pointsShare, one.taxableValue, one.taxAmount])).toEqual([
    ["27.00", "77.12", "13.88"],
    ["25.00", "75.00", "3.75"],
  ]);
});

test("a document is refused by the first discount that is larger than what it comes off", () => {
  const refusal = (input: Partial<DocumentInput>) => () =>
    computeDocument({ lines, billDiscount: "0", mode: "beforeTax", ...input });
  const tooMuch = [line("1", "10", "5", "inclusive", "10.01")];
  // All three discounts are too large here, and the line's own is reported; with sound lines, the
  // points come before the bill discount.
  expect(refusal({ lines: tooMuch, pointsDiscount: "999", billDiscount: "999" })).toThrow(
    "Line discount exceeds the line value",
  );
  expect(refusal({ pointsDiscount: "208.01", billDiscount: "999" })).toThrow(
    "Points redeemed exceed the bill value",
  );
  expect(refusal({ billDiscount: "208.01" })).toThrow("Bill discount exceeds the bill value");
  // A discount equal to the base is allowed and brings the bill to nothing. Without lines the base
  // is zero, so even 0.01 is refused.
  expect(refusal({ billDiscount: "208" })().totals.total).toBe("0.00");
  expect(refusal({ lines: [] })().totals.total).toBe("0.00");
  expect(refusal({ lines: [], billDiscount: "0.01" })).toThrow("Bill discount exceeds the bill value");
  expect([pointsDiscountBase(lines), billDiscountBase(lines, "beforeTax", "8")]).toEqual([
    "208.00",
    "200.00",
  ]);
});

/** A small generator of its own, so that a failing bill comes again. */
function randomFrom(seed: number) {
  let state = seed;
  return (below: number) => {
    // `Math.imul` keeps the product to 32 bits and `>>> 0` makes the state unsigned, so the result
    // runs from 0 to `below - 1`.
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return Math.floor((state / 2 ** 32) * below);
  };
}

/**
 * The order of the `random` calls is part of what a seed means: adding or moving one changes the
 * bills that follow from it. Discounts are drawn in thousandths of their limit, from none to all
 * of it, and the bill discount comes last because its limit depends on the mode and the points.
 */
function randomBill(seed: number): DocumentInput {
  const random = randomFrom(seed);
  const upTo = (most: string) => toRupees((toPaise(most) * BigInt(random(1001))) / 1000n);
  const billLines = Array.from({ length: 1 + random(12) }, () => {
    // The decimals are not padded, so 7 gives ".7". A quantity of "0.0" can come up too, which
    // brings lines worth nothing into the test.
    const priced = line(
      `${random(20)}.${random(1000)}`,
      `${random(3000)}.${random(10_000)}`,
      GST_SLABS[random(GST_SLABS.length)] ?? "0",
      random(2) ? "inclusive" : "exclusive",
    );
    return random(3) ? priced : { ...priced, discountAmount: upTo(pointsDiscountBase([priced])) };
  });
  const mode = random(2) ? "beforeTax" : "afterTax";
  const pointsDiscount = random(2) ? upTo(pointsDiscountBase(billLines)) : "0";
  return {
    lines: billLines,
    billDiscount: random(2) ? upTo(billDiscountBase(billLines, mode, pointsDiscount)) : "0",
    pointsDiscount,
    charges: random(2) ? [{ taxableValue: `${random(500)}.5`, taxAmount: `${random(90)}.25` }] : [],
    rounding: { enabled: random(4) > 0, mode: ["nearest", "down", "up"][random(3)] },
    mode,
  };
}

test("thousands of bills add up to the paisa", () => {
  const sum = (amounts: string[]): Paise => amounts.reduce((total, amount) => total + toPaise(amount), 0n);
  for (let seed = 1; seed <= 3000; seed++) {
    const input = randomBill(seed);
    const { lines: priced, totals } = computeDocument(input);
    const charged = (field: "taxableValue" | "taxAmount") =>
      sum((input.charges ?? []).map((charge) => charge[field]));
    // The points base of a single line is that line's worth after its own discount, the most its
    // points share may reach.
    const worth = (index: number) => toPaise(pointsDiscountBase(input.lines.slice(index, index + 1)));

    // Each entry is true when its rule is broken. `readsBack` passes over `discountAfterTax`, the
    // one total that is not text.
    const faults = {
      discountShares: sum(priced.map((one) => one.billDiscountShare)) !== toPaise(input.billDiscount),
      pointsShares: sum(priced.map((one) => one.pointsShare)) !== toPaise(input.pointsDiscount ?? "0"),
      shareAboveLine: priced.some((one, index) => toPaise(one.pointsShare) > worth(index)),
      lineBelowZero: priced.some((one) => one.lineTotal.startsWith("-")),
      tax: sum(priced.map((one) => one.taxAmount)) + charged("taxAmount") !== toPaise(totals.taxAmount),
      subtotal:
        sum(priced.map((one) => one.taxableValue)) + charged("taxableValue") !== toPaise(totals.subtotal),
      total:
        sum(priced.map((one) => one.lineTotal)) +
          charged("taxableValue") +
          charged("taxAmount") +
          toPaiseSigned(totals.roundOff) !==
        toPaise(totals.total),
      readsBack: Object.values(totals).some(
        (amount) => typeof amount === "string" && toRupees(toPaiseSigned(amount)) !== amount,
      ),
    };
    // Comparing the whole object makes a failure show the seed and the names of the broken rules
    // together.
    expect({ seed, ...faults }).toEqual({
      seed,
      ...Object.fromEntries(Object.keys(faults).map((key) => [key, false])),
    });
  }
});
