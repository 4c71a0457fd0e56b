/*
 * Reads commission plans, entries and balances, and creates plans and payouts. Both writes pair a
 * sending function with a search for rows that already look like the input, and that pair is
 * spread into the hook that saves.
 */
import { useQuery } from "@tanstack/react-query";
import type { CommissionEntryListQuery, CommissionPayoutResponse } from "#shared/commerce/commission.ts";
import type { CommissionPlanResponse } from "#shared/commerce/commission-plans.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { furtherMoney } from "./further.ts";
import { lookFirst } from "./look-first.ts";
import { shows } from "./once-write.ts";
import { everyPage, type MaybeId, readOf, usePages } from "./reads.ts";
import { useSaveOnce } from "./writes.ts";

/**
 * The page size and the total are set by the hook below and the cursor belongs to the paging, so
 * callers pass none of them.
 */
type CommissionEntryFilters = Filters<Omit<CommissionEntryListQuery, "limit" | "cursor" | "withTotal">>;
const COMMISSION_PAGE_SIZE = 50;

/** All of them: they are chosen from, and give their names to lists. */
export const useCommissionPlans = () =>
  useQuery({
    enabled: usePermission("commission.view"),
    queryKey: ["commissionPlans", "all"],
    // Pages are joined in the order they come, so the sort by name holds across them: 120 plans
    // arrive as 50, 50 and 20.
    queryFn: async () => {
      const query = { limit: COMMISSION_PAGE_SIZE, sort: "name", order: "asc" } as const;
      const plans: CommissionPlanResponse[] = [];
      for await (const { items } of everyPage((cursor) => api.commissionPlans.list({ ...query, cursor })))
        plans.push(...items);
      return plans;
    },
  });

const newPlan = lookFirst(api.commissionPlans.create, async (plan) =>
  (await api.commissionPlans.list({ search: plan.name, limit: 100 })).items.filter((row) => shows(row, plan)),
);
export const useCreateCommissionPlan = () =>
  useSaveOnce({ ...newPlan, about: ({ name }) => `commission plan ${name}`, nameOf: ({ name }) => name });

export const useCommissionEntries = (filter: CommissionEntryFilters) =>
  usePages(api.commission.entries, { ...filter, limit: COMMISSION_PAGE_SIZE, withTotal: true });

export const useCommissionBalance = (salespersonId: MaybeId) =>
  useQuery({
    ...readOf(api.commission.balances, salespersonId ? { salespersonId } : null),
    staleTime: 0,
    // An empty answer becomes null, which keeps "no balance" apart from undefined, when nothing
    // has been read yet.
    select: ([balance]) => balance ?? null,
  });

/**
 * The key is left out because it reaches the sending function as an argument of its own, not as
 * part of what was entered.
 */
export type CommissionPayout = Omit<Parameters<typeof api.commission.pay>[0], "idempotencyKey">;

const newPayout = lookFirst<CommissionPayout, CommissionPayoutResponse>(
  async (payout, idempotencyKey) => (await api.commission.pay({ ...payout, idempotencyKey })).payout,
  async ({ salespersonId, amount, paidAt: day }) => {
    // Both ends of the range are the day of payment, so a payout counts as the same only with
    // equal salesperson, day and amount; an equal amount paid the day before is not found.
    const { items } = await api.commission.payouts({ salespersonId, dateFrom: day, dateTo: day, limit: 100 });
    return items.filter((made) => shows(made.amount, amount));
  },
);
export const usePayCommission = () =>
  useSaveOnce({
    ...newPayout,
    about: ({ salespersonId }) => `commission payout to ${salespersonId}`,
    // A missing name is dropped together with its separator, which leaves the amount alone.
    nameOf: ({ amount, salespersonName }) =>
      [formatRupees(amount), salespersonName].filter(Boolean).join(" · "),
    further: (saved, again) => furtherMoney([saved], [again]),
    isOfBranch: true,
  });
