/*
 * Requests for commission plans and for what is earned and paid out. Plans are kept through
 * `commissionPlans`; `commission` reads entries, their summary and the balances, and records
 * payouts. A payout that got no answer may have been done all the same, so `pay` and `payouts`
 * belong together: look through the second before sending the first again.
 */
import type {
  CommissionBalance,
  CommissionBalanceQuery,
  CommissionEntryListQuery,
  CommissionEntryResponse,
  CommissionPayoutListQuery,
  CommissionPayoutResponse,
  CommissionPayResult,
  CommissionSummary,
  CreateCommissionPayoutSchema,
} from "#shared/commerce/commission.ts";
import type {
  CommissionPlanListQuery,
  CommissionPlanResponse,
  CommissionPlanVersion,
  CreateCommissionPlanSchema,
  UpdateCommissionPlanSchema,
} from "#shared/commerce/commission-plans.ts";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import { type Filters, get, type Page, patch, path, post, remove, type Sent } from "../calls.ts";

export const commissionPlans = {
  list: (filters?: Filters<CommissionPlanListQuery>) =>
    get<Page<CommissionPlanResponse>>(path`/commission-plans`, filters),
  // Inside the arrow function `get` is the imported helper: a key of the object makes no variable,
  // so this does not call itself.
  get: (id: string) => get<CommissionPlanResponse>(path`/commission-plans/${id}`),
  create: (plan: Sent<typeof CreateCommissionPlanSchema>) =>
    post<CommissionPlanResponse>(path`/commission-plans`, plan),
  update: (id: string, changes: Sent<typeof UpdateCommissionPlanSchema>) =>
    patch<CommissionPlanResponse>(path`/commission-plans/${id}`, changes),
  delete: (id: string) => remove(path`/commission-plans/${id}`),
  versions: (id: string) => get<CommissionPlanVersion[]>(path`/commission-plans/${id}/versions`),
};

export const commission = {
  entries: (filters?: Filters<CommissionEntryListQuery>) =>
    get<Page<CommissionEntryResponse>>(path`/commission/entries`, filters),
  // Takes the same filter type as `entries`, so one filter object can serve both the list and its
  // summary.
  summary: (filters?: Filters<CommissionEntryListQuery>) =>
    get<CommissionSummary>(path`/commission/summary`, filters),
  balances: (filters?: Filters<CommissionBalanceQuery>) =>
    get<CommissionBalance[]>(path`/commission/balances`, filters),
  pay: (payout: Sent<typeof CreateCommissionPayoutSchema>) =>
    post<CommissionPayResult>(path`/commission/payouts`, payout),
  /** Whatever branch is in view: a payout whose answer was lost is looked for here. */
  payouts: (filters?: Filters<CommissionPayoutListQuery>) =>
    get<Page<CommissionPayoutResponse>>(path`/commission/payouts`, filters, ALL_BRANCHES),
};
