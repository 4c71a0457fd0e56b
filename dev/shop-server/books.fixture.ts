/*
 * Reads the shop's figures over its API and fails the running test where a report disagrees with
 * the ledgers or with another report. standing has figuresIn check each branch and then the whole
 * shop, and returns the figures of the whole; since subtracts an earlier reading from a later one.
 * Reports over a span of days run from the first of the month to the fixture's today.
 */
import { expect } from "vitest";
import type { MoneyAccountResponse } from "#shared/accounting/money-accounts.ts";
import type { BranchList } from "#shared/commerce/branches.ts";
import type { Page } from "#shared/commerce/fields.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { AccountingOverview, AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import type { CashBookResponse } from "#shared/reports/cash-statements.ts";
import type { DashboardSummary } from "#shared/reports/dashboards.ts";
import type { Gstr1Response } from "#shared/reports/gstr1.ts";
import type { PayablesResponse, ReceivablesResponse } from "#shared/reports/party-balances.ts";
import type { SalesSummaryResponse } from "#shared/reports/sales-summary.ts";
import type { ProfitLossResponse, TrialBalanceResponse } from "#shared/reports/statements.ts";
import type { ReportTable } from "#shared/reports/tables.ts";
import { ALL_BRANCHES, BRANCH_HEADER } from "#shared/server/headers.ts";
import { today } from "./shop.fixture.ts";
import type { TestClient } from "./test-client.ts";

const month = today.slice(0, 7);

/** What a story is followed by, in rupees. */
export interface Standing {
  /**
   * Of the one item that was asked for, not of the whole shop.
   */
  stock: number;
  /** What is on the shelves, at cost. */
  goods: number;
  cash: number;
  bank: number;
  /** Owed to the state, less input credit. */
  tax: number;
  /**
   * Of this month up to today, whereas the money and tax figures are balances.
   */
  profit: number;
}

/** Reads how the shop stands, and holds every report to the books on the way: of the whole shop and of each branch. */
export async function standing(till: TestClient, itemId: string): Promise<Standing> {
  const { branches } = await till.get<BranchList>("GET /api/v1/branches");
  // Run for the checks alone: the figures of a single branch are dropped.
  for (const { id } of branches) await figuresIn(till, id);
  const { balance, money, netProfit } = await figuresIn(till, ALL_BRANCHES);
  const item = await till.get<ItemWithCostResponse>(`GET /api/v1/inventory/items/${itemId}`);
  // Credit balances come negative from balance, so the tax turns them round: 180 owed on 2200 and
  // 50 of credit on 1500 give 180 - 50 = 130.
  return {
    stock: Number(item.currentStock),
    goods: balance("1400"),
    cash: money("cash"),
    bank: money("bank"),
    tax: -balance("2200") - balance("1500"),
    profit: netProfit,
  };
}

/** What the ledgers of a view say, after every screen and report that says it too was held against them. */
async function figuresIn(till: TestClient, view: string) {
  // The view travels in the branch header, so the same paths serve one branch or the whole shop.
  const read = <Answer>(path: string) =>
    till.get<Answer>(`GET /api/v1${path}`, undefined, { [BRANCH_HEADER]: view });
  const days = `from=${month}-01&to=${today}`;
  const { items: chart } = await read<Page<AccountWithBalance>>("/accounting/accounts");
  // Debit accounts count as positive and credit accounts as negative. A code that the chart lacks
  // gives NaN, so that a missing account does not pass for an empty one.
  const balance = (code: string) => {
    const account = chart.find((known) => known.code === code);
    return Number(account?.balance) * (account?.direction === "credit" ? -1 : 1);
  };
  const accounts = await read<MoneyAccountResponse[]>("/accounting/money-accounts");
  const money = (kind: string) =>
    round(accounts.reduce((sum, own) => (own.kind === kind ? sum + Number(own.balance) : sum), 0));

  const { metrics } = await read<ProfitLossResponse>(`/reports/profit-loss?${days}`);
  const netProfit = Number(metrics.netProfit);
  const overview = await read<AccountingOverview>(
    `/accounting/overview?dateFrom=${month}-01&dateTo=${today}`,
  );
  const book = await read<CashBookResponse>(`/reports/cash-book?${days}`);
  const trial = await read<TrialBalanceResponse>("/reports/trial-balance");
  const { aging } = await read<ReceivablesResponse>("/accounting/receivables");
  const { aging: owed } = await read<PayablesResponse>("/accounting/payables");
  const customers = await read<Page<{ advance: string }>>("/customers?limit=100");
  const suppliers = await read<Page<{ payable: string }>>("/suppliers?limit=100");
  const shelves = await read<ReportTable>("/reports/table/item-stock?limit=200");
  const gstr3b = await read<ReportTable>(`/reports/table/gstr3b?period=${month}`);
  const gstr1 = await read<Gstr1Response>(`/reports/gstr1?period=${month}`);
  const dashboard = await read<DashboardSummary>("/dashboard/summary?period=this-month");
  const sales = await read<SalesSummaryResponse>(`/reports/sales-summary?${days}`);
  const sum = (amounts: string[]) => amounts.reduce((total, amount) => total + Number(amount), 0);
  // The cash book names the account it is kept for, and its closing figure is held against that
  // account's balance.
  const bookedIn = accounts.find(({ id }) => id === book.account?.id);
  // Both sides use the same names in one object, so a failure shows all differences together.
  // Receivables of 500 less advances of 200 must leave 300 on 1300; payables of 400 and a supplier
  // at -50 must leave 350 on 2100. In a branch view both of these are false on either side and so
  // agree.
  expect({
    isBalanced: trial.isBalanced,
    // What the shop holds for a customer is his at every branch.
    debtors:
      view === ALL_BRANCHES &&
      round(Number(aging.total) - sum(customers.items.map((customer) => customer.advance))),
    dues: dashboard.dues?.total,
    // The list says what the whole shop owes.
    creditors:
      view === ALL_BRANCHES &&
      round(
        Number(owed.total) +
          sum(suppliers.items.map(({ payable }) => payable).filter((own) => Number(own) < 0)),
      ),
    goods: Number(shelves.totals.stockValue),
    taxFaults: [...(gstr1.reconciliation ?? []), ...(gstr3b.gst?.reconciliation ?? [])].filter(
      ({ difference }) => difference !== "0.00",
    ),
    overview: [overview.netProfit, overview.cash, overview.bank].map(Number),
    cashBook: book.closing,
    sales: sales.totalAmount,
  }).toEqual({
    isBalanced: true,
    debtors: view === ALL_BRANCHES && balance("1300"),
    dues: aging.total,
    creditors: view === ALL_BRANCHES && round(-balance("2100")),
    goods: balance("1400"),
    taxFaults: [],
    overview: [netProfit, money("cash"), money("bank")],
    cashBook: bookedIn?.balance,
    sales: dashboard.revenue?.current,
  });
  return { balance, money, netProfit };
}

/**
 * Removes what binary fractions add: 0.1 + 0.2 is 0.30000000000000004, which toEqual would not
 * accept as 0.3.
 */
const round = (rupees: number) => Number(rupees.toFixed(2));

/** What changed since the story began. */
export const since = (start: Standing, now: Standing) =>
  Object.fromEntries(
    Object.entries(now).map(([figure, rupees]) => [figure, round(rupees - start[figure as keyof Standing])]),
  );
