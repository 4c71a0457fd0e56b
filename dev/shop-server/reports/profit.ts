import { toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import type { ItemRow } from "../store.ts";
import { quantityText } from "../trade/quantities.ts";
import { beforeTax, billsBetween, costOf, costOfBills, grouped, itemsSold } from "../trade/sales-figures.ts";
import { categoryOf, type Report } from "./report.ts";

const profitCells = (revenue: bigint, cost: bigint) => ({
  revenue: toRupees(revenue),
  cogs: toRupees(cost),
  profit: toRupees(revenue - cost),
  margin: revenue > 0n ? (Number(((revenue - cost) * 10_000n) / revenue) / 100).toFixed(1) : null,
});

const itemSales: Report = {
  columns: "item itemCode category qty revenue cogs profit margin",
  rows: (call, from, to) =>
    itemsSold(billsBetween(call, from, to)).map(({ itemId, name, quantity, revenue }) => {
      const item = call.shop.items.get(itemId);
      return {
        item: name,
        itemCode: item?.itemCode ?? null,
        category: call.shop.categories.get(item?.categoryId)?.name ?? null,
        qty: quantityText(quantity * 1000),
        ...profitCells(revenue, costOf(item, quantity)),
      };
    }),
};

const itemSalesBy = (
  column: string,
  nameOf: (call: Call, item: ItemRow | undefined) => string | null,
): Report => ({
  columns: `${column} qty revenue`,
  rows: (call, from, to) => {
    const sums = new Map<string | null, { quantity: number; revenue: bigint }>();
    for (const { itemId, quantity, revenue } of itemsSold(billsBetween(call, from, to))) {
      const name = nameOf(call, call.shop.items.get(itemId));
      const known = sums.get(name) ?? { quantity: 0, revenue: 0n };
      sums.set(name, { quantity: known.quantity + quantity, revenue: known.revenue + revenue });
    }
    return [...sums].map(([name, { quantity, revenue }]) => ({
      [column]: name,
      qty: quantityText(quantity * 1000),
      revenue: toRupees(revenue),
    }));
  },
});

export const profitReports: Record<string, Report> = {
  "by-item": itemSales,
  "item-sales": itemSales,
  "item-profit": itemSales,
  "by-cat": itemSalesBy("category", categoryOf),
  "by-tag": itemSalesBy("tag", ({ shop }, item) => shop.tags.get(item?.tagIds[0])?.name ?? null),
  "bill-profit": {
    columns: "date bill customer salesperson revenue cogs profit margin",
    rows: (call, from, to) =>
      billsBetween(call, from, to).map((bill) => ({
        date: bill.invoiceDate,
        bill: bill.billNumber,
        customer: bill.customerName,
        salesperson: call.shop.salespersons.get(bill.salespersonId)?.name ?? null,
        ...profitCells(beforeTax([bill]), costOfBills(call.shop, [bill])),
      })),
  },
  "cust-profit": {
    columns: "customer revenue cogs profit margin",
    rows: (call, from, to) =>
      grouped(billsBetween(call, from, to), (bill) => bill.customerName).map(({ key, bills }) => ({
        customer: key,
        ...profitCells(beforeTax(bills), costOfBills(call.shop, bills)),
      })),
  },
};
