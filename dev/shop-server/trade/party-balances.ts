/*
 * Works out who owes the shop and whom the shop owes as of today's business date, and spreads each
 * debt over bands by how late or how near its due date is. Both reports build one row per debtor
 * or supplier with its bands in paise, then total the bands, and only then filter the rows. The
 * ageing summary therefore stays the same whatever is searched for.
 */
import { lesser, type Paise, sumPaise, toRupees } from "#shared/money/paise.ts";
import type { PayablesQuery, ReceivableRow, ReceivablesQuery } from "#shared/reports/party-balances.ts";
import { addDays, businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds } from "../engine.ts";
import type { BillRow } from "../store.ts";
import { billsOwedBy, dueOn } from "./bill-money.ts";
import { customerBalance } from "./customers.ts";
import { heldFor } from "./held-money.ts";
import { duesTo, payableTo } from "./purchases.ts";
import { daysBetween } from "./windows.ts";

/**
 * Counts from the date up to today, so a due date still ahead comes out below zero.
 */
const daysSince = (call: Call, date: string) => daysBetween(date, businessDate(call.now));

/**
 * The party count is simply the number of amounts, so a caller passes one amount per party and
 * leaves out parties with nothing in the band.
 */
const band = (amounts: Paise[]) => ({
  amount: toRupees(sumPaise(amounts)),
  partyCount: amounts.length,
});

interface UnpaidInvoice {
  bill: BillRow;
  due: Paise;
  /** Since it was due, or since its own day where it has no due date. */
  daysLate: number;
}

/**
 * A bill with neither a due date nor an invoice date counts from today and is zero days late.
 */
const unpaid = (call: Call, bill: BillRow): UnpaidInvoice => ({
  bill,
  due: dueOn(call.shop, bill),
  daysLate: daysSince(call, bill.dueDate ?? bill.invoiceDate ?? businessDate(call.now)),
});

/** A customer's unpaid invoices, the oldest first: what every ageing goes by. */
export const unpaidInvoices = (
  call: Call,
  customerId: string,
  branches: readonly string[] = call.customerBranches,
): UnpaidInvoice[] =>
  billsOwedBy(call.shop, customerId)
    .filter((bill) => branches.includes(bill.branchId))
    .map((bill) => unpaid(call, bill));

/** Whoever owes: a customer with all invoices, and somebody who is not on file with one. */
interface Debtor
  extends Pick<ReceivableRow, "customerId" | "customerName" | "phone" | "invoice" | "advance"> {
  /** Owed from before, without an invoice. */
  older: Paise;
  invoices: UnpaidInvoice[];
}

/**
 * Customers on file come from the ids in the books, and an id without a customer record is passed
 * over. Bills without a customer become a debtor each, as there is no record to join them by.
 */
function debtors(call: Call): Debtor[] {
  const { shop, viewedBranches } = call;
  const customers = [...shop.books.customers].flatMap((customerId): Debtor[] => {
    const customer = shop.customers.get(customerId);
    if (!customer) return [];
    const invoices = unpaidInvoices(call, customerId, viewedBranches);
    const due = sumPaise(invoices.map((invoice) => invoice.due));
    // The older debt is what the balance exceeds the unpaid invoices by, and never less than zero.
    // With 300 due on invoices, a balance of 500 leaves 200 older; a balance of 100 leaves none,
    // and the 300 still count in full.
    const balance = customerBalance(shop, customerId, viewedBranches);
    // Where the shop holds money for the customer's next invoice, these are owed all the same.
    const older = balance - lesser(due, balance);
    // This sum equals the larger of due and balance, so a customer drops out only when neither is
    // above zero.
    if (due + older <= 0n) return [];
    const { name: customerName, phone } = customer;
    // The advance is shown beside the debt and not taken off it.
    const advance = toRupees(heldFor(shop, customerId));
    return [{ customerId, customerName, phone, advance, older, invoices }];
  });
  const walkIns = call
    .inView(shop.bills.all())
    .filter((bill) => !bill.customerId && bill.status === "finalized" && dueOn(shop, bill) > 0n)
    .map((bill): Debtor => {
      const { id, billNumber, total } = bill;
      const { name: customerName, phone } = walkInOf(bill);
      const own = unpaid(call, bill);
      const invoice = { id, billNumber, total };
      return { customerId: null, invoice, customerName, phone, older: 0n, invoices: [own] };
    });
  return [...customers, ...walkIns];
}

/** Somebody who is not on file, by what the invoice says of him. */
export const walkInOf = ({ customerName, customerPhone, billNumber }: BillRow) => ({
  name: customerName ?? customerPhone ?? billNumber ?? "",
  phone: customerPhone,
});

type LateBand = "current" | "days1To30" | "days31To60" | "days60Plus";

/**
 * Day 0 is still current, day 30 is the last of the first band and day 60 the last of the second.
 */
function lateBand(daysLate: number): LateBand {
  if (daysLate <= 0) return "current";
  if (daysLate <= 30) return "days1To30";
  return daysLate <= 60 ? "days31To60" : "days60Plus";
}

