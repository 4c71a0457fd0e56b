import { fyPeriodKey } from "#shared/accounting/gst-periods.ts";
import type { Gstr1Section } from "#shared/reports/gstr1.ts";
import { api } from "#ui/api/endpoints.ts";
import { add } from "../plain/parts.ts";
import { paise } from "../texts.ts";
import { monthsSoFar, today, type World } from "../world.ts";
import { viewsOf } from "./ledgers.ts";

type Figures = Record<string, number>;

/** What several reports say of the same days and branches is one sum. */
export async function checkAgreement(world: World) {
  const [[month = "", to = ""] = []] = monthsSoFar();
  for (const view of viewsOf(world)) {
    await checkDays(world, view, `${month}-01`, to);
    await checkDays(world, view, today(), today());
    await checkNow(world, view);
  }
  await checkParts(world, `${month}-01`, to);
  for (const period of monthsSoFar().keys()) await checkReturns(world, period);
}

const ADDED_UP: readonly [report: string, column: string][] = [
  ["by-cust", "totalSales"],
  ["by-item", "revenue"],
  ["by-item", "cogs"],
  ["sales-ret", "amount"],
  ["purch-ret", "amount"],
  ["purch-item", "cost"],
  ["purch-sum", "payable"],
  ["vendor-pay", "amount"],
  ["expense-rpt", "amount"],
  ["commission", "commission"],
  ["estimates", "amount"],
];

/** The whole is its branches, and a month its days. */
async function checkParts(world: World, from: string, to: string) {
  for (const [report, column] of ADDED_UP) {
    const total = async (view: string, days: { from: string; to: string }) => {
      if (days.from > days.to) return 0;
      const { totals } = await world.read(() => api.reports.table(report, days), view);
      return paise(String(totals?.[column] ?? "0"));
    };
    const days = { from, to };
    const branches = await Promise.all(world.branchIds.map((branch) => total(branch, days)));
    agree(world, `${report} ${column}`, `${from} to ${to}`, {
      "the whole shop": await total("all", days),
      "its branches": add(branches),
      "its days":
        (await total("all", { from, to: today(1) })) + (await total("all", { from: today(), to: today() })),
    });
  }
}

function agree(world: World, what: string, where: string, figures: Figures) {
  const [[first = "", sum = 0] = [], ...others] = Object.entries(figures);
  for (const [name, other] of others)
    if (other !== sum)
      world.wrong(
        "two reports disagree",
        `${what} of ${where}: ${first} ${sum / 100}, ${name} ${other / 100}`,
      );
}

async function checkDays(world: World, view: string, from: string, to: string) {
  const where = `${world.nameOf(view)} from ${from} to ${to}`;
  const days = { from, to };
  const total = async (report: string, column: string) => {
    const { totals } = await world.read(() => api.reports.table(report, days), view);
    return paise(String(totals?.[column] ?? "0"));
  };
  const read = <Answer>(ask: () => Promise<Answer>) => world.read(ask, view);
  const summary = await read(() => api.reports.salesSummary(days));
  const dashboard = await read(() => api.dashboard.summary({ period: "custom", ...days }));
  const sumOf = (rows: readonly { revenue: string }[]) => add(rows.map(({ revenue }) => paise(revenue)));
  agree(world, "sales", where, {
    "sales summary": paise(summary.metrics.totalSales),
    "its rows": paise(summary.totalAmount),
    "by customer": await total("by-cust", "totalSales"),
    "by salesperson": await total("by-sp", "totalSales"),
    "by counter": await total("counter", "totalSales"),
    "by branch": await total("by-branch", "totalSales"),
    dashboard: paise(dashboard.revenue.current),
    "its trend": sumOf(dashboard.trend.points),
    "its counters": sumOf(dashboard.counters),
    "its staff": sumOf(dashboard.staff),
  });
  agree(world, "returns", where, {
    "sales summary": paise(summary.metrics.returns),
    "sales returns": await total("sales-ret", "amount"),
  });
  const profit = await read(() => api.reports.profitLoss(days));
  agree(world, "revenue", where, {
    "by item": await total("by-item", "revenue"),
    "by category": await total("by-cat", "revenue"),
    "item profit": await total("item-profit", "revenue"),
  });
  // Charges are no goods.
  agree(world, "revenue with charges", where, {
    "bill profit": await total("bill-profit", "revenue"),
    "customer profit": await total("cust-profit", "revenue"),
  });
  agree(world, "cost of sales", where, {
    "item profit": await total("item-profit", "cogs"),
    "bill profit": await total("bill-profit", "cogs"),
    "customer profit": await total("cust-profit", "cogs"),
  });
  const branches = await read(() => api.reports.branchCompare(days));
  agree(world, "net profit", where, {
    "profit and loss": paise(profit.metrics.netProfit),
    "branch comparison": paise(branches.total.netProfit),
    "its branches": add(branches.branches.map((own) => paise(own.netProfit))),
    "its parts": paise(branches.total.grossProfit) - paise(branches.total.expenses),
  });
  agree(world, "purchases", where, {
    "by item": await total("purch-item", "cost"),
    "by category": await total("purch-cat", "cost"),
  });
  agree(world, "commission", where, {
    "by bill": await total("commission", "commission"),
    "by item": await total("commission-item", "commission"),
  });
  const flow = await read(() => api.reports.cashFlow(days));
  const { accounts } = await read(() => api.reports.cashBook(days));
  let [opening, closing] = [0, 0];
  for (const { id: accountId } of accounts) {
    const book = await read(() => api.reports.cashBook({ ...days, accountId }));
    opening += paise(book.opening);
    closing += paise(book.closing);
    const ledger = await read(() => api.accounting.ledger(accountId, { dateFrom: from, dateTo: to }));
    const moves = {
      receipts: [book.totalReceipts, ledger.totalDebit],
      payments: [book.totalPayments, ledger.totalCredit],
    };
    for (const [what, [inBook, inLedger]] of Object.entries(moves))
      agree(world, `${what} of ${book.account?.name}`, where, {
        "cash book": paise(inBook),
        ledger: paise(inLedger),
      });
  }
  agree(world, "money at the start", where, { "cash flow": paise(flow.openingCash), "cash books": opening });
  agree(world, "money at the end", where, { "cash flow": paise(flow.closingCash), "cash books": closing });
}

