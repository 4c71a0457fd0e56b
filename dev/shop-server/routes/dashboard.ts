import { toPaise, toRupees } from "#shared/money/paise.ts";
import { addDays, businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { route } from "../router.ts";
import type { BillRow } from "../store.ts";
import { receivables } from "../trade/party-balances.ts";
import {
  averageOf,
  billsBetween,
  change,
  grouped,
  hourOf,
  isToday,
  itemsSold,
  kpi,
  revenueOf,
} from "../trade/sales-figures.ts";
import { type Window, windowOf } from "../trade/windows.ts";

const SHOWN = 5;

interface Sales {
  window: Window;
  bills: BillRow[];
  before: BillRow[];
}

function sales(call: Call): Sales {
  const window = windowOf(businessDate(call.now), call.query, "today");
  const before = billsBetween(call, window.previousFrom, window.previousTo);
  return { window, bills: billsBetween(call, window.from, window.to), before };
}

const figures = (bills: BillRow[]) => ({ revenue: revenueOf(bills), bills: bills.length });

/** By the hour for one day, else by the day. */
function trend({ window, bills, before }: Sales) {
  const isDay = window.from === window.to;
  const length = isDay ? 24 : Math.round((Date.parse(window.to) - Date.parse(window.from)) / 86_400_000) + 1;
  const point = (own: BillRow[], from: string, at: number) =>
    own.filter((bill) => (isDay ? hourOf(bill) === at : bill.invoiceDate === addDays(from, at)));
  const points = Array.from({ length }, (_, at) => {
    const previous = point(before, window.previousFrom, at);
    return {
      label: isDay ? `${String(at).padStart(2, "0")}:00` : addDays(window.from, at),
      ...figures(point(bills, window.from, at)),
      previousRevenue: revenueOf(previous),
      previousBills: previous.length,
    };
  });
  return { grain: isDay ? "hour" : "day", points };
}

function payments(bills: BillRow[]) {
  const rows = bills.flatMap((bill) => bill.payments);
  return [...new Set(rows.map((payment) => payment.method))].map((method) => {
    const own = rows.filter((payment) => payment.method === method);
    const amount = toRupees(own.reduce((sum, payment) => sum + toPaise(payment.amount), 0n));
    return { method, amount, billCount: own.length };
  });
}

const recent = (bills: BillRow[]) =>
  bills
    .slice(-SHOWN)
    .reverse()
    .map((bill) => ({
      id: bill.id,
      billNumber: bill.billNumber,
      customerName: bill.customerName,
      total: bill.total,
      amountPaid: bill.amountPaid,
      paymentMethod: bill.payments[0]?.method ?? null,
      status: bill.status,
      finalizedAt: bill.finalizedAt,
    }));

const counters = (call: Call, bills: BillRow[]) =>
  grouped(bills, (bill) => `${bill.branchId}:${bill.number?.seriesCode ?? ""}`).map(({ key, bills: own }) => {
    const branchName = call.shop.branches.get(own[0]?.branchId)?.name ?? "";
    return { key, name: own[0]?.number?.seriesCode || null, branchName, ...figures(own) };
  });

const staff = (call: Call, bills: BillRow[]) =>
  grouped(bills, (bill) => bill.createdById).map(({ key, bills: own }) => {
    return { key, name: call.practice.people.get(key)?.name ?? null, ...figures(own) };
  });

function dues(call: Call) {
  const { aging, rows } = receivables(call);
  const customers = rows.slice(0, SHOWN).map(({ customerId, customerName, phone, outstanding }) => {
    return { id: customerId, name: customerName, phone, balance: outstanding };
  });
  return { total: aging.total, customerCount: aging.customerCount, customers };
}

function categories(call: Call, bills: BillRow[]) {
  const totals = new Map<string | null, { revenue: bigint; quantity: number }>();
  for (const sold of itemsSold(bills)) {
    const categoryId = call.shop.items.get(sold.itemId)?.categoryId;
    const name = call.shop.categories.get(categoryId)?.name ?? null;
    const known = totals.get(name) ?? { revenue: 0n, quantity: 0 };
    totals.set(name, { revenue: known.revenue + sold.revenue, quantity: known.quantity + sold.quantity });
  }
  return [...totals].map(([name, { revenue, quantity }]) => {
    return { name, revenue: toRupees(revenue), quantity: String(quantity) };
  });
}

function summary(call: Call) {
  const own = sales(call);
  const { window, bills, before } = own;
  return {
    window,
    revenue: kpi(revenueOf(bills), revenueOf(before)),
    bills: kpi(String(bills.length), String(before.length)),
    avgBill: kpi(averageOf(bills), averageOf(before)),
    trend: trend(own),
    paymentSplit: payments(bills),
    topItems: itemsSold(bills)
      .slice(0, SHOWN)
      .map(({ itemId, name: itemName, quantity, revenue }) => {
        return { itemId, itemName, quantity: String(quantity), revenue: toRupees(revenue) };
      }),
    categories: categories(call, bills),
    recentBills: recent(bills),
    dues: dues(call),
    counters: counters(call, bills),
    staff: staff(call, bills),
  };
}

function salesDetail(own: Sales) {
  const { window, bills, before } = own;
  const units = (rows: BillRow[]) => String(itemsSold(rows).reduce((sum, sold) => sum + sold.quantity, 0));
  const customers = (rows: BillRow[]) => String(new Set(rows.flatMap((bill) => bill.customerId ?? [])).size);
  const discount = (rows: BillRow[]) =>
    toRupees(rows.reduce((sum, bill) => sum + toPaise(bill.discountAmount), 0n));
  const slots = (count: number, slotOf: (bill: BillRow) => number) =>
    Array.from({ length: count }, (_, slot) => ({
      slot,
      ...figures(bills.filter((bill) => slotOf(bill) === slot)),
    }));
  return {
    card: "sales",
    window,
    revenue: kpi(revenueOf(bills), revenueOf(before)),
    bills: kpi(String(bills.length), String(before.length)),
    avgBill: kpi(averageOf(bills), averageOf(before)),
    unitsSold: kpi(units(bills), units(before)),
    customers: kpi(customers(bills), customers(before)),
    discount: kpi(discount(bills), discount(before)),
    trend: trend(own),
    byWeekday: slots(7, (bill) => new Date(`${bill.invoiceDate}T00:00Z`).getUTCDay()),
    byHour: slots(24, hourOf),
  };
}

function detail(call: Call) {
  const card = call.param("card");
  const own = sales(call);
  const { window, bills } = own;
  const breakdown = (rows: { key: string; name: string | null; revenue: string; bills: number }[]) => ({
    card,
    window,
    grain: window.from === window.to ? "hour" : "day",
    rows: rows.map((row) => ({ ...row, previousRevenue: null, previousBills: null })),
    trend: [],
    previousTrend: null,
  });
  if (card === "sales") return salesDetail(own);
  if (card === "dues") return { card, receivables: receivables(call) };
  if (card === "counters") return breakdown(counters(call, bills));
  if (card === "staff") return breakdown(staff(call, bills));
  if (card === "payments") {
    return breakdown(
      payments(bills).map(({ method, amount, billCount }) => ({
        key: method,
        name: null,
        revenue: amount,
        bills: billCount,
      })),
    );
  }
  const sold = itemsSold(bills).map((row) => ({
    ...row,
    quantity: String(row.quantity),
    revenue: toRupees(row.revenue),
  }));
  if (card === "items") {
    return {
      card,
      window,
      items: sold.map((row) => ({ ...row, previousQuantity: null, previousRevenue: null })),
      categories: categories(call, bills).map((row) => ({ ...row, previousRevenue: null })),
    };
  }
  const fast = sold.map((row) => ({ ...row, perDay: row.quantity, stock: null, daysCover: null }));
  return { card, window, slowDays: 30, deadDays: 90, fast, slow: [] };
}

function shift(call: Call) {
  const today = businessDate(call.now);
  const mine = (from: string) =>
    billsBetween(call, from, from).filter((bill) => bill.createdById === call.person.id);
  const bills = mine(today);
  const before = mine(addDays(today, -1));
  const { total, customerCount, customers } = dues(call);
  const made = (rows: { createdAt: string }[]) => rows.filter((row) => isToday(call, row.createdAt)).length;
  return {
    own: call.may("billing.view")
      ? { billsToday: bills.length, billsDelta: bills.length - before.length, recentBills: recent(bills) }
      : null,
    estimatesToday: call.may("estimates.view") ? made(call.shop.estimates.all()) : null,
    returnsToday: call.may("returns.create") ? made(call.shop.returns.all()) : null,
    money: call.may("reports.own_shift")
      ? {
          collectedToday: revenueOf(bills),
          collectedDeltaPct: change(revenueOf(bills), revenueOf(before)),
          avgBillValue: averageOf(bills),
          avgBillDeltaPct: change(averageOf(bills), averageOf(before)),
          paymentSplit: payments(bills),
        }
      : null,
    dues: call.may("customers.view")
      ? { outstandingDues: total, outstandingCustomerCount: customerCount, dueCustomers: customers }
      : null,
  };
}

export const dashboardRoutes = [
  route("GET /dashboard/summary", "reports.view", summary),
  route("GET /dashboard/detail/{card}", "reports.view", detail),
  route("GET /dashboard/shift", "shop", shift),
  // The rules behind the feed are the real server's; an empty feed is an ordinary answer.
  route("GET /insights", "reports.view", (call) => ({
    window: windowOf(businessDate(call.now), call.query, "this-month"),
    insights: [],
    counts: { attention: 0, watch: 0, good: 0, opportunity: 0 },
    marginHidden: !call.may("billing.margin.view"),
    insufficientHistory: false,
    charts: [],
  })),
];
