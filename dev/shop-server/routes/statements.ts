/*
 * Builds the profit and loss, the balance sheet, the trial balance and the branch comparison from
 * the entries of the books. Each report narrows the entries by date, adds them up per account and
 * reads the sums back by key, for a single account, a group or a computed line such as the profit.
 * Sums are debit less credit, so income, liabilities and equity come out negative and are turned
 * round where a report shows them as positive. Amounts stay in whole paise until the reply is put
 * together, which keeps the comparisons between sides exact.
 */
import type { AccountResponse, AccountType } from "#shared/accounting/accounts.ts";
import type { PostingRole } from "#shared/accounting/posting-rules.ts";
import { type Paise, toRupees } from "#shared/money/paise.ts";
import type { StatementNode } from "#shared/reports/statements.ts";
import { addDays, businessDate, financialYearStartYear } from "#shared/rules/business-date.ts";
import type { Entry } from "../books.ts";
import type { Call } from "../call.ts";
import { route } from "../router.ts";
import {
  between,
  computedNode,
  entriesOf,
  isResult,
  linesBelow,
  type Moved,
  net,
  sectionSum,
  sumUp,
  topGroups,
  yearStartOf,
} from "../trade/account-sums.ts";
import { accountFor } from "../trade/postings.ts";
import { deltaPct } from "../trade/sales-figures.ts";
import { daysAsked } from "../trade/windows.ts";
import { cashStatementRoutes } from "./cash-statements.ts";

const compared = (now: Paise, then: Paise) => ({
  current: toRupees(now),
  previous: toRupees(then),
  change: toRupees(now - then),
  changePct: deltaPct(now, then),
});

/**
 * Works in hundredths of a percent and cuts off what is left instead of rounding: 2 of 3 gives
 * 20000 / 3 = 6666, so "66.66". A whole of zero or less gives "0.00", which also avoids a division
 * by zero.
 */
const marginPct = (part: Paise, whole: Paise) =>
  whole > 0n ? (Number((part * 10_000n) / whole) / 100).toFixed(2) : "0.00";

/** What trade brought in stands apart from interest and the like, which are no part of the gross profit. */
function incomeGroups(call: Call) {
  const { accounts, postingRules } = call.shop;
  let sales = accounts.find(postingRules.get("sales_revenue") ?? "");
  // Climbs from the account that sales are posted to up to the group without a parent. That id
  // divides the income groups in two, so the sales account may sit at any depth of the chart.
  while (sales.parentId) sales = accounts.find(sales.parentId);
  const groups = topGroups(call, "income");
  return {
    trade: groups.filter(({ id }) => id === sales.id),
    other: groups.filter(({ id }) => id !== sales.id),
  };
}

/**
 * With sales of 1000, other income of 20, cogs of 600, direct expenses of 50 and indirect ones of
 * 100, the gross profit is 350 and the net profit 350 + 20 - 100 = 270. Income less cogs and
 * expenses gives the same: 1020 - 600 - 150.
 */
function earnings(call: Call, entries: Entry[]) {
  const moved = sumUp(call, entries);
  const sumOf = (groups: AccountResponse[]) => groups.reduce((sum, { id }) => sum + net(moved(id)), 0n);
  const ofType = (type: AccountType) => sumOf(topGroups(call, type));
  const { trade, other } = incomeGroups(call);
  // Income stands on the credit side, so its sums are negated here; costs are debits and keep
  // their sign.
  const [sales, otherIncome, cogs] = [-sumOf(trade), -sumOf(other), ofType("cogs")];
  const [direct, indirect] = [ofType("direct_expense"), ofType("indirect_expense")];
  const grossProfit = sales - cogs - direct;
  return {
    ...{ income: sales + otherIncome, sales, cogs, grossProfit, expenses: direct + indirect },
    netProfit: grossProfit + otherIncome - indirect,
  };
}

