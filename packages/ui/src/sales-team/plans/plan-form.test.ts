/*
 * Tests how form values become a payload and which faults keep a plan from being sent. The payload
 * and fault cases start from the blank form, a tiered plan with one slab at 0%, and change only
 * what they are about. Faults are compared as a whole, so one that was not expected fails the case
 * as well.
 */
import { expect, test } from "vitest";
import { CreateCommissionPlanSchema } from "#shared/commerce/commission-plans.ts";
import {
  COMMISSION_PLAN_FORM_DEFAULTS as BLANK,
  derivedSlabFrom,
  formToPlanPayload,
  type PlanFormValues,
  planFaults,
} from "./plan-form.ts";

/**
 * One row for each end given, all at 2%. An empty string makes an open row, so slabs("500", "") is
 * a closed slab and an open one after it.
 */
const slabs = (...ends: string[]) => ends.map((toAmount) => ({ toAmount, ratePercent: "2" }));

test("each slab begins one above the end of the one before", () => {
  const tieredSlabs = slabs("500", "900", "");
  const payload = formToPlanPayload({ ...BLANK, name: " Seniors ", tieredSlabs });
  expect(payload.name).toBe("Seniors");
  expect(payload.tieredSlabs).toEqual([
    { fromAmount: "0", toAmount: "500", ratePercent: "2" },
    { fromAmount: "501", toAmount: "900", ratePercent: "2" },
    { fromAmount: "901", toAmount: null, ratePercent: "2" },
  ]);
  // The shared schema must accept what the form builds, not just this test's own idea of it.
  expect(CreateCommissionPlanSchema.safeParse(payload).success).toBe(true);
});

// The step is one even after a fraction: 999.5 leads to 1000.5. With its comma, "1,000" is no
// number to Number, so no start follows from it, just as from an empty end.
test.each([
  ["999.5", "1000.5"],
  ["1,000", ""],
  ["", ""],
])("after an end of %j a slab begins at %j", (end, start) => {
  expect(derivedSlabFrom(slabs(end, ""), 1)).toBe(start);
});

test("what another type asked for is not sent", () => {
  // Holds a flat amount and the default slab next to its rate, as a form does after its type was
  // switched.
  const percentage = {
    ...BLANK,
    name: "Two per cent",
    type: "percentage" as const,
    flatAmount: "50",
    percentageRate: "2",
    maxPerBillEnabled: true,
    maxPerBillAmount: "100",
  };
  const sent = { flatAmount: null, percentageRate: "2", tieredSlabs: null, maxPerBillAmount: "100" };
  // toMatchObject looks only at the fields listed, so the defaults need not be repeated.
  expect(formToPlanPayload(percentage)).toMatchObject(sent);
  expect(formToPlanPayload({ ...percentage, type: "flat" })).toMatchObject({
    flatAmount: "50",
    percentageRate: null,
    maxPerBillAmount: null,
  });
});

test.each<[Partial<PlanFormValues>, object]>([
  [{ tieredSlabs: slabs("") }, {}],
  [{ tieredSlabs: slabs(""), name: " " }, { name: "commission.editor.nameRequired" }],
  [
    { tieredSlabs: slabs(""), maxPerMonthEnabled: true },
    { maxPerMonthAmount: "commission.editor.capRequired" },
  ],
  [
    { tieredSlabs: slabs(""), maxPerMonthEnabled: true, maxPerMonthAmount: "0" },
    { maxPerMonthAmount: "commission.editor.capPositive" },
  ],
  // Of a type that has no such limit.
  [{ tieredSlabs: slabs(""), maxPerBillEnabled: true }, {}],
  // Each of these would pay nothing.
  [{}, { tieredSlabs: "commission.editor.rateRequired" }],
  [{ type: "percentage" }, { percentageRate: "commission.editor.rateRequired" }],
  [{ type: "flat", flatAmount: "0" }, { flatAmount: "commission.editor.amountRequired" }],
  [{ tieredSlabs: [] }, { tieredSlabs: "commission.editor.slabRequired" }],
  [{ tieredSlabs: slabs("50000", "400") }, { tieredSlabs: "commission.editor.slabEndTooLow" }],
  [{ tieredSlabs: slabs("", "400") }, { tieredSlabs: "commission.editor.slabEndRequired" }],
  [{ tieredSlabs: slabs("1", "2", "") }, {}],
  [{ tieredSlabs: slabs("10.5", "") }, {}],
  [
    { tieredSlabs: slabs("10.5", ""), tieredMetric: "count" },
    { tieredSlabs: "commission.editor.slabEndWhole" },
  ],
])("a plan with %o", (change, faults) => {
  // planFaults has a key for every field it checks, undefined where nothing is wrong. Those are
  // dropped first, so {} stands for a plan without faults.
  const found = Object.entries(planFaults({ ...BLANK, name: "Seniors", ...change }));
  expect(Object.fromEntries(found.filter(([, fault]) => fault))).toEqual(faults);
});
