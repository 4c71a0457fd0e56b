/*
 * Selects the finalized bills of a period and turns lists of bills into the figures that reports
 * show. A report first gets its list, already narrowed to the invoice series asked for, and hands
 * it to the functions that add up, group or break down by item; these look at nothing but the
 * bills given. Sums run in whole paise, and some answers stay so while others are rupee text, so
 * check which one a function gives before combining two. Nothing here changes the shop.
 */
import { STANDARD_INVOICE_SERIES, seriesPrefixFilter } from "#shared/commerce/invoice-series.ts";
import { divRound, type Paise, toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { percentChange } from "#shared/reports/percent-change.ts";
import { BUSINESS_UTC_OFFSET_MINUTES, businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { isWithin, sortedBy } from "../engine.ts";
import type { BillRow } from "../store.ts";

/** By their days; those of one day as they were made. */
export function billsBetween(call: Call, from: string, to: string): BillRow[] {
  // The series is filtered here, so figures made from this list need not look at the query again.
  const sold = call
    .inView(call.shop.bills.all())
    .filter(
      (bill) =>
        bill.status === "finalized" &&
        isOfSeriesAsked(call, bill) &&
        isWithin(bill.invoiceDate ?? "", from, to),
    );
  return sortedBy(sold, (bill) => bill.invoiceDate ?? "");
}

/** Reports can be asked for one invoice series, or for those of one prefix. */
export function isOfSeriesAsked({ shop, query }: Call, bill: BillRow): boolean {
  const { invoiceSeries: asked } = query;
  if (!asked) return true;
  // A known series matches by its id or by the filter for its prefix. A bill whose series isn't
  // found belongs to the standard one only.
  const series = shop.invoiceSeries.get(bill.invoiceSeriesId);
  return series
    ? [series.id, seriesPrefixFilter(series.prefix)].includes(asked)
    : asked === STANDARD_INVOICE_SERIES;
}

/** Two customers may have the same name, and one may get another. */
export const buyerOf = ({ customerId, customerName }: BillRow) => customerId ?? customerName;

/** The code of the counter that made a bill. */
export const counterOf = ({ counterCode, number }: BillRow) => counterCode || number?.seriesCode || null;

export const revenueOf = (bills: BillRow[]) =>
  toRupees(bills.reduce((sum, bill) => sum + toPaise(bill.total), 0n));

/** What was sold, without GST. */
export const beforeTax = (bills: BillRow[]) =>
  bills.reduce((sum, bill) => sum + toPaiseSigned(bill.subtotal), 0n);

/**
 * Each bill holds its costs by item, for all lines of that item together, so they are added per
 * bill and not per line.
 */
export const costOfBills = (bills: BillRow[]) =>
  bills.flatMap(({ costs }) => Object.values(costs)).reduce((sum, cost) => sum + toPaiseSigned(cost), 0n);

/**
 * No bills give an average of zero, as dividing a bigint by zero throws.
 */
export const average = (total: Paise, count: number) =>
  toRupees(count > 0 ? divRound(total, BigInt(count)) : 0n);

export const averageOf = (bills: BillRow[]) => average(toPaise(revenueOf(bills)), bills.length);

/** To a tenth of a percent. */
export const change = (current: string, previous: string) =>
  percentChange(Number(current), Number(previous), 1);

/**
 * Text with one decimal, or null where there is no change to tell.
 */
export const deltaPct = (now: Paise, then: Paise) =>
  change(toRupees(now), toRupees(then))?.toFixed(1) ?? null;

export const kpi = (current: string, previous: string) => ({
  current,
  previous,
  deltaPct: change(current, previous),
});

/** Bills in groups, the biggest revenue first. */
export function grouped<Key>(
  bills: BillRow[],
  keyOf: (bill: BillRow) => Key,
): { key: Key; bills: BillRow[] }[] {
  // Keys are matched as a Map does it, so they should be strings, numbers or null: two equal
  // objects would make two groups. Bills keep their order within a group, and groups of equal
  // revenue stay in the order in which they were first met.
  const groups = new Map<Key, { key: Key; bills: BillRow[]; revenue: Paise }>();
  for (const bill of bills) {
    const key = keyOf(bill);
    const group = groups.get(key) ?? { key, bills: [], revenue: 0n };
    groups.set(key, group);
    group.bills.push(bill);
    group.revenue += toPaiseSigned(bill.total);
  }
  return [...groups.values()].sort((a, b) => Number(b.revenue - a.revenue));
}

/**
 * Shifts the moment by the business offset and then reads it as UTC, so the server's own time zone
 * plays no part. With an offset of 330 minutes, 20:00 UTC falls in hour 1.
 */
export const hourOf = (bill: BillRow) =>
  new Date(
    Date.parse(bill.finalizedAt ?? bill.createdAt) + BUSINESS_UTC_OFFSET_MINUTES * 60_000,
  ).getUTCHours();

export interface SoldItem {
  /**
   * Null for a line that was sold without an item; such lines are told apart by name.
   */
  itemId: string | null;
  name: string;
  /** In the item's stock unit. */
  quantity: number;
  /** As billed, and without GST. */
  revenue: bigint;
  taxable: bigint;
  cost: bigint;
  /**
   * How many bills have the item, however many lines it takes on each.
   */
  bills: number;
}

export function itemsSold(bills: BillRow[]): SoldItem[] {
  const sold = new Map<string, SoldItem>();
  for (const bill of bills) {
    const seen = new Set<string>();
    for (const line of bill.items) {
      const { itemId, itemName: name } = line;
      const key = itemId ?? name;
      const known = sold.get(key) ?? {
        ...{ itemId, name, quantity: 0, bills: 0 },
        ...{ revenue: 0n, taxable: 0n, cost: 0n },
      };
      known.quantity += Number(line.baseQuantity);
      known.revenue += toPaiseSigned(line.lineTotal);
      known.taxable += toPaiseSigned(line.taxableValue);
      // The cost on the bill covers all lines of the item. Added per line, an item on two lines
      // that cost 80.00 would come to 160.00, and its bill would count twice.
      if (!seen.has(key)) {
        known.cost += toPaiseSigned(bill.costs[key] ?? "0");
        known.bills += 1;
      }
      seen.add(key);
      sold.set(key, known);
    }
  }
  return [...sold.values()].sort((a, b) => (b.revenue > a.revenue ? 1 : -1));
}

/**
 * Both moments are turned into business dates first, so the day changes at the shop's midnight.
 */
export const isToday = (call: Call, time: string) => businessDate(time) === businessDate(call.now);
