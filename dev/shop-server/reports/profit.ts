/*
 * Works out revenue, cost and profit of sales by item, category, tag, bill and customer. Returns
 * are first rewritten as bills with negative amounts and put behind the real bills of the period,
 * so that the same summing serves both and a return lowers the figures of the day it was made.
 * Money is added up in paise as bigint and becomes text only in the finished row.
 */
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import type { BillRow, ItemRow, Shop } from "../store.ts";
import { inPrimary, quantityText, stockFactorOf, stockThousandths } from "../trade/quantities.ts";
import type { ReturnRow } from "../trade/returns.ts";
import { beforeTax, billsBetween, buyerOf, costOfBills, grouped, itemsSold } from "../trade/sales-figures.ts";
import { categoryOf, type Report, returnsBetween } from "./report.ts";

const below = (amount: string) => toRupees(-toPaiseSigned(amount));

/** A return as a bill below zero. */
function takenBack(shop: Shop, made: ReturnRow, bill: BillRow): BillRow {
  // A returned line is matched to the bill line it came from, whose unit factor turns the quantity
  // into stock units: 2 boxes of 12 become "-24". A line without a match is left out.
  const items = made.lines.flatMap(({ billItemId, quantity, taxableValue, lineTotal }) => {
    const sold = bill.items.find(({ id }) => id === billItemId);
    if (!sold) return [];
    const baseQuantity = quantityText(-stockThousandths(quantity, sold.unitFactor));
    return { ...sold, baseQuantity, taxableValue: below(taxableValue), lineTotal: below(lineTotal) };
  });
  // The cost taken back is what the return's own stock movements are worth, subtracted from zero.
  // It is summed per item over the whole return, so two lines of one item write the same figure to
  // the same key and nothing counts twice.
  const costOf = (itemId: string) =>
    (shop.movements.get(itemId) ?? [])
      .filter(({ sourceId }) => sourceId === made.id)
      .flatMap(({ draws }) => draws)
      .reduce((sum, { worth }) => sum - toPaiseSigned(worth), 0n);
  // Date, number and branch are the return's own, while customer and salesperson stay those of the
  // bill.
  const { returnDate: invoiceDate, returnNumber: billNumber, branchId } = made;
  return {
    ...{ ...bill, invoiceDate, billNumber, branchId, items },
    subtotal: below(made.subtotal),
    total: below(made.total),
    costs: Object.fromEntries(
      items.flatMap(({ itemId }) => (itemId ? [[itemId, toRupees(costOf(itemId))]] : [])),
    ),
  };
}

/** Sales and what came back, each on its own day, as the profit and loss statement has them. */
function salesBetween(call: Call, from: string, to: string): BillRow[] {
  const returned = returnsBetween(call, from, to).map((made) =>
    takenBack(call.shop, made, call.shop.bills.find(made.billId)),
  );
  return [...billsBetween(call, from, to), ...returned];
}

/**
 * The margin is cut to hundredths of a percent in whole numbers, then shown with one decimal:
 * revenue 300 and cost 200 give 3333, or "33.3". At zero or negative revenue, as for a lone
 * return, there is none.
 */
const profitCells = (revenue: bigint, cost: bigint) => ({
  revenue: toRupees(revenue),
  cogs: toRupees(cost),
  profit: toRupees(revenue - cost),
  margin: revenue > 0n ? (Number(((revenue - cost) * 10_000n) / revenue) / 100).toFixed(1) : null,
});

const itemSales: Report = {
  columns: "item itemCode category qty revenue cogs profit margin",
  rows: (call, from, to) =>
    itemsSold(salesBetween(call, from, to)).map(({ itemId, name, quantity, taxable, cost }) => {
      const item = call.shop.items.get(itemId);
      return {
        item: name,
        itemCode: item?.itemCode ?? null,
        category: categoryOf(call, item),
        qty: inPrimary(item, quantity * 1000),
        ...profitCells(taxable, cost),
      };
    }),
};

/** Goods under several names, such as tags, count under each. */
const itemSalesBy = (
  column: string,
  namesOf: (call: Call, item: ItemRow | undefined) => (string | null)[],
): Report => ({
  columns: `${column} qty revenue`,
  rows: (call, from, to) => {
    // Quantities are brought from stock units to each item's main unit before they are added under
    // a name. Sales without a name gather under null.
    const sums = new Map<string | null, { quantity: number; revenue: bigint }>();
    for (const { itemId, quantity, taxable } of itemsSold(salesBetween(call, from, to))) {
      const item = call.shop.items.get(itemId);
      for (const name of namesOf(call, item)) {
        const known = sums.get(name) ?? { quantity: 0, revenue: 0n };
        const own = quantity / stockFactorOf(item);
        sums.set(name, { quantity: known.quantity + own, revenue: known.revenue + taxable });
      }
    }
    return [...sums].map(([name, { quantity, revenue }]) => ({
      [column]: name,
      qty: quantityText(quantity * 1000),
      revenue: toRupees(revenue),
    }));
  },
});

/**
 * Tags that no longer exist are skipped. Goods left with none yield one null, so their sales still
 * show in a row of their own.
 */
const tagsOf = ({ shop }: Call, item: ItemRow | undefined) => {
  const names = item?.tagIds.flatMap((id) => shop.tags.get(id)?.name ?? []) ?? [];
  return names.length > 0 ? names : [null];
};

/**
 * An item has one category, so those rows add up to the sales; with two tags it counts twice,
 * which is why the tag report has no totals.
 */
export const profitReports: Record<string, Report> = {
  "by-item": itemSales,
  "item-sales": itemSales,
  "item-profit": itemSales,
  "by-cat": itemSalesBy("category", (call, item) => [categoryOf(call, item)]),
  "by-tag": { ...itemSalesBy("tag", tagsOf), hasNoTotals: true },
  "bill-profit": {
    columns: "date bill customer salesperson revenue cogs profit margin",
    // A return gets a row of its own with its return number. The two ids are passed along in the
    // row without being columns.
    rows: (call, from, to) =>
      salesBetween(call, from, to).map((bill) => ({
        date: bill.invoiceDate,
        bill: bill.billNumber,
        customer: bill.customerName,
        salesperson: call.shop.salespersons.get(bill.salespersonId)?.name ?? null,
        customerId: bill.customerId,
        salespersonId: bill.salespersonId,
        ...profitCells(beforeTax([bill]), costOfBills([bill])),
      })),
  },
  "cust-profit": {
    columns: "customer revenue cogs profit margin",
    // A buyer's returns are in the same group as the purchases and lower both revenue and cost;
    // the name shown is that on the last bill of the group.
    rows: (call, from, to) =>
      grouped(salesBetween(call, from, to), buyerOf).map(({ bills }) => ({
        customer: bills.at(-1)?.customerName ?? null,
        ...profitCells(beforeTax(bills), costOfBills(bills)),
      })),
  },
};
