/*
 * Opens the cash book and the balance sheet in a browser against a test server, and checks what a
 * reader sees there. One test switches the money account through a refused answer and back again;
 * the other shows a balance sheet whose sides disagree. Both start from the common answers in
 * `shop` and add the route of their own report.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CashBookResponse } from "#shared/reports/cash-statements.ts";
import type { BalanceSheetResponse } from "#shared/reports/statements.ts";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { statementLine } from "./lines.fixture.ts";

const shop = {
  "GET /api/v1/me": signedIn,
  "GET /api/v1/branches": { branches: [], registrations: [] },
  "GET /api/v1/notifications": { items: [], unreadCount: 0 },
};

const cash = { id: "cash", code: "1101", name: "Till", kind: "cash" as const };
/**
 * With no rows, the opening and closing balances are equal, and the page has to say that nothing
 * moved in the period.
 */
const book: CashBookResponse = {
  account: cash,
  accounts: [cash, { id: "bank", code: "1201", name: "City Bank", kind: "bank" }],
  period: { from: "2026-09-01", to: "2026-09-30" },
  opening: "100.00",
  totalReceipts: "0.00",
  totalPayments: "0.00",
  closing: "100.00",
  rows: [],
  nextCursor: null,
};

test("a bank book that cannot be read leaves the way back to the cash book", async () => {
  const route = "GET /api/v1/reports/cash-book";
  const server = testServer({ ...shop, [route]: book });
  await openPage("/reports/cash-book");
  await expect.element(page.getByText("No receipts or payments in this period")).toBeVisible();

  // The answers are replaced while the page stays open, so it is the next choice of account that
  // meets the refusal.
  server.answers = { ...shop, [route]: new Refused(422, "BUSY") };
  await userEvent.click(page.getByRole("combobox", { name: "Money account" }));
  await userEvent.click(page.getByRole("option", { name: "City Bank" }));
  await expect.element(page.getByText("Could not load this report")).toBeVisible();
  // A refusal carries no account, so the page has to know from elsewhere that the chosen one is a
  // bank.
  await expect.element(page.getByRole("heading", { name: "Bank Book" })).toBeVisible();

  server.answers = { ...shop, [route]: book };
  // The picker must still work after the failure, or the reader would be stuck on the account that
  // cannot be read.
  await userEvent.click(page.getByRole("combobox", { name: "Money account" }));
  await userEvent.click(page.getByRole("option", { name: "Till" }));
  await expect.element(page.getByRole("heading", { name: "Cash Book" })).toBeVisible();
  await expect.element(page.getByText("No receipts or payments in this period")).toBeVisible();
});

const profit = statementLine("Profit", { kind: "computed", computed: "profitCurrentYear" });
/**
 * Liabilities of 60.10 + 30.20 = 90.30 against assets of 100.00 leave the difference of 9.70.
 */
const unbalanced: BalanceSheetResponse = {
  asOf: "2026-09-30",
  financialYear: { start: "2026-04-01", end: "2027-03-31", label: "2026-27" },
  sections: [
    {
      ...{ key: "capital", groupId: "capital", side: "liabilities", name: "Capital", total: "60.10" },
      lines: [{ ...profit, balance: "60.10" }],
    },
    { key: "loans", groupId: "loans", side: "liabilities", name: "Loans", total: "30.20", lines: [] },
    { key: "money", groupId: "money", side: "assets", name: "Money", total: "100.00", lines: [] },
  ],
  retainedEarnings: { priorYears: "0.00", currentYear: "60.10", total: "60.10" },
  totalLiabilities: "90.30",
  totalAssets: "100.00",
  balanced: false,
  difference: "9.70",
};

test("a balance sheet says by how much its sides disagree, and parts the owner's capital from debts", async () => {
  testServer({ ...shop, "GET /api/v1/reports/balance-sheet": unbalanced });
  await openPage("/reports/balance-sheet");
  await expect.element(page.getByRole("alert")).toHaveTextContent("Difference: ₹9.70.");
  // Looked up by guide id because capital and profit are both ₹60.10 here, so the amount alone
  // would not tell them apart.
  const figure = (name: string) => document.querySelector(`[data-guide-id="reports.bs.metric-${name}"]`);
  // A plain querySelector does not wait as a locator does, so the poll repeats until all three
  // figures are there. Liabilities show 30.20, the total of 90.30 less the capital of 60.10.
  await expect
    .poll(() => ["capital", "liabilities", "profit"].map((name) => figure(name)?.textContent))
    .toEqual([
      "Capital Account₹60.10As at 30 Sep 2026",
      "Loans & Liabilities₹30.20As at 30 Sep 2026",
      "Profit this year₹60.102026-27",
    ]);
});
