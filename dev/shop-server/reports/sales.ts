/*
 * Builds the rows of the sales reports: bills grouped by customer, salesperson, branch or counter,
 * then estimates, commission and customer returns. `salesBy` makes the four grouped reports from a
 * key and a name function. Both commission reports draw on the same filtered entries, so they
 * cover the same ones. Money that is split here is split in paise and handed out as rupee text.
 */
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { apportion } from "#shared/rules/computation.ts";
import type { Call } from "../call.ts";
import { isWithin } from "../engine.ts";
import type { BillRow, Shop } from "../store.ts";
import { commissionInView } from "../trade/commission.ts";
import { estimateStatus } from "../trade/estimates.ts";
import { averageOf, billsBetween, buyerOf, counterOf, grouped, revenueOf } from "../trade/sales-figures.ts";
import { type Report, returnsBetween, standing } from "./report.ts";

/**
 * `keyOf` decides which bills belong together, `nameOf` only what the row is called. With the two
 * apart, two salespeople of one name stay two rows.
 */
const salesBy = (
  column: string,
  keyOf: (bill: BillRow) => string | null,
  nameOf: (bill: BillRow, shop: Shop) => string | null,
): Report => ({
  columns: `${column} billCount totalSales avgBill lastSale`,
  rows: (call, from, to) =>
    grouped(billsBetween(call, from, to), keyOf).map(({ bills }) => {
      // The row is named after the group's last bill, so a salesperson renamed between bills shows
      // under the later name. This and `lastSale` rely on the bills coming oldest first.
      const last = bills.at(-1);
      return {
        [column]: last ? nameOf(last, call.shop) : null,
        billCount: bills.length,
        totalSales: revenueOf(bills),
        avgBill: averageOf(bills),
        lastSale: last?.invoiceDate ?? null,
      };
    }),
});

/**
 * An entry without a bill date is placed by when it was earned; reversed ones count in neither
 * report.
 */
const commissionBetween = (call: Call, from: string, to: string) =>
  commissionInView(call).filter(
    ({ status, billDate, earnedAt }) => status !== "reversed" && isWithin(billDate ?? earnedAt, from, to),
  );

const commission: Report = {
  columns: "date bill salesperson basis rate commission status",
  rows: (call, from, to) =>
    commissionBetween(call, from, to).map((entry) => ({
      date: entry.billDate,
      bill: entry.billNumber,
      salesperson: entry.salespersonName,
      salespersonId: entry.salespersonId,
      basis: entry.basisAmount,
      rate: entry.rateApplied,
      commission: entry.commissionAmount,
      status: entry.status,
    })),
};

/** Each bill's commission, split by what its lines came to. */
const commissionByItem: Report = {
  columns: "date bill item salesperson qty commission status",
  rows: (call, from, to) =>
    commissionBetween(call, from, to).flatMap((entry) => {
      const { items } = call.shop.bills.find(entry.billId);
      const worth = items.map((line) => toPaise(line.lineTotal));
      // Shares match the lines by position, so `worth` must keep the order of `items`. A
      // commission of 100.00 on lines of 300.00 and 100.00 splits into 75.00 and 25.00.
      const shares = apportion(toPaise(entry.commissionAmount), worth);
      return items.map((line, index) => ({
        date: entry.billDate,
        bill: entry.billNumber,
        item: line.itemName,
        salesperson: entry.salespersonName,
        salespersonId: entry.salespersonId,
        qty: line.quantity,
        commission: toRupees(shares[index] ?? 0n),
        status: entry.status,
      }));
    }),
};

/**
 * Customer and salesperson names come from the bill itself; the branch name is looked up in the
 * table, so old bills show the present one too.
 */
export const salesReports: Record<string, Report> = {
  "by-cust": salesBy("customer", buyerOf, (bill) => bill.customerName),
  "by-sp": salesBy(
    "salesperson",
    (bill) => bill.salespersonId,
    (bill) => bill.salespersonName,
  ),
  "by-branch": salesBy(
    "branch",
    (bill) => bill.branchId,
    (bill, { branches }) => branches.find(bill.branchId).name,
  ),
  counter: salesBy("counter", counterOf, counterOf),
  estimates: {
    columns: "estimate date customer validUntil status amount",
    // `standing` goes by the stored status, while the one shown is worked out by `estimateStatus`
    // when the report is read.
    rows: (call, from, to) =>
      standing(call, call.shop.estimates.all())
        .filter((estimate) => isWithin(estimate.estimateDate, from, to))
        .map((estimate) => ({
          estimate: estimate.estimateNumber,
          date: estimate.estimateDate,
          customer: estimate.customerName,
          customerId: estimate.customerId,
          validUntil: estimate.validUntil,
          status: estimateStatus(call, estimate),
          amount: estimate.total,
        })),
  },
  commission,
  "commission-item": commissionByItem,
  "sales-ret": {
    columns: "returnNumber date bill customer reason refundMethod amount",
    rows: (call, from, to) =>
      returnsBetween(call, from, to).map((made) => ({
        returnNumber: made.returnNumber,
        date: made.returnDate,
        bill: made.billNumber,
        customer: made.customerName,
        customerId: made.customerId,
        reason: made.reason,
        // What only settled its own invoice was not given back in any way.
        refundMethod: made.status === "adjusted" ? null : made.refundMethod,
        amount: made.total,
      })),
  },
};