function profitLoss(call: Call) {
  const { from, to, previousFrom, previousTo } = daysAsked(call);
  const entries = entriesOf(call);
  const current = between(entries, from, to);
  const previous = between(entries, previousFrom, previousTo);
  const [now, then] = [earnings(call, current), earnings(call, previous)];

  // Only the income lines of a return go under the key of their own. Its other lines, such as the
  // cost of the goods, stay with their accounts.
  const isReturn = ({ type }: AccountResponse, { source }: Entry) =>
    type === "income" && source.type.startsWith("sales_return") ? "salesReturns" : null;
  const [movedNow, movedThen] = [sumUp(call, current, isReturn), sumUp(call, previous, isReturn)];
  // A line stays when either period moved it, so an account used only in the earlier period still
  // shows, with zero for the current one.
  const carries = (key: string) => net(movedNow(key)) !== 0n || net(movedThen(key)) !== 0n;

  const { trade, other } = incomeGroups(call);
  // Without groups, as for direct income, the section comes out with no lines and a total of zero,
  // but it keeps its place in the reply.
  const accounts = (key: string, groups: AccountResponse[] = []) => {
    const sign = groups[0]?.type === "income" ? -1n : 1n;
    const of = (moved: Moved) => (line: StatementNode) => net(moved(line.key)) * sign;
    const lines = groups.flatMap(({ id }) => linesBelow(call, id, carries));
    // Compares the array itself, not its contents. The line for returns appears only if the very
    // array from incomeGroups is handed in, so passing a copy would drop it.
    if (groups === trade && carries("salesReturns")) lines.push(computedNode("salesReturns"));
    return {
      key,
      kind: "accounts",
      lines: lines.map((line) => ({ ...line, ...compared(of(movedNow)(line), of(movedThen)(line)) })),
      total: compared(sectionSum(lines, of(movedNow)), sectionSum(lines, of(movedThen))),
    };
  };
  const result = (key: string, figure: "grossProfit" | "netProfit") => ({
    key,
    kind: "computed",
    lines: [],
    total: compared(now[figure], then[figure]),
  });

  const spent = ({ cogs, expenses }: typeof now) => cogs + expenses;
  const margins = [marginPct(now.netProfit, now.income), marginPct(then.netProfit, then.income)] as const;
  // Opening balances alone don't make a period worth comparing with. In that case the comparison
  // period and the change in margin are null, while the other earlier figures are still sent.
  const hasPrevious = previous.some(({ source }) => source.type !== "opening_balance");
  return {
    period: { from, to },
    comparisonPeriod: hasPrevious ? { from: previousFrom, to: previousTo } : null,
    sections: [
      accounts("sales", trade),
      accounts("direct_income"),
      accounts("cogs", topGroups(call, "cogs")),
      accounts("direct_expense", topGroups(call, "direct_expense")),
      result("gross_profit", "grossProfit"),
      accounts("indirect_income", other),
      accounts("indirect_expense", topGroups(call, "indirect_expense")),
      result("net_profit", "netProfit"),
    ],
    metrics: {
      totalIncome: toRupees(now.income),
      totalIncomePrevious: toRupees(then.income),
      totalIncomeDeltaPct: deltaPct(now.income, then.income),
      totalExpenses: toRupees(spent(now)),
      totalExpensesPrevious: toRupees(spent(then)),
      totalExpensesDeltaPct: deltaPct(spent(now), spent(then)),
      netProfit: toRupees(now.netProfit),
      netProfitPrevious: toRupees(then.netProfit),
      netProfitDeltaPct: deltaPct(now.netProfit, then.netProfit),
      profitMarginPct: margins[0],
      profitMarginPctPrevious: margins[1],
      profitMarginChangePts: hasPrevious ? (Number(margins[0]) - Number(margins[1])).toFixed(2) : null,
    },
  };
}

