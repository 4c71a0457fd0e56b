/*
 * Builds the two dashboards: a summary of the shop's sales, and a shift view of the work of the
 * person signed in. Both resolve the same window into its bills and those of the period before it,
 * then hand these to small functions that group and total them. Several of those are exported for
 * the detailed cards. The shift view narrows bills to the person's own and checks a permission for
 * each section.
 */
import { type Paise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { route } from "../router.ts";
import type { BillRow } from "../store.ts";
import { dueOn, paidOn, settledOn } from "../trade/bill-money.ts";
import { receivables, walkInOf } from "../trade/party-balances.ts";
import {
  averageOf,
  change,
  counterOf,
  grouped,
  isToday,
  itemsSold,
  kpi,
  revenueOf,
} from "../trade/sales-figures.ts";
import { bucketsOf, grainOf, type Sales, salesIn } from "../trade/sales-trend.ts";
import { sumOfTakings, takingsBetween, takingsByMethod } from "../trade/takings.ts";
import { windowOf } from "../trade/windows.ts";

/**
 * Caps the short lists on the cards. Totals and counts of dues are taken before this cut.
 */
const SHOWN = 5;
/**
 * One day in milliseconds.
 */
const DAY = 86_400_000;

const sales = (call: Call) => salesIn(call, windowOf(businessDate(call.now), call.query, "today"));

export const figures = (bills: BillRow[]) => ({ revenue: revenueOf(bills), bills: bills.length });

/**
 * Pairs buckets by their position, not their label. With 31 buckets now and 30 before, the last
 * point has null for its earlier figures, which sets a missing counterpart apart from a day that
 * sold nothing.
 */
export function trend(own: Sales) {
  const { now, previous } = bucketsOf(own);
  const points = now.map(({ label, bills }, place) => {
    const before = previous[place]?.bills;
    return {
      label,
      ...figures(bills),
      previousRevenue: before ? revenueOf(before) : null,
      previousBills: before?.length ?? null,
    };
  });
  return { grain: grainOf(own.window), points };
}

/**
 * A bill paid partly in cash and partly by card appears under both methods, so the bill counts may
 * add up to more than the number of bills.
 */
export function payments(bills: BillRow[]) {
  const rows = bills.flatMap((bill) => bill.payments);
  return [...new Set(rows.map((payment) => payment.method))].map((method) => {
    const own = rows.filter((payment) => payment.method === method);
    // Counts bills, not payments: two cash payments on one bill count once.
    const billCount = bills.filter((bill) =>
      bill.payments.some((payment) => payment.method === method),
    ).length;
    return { method, amount: toRupees(paidOn({ payments: own })), billCount };
  });
}

/**
 * Takes the end of the list and turns it round, so the bills must arrive oldest first. The slice
 * is a copy, which leaves the caller's array in order.
 */
const recent = (call: Call, bills: BillRow[]) =>
  bills
    .slice(-SHOWN)
    .reverse()
    .map((bill) => ({
      id: bill.id,
      billNumber: bill.billNumber,
      customerName: bill.customerName,
      total: bill.total,
      amountPaid: settledOn(call.shop, bill).amountPaid,
      paymentMethod: bill.payments[0]?.method ?? null,
      status: bill.status,
      finalizedAt: bill.finalizedAt,
    }));

export function counters(call: Call, bills: BillRow[]) {
  const hasBranches = call.shop.branches.all().length > 1;
  const codeOf = (bill: BillRow) => counterOf(bill) ?? "none";
  // With more than one branch the branch id is part of the key, so equal counter codes in two
  // branches stay apart. Bills without a counter gather under "none".
  return grouped(bills, (bill) => (hasBranches ? `${bill.branchId}:${codeOf(bill)}` : codeOf(bill))).map(
    ({ key, bills: own }) => {
      // All bills of a group share a branch here, so the first one speaks for them.
      const branch = hasBranches ? call.shop.branches.get(own[0]?.branchId) : undefined;
      const code = own[0] && codeOf(own[0]);
      const name = call.shop.devices.all().find(({ seriesCode }) => seriesCode === code)?.displayName ?? null;
      return { key, name, ...(branch && { branchName: branch.name }), ...figures(own) };
    },
  );
}

/**
 * The name is null when the maker of the bills is no longer found; their sales still count.
 */
export const staff = (call: Call, bills: BillRow[]) =>
  grouped(bills, (bill) => bill.createdById).map(({ key, bills: own }) => {
    return { key, name: call.practice.people.get(key)?.name ?? null, ...figures(own) };
  });

function dues(call: Call) {
  const { aging, rows } = receivables(call);
  const customers = rows.slice(0, SHOWN).map(({ customerId, invoice, customerName, phone, outstanding }) => {
    // Someone without a customer record is known by their invoice, so isInvoice tells which kind
    // of id this is.
    const known = { id: customerId ?? invoice?.id ?? "", isInvoice: invoice !== undefined };
    return { ...known, name: customerName, phone, balance: outstanding };
  });
  // These figures come from the aging, so they cover all debtors and not just those shown.
  return { total: aging.total, customerCount: aging.customerCount, customers };
}

/** What is still owed on the bills that this person made. */
function duesOnMyBills(call: Call): ReturnType<typeof dues> {
  const { shop, person } = call;
  // Keyed by customer, or by the bill itself when it has none. Two bills of one customer with
  // 100.00 and 50.00 due make one debtor of 150.00.
  const owed = new Map<string, Paise>();
  for (const bill of call.inView(shop.bills.all())) {
    if (bill.createdById !== person.id || bill.status !== "finalized") continue;
    const due = dueOn(shop, bill);
    const debtor = bill.customerId ?? bill.id;
    // Bills with nothing due are skipped, so they don't raise the number of debtors, and a
    // negative due can't reduce another bill's debt.
    if (due > 0n) owed.set(debtor, (owed.get(debtor) ?? 0n) + due);
  }
  // The subtraction is done in bigint and then converted, because sort needs a plain number.
  const largestFirst = [...owed].sort(([, one], [, other]) => Number(other - one));
  const customers = largestFirst.slice(0, SHOWN).map(([id, due]) => {
    // The key does not say which kind it is, so it is tried as a bill first and taken as a
    // customer otherwise.
    const bill = shop.bills.get(id);
    const { name, phone } = bill ? walkInOf(bill) : shop.customers.find(id);
    return { id, isInvoice: bill !== undefined, name, phone, balance: toRupees(due) };
  });
  // Adds up all debtors, also those beyond the short list.
  const total = toRupees(largestFirst.reduce((sum, [, due]) => sum + due, 0n));
  return { total, customerCount: owed.size, customers };
}

export function categories(call: Call, bills: BillRow[]) {
  // Grouped by name, so categories that share a name become one row. Null gathers lines whose item
  // or category can't be found.
  const totals = new Map<string | null, { revenue: bigint; quantity: number }>();
  for (const sold of itemsSold(bills)) {
    const categoryId = call.shop.items.get(sold.itemId)?.categoryId;
    const name = call.shop.categories.get(categoryId)?.name ?? null;
    const known = totals.get(name) ?? { revenue: 0n, quantity: 0 };
    totals.set(name, { revenue: known.revenue + sold.revenue, quantity: known.quantity + sold.quantity });
  }
  return [...totals]
    .sort(([, one], [, other]) => Number(other.revenue - one.revenue))
    .map(([name, { revenue, quantity }]) => {
      return { name, revenue: toRupees(revenue), quantity: String(quantity) };
    });
}

export const headline = ({ window, bills, before }: Sales) => ({
  window,
  revenue: kpi(revenueOf(bills), revenueOf(before)),
  bills: kpi(String(bills.length), String(before.length)),
  avgBill: kpi(averageOf(bills), averageOf(before)),
});

/**
 * The dues are those standing now, whatever window was asked for; the other sections follow the
 * window.
 */
function summary(call: Call) {
  const own = sales(call);
  const { bills } = own;
  return {
    ...headline(own),
    trend: trend(own),
    paymentSplit: payments(bills),
    topItems: itemsSold(bills)
      .slice(0, SHOWN)
      .map(({ itemId, name: itemName, quantity, revenue }) => {
        return { itemId, itemName, quantity: String(quantity), revenue: toRupees(revenue) };
      }),
    categories: categories(call, bills).slice(0, SHOWN),
    recentBills: recent(call, bills),
    dues: dues(call),
    counters: counters(call, bills),
    staff: staff(call, bills),
  };
}

const mineOf = <Row extends { createdById: string }>({ person }: Call, rows: Row[]) =>
  rows.filter((row) => row.createdById === person.id);

function shift(call: Call) {
  const own = sales(call);
  // Both periods are narrowed to the person's own bills, so the deltas compare them with
  // themselves.
  const bills = mineOf(call, own.bills);
  const before = mineOf(call, own.before);
  const { total, customerCount, customers } = duesOnMyBills(call);
  const { from, to, previousFrom, previousTo } = own.window;
  const taken = takingsBetween(call, from, to);
  // A day that is not over is held against the same hours of the day before.
  const until = new Date(call.now.getTime() - (from === to ? DAY : 0)).toISOString();
  // At 15:00 in a window of one day, the earlier takings stop at 15:00 the day before. In a longer
  // window the limit is the present moment, which cuts nothing from a period already past.
  const takenBefore = takingsBetween(call, previousFrom, previousTo, until);
  const collected = sumOfTakings(taken);
  // Counts what was made today even if the query asks for another window.
  const made = (rows: { createdAt: string }[]) => rows.filter((row) => isToday(call, row.createdAt)).length;
  // A section the person may not see is null rather than missing, so the reply keeps its shape.
  // Each one has its own permission, so seeing bills does not open the money figures.
  return {
    own: call.may("billing.view")
      ? {
          billsToday: bills.length,
          billsDelta: bills.length - before.length,
          recentBills: recent(call, bills),
        }
      : null,
    estimatesToday: call.may("estimates.view") ? made(mineOf(call, call.shop.estimates.all())) : null,
    returnsToday: call.may("returns.create") ? made(mineOf(call, call.shop.returns.all())) : null,
    money: call.may("reports.own_shift")
      ? {
          collectedToday: collected,
          collectedDeltaPct: change(collected, sumOfTakings(takenBefore)),
          avgBillValue: averageOf(bills),
          avgBillDeltaPct: change(averageOf(bills), averageOf(before)),
          paymentSplit: takingsByMethod(taken),
        }
      : null,
    dues: call.may("customers.view")
      ? { outstandingDues: total, outstandingCustomerCount: customerCount, dueCustomers: customers }
      : null,
  };
}

export const dashboardRoutes = [
  route("GET /dashboard/summary", "reports.view", summary),
  route("GET /dashboard/shift", "shop", shift),
];
