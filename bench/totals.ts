/*
 * Times computeDocument on one fixed bill of 200 lines and passes when its usual time is under 2
 * ms. The baseline is bare bigint arithmetic over as many lines, timed in the same way.
 */
import { computeDocument, type DocumentInput } from "#shared/rules/computation.ts";
import { type Measurement, usualTime } from "./measurement.ts";

const LINES = 200;
const BUDGET_MS = 2;
const ROUNDS = 300;

const bill: DocumentInput = {
  lines: Array.from({ length: LINES }, (_, index) => ({
    quantity: `${1 + (index % 7)}.${index % 10}`,
    unitPrice: `${19 + index * 3}.${10 + (index % 90)}`,
    discountAmount: index % 3 ? "0" : "2.50",
    gstRate: ["5", "18", "40"][index % 3] ?? "5",
    gstType: index % 2 ? "inclusive" : "exclusive",
  })),
  billDiscount: "499.99",
  pointsDiscount: "150.00",
  charges: [
    { taxableValue: "80.00", taxAmount: "14.40" },
    { taxableValue: "25.50", taxAmount: "1.28" },
  ],
  rounding: { enabled: true, mode: "nearest" },
  mode: "beforeTax",
};

/** The products that no computation of the bill can do without: value, points, discount and tax of each line. */
function plainProducts(): bigint {
  let sum = 0n;
  for (let line = 1n; line <= LINES; line++) {
    const value = (line * 1500n * 1_234_500n) / 100_000n;
    sum +=
      value + (15_000n * value) / 9_999_999n + (49_999n * value) / 9_999_999n + (value * 1800n) / 10_000n;
  }
  // Handing back the sum gives the products a use, so that an engine has less reason to skip them.
  return sum;
}

export async function run(): Promise<Measurement[]> {
  const value = usualTime(ROUNDS, () => computeDocument(bill));
  return [
    {
      name: "a bill of 200 lines computed",
      value,
      baseline: usualTime(ROUNDS, plainProducts),
      unit: "ms",
      budget: `under ${BUDGET_MS} ms`,
      passed: value < BUDGET_MS,
    },
  ];
}
