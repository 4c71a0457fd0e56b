/*
 * Converts between a stored commission plan and the values of its form, and checks those values
 * before they are sent. Amounts remain text as typed, and terms of types that are not chosen
 * remain too; both are settled only when the payload is built. Changes are found by comparing two
 * payloads and not two forms, so differences that would not be sent do not count. The payload
 * builder fills gaps instead of refusing them, which is why the faults have to be checked first.
 */
import type {
  CommissionBasisDiscount,
  CommissionBasisGst,
  CommissionMetric,
  CommissionPlanResponse,
  CommissionType,
  CreateCommissionPlan,
} from "#shared/commerce/commission-plans.ts";
import { PercentString } from "#shared/money/text-forms.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { type Changes, changedFields } from "#ui/kit/record/changes.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";

/** A row of the slab table, as typed. Where it begins follows from the row before. */
export type SlabRow = Record<"toAmount" | "ratePercent", string>;

/**
 * The two Enabled flags exist only in the form. On the server a limit that is off is a null
 * amount.
 */
export interface PlanFormValues {
  name: string;
  type: CommissionType;
  flatAmount: string;
  percentageRate: string;
  tieredMetric: CommissionMetric;
  tieredSlabs: SlabRow[];
  maxPerBillEnabled: boolean;
  maxPerBillAmount: string;
  maxPerMonthEnabled: boolean;
  maxPerMonthAmount: string;
  basisDiscount: CommissionBasisDiscount;
  basisGst: CommissionBasisGst;
}

/**
 * Open at its end, so alone it covers everything from 0. The defaults and planToForm share this
 * one object, so a row must be replaced and not changed in place.
 */
export const DEFAULT_COMMISSION_SLAB: SlabRow = { toAmount: "", ratePercent: "0" };
export const MAX_COMMISSION_SLABS = 20;

/**
 * Cannot be saved as it stands: the name is empty and its only slab pays 0%.
 */
export const COMMISSION_PLAN_FORM_DEFAULTS: PlanFormValues = {
  name: "",
  type: "tiered",
  flatAmount: "",
  percentageRate: "",
  tieredMetric: "revenue",
  tieredSlabs: [DEFAULT_COMMISSION_SLAB],
  maxPerBillEnabled: false,
  maxPerBillAmount: "",
  maxPerMonthEnabled: false,
  maxPerMonthAmount: "",
  basisDiscount: "net",
  basisGst: "excl",
};

export function planToForm(plan: CommissionPlanResponse): PlanFormValues {
  // fromAmount is left out, as it is derived again from the row before. Tidying here and in
  // sentAmount makes an untouched plan compare as unchanged.
  const slabs = plan.tieredSlabs.map(({ toAmount, ratePercent }) => ({
    toAmount: tidyAmountText(toAmount),
    ratePercent: tidyAmountText(ratePercent),
  }));
  // A plan of another type may have no slabs and no metric. One default row and revenue are filled
  // in, so that switching it to tiered starts from a usable table.
  return {
    name: plan.name,
    type: plan.type,
    flatAmount: tidyAmountText(plan.flatAmount),
    percentageRate: tidyAmountText(plan.percentageRate),
    tieredMetric: plan.tieredMetric ?? "revenue",
    tieredSlabs: slabs.length > 0 ? slabs : [DEFAULT_COMMISSION_SLAB],
    maxPerBillEnabled: plan.maxPerBillAmount !== null,
    maxPerBillAmount: tidyAmountText(plan.maxPerBillAmount),
    maxPerMonthEnabled: plan.maxPerMonthAmount !== null,
    maxPerMonthAmount: tidyAmountText(plan.maxPerMonthAmount),
    basisDiscount: plan.basisDiscount,
    basisGst: plan.basisGst,
  };
}

/** One above the end of the row before: 501 after 500. Nothing after an end that is open or no number. */
export function derivedSlabFrom(slabs: readonly SlabRow[], index: number): string {
  if (index === 0) return "0";
  // The empty end has to be caught before Number, which reads "" as 0 and would make the next slab
  // begin at 1.
  const end = slabs[index - 1]?.toAmount.trim();
  return end && Number.isFinite(Number(end)) ? tidyAmountText(String(Number(end) + 1)) : "";
}

/** As it comes back from the server: 2.50 is 2.5, and no change. */
const sentAmount = (typed: string) => tidyAmountText(typed) || null;

/**
 * A limit per bill goes only with a percentage plan, one per month with any type. A limit that is
 * off is sent as null, even if an amount is still typed in its input.
 */
const capsOf = (form: PlanFormValues) => ({
  maxPerBillAmount:
    form.type === "percentage" && form.maxPerBillEnabled ? sentAmount(form.maxPerBillAmount) : null,
  maxPerMonthAmount: form.maxPerMonthEnabled ? sentAmount(form.maxPerMonthAmount) : null,
});

