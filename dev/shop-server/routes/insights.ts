/*
 * Answers GET /insights with short findings drawn from the shop's stock alerts, receivables and
 * sales. Four builders each return zero or more findings with a fixed score, and the handler joins
 * them, narrows them to a topic, ranks them by score and cuts the list. Sales are read once for
 * the window and shared by two builders, while stock and receivables are read without that window.
 * A builder with nothing to say returns an empty array, so a shop without figures gets an empty
 * list and not an error.
 */
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { INSIGHT_SEVERITIES, type Insight, type InsightValue } from "#shared/reports/insights.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { route } from "../router.ts";
import { receivables } from "../trade/party-balances.ts";
import { quantityText } from "../trade/quantities.ts";
import { buyerOf, change, grouped, itemsSold, revenueOf } from "../trade/sales-figures.ts";
import { daysIn, type Sales, salesIn } from "../trade/sales-trend.ts";
import { windowOf } from "../trade/windows.ts";
import { stockAlerts } from "./stock.ts";

/**
 * These four wrap a bare figure with its kind, so that whoever shows a finding can tell an amount
 * from a name or a percentage. Money travels as rupee text, counts and percentages as numbers.
 */
const money = (value: string): InsightValue => ({ kind: "money", value });
const name = (value: string): InsightValue => ({ kind: "name", value });
const int = (value: number): InsightValue => ({ kind: "int", value });
const pct = (value: number): InsightValue => ({ kind: "pct", value });

/**
 * Subtracts in paise to avoid rounding errors and drops the sign: 1,200 now against 1,500 before
 * gives 300. The direction has to be told elsewhere, as the id and severity of the sales finding
 * do.
 */
const difference = (now: string, before: string) => toRupees(toPaise(now) - toPaise(before)).replace("-", "");
const inAll = { metric: null, action: null };

/** A few of the findings that the shop's server has rules for, from the shop's own figures. */
function insights(call: Call) {
  const window = windowOf(businessDate(call.now), call.query, "this-month");
  const own = salesIn(call, window);
  const found = [
    ...stockInsights(call),
    ...dueInsights(call),
    ...salesInsights(own),
    ...bestInsights(call, own),
  ];
  // The limit comes as query text, hence the Number; without one, 20 findings are returned at
  // most.
  const { topic, limit } = call.query;
  // The topic narrows the list before anything is counted, and the limit is applied to the list
  // alone. With 7 matching findings and a limit of 5, the severities in counts still add up to 7.
  const wanted = found.filter((insight) => !topic || insight.topic === topic);
  return {
    window,
    insights: wanted.sort((a, b) => b.score - a.score).slice(0, Number(limit ?? 20)),
    counts: Object.fromEntries(
      INSIGHT_SEVERITIES.map((severity) => [
        severity,
        wanted.filter((insight) => insight.severity === severity).length,
      ]),
    ),
    marginHidden: !call.may("billing.margin.view"),
    insufficientHistory: false,
    charts: [],
  };
}

function stockInsights(call: Call): Insight[] {
  const { outOfStock, lowStock } = stockAlerts(call);
  // Items that have run out stand first, so the finding names one of them if there is any and a
  // merely low one otherwise. The count covers both groups.
  const items = [...outOfStock, ...lowStock];
  const [first] = items;
  if (!first) return [];
  return [
    {
      id: "inventory.below-alert-level",
      topic: "inventory",
      severity: "attention",
      score: 90,
      params: { count: int(items.length), item: name(first.name) },
      metric: null,
      action: { key: "viewLowStock", to: "/reports/table/low-stock" },
    },
  ];
}

/**
 * The first row is presented as the largest debtor without sorting here, so this relies on
 * receivables listing the greatest outstanding amount first.
 */
