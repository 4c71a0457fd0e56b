import { toPaise, toRupees } from "#shared/money/paise.ts";
import type { PayablesQuery, ReceivablesQuery } from "#shared/reports/party-balances.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds } from "../engine.ts";
import { lesser } from "./bills.ts";
import { goodsPayable, paidByReceipt, payableTo, receiptsFrom } from "./purchases.ts";

const daysSince = (call: Call, date: string) =>
  Math.round((Date.parse(businessDate(call.now)) - Date.parse(date)) / 86_400_000);

const band = (amounts: string[]) => ({
  amount: toRupees(amounts.reduce((sum, amount) => sum + toPaise(amount), 0n)),
  partyCount: amounts.length,
});

type LateBand = "current" | "days1To30" | "days31To60" | "days60Plus";

function lateBand(daysLate: number): LateBand {
  if (daysLate <= 0) return "current";
  if (daysLate <= 30) return "days1To30";
  return daysLate <= 60 ? "days31To60" : "days60Plus";
}

export function receivables(call: Call, { search, band: wanted }: ReceivablesQuery = {}) {
  const owing = call.shop.customers.all().filter((customer) => Number(customer.balance) > 0);
  const open = call.shop.bills.all().filter((bill) => bill.customerId && Number(bill.balanceDue) > 0);
  const rows = owing.map(({ id, name, phone, balance }) => {
    const bills = open.filter((bill) => bill.customerId === id);
    const oldest = bills.map((bill) => bill.invoiceDate ?? "").sort()[0] || null;
    const bands: Record<LateBand, bigint> = { current: 0n, days1To30: 0n, days31To60: 0n, days60Plus: 0n };
    let left = toPaise(balance);
    for (const { dueDate, invoiceDate, balanceDue } of bills) {
      const due = dueDate ?? invoiceDate;
      const part = lesser(toPaise(balanceDue), left);
      bands[lateBand(due ? daysSince(call, due) : 0)] += part;
      left -= part;
    }
    bands.current += left;
    const row = {
      customerId: id,
      customerName: name,
      phone,
      openInvoices: bills.length,
      outstanding: balance,
      current: toRupees(bands.current),
      overdue: toRupees(toPaise(balance) - bands.current),
      oldestInvoiceDate: oldest,
      oldestInvoiceDays: oldest ? daysSince(call, oldest) : null,
    };
    return { row, bands };
  });
  const aged = (name: LateBand) =>
    band(rows.filter(({ bands }) => bands[name] > 0n).map(({ bands }) => toRupees(bands[name])));
  return {
    aging: {
      total: band(rows.map(({ row }) => row.outstanding)).amount,
      customerCount: rows.length,
      current: aged("current"),
      days1To30: aged("days1To30"),
      days31To60: aged("days31To60"),
      days60Plus: aged("days60Plus"),
    },
    rows: rows
      .filter(({ bands }) => !wanted || wanted === "all" || bands[wanted] > 0n)
      .map(({ row }) => row)
      .filter((row) => !search || holds([row.customerName, row.phone], search))
      .sort((a, b) => Number(b.outstanding) - Number(a.outstanding)),
  };
}

type DueBand = "notDue" | "dueIn7Days" | "overdue";

function dueBand(days: number): DueBand {
  if (days < 0) return "overdue";
  return days <= 7 ? "dueIn7Days" : "notDue";
}

export function payables(call: Call, { search, band: wanted }: PayablesQuery = {}) {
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
        nextDueDate: nextDueDays === null ? null : businessDate(due),
        nextDueDays,
        isMsme: false,
      },
    ];
  });
  const due = (name: DueBand) =>
    band(rows.filter((row) => dueBand(row.nextDueDays ?? 0) === name).map(({ payable }) => payable));
  return {
    aging: {
      total: band(rows.map(({ payable }) => payable)).amount,
      supplierCount: rows.length,
      notDue: due("notDue"),
      dueIn7Days: due("dueIn7Days"),
      overdue: due("overdue"),
      msme: band([]),
    },
    rows: rows
      .filter((row) => !wanted || wanted === "all" || dueBand(row.nextDueDays ?? 0) === wanted)
      .filter((row) => !search || holds([row.supplierName, row.gstin], search)),
  };
}