function balanceSheet(call: Call) {
  const asOf = call.query.asOf ?? businessDate(call.now);
  const start = yearStartOf(asOf);
  // Takes in everything up to the day asked. Income and cost accounts have no section on this
  // sheet, so their entries are gathered as profit, split at the start of the financial year: for
  // a sheet of 10 May 2025, an entry of 31 March 2025 counts to the prior years and one of 1 April
  // to the current year.
  const moved = sumUp(call, between(entriesOf(call), "", asOf), (account, { date }) => {
    if (!isResult(account)) return null;
    return date < start ? "profitPriorYears" : "profitCurrentYear";
  });
  const sections = topGroups(call, "equity", "liability", "asset").map(({ id, name, type }) => {
    const balanceOf = ({ key }: StatementNode) => net(moved(key)) * (type === "asset" ? 1n : -1n);
    const lines = linesBelow(call, id, (key) => net(moved(key)) !== 0n);
    // The profit belongs to the owners, and without these lines the two sides would differ by it.
    // The current year's line is there even at zero, the prior years' only when it carries
    // something.
    if (type === "equity") {
      if (net(moved("profitPriorYears")) !== 0n) lines.push(computedNode("profitPriorYears"));
      lines.push(computedNode("profitCurrentYear"));
    }
    return {
      side: type === "asset" ? "assets" : "liabilities",
      lines: lines.map((line) => ({ ...line, balance: toRupees(balanceOf(line)) })),
      sum: sectionSum(lines, balanceOf),
      ...{ key: id, groupId: id, name },
    };
  });
  const total = (side: string) =>
    sections.reduce((sum, section) => (section.side === side ? sum + section.sum : sum), 0n);
  const [liabilities, assets] = [total("liabilities"), total("assets")];
  // A profit is a surplus of credits and so negative in the sums; turned round, a profit reads as
  // positive and a loss as negative.
  const [prior, current] = [-net(moved("profitPriorYears")), -net(moved("profitCurrentYear"))];
  const year = financialYearStartYear(asOf);
  // For a year that starts in 2024, the end is 2025-03-31 and the label 2024-25.
  return {
    asOf,
    financialYear: { start, end: `${year + 1}-03-31`, label: `${year}-${String(year + 1).slice(2)}` },
    sections: sections.map(({ sum, ...section }) => ({ ...section, total: toRupees(sum) })),
    retainedEarnings: {
      priorYears: toRupees(prior),
      currentYear: toRupees(current),
      total: toRupees(prior + current),
    },
    totalLiabilities: toRupees(liabilities),
    totalAssets: toRupees(assets),
    balanced: liabilities === assets,
    difference: toRupees(assets - liabilities),
  };
}

