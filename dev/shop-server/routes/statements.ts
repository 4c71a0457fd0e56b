import type { AccountResponse } from "#shared/accounting/accounts.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { businessDate, financialYearOf } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { route } from "../router.ts";
import { balances } from "../trade/books.ts";
import { beforeTax, billsBetween, change, costOfBills } from "../trade/sales-figures.ts";
import { daysAsked } from "../trade/windows.ts";

const sumOf = (amounts: bigint[]) => amounts.reduce((sum, amount) => sum + amount, 0n);

/** One line of a statement; only accounts stand in these trees, no groups within groups. */
const lineOf = (account: AccountResponse) => ({
  key: account.id,
  kind: "account",
  accountId: account.id,
  code: account.code,
  name: account.name,
  computed: null,
  parentKey: null,
  depth: 0,
  rate: null,
});

function earnings(call: Call, from: string, to: string) {
  const bills = billsBetween(call, from, to);
  const spent = call.shop.expenses
    .all()
    .filter((row) => row.status === "paid" && row.expenseDate >= from && row.expenseDate <= to);
  const sales = beforeTax(bills);
  const cogs = costOfBills(call.shop, bills);
  const expenses = sumOf(spent.map((row) => toPaise(row.totalAmount)));
  return { sales, cogs, grossProfit: sales - cogs, expenses, netProfit: sales - cogs - expenses };
}

type Earnings = ReturnType<typeof earnings>;

const total = (now: bigint, then: bigint) => ({
  current: toRupees(now),
  previous: toRupees(then),
  change: toRupees(now - then),
  changePct: delta(now, then),
});

const delta = (now: bigint, then: bigint) => change(toRupees(now), toRupees(then))?.toFixed(1) ?? null;

const marginPct = (part: bigint, whole: bigint) =>
  whole > 0n ? (Number((part * 10_000n) / whole) / 100).toFixed(2) : "0.00";

function profitLoss(call: Call) {
  const { from, to, previousFrom, previousTo } = daysAsked(call);
  const now = earnings(call, from, to);
  const then = earnings(call, previousFrom, previousTo);
  const chart = call.shop.accounts.all();
  const section = (key: string, figure: keyof Earnings | null, code?: string) => {
    const sum = figure ? total(now[figure], then[figure]) : total(0n, 0n);
    const account = chart.find((row) => row.code === code);
    const lines = account ? [{ ...lineOf(account), ...sum }] : [];
    return { key, kind: key.endsWith("_profit") ? "computed" : "accounts", lines, total: sum };
  };
  const margins = [marginPct(now.netProfit, now.sales), marginPct(then.netProfit, then.sales)] as const;
  const spent = (sums: Earnings) => sums.cogs + sums.expenses;
  return {
    period: { from, to },
    comparisonPeriod: { from: previousFrom, to: previousTo },
    sections: [
      section("sales", "sales", "4100"),
      section("direct_income", null),
      section("cogs", "cogs", "5100"),
      section("direct_expense", null),
      section("gross_profit", "grossProfit"),
      section("indirect_income", null),
      section("indirect_expense", "expenses", "6100"),
      section("net_profit", "netProfit"),
    ],
    metrics: {
      totalIncome: toRupees(now.sales),
      totalIncomePrevious: toRupees(then.sales),
      totalIncomeDeltaPct: delta(now.sales, then.sales),
      totalExpenses: toRupees(spent(now)),
      totalExpensesPrevious: toRupees(spent(then)),
      totalExpensesDeltaPct: delta(spent(now), spent(then)),
      netProfit: toRupees(now.netProfit),
      netProfitPrevious: toRupees(then.netProfit),
      netProfitDeltaPct: delta(now.netProfit, then.netProfit),
      profitMarginPct: margins[0],
      profitMarginPctPrevious: margins[1],
      profitMarginChangePts: (Number(margins[0]) - Number(margins[1])).toFixed(2),
    },
  };
}

/** The accounts that carry something, by the group at the top of the chart. */
function sections(call: Call, types?: string[]) {
  const sums = balances(call.shop);
  const chart = call.shop.accounts.all();
  const topOf = (account: AccountResponse): AccountResponse => {
    const parent = call.shop.accounts.get(account.parentId);
    return parent ? topOf(parent) : account;
  };
  const carrying = chart.filter((account) => !account.isGroup && (sums.get(account.id) ?? 0n) !== 0n);
  return chart
    .filter((account) => account.parentId === null && (!types || types.includes(account.type)))
    .map((group) => {
      const own = carrying.filter((account) => topOf(account).id === group.id);
      const rows = own.map((account) => ({ account, paise: sums.get(account.id) ?? 0n }));
      return { group, rows, paise: sumOf(rows.map((row) => row.paise)) };
    })
    .filter(({ rows }) => rows.length > 0);
}

function balanceSheet(call: Call) {
  const asOf = call.query.asOf ?? businessDate(call.now);
  const shown = sections(call, ["asset", "liability", "equity"]).map(({ group, rows, paise }) => {
    const sign = group.type === "asset" ? 1n : -1n;
    return {
      key: group.id,
      side: group.type === "asset" ? "assets" : "liabilities",
      groupId: group.id,
      name: group.name,
      lines: rows.map(({ account, paise: own }) => ({ ...lineOf(account), balance: toRupees(own * sign) })),
      total: toRupees(paise * sign),
    };
  });
  const sideTotal = (side: string) =>
    sumOf(shown.filter((section) => section.side === side).map((section) => toPaiseSigned(section.total)));
  const profit = -sumOf(sections(call, ["income", "cogs", "indirect_expense"]).map(({ paise }) => paise));
  const liabilities = sideTotal("liabilities") + profit;
  const year = financialYearOf(asOf);
  return {
    asOf,
    financialYear: {
      start: `20${year.slice(0, 2)}-04-01`,
      end: `20${year.slice(2)}-03-31`,
      label: `20${year.slice(0, 2)}-${year.slice(2)}`,
    },
    sections: shown,
    retainedEarnings: { priorYears: "0.00", currentYear: toRupees(profit), total: toRupees(profit) },
    totalLiabilities: toRupees(liabilities),
    totalAssets: toRupees(sideTotal("assets")),
    balanced: liabilities === sideTotal("assets"),
    difference: toRupees(sideTotal("assets") - liabilities),
  };
}