/**
 * Text that is no number becomes NaN, which is above nothing, so "abc" fails like an amount that
 * is too low. Blank text counts as 0.
 */
const isAbove = (typed: string, limit: number) => Number(typed) > limit;
const isRate = (typed: string) => PercentString.safeParse(typed.trim()).success;

/** Only the last slab may be open, and each ends above the one before. Half a bill would lie in none. */
export function slabFault(
  { tieredSlabs: slabs, tieredMetric }: Pick<PlanFormValues, "tieredSlabs" | "tieredMetric">,
  index: number,
): TextKey | undefined {
  // The checks run in order and the first fault is returned. An index without a row reads as two
  // empty strings.
  const { toAmount = "", ratePercent = "" } = slabs[index] ?? {};
  if (toAmount.trim() === "" && index < slabs.length - 1) return "commission.editor.slabEndRequired";
  // The first row is measured against 0. After an end of 50000, an end of 400 is too low. An empty
  // end before this one counts as 0 here, as that row has a fault of its own.
  if (toAmount.trim() !== "" && !isAbove(toAmount, Number(slabs[index - 1]?.toAmount ?? 0))) {
    return "commission.editor.slabEndTooLow";
  }
  // An open end passes, because Number reads it as 0, which is whole. An end of 10.5 does not.
  if (tieredMetric === "count" && !Number.isInteger(Number(toAmount)))
    return "commission.editor.slabEndWhole";
  return isRate(ratePercent) ? undefined : "commission.editor.rateRequired";
}

/** What must be mended before the plan is sent. The server knows an update's fields only one by one. */
export function planFaults(form: PlanFormValues) {
  const { type, tieredSlabs: slabs } = form;
  const cap = (isOn: boolean, amount: string): TextKey | undefined => {
    // Whatever is left in the input of a limit that is off is not checked.
    if (!isOn) return undefined;
    // Sent as they are, such limits would limit nothing.
    if (!amount.trim()) return "commission.editor.capRequired";
    return isAbove(amount, 0) ? undefined : "commission.editor.capPositive";
  };
  const when = (isWrong: boolean, fault: TextKey) => (isWrong ? fault : undefined);
  const { percentageRate: rate } = form;
  // The keys are names of form fields, and undefined means nothing is wrong. For the slabs, ??
  // moves on only while no fault was found: first the rows in order, then an empty table, then a
  // table in which no slab pays more than 0%. One paying slab is enough for that last test.
  return {
    name: when(!form.name.trim(), "commission.editor.nameRequired"),
    flatAmount: when(type === "flat" && !isAbove(form.flatAmount, 0), "commission.editor.amountRequired"),
    percentageRate: when(
      type === "percentage" && !(isAbove(rate, 0) && isRate(rate)),
      "commission.editor.rateRequired",
    ),
    tieredSlabs:
      type === "tiered"
        ? (slabs.map((_, index) => slabFault(form, index)).find(Boolean) ??
          when(slabs.length === 0, "commission.editor.slabRequired") ??
          // Such a plan would pay nothing.
          when(!slabs.some(({ ratePercent }) => isAbove(ratePercent, 0)), "commission.editor.rateRequired"))
        : undefined,
    maxPerBillAmount: cap(type === "percentage" && form.maxPerBillEnabled, form.maxPerBillAmount),
    maxPerMonthAmount: cap(form.maxPerMonthEnabled, form.maxPerMonthAmount),
  };
}

export function formToPlanPayload(form: PlanFormValues): CreateCommissionPlan {
  // This also runs on half-typed values, since planChanges calls it while the user types, so it
  // must always give a result. A start that cannot be derived becomes "1" and an empty rate
  // becomes "0".
  const { type, tieredSlabs: slabs } = form;
  const isTiered = type === "tiered";
  return {
    name: form.name.trim(),
    type,
    flatAmount: type === "flat" ? sentAmount(form.flatAmount) : null,
    percentageRate: type === "percentage" ? sentAmount(form.percentageRate) : null,
    tieredMetric: isTiered ? form.tieredMetric : null,
    tieredSlabs: isTiered
      ? slabs.map(({ toAmount, ratePercent }, index) => ({
          fromAmount: derivedSlabFrom(slabs, index) || "1",
          toAmount: sentAmount(toAmount),
          ratePercent: sentAmount(ratePercent) ?? "0",
        }))
      : null,
    ...capsOf(form),
    basisDiscount: form.basisDiscount,
    basisGst: form.basisGst,
  };
}

/** What to send of an edited plan; the terms of a type only mean something together. */
export const planChanges = (before: PlanFormValues, now: PlanFormValues): Changes<CreateCommissionPlan> =>
  changedFields(formToPlanPayload(before), formToPlanPayload(now), [
    ["type", "flatAmount", "percentageRate", "tieredMetric", "tieredSlabs"],
  ]);
