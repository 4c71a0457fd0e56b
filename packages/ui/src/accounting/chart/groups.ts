import type { AccountType } from "#shared/accounting/accounts.ts";
import type { AccountsSummary } from "#shared/reports/accounting-overview.ts";
import { sumAmountsExact } from "#ui/lib/money-format.ts";

/** The groups beside the chart, in their order. */
export const ACCOUNT_TYPE_GROUPS = {
  asset: ["asset"],
  liability: ["liability"],
  equity: ["equity"],
  income: ["income"],
  cogs: ["cogs"],
  expense: ["direct_expense", "indirect_expense"],
} as const satisfies Record<string, readonly AccountType[]>;
export type AccountTypeGroup = keyof typeof ACCOUNT_TYPE_GROUPS;

/** What the shop earns and spends comes before what it has and owes. */
export const CHART_SECTION_TYPE_ORDER: readonly AccountType[] = [
  "income",
  "cogs",
  "direct_expense",
  "indirect_expense",
  "asset",
  "liability",
  "equity",
];

export const isOfGroup = (type: AccountType, group: AccountTypeGroup | null) =>
  group === null || ACCOUNT_TYPE_GROUPS[group].some((one) => one === type);

export function groupTotals(summary: AccountsSummary | undefined, group: AccountTypeGroup) {
  const types = summary?.groups.filter(({ type }) => isOfGroup(type, group)) ?? [];
  return {
    count: types.reduce((sum, { accountCount }) => sum + accountCount, 0),
    balance: sumAmountsExact(...types.map(({ balance }) => balance)),
  };
}
