/*
 * Checks how ledger lines are merged and which side a balance is named on, using amounts as
 * strings, the way the server sends them. No page is needed, as both functions are pure.
 */
import { expect, test } from "vitest";
import type { LedgerRow } from "#shared/accounting/account-ledgers.ts";
import type { RateRow } from "#shared/accounting/rate-ledgers.ts";
import { balanceSide, mergeRateSplitRows } from "./rows.ts";

const rate = (percent: string): RateRow => ({
  rate: percent,
  kind: "intra",
  returns: false,
  untagged: false,
});

/**
 * Amounts default to a credit with no rate; more comes last and so overrides.
 */
const line = (
  entryId: string,
  credit: string,
  balance: string,
  more: Partial<LedgerRow> = {},
): LedgerRow => ({
  entryId,
  entryNumber: entryId,
  entryDate: "2026-09-05",
  narration: null,
  sourceType: "bill",
  sourceId: null,
  sourceLabel: null,
  contraAccount: null,
  partyName: null,
  debit: "0.00",
  credit,
  runningBalance: balance,
  rate: null,
  ...more,
});

test("a posting that was split by rate reads as one row; its other side and untagged lines stay apart", () => {
  const items = mergeRateSplitRows([
    line("e1", "100.10", "100.10", { rate: rate("18") }),
    line("e1", "50.20", "150.30", { rate: rate("5") }),
    line("e1", "10.00", "160.30"),
    line("e1", "0.00", "155.30", { debit: "5.00" }),
    line("e2", "1.00", "156.30"),
    line("e2", "2.00", "158.30"),
  ]);
  // 100.10 + 50.20 + 10.00 = 160.30: the line without a rate joins because the one before it has
  // one. The debit stays apart, and so do both e2 lines, where neither has a rate.
  const seen = items.map(({ row, parts }) => [row.entryId, row.credit, row.runningBalance, parts.length]);
  expect(seen).toEqual([
    ["e1", "160.30", "160.30", 3],
    ["e1", "0.00", "155.30", 0],
    ["e2", "1.00", "156.30", 0],
    ["e2", "2.00", "158.30", 0],
  ]);
});

// Zero counts as the account's own side, hence Dr for an expense.
test.each([
  ["-500.00", "asset", "Cr"],
  ["250.00", "liability", "Cr"],
  ["-1.00", "income", "Dr"],
  ["0.00", "indirect_expense", "Dr"],
] as const)("a balance of %s on an account of %s stands on %s", (balance, type, side) => {
  expect(balanceSide(balance, type)).toBe(side);
});
