import { toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import type { ItemRow } from "../store.ts";
import { quantityText, stockFactorOf } from "../trade/quantities.ts";
import { beforeTax, billsBetween, costOfBills, grouped, itemsSold } from "../trade/sales-figures.ts";
import { categoryOf, type Report } from "./report.ts";

const profitCells = (revenue: bigint, cost: bigint) => ({
  revenue: toRupees(revenue),
  cogs: toRupees(cost),
  profit: toRupees(revenue - cost),
  margin: revenue > 0n ? (Number(((revenue - cost) * 10_000n) / revenue) / 100).toFixed(1) : null,
});

/** Stock is counted in smaller units than some goods are kept in; reports name them as lists do. */
const inPrimary = (item: ItemRow | undefined, quantity: number) =>
  quantityText((quantity * 1000) / stockFactorOf(item));

const itemSales: Report = {
  columns: "item itemCode category qty revenue cogs profit margin",
  rows: (call, from, to) =>
    itemsSold(billsBetween(call, from, to)).map(({ itemId, name, quantity, taxable, cost }) => {
      const item = call.shop.items.get(itemId);
      return {
        item: name,
        itemCode: item?.itemCode ?? null,
        category: call.shop.categories.get(item?.categoryId)?.name ?? null,
        qty: inPrimary(item, quantity),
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
    const sums = new Map<string | null, { quantity: number; revenue: bigint }>();
    for (const { itemId, quantity, taxable } of itemsSold(billsBetween(call, from, to))) {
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

const tagsOf = ({ shop }: Call, item: ItemRow | undefined) => {
  const names = item?.tagIds.flatMap((id) => shop.tags.get(id)?.name ?? []) ?? [];
  return names.length > 0 ? names : [null];
};

export const profitReports: Record<string, Report> = {
  "by-item": itemSales,
  "item-sales": itemSales,
  "item-profit": itemSales,
  "by-cat": itemSalesBy("category", (call, item) => [categoryOf(call, item)]),
  "by-tag": { ...itemSalesBy("tag", tagsOf), hasNoTotals: true },
  "bill-profit": {
    columns: "date bill customer salesperson revenue cogs profit margin",
    rows: (call, from, to) =>
      billsBetween(call, from, to).map((bill) => ({
        date: bill.invoiceDate,
        bill: bill.billNumber,
        customer: bill.customerName,
        salesperson: call.shop.salespersons.get(bill.salespersonId)?.name ?? null,
        ...profitCells(beforeTax([bill]), costOfBills([bill])),
      })),
  },
  "cust-profit": {
    columns: "customer revenue cogs profit margin",
    rows: (call, from, to) =>
      grouped(billsBetween(call, from, to), (bill) => bill.customerName).map(({ key, bills }) => ({
        customer: key,
        ...profitCells(beforeTax(bills), costOfBills(bills)),
      })),
  },
};
