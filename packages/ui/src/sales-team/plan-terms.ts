/*
 * Turns the terms of a commission plan into the short texts that screens show: a label for
 * choosing it, a summary line, and rows of bands with their rates. Each of these asks for flat
 * first, then percentage, and treats whatever is left as tiered. Stored amounts are tidied before
 * a sign or unit is joined to them. Apart from the texts, the last function picks which version of
 * a plan applies on a given day.
 */
import type { CommissionPlanResponse, CommissionPlanVersion } from "#shared/commerce/commission-plans.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatCount, tidyAmountText } from "#ui/lib/money-format.ts";

export const COMMISSION_TYPE_TONES = { flat: "neutral", percentage: "accent", tiered: "warning" } as const;

type Terms = Pick<
  CommissionPlanResponse,
  "type" | "flatAmount" | "percentageRate" | "tieredMetric" | "tieredSlabs"
>;

const rupees = (amount: string | null) => translate("common.currencySymbol") + tidyAmountText(amount);
/**
 * Any metric other than count, null included, reads as revenue.
 */
const metricText = ({ tieredMetric }: Terms) =>
  translate(tieredMetric === "count" ? "commission.list.countBased" : "commission.list.revenueBased");

/** "Standard - 2%", where a plan is chosen. */
export function planOptionLabel(plan: Terms & { name: string }): string {
  if (plan.type === "flat") return `${plan.name} - ${rupees(plan.flatAmount)}`;
  if (plan.type === "percentage") return `${plan.name} - ${tidyAmountText(plan.percentageRate)}%`;
  return `${plan.name} (${metricText(plan)})`;
}

/** What a plan pays, below its name in the list of plans. */
export function planSummaryLabel(plan: Terms): string {
  if (plan.type === "flat") return `${rupees(plan.flatAmount)} ${translate("commission.list.perBill")}`;
  if (plan.type === "percentage") {
    return `${tidyAmountText(plan.percentageRate)}% ${translate("commission.list.ofEachBill")}`;
  }
  return `${metricText(plan)} · ${translate("commission.list.monthly")}`;
}

/** What the salesperson earns on which bills. */
export function planRateRows(
  plan: Terms,
  writeAmount: (amount: string) => string = tidyAmountText,
): { band: string; rate: string }[] {
  // Flat and percentage plans pay alike on every bill, so they give a single row with this band.
  const band = translate("salespersons.form.previewEveryBill");
  if (plan.type === "flat") return [{ band, rate: rupees(plan.flatAmount) }];
  if (plan.type === "percentage") return [{ band, rate: `${tidyAmountText(plan.percentageRate)}%` }];
  // Slabs by count hold numbers of bills, so they carry no currency sign.
  const sign = plan.tieredMetric === "count" ? "" : translate("common.currencySymbol");
  // An end that is null or blank leaves the band open. By count, a slab from 0 to 500 reads "0 -
  // 500", and one from 501 without an end reads "501+".
  return plan.tieredSlabs.map(({ fromAmount, toAmount, ratePercent }) => {
    const from = sign + writeAmount(fromAmount);
    return {
      band: toAmount?.trim() ? `${from} - ${sign}${writeAmount(toAmount)}` : `${from}+`,
      rate: `${tidyAmountText(ratePercent)}%`,
    };
  });
}

/** 50,000 */
export const formatSlabAmount = (amount: string) =>
  amount.trim() !== "" && Number.isFinite(Number(amount)) ? formatCount(Number(amount)) : amount;

/** The terms that a bill of this day earns by. The server lists the newest version first. */
export const versionInForce = (
  versions: readonly CommissionPlanVersion[] | undefined,
  date = businessToday(),
): CommissionPlanVersion | null =>
  versions?.find(({ effectiveFrom }) => effectiveFrom.slice(0, 10) <= date) ?? null;