export function receivables(call: Call, { search, band: wanted }: ReceivablesQuery = {}) {
  const rows = debtors(call).map(({ older, invoices, ...debtor }) => {
    // Dates are compared as text. Without invoices, or with an undated one sorting to the front,
    // there is no oldest date.
    const oldest = invoices.map(({ bill }) => bill.invoiceDate ?? "").sort()[0] || null;
    // Older debt has no due date, so it starts out as current and never counts as overdue. With
    // 200 older and an invoice of 300 that is 45 days late, owed is 500 and overdue 300.
    const bands: Record<LateBand, Paise> = { current: older, days1To30: 0n, days31To60: 0n, days60Plus: 0n };
    for (const { due, daysLate } of invoices) bands[lateBand(daysLate)] += due;
    const owed = sumPaise(Object.values(bands));
    const row = {
      ...debtor,
      openInvoices: invoices.length,
      outstanding: toRupees(owed),
      current: toRupees(bands.current),
      overdue: toRupees(owed - bands.current),
      oldestInvoiceDate: oldest,
      oldestInvoiceDays: oldest ? daysSince(call, oldest) : null,
    };
    return { row, owed, bands };
  });
  // A debtor with money in several bands is counted in each of them, so the bands' counts can add
  // up to more than customerCount.
  const aged = (name: LateBand) => band(rows.flatMap(({ bands }) => (bands[name] > 0n ? bands[name] : [])));
  // Asking for a band keeps the debtors with anything in it, but their rows still show the whole
  // debt.
  return {
    aging: {
      total: band(rows.map(({ owed }) => owed)).amount,
      customerCount: rows.length,
      current: aged("current"),
      days1To30: aged("days1To30"),
      days31To60: aged("days31To60"),
      days60Plus: aged("days60Plus"),
    },
    rows: rows
      .filter(({ bands }) => !wanted || wanted === "all" || bands[wanted] > 0n)
      .map(({ row }) => row)
      .filter((row) => !search || holds([row.customerName, row.phone, row.invoice?.billNumber], search))
      .sort((a, b) => Number(b.outstanding) - Number(a.outstanding)),
  };
}

type DueBand = "notDue" | "dueIn7Days" | "overdue";

/**
 * Takes days still to go, the reverse of lateBand: today and the seventh day from now are both
 * within dueIn7Days.
 */
function dueBand(days: number): DueBand {
  if (days < 0) return "overdue";
  return days <= 7 ? "dueIn7Days" : "notDue";
}

export function payables(call: Call, { search, band: wanted }: PayablesQuery = {}) {
  const { shop, viewedBranches } = call;
  const today = businessDate(call.now);
  const found = shop.suppliers.all().flatMap(({ id, name, gstin, creditDays }) => {
    const payable = payableTo(shop, id, viewedBranches);
    if (payable <= 0n) return [];
    // A delivery falls due its supplier's credit days after the day it was received, or on that
    // day where none are set: received on 1 March with 30 days, it is due on 31 March.
    const open = [...duesTo(shop, id, viewedBranches)].flatMap(([deliveryId, due]) => {
      const dueDate = addDays(shop.goodsReceipts.find(deliveryId).receivedAt.slice(0, 10), creditDays ?? 0);
      return due > 0n ? { due, dueDate } : [];
    });
    const nextDueDate = open[0]?.dueDate ?? null;
    // The bands add up to payable, because what the open deliveries do not explain is added to
    // dueIn7Days. With 1000 payable, 600 due in 20 days and 100 already late, they hold 600, 300
    // and 100.
    const bands: Record<DueBand, Paise> = { notDue: 0n, dueIn7Days: 0n, overdue: 0n };
    for (const { due, dueDate } of open) bands[dueBand(daysBetween(today, dueDate))] += due;
    // What is owed from before has no day of its own.
    bands.dueIn7Days += payable - open.reduce((sum, { due }) => sum + due, 0n);
    const row = {
      supplierId: id,
      supplierName: name,
      gstin,
      billCount: open.length,
      payable: toRupees(payable),
      nextDueDate,
      nextDueDays: nextDueDate === null ? null : daysBetween(today, nextDueDate),
      isMsme: false,
    };
    return { row, payable, bands };
  });
  const dueIn = (name: DueBand) => band(found.flatMap(({ bands }) => (bands[name] > 0n ? bands[name] : [])));
  // Unlike receivables, these rows are not sorted by amount but keep the order of the supplier
  // table.
  return {
    aging: {
      total: band(found.map(({ payable }) => payable)).amount,
      supplierCount: found.length,
      notDue: dueIn("notDue"),
      dueIn7Days: dueIn("dueIn7Days"),
      overdue: dueIn("overdue"),
      msme: band([]),
    },
    rows: found
      .filter(({ bands }) => !wanted || wanted === "all" || (wanted !== "msme" && bands[wanted] > 0n))
      .map(({ row }) => row)
      .filter((row) => !search || holds([row.supplierName, row.gstin], search)),
  };
}
