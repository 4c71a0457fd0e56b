import type { AccountType, BalanceDirection } from "#shared/accounting/accounts.ts";
import type { AccountGroupSummary, AccountsSummary } from "#shared/reports/accounting-overview.ts";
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

const CREDIT_GROUPS: readonly AccountTypeGroup[] = ["liability", "equity", "income"];

/** The balance of several types of account; `direction` is its side, and the usual one of an even balance. */
function sidedSum(types: readonly AccountGroupSummary[], group: AccountTypeGroup) {
  const usual: BalanceDirection = CREDIT_GROUPS.includes(group) ? "credit" : "debit";
  const other: BalanceDirection = usual === "debit" ? "credit" : "debit";
  const signed = types.map(({ balance, direction }) => (direction === usual ? balance : `-${balance}`));
  const sum = sumAmountsExact(...signed);
  const isUnusual = sum.startsWith("-");
  return { balance: isUnusual ? sum.slice(1) : sum, direction: isUnusual ? other : usual, isUnusual };
}

export function groupTotals(summary: AccountsSummary | undefined, group: AccountTypeGroup) {
  const types = summary?.groups.filter(({ type }) => isOfGroup(type, group)) ?? [];
  return {
    count: types.reduce((sum, { accountCount }) => sum + accountCount, 0),
    ...sidedSum(types, group),
  };
}
