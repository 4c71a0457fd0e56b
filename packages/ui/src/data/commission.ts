import { useQuery } from "@tanstack/react-query";
import type {
  CommissionEntryFilter,
  CommissionEntryListQuery,
  CommissionPayoutResponse,
  CommissionSummaryQuery,
} from "#shared/commerce/commission.ts";
import type { CommissionPlanResponse } from "#shared/commerce/commission-plans.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { furtherMoney } from "./further.ts";
import { lookFirst } from "./look-first.ts";
import { shows } from "./once-write.ts";
import { everyPage, type MaybeId, useById, usePages } from "./reads.ts";
import { useSaveOnce, useUpdate } from "./writes.ts";

type CommissionScope = Filters<CommissionSummaryQuery>;
type CommissionEntryFilters = Filters<Omit<CommissionEntryListQuery, "limit" | "cursor" | "withTotal">>;
const COMMISSION_PAGE_SIZE = 50;

const commissionPlanQueryKeys = {
  list: ["commission-plans", "list"],
  detail: (id: MaybeId) => ["commission-plans", "detail", id ?? "missing"],
  versions: (id: MaybeId) => ["commission-plans", "versions", id ?? "missing"],
} as const;

const commissionEntryQueryKeys = {
  list: (filter: object) => ["commission-entries", "list", filter],
  summary: (filter: object) => ["commission-entries", "summary", filter],
  counts: (filter: object) => ["commission-entries", "counts", filter],
  balances: ["commission-entries", "balances", "all"],
  balance: (id: MaybeId) => ["commission-entries", "balances", "one", id || "none"],
} as const;

/** All of them: they are chosen from, and give their names to lists. */
export const useCommissionPlans = () =>
  useQuery({
    enabled: usePermission("commission.view"),
    queryKey: commissionPlanQueryKeys.list,
    queryFn: async () => {
      const query = { limit: COMMISSION_PAGE_SIZE, sort: "name", order: "asc" } as const;
      const plans: CommissionPlanResponse[] = [];
      for await (const { items } of everyPage((cursor) => api.commissionPlans.list({ ...query, cursor })))
        plans.push(...items);
      return plans;
    },
  });

export const useCommissionPlan = (id: MaybeId) =>
  useById(commissionPlanQueryKeys.detail(id), id, api.commissionPlans.get);

export const useCommissionPlanVersions = (id: MaybeId) =>
  useById(commissionPlanQueryKeys.versions(id), id, api.commissionPlans.versions);

const newPlan = lookFirst(api.commissionPlans.create, async (plan) =>
  (await api.commissionPlans.list({ search: plan.name, limit: 100 })).items.filter((row) => shows(row, plan)),
);
export const useCreateCommissionPlan = () =>
  useSaveOnce({ ...newPlan, about: ({ name }) => `commission plan ${name}`, nameOf: ({ name }) => name });
export const useUpdateCommissionPlan = () => useUpdate(api.commissionPlans.update);

export const useCommissionEntries = (filter: CommissionEntryFilters) =>
  usePages(commissionEntryQueryKeys.list(filter), (cursor) =>
    api.commission.entries({ ...filter, limit: COMMISSION_PAGE_SIZE, withTotal: true, cursor }),
  );

export const useCommissionSummary = (scope: CommissionScope) =>
  useQuery({
    queryKey: commissionEntryQueryKeys.summary(scope),
    queryFn: () => api.commission.summary(scope),
  });

/** How many entries each tab of the ledger holds, whichever is open. */
export const useCommissionStatusCounts = (scope: CommissionScope) =>
  useQuery({
    queryKey: commissionEntryQueryKeys.counts(scope),
    staleTime: 30_000,
    queryFn: async () => {
      const count = async (status: CommissionEntryFilter) => {
        const { total = 0 } = await api.commission.entries({ ...scope, status, limit: 1, withTotal: true });
        return total;
      };
      const [all, unpaid, paid, reversed] = await Promise.all([
        count("all"),
        count("unpaid"),
        count("paid"),
        count("reversed"),
      ]);
      return { all, unpaid, paid, reversed };
    },
  });

/** What each salesperson is owed. Money is paid by it: it is read anew each time it is shown. */
export const useCommissionBalances = () =>
  useQuery({
    queryKey: commissionEntryQueryKeys.balances,
    staleTime: 0,
    queryFn: () => api.commission.balances(),
  });

export const useCommissionBalance = (salespersonId: MaybeId) =>
  useQuery({
    queryKey: commissionEntryQueryKeys.balance(salespersonId),
    enabled: Boolean(salespersonId),
    staleTime: 0,
    queryFn: async () => (await api.commission.balances({ salespersonId }))[0] ?? null,
  });

export type CommissionPayout = Omit<Parameters<typeof api.commission.pay>[0], "idempotencyKey">;

const newPayout = lookFirst<CommissionPayout, CommissionPayoutResponse>(
  async (payout, idempotencyKey) => (await api.commission.pay({ ...payout, idempotencyKey })).payout,
  async ({ salespersonId, amount, paidAt: day }) => {
    const { items } = await api.commission.payouts({ salespersonId, dateFrom: day, dateTo: day, limit: 100 });
    return items.filter((made) => shows(made.amount, amount));
  },
);
export const usePayCommission = () =>
  useSaveOnce({
    ...newPayout,
    about: ({ salespersonId }) => `commission payout to ${salespersonId}`,
    nameOf: ({ amount, salespersonName }) =>
      [formatRupees(amount), salespersonName].filter(Boolean).join(" · "),
    further: (saved, again) => furtherMoney([saved], [again]),
    isOfBranch: true,
  });
