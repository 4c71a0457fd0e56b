/*
 * Checks which commission plans are refused on creation and that an edit skips the rules between
 * fields. The lists are compared in order, so they also fix the order in which the issues are
 * reported.
 */
import { expect, test } from "vitest";
import { CreateCommissionPlanSchema, UpdateCommissionPlanSchema } from "./commission-plans.ts";
import { refusals } from "./refusals.fixture.ts";

const slab = { fromAmount: "0", ratePercent: "2" };
const NO_SLAB = "tieredSlabs: At least one slab is required for a tiered plan";
const NO_CAP = "maxPerBillAmount: a per-bill cap applies only to a percentage plan";
const EMPTY_CAP = "maxPerBillAmount: a cap must be greater than zero";

// A value that belongs to another type does no harm: a percentage plan with a flatAmount passes.
// The last case shows that one cap can break two rules at once.
test.each([
  [{ type: "flat" }, ["flatAmount: flatAmount is required for a flat plan"]],
  [{ type: "percentage", percentageRate: "2", flatAmount: "5" }, []],
  [{ type: "percentage" }, ["percentageRate: percentageRate is required for a percentage plan"]],
  [{ type: "tiered" }, ["tieredMetric: tieredMetric is required for a tiered plan", NO_SLAB]],
  [{ type: "tiered", tieredMetric: "count", tieredSlabs: [] }, [NO_SLAB]],
  [{ type: "tiered", tieredMetric: "count", tieredSlabs: [slab], maxPerMonthAmount: "5000" }, []],
  [{ type: "percentage", percentageRate: "2", maxPerBillAmount: "0.00" }, [EMPTY_CAP]],
  [{ type: "flat", flatAmount: "5", maxPerBillAmount: "50" }, [NO_CAP]],
  [{ type: "flat", flatAmount: "5", maxPerBillAmount: "0" }, [NO_CAP, EMPTY_CAP]],
])("plan %j", (plan, expected) => {
  expect(refusals(CreateCommissionPlanSchema, { name: "Floor staff", ...plan })).toEqual(expected);
});

test("an edit is checked against the stored plan, by the server", () => {
  // The same cap without a type would be refused on creation, where the type must be percentage.
  expect(refusals(UpdateCommissionPlanSchema, { maxPerBillAmount: "50" })).toEqual([]);
});
