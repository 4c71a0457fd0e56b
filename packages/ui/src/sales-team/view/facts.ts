import type { CommissionSummary } from "#shared/commerce/commission.ts";
import type { CommissionPlanResponse } from "#shared/commerce/commission-plans.ts";
import type { SalespersonStatsResponse } from "#shared/commerce/salespersons.ts";

/** What is read about a salesperson; undefined while it is not known. */
export interface SalespersonFacts {
  stats: SalespersonStatsResponse | undefined;
  plan: CommissionPlanResponse | undefined;
  /** Of this month. */
  earnings: CommissionSummary | undefined;
  /** Since when the plan's terms hold. */
  effectiveFrom: string | null;
}
