/*
 * Checks the rows that the profit and loss and the cash book hand to an export, and the debts that
 * the balance sheet derives from its totals. Small builders fill in the figures and tree fields,
 * so an expected table shows only what matters. Money stays a string in the expected cells, while
 * a change in percent is a number or null.
 */
import { expect, test } from "vitest";
import type { CashBookResponse, CashBookRow } from "#shared/reports/cash-statements.ts";
import type { PlLine, ProfitLossResponse } from "#shared/reports/statements.ts";
import { outsideLiabilities } from "../balance-sheet/balance-sheet.ts";
import { cashBookExport } from "../cash-book/cash-book.ts";
import { profitLossExport } from "../profit-loss/profit-loss.ts";
import { statementLine } from "./lines.fixture.ts";

/**
 * No expected row holds the change amount, so its 0.00 need not agree with the other figures.
 */
const figures = (current: string, changePct: string | null) => ({
  current,
  previous: "80.00",
  change: "0.00",
  changePct,
});
const line = (name: string, more: Parameters<typeof statementLine>[1]): PlLine => ({
  ...statementLine(name, more),
  ...figures("90.00", "12.5"),
});
/**
 * Counter sits under Shop at depth 1, so it drops out without detail. The cogs section has no
 * lines and a zero total, and neither expected table has a row for it.
 */
const profitLoss: Omit<ProfitLossResponse, "metrics"> = {
  period: { from: "2026-09-01", to: "2026-09-30" },
  comparisonPeriod: { from: "2026-08-01", to: "2026-08-31" },
  sections: [
    {
      key: "sales",
      kind: "accounts",
      lines: [line("Shop", { kind: "group" }), line("Counter", { parentKey: "Shop", depth: 1 })],
      total: figures("90.00", "12.5"),
    },
    { key: "cogs", kind: "accounts", lines: [], total: figures("0.00", null) },
    { key: "gross_profit", kind: "computed", lines: [], total: figures("90.00", null) },
  ],
};

test.each([
  [
    "compared and detailed",
    [true, true],
    [
      ["Trading account"],
      ["Sales Accounts", "90.00", "80.00", 12.5],
      ["    Shop", "90.00", "80.00", 12.5],
      ["        Counter", "90.00", "80.00", 12.5],
      ["Gross Profit", "90.00", "80.00", null],
      ["Profit & Loss account"],
    ],
  ],
  [
    "by itself",
    [false, false],
    [
      ["Trading account"],
      ["Sales Accounts", "90.00"],
      ["    Shop", "90.00"],
      ["Gross Profit", "90.00"],
      ["Profit & Loss account"],
    ],
  ],
] as const)("the profit and loss is exported %s", (_, [isCompared, isDetailed], rows) => {
  expect(profitLossExport(profitLoss, isCompared, isDetailed).rows).toEqual(rows);
});

test("the cash book is exported between its balances, with nothing where nothing moved", () => {
  // Three named particulars and two more become "Sales, CGST, SGST, +2". The payment of 0.00 turns
  // into null in its row, while the totals keep theirs as "0.00".
  const row: CashBookRow = {
    ...{ entryId: "e1", entryNumber: "JE-1", entryDate: "2026-09-05", sourceType: "bill", sourceId: null },
    ...{ sourceLabel: null, narration: null, particulars: ["Sales", "CGST", "SGST"], moreParticulars: 2 },
    ...{ receipt: "50.00", payment: "0.00", balance: "150.00" },
  };
  const account = { id: "cash", code: "1101", name: "Till", kind: "cash" as const };
  const book: CashBookResponse = {
    ...{ account, accounts: [account], period: { from: null, to: null }, rows: [row], nextCursor: null },
    ...{ opening: "100.00", totalReceipts: "50.00", totalPayments: "0.00", closing: "150.00" },
  };
  const { rows, totals } = cashBookExport(book);
  expect([...rows, totals]).toEqual([
    [null, null, "Opening balance", null, null, null, "100.00"],
    ["2026-09-05", "JE-1", "Sales, CGST, SGST, +2", null, "50.00", null, "150.00"],
    [null, null, "Closing balance", null, null, null, "150.00"],
    [null, null, null, null, "50.00", "0.00", null],
  ]);
});

test("a balance sheet opens with amounts of any size: that is where a mistyped one is looked for", () => {
  // With no sections there is no capital to take off, so the total must come back digit for digit.
  // Doubles of this size are 1 apart, so a detour through Number would lose the .50.
  expect(outsideLiabilities({ sections: [], totalLiabilities: "8901234567890123.50" })).toBe(
    "8901234567890123.50",
  );
});
