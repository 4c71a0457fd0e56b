/*
 * Runs against one shop that all the tests share. An expense, a voucher and a refund are entered
 * while the module loads, and the first tests then hold the reports against each other instead of
 * against fixed figures. Later tests add to the same books or switch a setting on, so their order
 * matters. The loan and the fridge are dated in two separate past months, and each of those tests
 * asks only for its own month.
 */
import { expect, test } from "vitest";
import type { AccountResponse } from "#shared/accounting/accounts.ts";
import type { Page } from "#shared/commerce/fields.ts";
import type { ReturnableBill, ReturnableInvoice } from "#shared/commerce/sales-returns.ts";
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { CashBookResponse, CashFlowResponse } from "#shared/reports/cash-statements.ts";
import type {
  BalanceSheetResponse,
  ProfitLossResponse,
  TrialBalanceResponse,
} from "#shared/reports/statements.ts";
import type { ReportTable } from "#shared/reports/tables.ts";
import { financialYearStartYear } from "#shared/rules/business-date.ts";
import { ALL_BRANCHES, BRANCH_HEADER } from "#shared/server/headers.ts";
import { seededId } from "../seed/ids.ts";
import { openShop, today } from "../shop.fixture.ts";

const { till } = await openShop();

const year = `from=${financialYearStartYear(today)}-04-01&to=${today}`;
const enter = <Answer>(path: string, body: object) => till.get<Answer>(`POST /api/v1${path}`, body);

/**
 * Read once, before any test adds an account. Accounts made later are therefore not found by code
 * here, and the tests use the id from the answer that created them.
 */
const { items: chart } = await till.get<Page<AccountResponse>>("GET /api/v1/accounting/accounts");
const account = (code: string) => chart.find((row) => row.code === code)?.id;

/** An expense, a voucher and a refund move money in ways that no bill does. */
async function trade() {
  const [category] = await till.get<{ id: string }[]>("GET /api/v1/expenses/categories");
  const paid = { categoryId: category?.id, paymentMethod: "cash" };
  await enter("/expenses", { ...paid, description: "Tea", totalAmount: "118", expenseDate: today });
  // Both lines carry 500, one as debit and one as credit, so the voucher balances. Only the second
  // touches 1101, the account that the later tests also pay from and into.
  const lines = [
    { accountId: account("3100"), debit: "500" },
    { accountId: account("1101"), credit: "500" },
  ];
  await enter("/accounting/vouchers", { type: "payment", voucherDate: today, lines });

  // Set before the return is entered, because the first returnable invoice may belong to a branch
  // other than the till's.
  await till.get("PUT /api/v1/settings/billing", { value: { allowCrossBranchReturns: true } });
  const { items: invoices } = await till.get<{ items: ReturnableInvoice[] }>(
    "GET /api/v1/returns/returnable-invoices",
  );
  const bill = await till.get<ReturnableBill>(`GET /api/v1/returns/returnable/${invoices[0]?.billId}`);
  const goods = [{ billItemId: bill.lines[0]?.billItemId, quantity: "1" }];
  await enter("/returns", { billId: bill.billId, lines: goods, reason: "defective", refundMethod: "cash" });
}
// Awaited at the top level, so the entries are in the books before the first test reads a report.
await trade();

test.each([
  ["one branch", seededId("branch", 0)],
  ["all branches", ALL_BRANCHES],
])("the statements of %s agree with each other", async (_, branch) => {
  // Uses the plain call instead of the shorter helper because the branch has to go along as a
  // header.
  const read = async <Answer>(report: string) =>
    (await till.call(`GET /api/v1/reports/${report}`, undefined, { [BRANCH_HEADER]: branch })).data as Answer;

  const sheet = await read<BalanceSheetResponse>(`balance-sheet?asOf=${today}`);
  const profit = await read<ProfitLossResponse>(`profit-loss?${year}`);
  const trial = await read<TrialBalanceResponse>(`trial-balance?${year}`);
  const flow = await read<CashFlowResponse>(`cash-flow?${year}`);
  const cash = await read<CashBookResponse>(`cash-book?${year}`);
  // The cash book is asked again for each account it lists. Their closing balances, added up, must
  // give the closing cash of the cash flow, which ties two separately built reports together.
  const books = await Promise.all(
    cash.accounts.map(({ id }) => read<CashBookResponse>(`cash-book?${year}&accountId=${id}`)),
  );
  const money = toRupees(books.reduce((sum, { closing }) => sum + toPaiseSigned(closing), 0n));
  // Each key sets a figure of one report against its counterpart, often from another report. One
  // object for all of them means that a failure shows every figure that differs, not just the
  // first.
  expect({
    assets: sheet.totalAssets,
    profit: profit.metrics.netProfit,
    money: flow.closingCash,
    debits: trial.totals.closingDebit,
    checks: [sheet.balanced, trial.isBalanced, flow.reconciled],
  }).toEqual({
    assets: sheet.totalLiabilities,
    profit: sheet.retainedEarnings.currentYear,
    money,
    debits: trial.totals.closingCredit,
    checks: [true, true, true],
  });
});