async function checkNow(world: World, view: string) {
  const where = world.nameOf(view);
  const read = <Answer>(ask: () => Promise<Answer>) => world.read(ask, view);
  const total = async (report: string, column: string) => {
    const { totals } = await read(() => api.reports.table(report));
    return paise(String(totals?.[column] ?? "0"));
  };
  const branches = await read(() => api.reports.branchCompare({ from: today(), to: today() }));
  agree(world, "stock", where, {
    "inventory summary": await total("inv-sum", "stockValue"),
    "item stock": await total("item-stock", "stockValue"),
    "branch comparison": paise(branches.total.stockValue),
  });
  const receivables = await read(() => api.accounting.receivables());
  agree(world, "receivables", where, {
    receivables: paise(receivables.aging.total),
    "receivables report": await total("recv-aging", "outstanding"),
    "customer aging": await total("cust-aging", "outstanding"),
  });
  const payables = await read(() => api.accounting.payables());
  agree(world, "payables", where, {
    payables: paise(payables.aging.total),
    "payables report": await total("pay-aging", "outstanding"),
  });
  const sheet = await read(() => api.reports.balanceSheet());
  const trial = await read(() => api.reports.trialBalanceReport());
  const lines = sheet.sections.flatMap((section) => section.lines);
  const listed = trial.sections.flatMap((section) => section.lines);
  for (const { accountId, name, balance, kind } of lines) {
    const known =
      kind === "account" && listed.find((line) => line.accountId === accountId && line.kind === kind);
    if (known)
      agree(world, `the balance of ${name}`, where, {
        "balance sheet": Math.abs(paise(balance)),
        "trial balance": Math.abs(paise(known.closing)),
      });
  }
}

function financialYearOfMonth(period: string): string {
  const [year = 0, month = 0] = period.split("-").map(Number);
  return fyPeriodKey(month < 4 ? year - 1 : year);
}

/** The sections of GSTR-1 come to its totals, and these to the other returns. */
async function checkReturns(world: World, period: string) {
  for (const registrationId of new Set(world.grounds.branches.map(({ registration }) => registration))) {
    const where = `${registrationId} in ${period}`;
    const asked = { period, registrationId };
    const gstr1 = await world.read(() => api.reports.gstr1(asked));
    const sectionSum = async (section: Gstr1Section, head: "taxableValue" | "totalTax") => {
      const { data } = await world.read(() => api.reports.gstr1({ ...asked, section }));
      return paise("totals" in data ? (data.totals?.[head] ?? "0") : "0");
    };
    const gstr3b = await world.read(() => api.reports.table("gstr3b", asked));
    const row = (section: string) => gstr3b.rows.find(({ cells }) => cells.section === section)?.cells ?? {};
    const heads = (cells: Record<string, unknown>) =>
      add(["igst", "cgst", "sgst"].map((head) => paise(String(cells[head] ?? "0"))));
    for (const head of ["taxableValue", "totalTax"] as const) {
      const [b2b, b2cl, b2cs, cdnr, cdnur] = await Promise.all(
        (["b2b", "b2cl", "b2cs", "cdnr", "cdnur"] as const).map((section) => sectionSum(section, head)),
      );
      const taxed = row("3.1(a)");
      agree(world, `${head} of outward supplies`, where, {
        "GSTR-1": paise(gstr1.summary.totals[head]),
        "its sections": (b2b ?? 0) + (b2cl ?? 0) + (b2cs ?? 0) - (cdnr ?? 0) - (cdnur ?? 0),
        "GSTR-3B": head === "totalTax" ? heads(taxed) : paise(String(taxed[head])),
      });
    }
    const year = await world.read(() =>
      api.reports.table("gstr9", { period: financialYearOfMonth(period), registrationId }),
    );
    const month = year.rows.find(({ cells }) => cells.month === period)?.cells;
    agree(world, "the month's tax", where, {
      "GSTR-1": paise(gstr1.summary.totals.totalTax),
      "annual summary": paise(String(month?.totalTax ?? "0")),
    });
    const untaxed = Object.values(gstr1.summary.nilExemptNonGst ?? {});
    agree(world, "all supplies by HSN", where, {
      "HSN summary": await sectionSum("hsn", "taxableValue"),
      "GSTR-1": paise(gstr1.summary.totals.taxableValue) + add(untaxed.map((worth) => paise(worth))),
    });
    const register = await world.read(() => api.reports.tableExport("gstr2", asked));
    agree(world, "input credit", where, {
      "purchase register": paise(String(register.totals?.itc ?? "0")),
      "GSTR-3B": heads(row("4(A)")),
    });
  }
}
