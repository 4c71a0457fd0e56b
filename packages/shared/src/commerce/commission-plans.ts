/*
 * Describes commission plans, their dated versions and the query that lists them. Creation runs in
 * two steps: the fields are checked one by one, then requireTypeConfig checks that the plan has
 * what its type needs and passes it on to assertCapsValid. Both report into a sink instead of
 * throwing, so one pass can collect several issues. An edit gets only the field checks.
 */
import { z } from "zod";
import { MoneyString, PercentString } from "#shared/money/text-forms.ts";
import { isGiven, listQueryFields, requiredText, Uuid } from "./fields.ts";

export const COMMISSION_TYPES = ["flat", "percentage", "tiered"] as const;
export const CommissionTypeSchema = z.enum(COMMISSION_TYPES);
export type CommissionType = z.infer<typeof CommissionTypeSchema>;

/** What the slabs of a tiered plan measure over the calendar month. */
export const COMMISSION_METRICS = ["revenue", "count"] as const;
export const CommissionMetricSchema = z.enum(COMMISSION_METRICS);
export type CommissionMetric = z.infer<typeof CommissionMetricSchema>;

export const COMMISSION_BASIS_DISCOUNTS = ["net", "gross"] as const;
export const CommissionBasisDiscountSchema = z.enum(COMMISSION_BASIS_DISCOUNTS);
export type CommissionBasisDiscount = z.infer<typeof CommissionBasisDiscountSchema>;

export const COMMISSION_BASIS_GST = ["excl", "incl"] as const;
export const CommissionBasisGstSchema = z.enum(COMMISSION_BASIS_GST);
export type CommissionBasisGst = z.infer<typeof CommissionBasisGstSchema>;

export const COMMISSION_SORT_FIELDS = ["recent", "name"] as const;
export const CommissionSortSchema = z.enum(COMMISSION_SORT_FIELDS);

export const CommissionSlabSchema = z.object({
  fromAmount: MoneyString,
  toAmount: MoneyString.nullish(),
  ratePercent: PercentString,
});

/**
 * Kept apart from the rules between fields, so that the edit schema can be made from it without
 * them. Settings of every type are optional here; requireTypeConfig decides which of them are
 * needed.
 */
export const CommissionPlanFieldsSchema = z.object({
  name: requiredText("Plan name is required", 1, 120),
  type: CommissionTypeSchema,
  flatAmount: MoneyString.nullish(),
  percentageRate: PercentString.nullish(),
  tieredMetric: CommissionMetricSchema.nullish(),
  tieredSlabs: z.array(CommissionSlabSchema).max(20).nullish(),
  maxPerBillAmount: MoneyString.nullish(),
  maxPerMonthAmount: MoneyString.nullish(),
  basisDiscount: CommissionBasisDiscountSchema.nullish(),
  basisGst: CommissionBasisGstSchema.nullish(),
  effectiveFrom: z.iso.date().nullish(),
});
export type CommissionPlanFields = z.infer<typeof CommissionPlanFieldsSchema>;

/**
 * Only the part of Zod's refinement context that the checks use, so other code can run them with a
 * collector of its own.
 */
export interface IssueSink {
  addIssue(issue: { code: "custom"; path: string[]; message: string }): void;
}

/**
 * Typing the field as a key of the plan makes a misspelt path a compile error.
 */
const report = (sink: IssueSink, field: keyof CommissionPlanFields, message: string) =>
  sink.addIssue({ code: "custom", path: [field], message });

/**
 * Asks only for what the plan's own type needs and ignores settings of the other types. A tiered
 * plan can get two issues, one for the metric and one for the slabs.
 */
export function requireTypeConfig(plan: CommissionPlanFields, sink: IssueSink): void {
  if (plan.type === "flat" && !isGiven(plan.flatAmount)) {
    report(sink, "flatAmount", "flatAmount is required for a flat plan");
  }
  if (plan.type === "percentage" && !isGiven(plan.percentageRate)) {
    report(sink, "percentageRate", "percentageRate is required for a percentage plan");
  }
  if (plan.type === "tiered") {
    if (!plan.tieredMetric) {
      report(sink, "tieredMetric", "tieredMetric is required for a tiered plan");
    }
    // Missing, null and an empty list all count as having no slab.
    if (!plan.tieredSlabs?.length) {
      report(sink, "tieredSlabs", "At least one slab is required for a tiered plan");
    }
  }
  // Runs for every type, since the monthly cap is not tied to one.
  assertCapsValid(plan, sink);
}

/**
 * Needs the plan's type, so for an edit it must be given the merged plan and not the edit alone.
 * Null or a missing cap means that there is nothing to check.
 */
export function assertCapsValid(plan: CommissionPlanFields, sink: IssueSink): void {
  if (plan.maxPerBillAmount != null && plan.type !== "percentage") {
    report(sink, "maxPerBillAmount", "a per-bill cap applies only to a percentage plan");
  }
  // Compared as numbers because the amounts are text: "0.00" is not empty, yet it is zero and is
  // refused. A flat plan with a per-bill cap of "0" gets this issue as well as the one above.
  for (const cap of ["maxPerBillAmount", "maxPerMonthAmount"] as const) {
    const amount = plan[cap];
    if (amount != null && Number(amount) <= 0) report(sink, cap, "a cap must be greater than zero");
  }
}

export const CreateCommissionPlanSchema = CommissionPlanFieldsSchema.superRefine(requireTypeConfig);
export type CreateCommissionPlan = z.infer<typeof CreateCommissionPlanSchema>;

/** Type and caps are checked by the server, which knows the rest of the plan. */
export const UpdateCommissionPlanSchema = CommissionPlanFieldsSchema.partial();

/**
 * Shared by the plan and its versions, so both always show the same terms. Unlike in the input,
 * the two basis fields and the slabs may not be null here: a plan without slabs has an empty list.
 */
const planTerms = {
  type: CommissionTypeSchema,
  flatAmount: z.string().nullable(),
  percentageRate: z.string().nullable(),
  tieredMetric: CommissionMetricSchema.nullable(),
  tieredSlabs: z.array(CommissionSlabSchema),
  maxPerBillAmount: z.string().nullable(),
  maxPerMonthAmount: z.string().nullable(),
  basisDiscount: CommissionBasisDiscountSchema,
  basisGst: CommissionBasisGstSchema,
};

export const CommissionPlanResponseSchema = z.object({
  id: Uuid,
  name: z.string(),
  ...planTerms,
  assignedSalespersonCount: z.number().int(),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type CommissionPlanResponse = z.infer<typeof CommissionPlanResponseSchema>;

/** A dated copy of the terms: a bill keeps earning at the terms in force on its own date. */
export const CommissionPlanVersionSchema = z.object({
  id: Uuid,
  commissionPlanId: Uuid,
  effectiveFrom: z.string(),
  ...planTerms,
  createdAt: z.string(),
});
export type CommissionPlanVersion = z.infer<typeof CommissionPlanVersionSchema>;

/**
 * The sort comes after the spread, so it would replace a field of that name among the common ones.
 */
export const CommissionPlanListQuerySchema = z.object({
  ...listQueryFields,
  sort: CommissionSortSchema.nullish(),
});
export type CommissionPlanListQuery = z.infer<typeof CommissionPlanListQuerySchema>;
