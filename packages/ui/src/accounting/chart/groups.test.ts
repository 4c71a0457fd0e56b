/*
 * Checks that groupTotals nets two expense types by side, and reports which side the result falls
 * on.
 */
import { expect, test } from "vitest";
import type { AccountGroupSummary } from "#shared/reports/accounting-overview.ts";
import { groupTotals } from "./groups.ts";

// In the last case debit is usual for expenses, so 1000.00 and -1500.00 give -500.00: the minus is
// dropped, the side turns to credit and the sum counts as unusual.
test.each<[string, AccountGroupSummary["direction"], object]>([
  ["200.00", "debit", { balance: "1200.00", direction: "debit", isUnusual: false }],
  ["200.00", "credit", { balance: "800.00", direction: "debit", isUnusual: false }],
  ["1500.00", "credit", { balance: "500.00", direction: "credit", isUnusual: true }],
])("direct expenses of 1000 Dr and indirect ones of %s %s", (balance, direction, sum) => {
  const groups: AccountGroupSummary[] = [
    { type: "direct_expense", accountCount: 1, balance: "1000.00", direction: "debit" },
    { type: "indirect_expense", accountCount: 2, balance, direction },
  ];
  // groupTotals reads the groups alone; the other fields just complete the type.
  const summary = { groups, activeCount: 3, totalDebit: "0.00", totalCredit: "0.00", isBalanced: true };
  expect(groupTotals(summary, "expense")).toEqual({ count: 3, ...sum });
});
