import { toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds } from "../engine.ts";
import { lesser } from "./bills.ts";
import { goodsPayable, paidByReceipt, payableTo, receiptsFrom } from "./purchases.ts";

const daysSince = (call: Call, date: string) =>
  Math.round((Date.parse(businessDate(call.now)) - Date.parse(date)) / 86_400_000);

const band = (rows: { amount: string }[]) => ({
  amount: toRupees(rows.reduce((sum, row) => sum + toPaise(row.amount), 0n)),
  partyCount: rows.length,
});

export function receivables(call: Call) {
  const owing = call.shop.customers.all().filter((customer) => Number(customer.balance) > 0);
  const open = call.shop.bills.all().filter((bill) => bill.customerId && Number(bill.balanceDue) > 0);
  const rows = owing.map(({ id, name, phone, balance }) => {
    const bills = open.filter((bill) => bill.customerId === id);
    const oldest = bills[0]?.invoiceDate ?? null;
    const late = bills.filter((bill) => bill.dueDate && daysSince(call, bill.dueDate) > 0);
    const overdue = toRupees(late.reduce((sum, bill) => sum + toPaise(bill.balanceDue), 0n));
    return {
      customerId: id,
      customerName: name,
      phone,
      openInvoices: bills.length,
      outstanding: balance,
      amount: balance,
      current: toRupees(toPaise(balance) - lesser(toPaise(overdue), toPaise(balance))),
      overdue,
      oldestInvoiceDate: oldest,
      oldestInvoiceDays: oldest ? daysSince(call, oldest) : null,
    };
  });
  const aged = (from: number, to: number) =>
    band(rows.filter((row) => (row.oldestInvoiceDays ?? 0) >= from && (row.oldestInvoiceDays ?? 0) <= to));
  return {
    aging: {
      total: band(rows).amount,
      customerCount: rows.length,
      current: aged(0, 0),
      days1To30: aged(1, 30),
      days31To60: aged(31, 60),
      days60Plus: aged(61, Number.POSITIVE_INFINITY),
    },
    rows: rows
      .filter((row) => !call.query.search || holds([row.customerName, row.phone], call.query.search))
      .sort((a, b) => Number(b.outstanding) - Number(a.outstanding))
      .map(({ amount: _, ...row }) => row),
  };
}

export function payables(call: Call) {
  const rows = call.shop.suppliers.all().flatMap(({ id, name, gstin, creditDays }) => {
    const amount = toRupees(payableTo(call.shop, id));
    if (Number(amount) === 0) return [];
    const paid = paidByReceipt(call.shop, id);
    const open = receiptsFrom(call.shop, id).filter(
      (row) => (paid.get(row.id) ?? 0n) < goodsPayable(call.shop, row),
    );
    const nextDueDays = open[0] ? (creditDays ?? 0) - daysSince(call, open[0].receivedAt) : null;
    const due = new Date(call.now.getTime() + (nextDueDays ?? 0) * 86_400_000);
    return [
      {
        supplierId: id,
        supplierName: name,
        gstin,
        billCount: open.length,
        payable: amount,
        amount,
        nextDueDate: nextDueDays === null ? null : businessDate(due),
        nextDueDays,
        isMsme: false,
      },
    ];
  });
  const within = (from: number, to: number) =>
    band(rows.filter((row) => (row.nextDueDays ?? 0) >= from && (row.nextDueDays ?? 0) <= to));
  return {
    aging: {
      total: band(rows).amount,
      supplierCount: rows.length,
      notDue: within(8, Number.POSITIVE_INFINITY),
      dueIn7Days: within(0, 7),
      overdue: within(Number.NEGATIVE_INFINITY, -1),
      msme: band([]),
    },
    rows: rows.map(({ amount: _, ...row }) => row),
  };
}
