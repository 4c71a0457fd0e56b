import { expect } from "vitest";
import type { MoneyAccountResponse } from "#shared/accounting/money-accounts.ts";
import type { Page } from "#shared/commerce/fields.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import type { Gstr1Response } from "#shared/reports/gstr1.ts";
import type { PayablesResponse, ReceivablesResponse } from "#shared/reports/party-balances.ts";
import type { ProfitLossResponse, TrialBalanceResponse } from "#shared/reports/statements.ts";
import type { ReportTable } from "#shared/reports/tables.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import type { TestClient } from "./test-client.ts";

export const today = businessToday();
const month = today.slice(0, 7);

/** What a story is followed by, in rupees. */
export interface Standing {
  stock: number;
  /** What is on the shelves, at cost. */
  goods: number;
  cash: number;
  bank: number;
  /** Owed to the state, less input credit. */
  tax: number;
  profit: number;
}

/** Reads how the shop stands, and holds every report to the books on the way. */
export async function standing(till: TestClient, itemId: string): Promise<Standing> {
  const read = <Answer>(path: string) => till.get<Answer>(`GET /api/v1${path}`);
  const { items: chart } = await read<Page<AccountWithBalance>>("/accounting/accounts");
  const balance = (code: string) => {
    const account = chart.find((known) => known.code === code);
    return Number(account?.balance) * (account?.direction === "credit" ? -1 : 1);
  };
  const money = await read<MoneyAccountResponse[]>("/accounting/money-accounts");
  const inAccounts = (kind: string) =>
    money.reduce((sum, account) => (account.kind === kind ? sum + Number(account.balance) : sum), 0);
  const item = await read<ItemWithCostResponse>(`/inventory/items/${itemId}`);
  const { metrics } = await read<ProfitLossResponse>(`/reports/profit-loss?from=${month}-01&to=${today}`);

  const trial = await read<TrialBalanceResponse>("/reports/trial-balance");
  const { aging } = await read<ReceivablesResponse>("/accounting/receivables");
  const shelves = await read<ReportTable>("/reports/table/item-stock?limit=200");
  const gstr3b = await read<ReportTable>(`/reports/table/gstr3b?period=${month}`);
  const gstr1 = await read<Gstr1Response>(`/reports/gstr1?period=${month}`);
  const customers = await read<Page<{ balance: string }>>("/ledger/parties?limit=100");
  const suppliers = await read<Page<{ payable: string }>>("/suppliers?limit=100");
  const { aging: owed } = await read<PayablesResponse>("/accounting/payables");
  const advances = (balances: string[]) => balances.reduce((sum, own) => sum + Math.min(0, Number(own)), 0);
  expect({
    isBalanced: trial.isBalanced,
    debtors: round(Number(aging.total) + advances(customers.items.map((customer) => customer.balance))),
    creditors: round(Number(owed.total) + advances(suppliers.items.map((supplier) => supplier.payable))),
    goods: Number(shelves.totals.stockValue),
    taxFaults: [...(gstr1.reconciliation ?? []), ...(gstr3b.gst?.reconciliation ?? [])].filter(
      ({ difference }) => difference !== "0.00",
    ),
  }).toEqual({
    isBalanced: true,
    debtors: balance("1300"),
    creditors: -balance("2100"),
    goods: balance("1400"),
    taxFaults: [],
  });

  return {
    stock: Number(item.currentStock),
    goods: balance("1400"),
    cash: inAccounts("cash"),
    bank: inAccounts("bank"),
    tax: -balance("2200") - balance("1500"),
    profit: Number(metrics.netProfit),
  };
}

const round = (rupees: number) => Number(rupees.toFixed(2));

/** What changed since the story began. */
export const since = (start: Standing, now: Standing) =>
  Object.fromEntries(
    Object.entries(now).map(([figure, rupees]) => [figure, round(rupees - start[figure as keyof Standing])]),
  );