test("what goods, bills and customers earned is what the statement has, less what came back", async () => {
  const { sections } = await till.get<ProfitLossResponse>(`GET /api/v1/reports/profit-loss?${year}`);
  const booked = (section: string) => sections.find(({ key }) => key === section)?.total.current;
  for (const report of ["item-profit", "bill-profit", "cust-profit"]) {
    const { totals } = await till.get<ReportTable>(`GET /api/v1/reports/table/${report}?${year}`);
    expect(totals).toMatchObject({ revenue: booked("sales"), cogs: booked("cogs") });
  }
});

test("split by rate, an account comes to the same", async () => {
  const read = () => till.get<TrialBalanceResponse>(`GET /api/v1/reports/trial-balance?${year}`);
  // Taken before the setting changes, as the totals to compare with. The split may add lines but
  // must not move a total.
  const { totals } = await read();
  await till.get("PUT /api/v1/settings/accounting", { value: { rateLedgers: { on: true } } });
  const split = await read();
  expect(split.totals).toEqual(totals);
  const lines = split.sections.flatMap((section) => section.lines);
  const sales = lines.find(({ kind, name }) => kind === "account" && name === "Sales");
  // The lines by rate hang below the sales account through its key, and their closings must add up
  // to that account's own closing.
  const rates = lines.filter(({ parentKey }) => parentKey === sales?.key);
  expect(rates.map(({ rate }) => rate?.rate)).toContain("18");
  expect(toRupees(rates.reduce((sum, { closing }) => sum + toPaiseSigned(closing), 0n))).toBe(sales?.closing);
});

test("a loan is money that the trade did not earn", async () => {
  const loan = await enter<AccountResponse>("/accounting/accounts", {
    name: "Loan of the Practice Bank",
    parentId: account("2500"),
  });
  const lines = [
    { accountId: account("1101"), debit: "90000" },
    { accountId: loan.id, credit: "90000" },
  ];
  await enter("/accounting/vouchers", { type: "receipt", voucherDate: "2024-07-15", lines });
  // The 90000 reaches cash through an account below 2500, so it has to show under financing and
  // leave the operating total at zero.
  expect(
    await till.get<CashFlowResponse>("GET /api/v1/reports/cash-flow?from=2024-07-01&to=2024-07-31"),
  ).toMatchObject({ operating: { total: "0.00" }, financing: { total: "90000.00" }, reconciled: true });
});

test("what a fixed asset loses in value is a cost that nobody paid", async () => {
  const fridge = await enter<AccountResponse>("/accounting/accounts", {
    name: "Display fridge",
    parentId: account("1600"),
  });
  // One amount serves both lines, so whatever voucher is made here balances.
  const voucher = (type: string, debited?: string, credited?: string, amount = "0") =>
    enter("/accounting/vouchers", {
      ...{ type, voucherDate: "2024-08-31" },
      lines: [
        { accountId: debited, debit: amount },
        { accountId: credited, credit: amount },
      ],
    });
  await voucher("payment", fridge.id, account("1101"), "20000");
  await voucher("journal", account("6100"), fridge.id, "1500");
  // The purchase takes 20000 out of cash and shows under investing. The journal lowers the profit
  // by 1500 without touching cash, so that sum is added back: -1500 + 1500 leaves 0.00 for
  // operating, and the net change is the purchase alone.
  expect(
    await till.get<CashFlowResponse>("GET /api/v1/reports/cash-flow?from=2024-08-01&to=2024-08-31"),
  ).toMatchObject({
    ...{ netProfit: "-1500.00", nonCashCharges: "1500.00", operating: { lines: [], total: "0.00" } },
    ...{ investing: { total: "-20000.00" }, netChange: "-20000.00", reconciled: true },
  });
});