function trialBalance(call: Call) {
  const sides = (paise: bigint[]) => ({
    debit: toRupees(sumOf(paise.filter((own) => own > 0n))),
    credit: toRupees(-sumOf(paise.filter((own) => own < 0n))),
  });
  const figures = (paise: bigint[]) => ({
    opening: "0.00",
    ...sides(paise),
    closing: toRupees(sumOf(paise)),
  });
  const all = sections(call);
  const { debit, credit } = sides(all.flatMap(({ rows }) => rows.map((row) => row.paise)));
  return {
    period: { from: call.query.from ?? null, to: call.query.to ?? businessDate(call.now) },
    sections: all.map(({ group, rows }) => ({
      key: group.id,
      groupId: group.id,
      name: group.name,
      lines: rows.map(({ account, paise }) => ({ ...lineOf(account), ...figures([paise]) })),
      total: figures(rows.map((row) => row.paise)),
    })),
    totals: {
      openingDebit: "0.00",
      openingCredit: "0.00",
      debit,
      credit,
      closingDebit: debit,
      closingCredit: credit,
    },
    isBalanced: debit === credit,
  };
}

function cashBook(call: Call) {
  const { from, to } = daysAsked(call);
  const accounts = call.shop.moneyAccounts.all();
  const book = accounts.find((account) => account.id === call.query.accountId) ?? accounts[0];
  const taken = billsBetween(call, from, to).flatMap((bill) =>
    bill.payments
      .filter((payment) => (payment.method === "cash") === (book?.kind === "cash"))
      .map((payment) => ({ bill, amount: toPaise(payment.amount) })),
  );
  const received = sumOf(taken.map(({ amount }) => amount));
  const closing = toPaiseSigned(book?.balance ?? "0");
  let balance = closing - received;
  const opening = toRupees(balance);
  const rows = taken.map(({ bill, amount }) => {
    balance += amount;
    return {
      entryId: bill.id,
      entryNumber: bill.billNumber ?? "",
      entryDate: bill.invoiceDate ?? "",
      sourceType: "invoice",
      sourceId: bill.id,
      sourceLabel: bill.billNumber,
      narration: null,
      particulars: [bill.customerName ?? "Sales"],
      moreParticulars: 0,
      receipt: toRupees(amount),
      payment: "0.00",
      balance: toRupees(balance),
    };
  });
  const named = accounts.map(({ id, code, name, kind }) => ({ id, code, name, kind }));
  return {
    account: named.find(({ id }) => id === book?.id),
    accounts: named,
    period: { from, to },
    opening,
    totalReceipts: toRupees(received),
    totalPayments: "0.00",
    closing: toRupees(closing),
    rows,
    nextCursor: null,
  };
}

function cashFlow(call: Call) {
  const { from, to } = daysAsked(call);
  const netProfit = toRupees(earnings(call, from, to).netProfit);
  const closing = sumOf(
    call.shop.moneyAccounts.all().map((account) => toPaiseSigned(account.balance ?? "0")),
  );
  const nothing = { lines: [], total: "0.00" };
  return {
    period: { from, to },
    netProfit,
    nonCashCharges: "0.00",
    operating: { lines: [], total: netProfit },
    investing: nothing,
    financing: nothing,
    netChange: netProfit,
    openingCash: toRupees(closing - toPaiseSigned(netProfit)),
    closingCash: toRupees(closing),
    reconciled: true,
    difference: "0.00",
  };
}

function branchCompare(call: Call) {
  const { from, to } = daysAsked(call);
  const figures = ({ sales, cogs, grossProfit, expenses, netProfit }: Earnings) => ({
    income: toRupees(sales),
    cogs: toRupees(cogs),
    grossProfit: toRupees(grossProfit),
    grossMarginPct: sales > 0n ? marginPct(grossProfit, sales) : null,
    expenses: toRupees(expenses),
    netProfit: toRupees(netProfit),
    stockValue: "0.00",
    inTransit: "0.00",
  });
  const branches = call.shop.branches.all().filter((branch) => call.viewedBranches.includes(branch.id));
  const rows = branches.map(({ id, name }) => {
    const bills = billsBetween(call, from, to).filter((bill) => bill.branchId === id);
    const [sales, cogs] = [beforeTax(bills), costOfBills(call.shop, bills)];
    const own = { sales, cogs, grossProfit: sales - cogs, expenses: 0n, netProfit: sales - cogs };
    return { branchId: id, branchName: name, ...figures(own) };
  });
  return {
    period: { from, to },
    branches: rows.sort((a, b) => Number(b.income) - Number(a.income)),
    total: figures(earnings(call, from, to)),
  };
}

export const statementRoutes = [
  route("GET /reports/profit-loss", "reports.view", profitLoss),
  route("GET /reports/balance-sheet", "reports.view", balanceSheet),
  route("GET /reports/trial-balance", "reports.view", trialBalance),
  route("GET /reports/cash-book", "reports.view", cashBook),
  route("GET /reports/cash-flow", "reports.view", cashFlow),
  route("GET /reports/branch-compare", "reports.view", branchCompare),
];
