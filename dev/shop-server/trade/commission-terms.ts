import type { CommissionPlanFields, CommissionPlanVersion } from "#shared/commerce/commission-plans.ts";
import { divRound, lesser, type Paise, rateToBps, toPaise } from "#shared/money/paise.ts";

export type CommissionTerms = Omit<
  CommissionPlanVersion,
  "id" | "commissionPlanId" | "effectiveFrom" | "createdAt"
>;

/** Where the salesperson's calendar month stands without the bill in question. */
export interface CommissionMonth {
  sales: Paise;
  bills: number;
  earned: Paise;
}

/** What counts of a plan's fields: those of another type are ignored. */
export function termsOf(plan: Omit<CommissionPlanFields, "name">): CommissionTerms {
  const { type } = plan;
  return {
    type,
    flatAmount: (type === "flat" && plan.flatAmount) || null,
    percentageRate: (type === "percentage" && plan.percentageRate) || null,
    tieredMetric: (type === "tiered" && plan.tieredMetric) || null,
    tieredSlabs: (type === "tiered" && plan.tieredSlabs) || [],
    maxPerBillAmount: plan.maxPerBillAmount ?? null,
    maxPerMonthAmount: plan.maxPerMonthAmount ?? null,
    basisDiscount: plan.basisDiscount ?? "net",
    basisGst: plan.basisGst ?? "excl",
  };
}

/** The bill itself counts for the slab that its month reaches. */
function rateOf(terms: CommissionTerms, basis: Paise, month: () => CommissionMonth): string {
  if (terms.type === "percentage") return terms.percentageRate ?? "0";
  const { sales, bills } = month();
  const reached = terms.tieredMetric === "count" ? BigInt(bills + 1) * 100n : sales + basis;
  return terms.tieredSlabs.findLast((slab) => toPaise(slab.fromAmount) <= reached)?.ratePercent ?? "0";
}

/** What a bill earns. The month is asked for only where the terms look at it. */
export function commissionOn(
  terms: CommissionTerms,
  basis: Paise,
  month: () => CommissionMonth,
): { amount: Paise; rate: string | null } {
  const rate = terms.type === "flat" ? null : rateOf(terms, basis, month);
  let amount = rate === null ? toPaise(terms.flatAmount ?? "0") : shareOf(basis, rate);
  if (terms.maxPerBillAmount) amount = lesser(amount, toPaise(terms.maxPerBillAmount));
  if (terms.maxPerMonthAmount) {
    const room = toPaise(terms.maxPerMonthAmount) - month().earned;
    amount = lesser(amount, room > 0n ? room : 0n);
  }
  return { amount, rate };
}

export const shareOf = (basis: Paise, rate: string): Paise => divRound(basis * rateToBps(rate), 10_000n);