function dueInsights(call: Call): Insight[] {
  const { aging, rows } = receivables(call);
  const [first] = rows;
  if (!first) return [];
  const action = { key: "viewReceivables", to: "/accounting/receivables" };
  // Whole per cent of everything owed: 2,500 out of 10,000 gives 25. The early return above keeps
  // an empty list from reaching this division.
  const share = Math.round((Number(first.outstanding) / Number(aging.total)) * 100);
  const debtor = { customer: name(first.customerName), amount: money(first.outstanding) };
  return [
    {
      id: "money.receivables-outstanding",
      topic: "money",
      severity: "watch",
      score: 60,
      params: { amount: money(aging.total), customers: int(aging.customerCount) },
      metric: null,
      action,
    },
    {
      id: "money.largest-debtor",
      topic: "money",
      severity: "watch",
      score: 55,
      params: { ...debtor, invoices: int(first.openInvoices), share: pct(share) },
      metric: null,
      action,
    },
  ];
}

function salesInsights({ bills, before }: Sales): Insight[] {
  const [now, earlier] = [revenueOf(bills), revenueOf(before)];
  const changePct = change(now, earlier);
  // Both a change of zero and a missing one end here, so the code below can rely on a real rise or
  // fall.
  if (!changePct) return [];
  const isUp = changePct > 0;
  const amount = money(difference(now, earlier));
  return [
    {
      id: isUp ? "sales.up" : "sales.down",
      topic: "sales",
      severity: isUp ? "good" : "attention",
      score: 80,
      params: { pct: pct(changePct), amount },
      metric: {
        key: "sales",
        current: money(now),
        previous: money(earlier),
        changePct,
        changeAbs: amount,
        inverted: false,
      },
      action: { key: "viewSales", to: "/reports/table/by-item" },
    },
  ];
}

function bestInsights(call: Call, { window, bills }: Sales): Insight[] {
  // Sorted by quantity, not revenue, so a cheap item sold often beats a dear one sold once.
  const [item] = itemsSold(bills).sort((a, b) => b.quantity - a.quantity);
  // Bills without a customer name are left out first; otherwise nameless sales could be grouped
  // together and win as a customer.
  const named = bills.filter((bill) => bill.customerName);
  // Takes the first group in whatever order grouped returns, whereas the cashiers below are sorted
  // again by number of bills.
  const [customer] = grouped(named, buyerOf);
  const [cashier] = grouped(bills, (bill) => bill.createdById).sort(
    (a, b) => b.bills.length - a.bills.length,
  );
  const insights: Insight[] = [];
  // The daily rate is rounded to one decimal and loses a trailing zero: 45 sold in 30 days gives
  // "1.5", 60 give "2". The item's revenue is still in paise here and is turned into rupees on the
  // way out.
  if (item) {
    insights.push({
      id: "products.fastest-selling",
      topic: "products",
      severity: "opportunity",
      score: 50,
      params: {
        item: name(item.name),
        perDay: {
          kind: "qty",
          value: String(Number((item.quantity / daysIn(window.from, window.to)).toFixed(1))),
        },
        total: { kind: "qty", value: quantityText(item.quantity * 1000) },
        revenue: money(toRupees(item.revenue)),
      },
      metric: null,
      action: { key: "viewItemSales", to: "/reports/table/item-sales" },
    });
  }
  // The name is taken from the last bill in the group, as one customer's bills may carry different
  // spellings.
  if (customer) {
    insights.push({
      ...inAll,
      id: "customers.top-customer",
      topic: "customers",
      severity: "good",
      score: 40,
      params: {
        customer: name(customer.bills.at(-1)?.customerName ?? ""),
        revenue: money(revenueOf(customer.bills)),
        bills: int(customer.bills.length),
      },
    });
  }
  // Bills hold only the creator's id, so the name is looked up among the practice's people.
  // Without bills, or with an id not found there, the finding is dropped.
  const person = call.practice.people.get(cashier?.key);
  if (cashier && person) {
    insights.push({
      ...inAll,
      id: "people.busiest-cashier",
      topic: "people",
      severity: "good",
      score: 30,
      params: {
        person: name(person.name),
        bills: int(cashier.bills.length),
        revenue: money(revenueOf(cashier.bills)),
      },
    });
  }
  return insights;
}

export const insightRoutes = [route("GET /insights", "reports.view", insights)];