function trialBalance(call: Call) {
  const { from = null, to = businessDate(call.now) } = call.query;
  const entries = entriesOf(call);
  const start = from ? yearStartOf(from) : "";
  // The opening balance is what stood the day before the period. Results from before the financial
  // year of that period are gathered in one line, so income and cost accounts open only with their
  // own year: for a period from 1 July 2024, a sale of 10 June is in the opening of its account,
  // and one of 20 March is in the earlier profit. Without a start date there is no opening, and
  // all entries up to the end count as movement.
  const before = sumUp(call, from ? between(entries, "", addDays(from, -1)) : [], (account, { date }) =>
    isResult(account) && date < start ? "profitEarlier" : null,
  );
  const moved = sumUp(call, between(entries, from ?? "", to));
  // Looks at debit and credit apart, not at their difference, so an account that took in 500 and
  // gave out 500 is still listed.
  const carries = (key: string) => {
    const { debit, credit } = moved(key);
    return net(before(key)) !== 0n || debit !== 0n || credit !== 0n;
  };

  const opening = ({ key }: StatementNode) => net(before(key));
  const debit = ({ key }: StatementNode) => moved(key).debit;
  const credit = ({ key }: StatementNode) => moved(key).credit;
  const closing = (line: StatementNode) => opening(line) + debit(line) - credit(line);
  // The caller says how to add up: a single line hands back its own amount, a section sums its
  // lines. Both thus get the same four figures from the same rules.
  const figures = (sum: (paiseOf: (line: StatementNode) => Paise) => Paise) => ({
    opening: toRupees(sum(opening)),
    debit: toRupees(sum(debit)),
    credit: toRupees(sum(credit)),
    closing: toRupees(sum(closing)),
  });

  const sections = topGroups(
    call,
    ...(["equity", "liability", "asset", "income", "cogs", "direct_expense", "indirect_expense"] as const),
  ).map((group) => {
    const lines = linesBelow(call, group.id, carries);
    if (group.type === "equity" && carries("profitEarlier")) lines.push(computedNode("profitEarlier"));
    return { group, lines };
  });
  // Groups and rates repeat amounts that the account lines already hold, so counting them too
  // would double the totals.
  const accounts = sections.flatMap(({ lines }) =>
    lines.filter(({ kind }) => kind !== "group" && kind !== "rate"),
  );
  // Adds up only the balances that lie on the side asked for. Closings of 300, -500 and 200 give
  // 500 as debit with sign 1 and 500 as credit with sign -1.
  const side = (paiseOf: (line: StatementNode) => Paise, sign: 1n | -1n) =>
    toRupees(
      accounts.map((line) => paiseOf(line) * sign).reduce((sum, own) => (own > 0n ? sum + own : sum), 0n),
    );
  const totals = {
    openingDebit: side(opening, 1n),
    openingCredit: side(opening, -1n),
    debit: side(debit, 1n),
    credit: side(credit, 1n),
    closingDebit: side(closing, 1n),
    closingCredit: side(closing, -1n),
  };
  return {
    period: { from, to },
    sections: sections
      .filter(({ lines }) => lines.length > 0)
      .map(({ group: { id, name }, lines }) => ({
        ...{ key: id, groupId: id, name },
        lines: lines.map((line) => ({ ...line, ...figures((paiseOf) => paiseOf(line)) })),
        total: figures((paiseOf) => sectionSum(lines, paiseOf)),
      })),
    totals,
    isBalanced: totals.debit === totals.credit && totals.closingDebit === totals.closingCredit,
  };
}

function branchCompare(call: Call) {
  const { from, to } = daysAsked(call);
  const all = entriesOf(call);
  // Runs once for each branch and once for all entries together. Earnings are limited to the days
  // asked, while the stock and the goods in transit are balances and take in all the entries
  // given.
  const figures = (entries: Entry[]) => {
    const { income, cogs, expenses, netProfit } = earnings(call, between(entries, from, to));
    const held = sumUp(call, entries);
    const worthOn = (role: PostingRole) => toRupees(net(held(accountFor(call.shop, role))));
    // The gross profit here is all income less cogs, with direct expenses left among the expenses.
    // The margin is null when there was no income, where marginPct by itself would say "0.00".
    return {
      income: toRupees(income),
      cogs: toRupees(cogs),
      grossProfit: toRupees(income - cogs),
      grossMarginPct: income > 0n ? marginPct(income - cogs, income) : null,
      expenses: toRupees(expenses),
      netProfit: toRupees(netProfit),
      stockValue: worthOn("inventory"),
      inTransit: worthOn("goods_in_transit"),
    };
  };
  const branches = call.shop.branches.all().filter((branch) => call.viewedBranches.includes(branch.id));
  const rows = branches.map(({ id, name }) => ({
    branchId: id,
    branchName: name,
    ...figures(all.filter(({ branchId }) => branchId === id)),
  }));
  // The total is worked out afresh from the entries, not added up from the rows that were already
  // turned into text.
  return {
    period: { from, to },
    branches: rows.sort((a, b) => Number(b.income) - Number(a.income)),
    total: figures(all),
  };
}

export const statementRoutes = [
  route("GET /reports/profit-loss", "reports.view", profitLoss),
  route("GET /reports/balance-sheet", "reports.view", balanceSheet),
  route("GET /reports/trial-balance", "reports.view", trialBalance),
  route("GET /reports/branch-compare", "reports.view", branchCompare),
  ...cashStatementRoutes,
];
