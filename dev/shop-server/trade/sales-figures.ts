import { STANDARD_INVOICE_SERIES, seriesPrefixFilter } from "#shared/commerce/invoice-series.ts";
import { divRound, toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { splitGstHeads } from "#shared/rules/tax-policy.ts";
import type { Call } from "../call.ts";
import type { BillRow, ItemRow, Shop } from "../store.ts";

export function billsBetween(call: Call, from: string, to: string): BillRow[] {
  const branches = call.viewedBranches;
  return call.shop.bills
    .all()
    .filter(
      (bill) =>
        bill.status === "finalized" &&
        branches.includes(bill.branchId) &&
        isOfSeriesAsked(call, bill) &&
        (bill.invoiceDate ?? "") >= from &&
        (bill.invoiceDate ?? "") <= to,
    );
}

/** Reports can be asked for one invoice series, or for those of one prefix. */
export function isOfSeriesAsked({ shop, query }: Call, bill: BillRow): boolean {
  const { invoiceSeries: asked } = query;
  if (!asked) return true;
  const series = shop.invoiceSeries.get(bill.invoiceSeriesId);
  return series
    ? [series.id, seriesPrefixFilter(series.prefix)].includes(asked)
    : asked === STANDARD_INVOICE_SERIES;
}

export const revenueOf = (bills: BillRow[]) =>
  toRupees(bills.reduce((sum, bill) => sum + toPaise(bill.total), 0n));

/** What was sold, without GST. */
export const beforeTax = (bills: BillRow[]) => bills.reduce((sum, bill) => sum + toPaise(bill.subtotal), 0n);

export const costOf = (item: ItemRow | undefined, quantity: number) =>
  divRound(toPaise(item?.purchasePrice ?? "0") * BigInt(Math.round(quantity * 1000)), 1000n);

export const costOfBills = (shop: Shop, bills: BillRow[]) =>
  bills
    .flatMap((bill) => bill.items)
    .reduce((sum, line) => sum + costOf(shop.items.get(line.itemId), Number(line.baseQuantity)), 0n);

/** Taxable value and tax of some bills, under the names of the return's columns. */
export function taxCells(bills: BillRow[]) {
  const heads = bills.map((bill) => splitGstHeads(bill.taxAmount, bill.supplyKind));
  const sum = (head: "igst" | "cgst" | "sgst") =>
    toRupees(heads.reduce((total, split) => total + toPaise(split[head]), 0n));
  return {
    taxableValue: toRupees(beforeTax(bills)),
    igst: sum("igst"),
    cgst: sum("cgst"),
    sgst: sum("sgst"),
    totalTax: toRupees(bills.reduce((total, bill) => total + toPaise(bill.taxAmount), 0n)),
  };
}

export const averageOf = (bills: BillRow[]) =>
  toRupees(bills.length > 0 ? toPaise(revenueOf(bills)) / BigInt(bills.length) : 0n);

export function change(current: string, previous: string): number | null {
  if (Number(previous) === 0) return null;
  return Math.round(((Number(current) - Number(previous)) / Number(previous)) * 1000) / 10;
}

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
  const groups = new Map<Key, BillRow[]>();
  for (const bill of bills) groups.set(keyOf(bill), [...(groups.get(keyOf(bill)) ?? []), bill]);
  return [...groups]
    .map(([key, own]) => ({ key, bills: own }))
    .sort((a, b) => Number(revenueOf(b.bills)) - Number(revenueOf(a.bills)));
}

export const hourOf = (bill: BillRow) =>
  new Date(Date.parse(bill.finalizedAt ?? bill.createdAt) + 330 * 60_000).getUTCHours();

export interface SoldItem {
  itemId: string | null;
  name: string;
  quantity: number;
  revenue: bigint;
  bills: number;
}

export function itemsSold(bills: BillRow[]): SoldItem[] {
  const sold = new Map<string, SoldItem>();
  for (const line of bills.flatMap((bill) => bill.items)) {
    const key = line.itemId ?? line.itemName;
    const known = sold.get(key) ?? {
      itemId: line.itemId,
      name: line.itemName,
      quantity: 0,
      revenue: 0n,
      bills: 0,
    };
    known.quantity += Number(line.baseQuantity);
    known.revenue += toPaise(line.lineTotal);
    known.bills += 1;
    sold.set(key, known);
  }
  return [...sold.values()].sort((a, b) => (b.revenue > a.revenue ? 1 : -1));
}

export const isToday = (call: Call, time: string) => businessDate(time) === businessDate(call.now);
