/*
 * Builds the rows of the purchasing reports: returns, deliveries by supplier, item or category,
 * supplier payments, expenses and the inward tax list. Each report reads the shop's tables through
 * the call, narrows them to the range and turns what is left into cells. Apart from the tax list,
 * documents pass `standing` first, so void ones and those of other branches drop out. Sums made
 * here run in bigint paise and become rupee text only at the end.
 */
import { toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import { isWithin } from "../engine.ts";
import type { ItemRow } from "../store.ts";
import { givesCredit, inwardSupplies } from "../trade/inward-supplies.ts";
import { taxOf } from "../trade/outward-supplies.ts";
import { goodsCost, goodsPayable } from "../trade/purchases.ts";
import { categoryOf, type Report, standing } from "./report.ts";

const deliveries = (call: Call, from: string, to: string) =>
  standing(call, call.shop.goodsReceipts.all()).filter((receipt) => isWithin(receipt.receivedAt, from, to));

/**
 * Receipts are split into their lines, since one delivery can hold goods of several names.
 * `nameOf` gets undefined for an item the table lacks, and a null name makes a row of its own.
 */
const purchasedBy = (
  column: string,
  nameOf: (call: Call, item: ItemRow | undefined) => string | null,
): Report => ({
  columns: `${column} deliveries cost`,
  rows: (call, from, to) => {
    const lines = deliveries(call, from, to).flatMap((receipt) =>
      receipt.lines.map((line) => ({
        receiptId: receipt.id,
        name: nameOf(call, call.shop.items.get(line.itemId)),
        cost: goodsCost({ lines: [line] }),
      })),
    );
    // Grouping goes by name, not by id, so two items called alike share one row. The Set keeps the
    // order in which names first came.
    return [...new Set(lines.map((line) => line.name))].map((name) => {
      const own = lines.filter((line) => line.name === name);
      const cost = toRupees(own.reduce((sum, line) => sum + line.cost, 0n));
      // Two lines from receipt A and one from B make 2 deliveries, not 3, and `receiptIds` is
      // "A,B". `totalOf` splits that text at the commas to count a receipt once over all rows, so
      // an id must not hold a comma.
      const receipts = [...new Set(own.map((line) => line.receiptId))];
      return { [column]: name, deliveries: receipts.length, receiptIds: receipts.join(), cost };
    });
  },
});

export const purchaseReports: Record<string, Report> = {
  "purch-ret": {
    columns: "returnNumber date supplier reason amount",
    rows: (call, from, to) =>
      standing(call, call.shop.purchaseReturns.all())
        .filter((made) => isWithin(made.returnDate, from, to))
        .map((made) => ({
          returnNumber: made.returnNumber,
          date: made.returnDate,
          supplier: made.supplierName,
          supplierId: made.supplierId,
          reason: made.reason,
          amount: made.total,
        })),
  },
  "purch-sum": {
    columns: "supplier deliveries payable lastDelivery",
    rows: (call, from, to) =>
      call.shop.suppliers.all().flatMap((supplier) => {
        const own = deliveries(call, from, to).filter((receipt) => receipt.supplierId === supplier.id);
        const payable = own.reduce((sum, receipt) => sum + goodsPayable(call.shop, receipt), 0n);
        // Taken from the last receipt in table order, not by comparing dates, and cut to its first
        // ten characters.
        const lastDelivery = own.at(-1)?.receivedAt.slice(0, 10) ?? null;
        return own.length > 0
          ? {
              supplier: supplier.name,
              supplierId: supplier.id,
              deliveries: own.length,
              payable: toRupees(payable),
              lastDelivery,
            }
          : [];
      }),
  },
  "purch-item": purchasedBy("item", (_, item) => item?.name ?? null),
  "purch-cat": purchasedBy("category", categoryOf),
  "vendor-pay": {
    columns: "date supplier method reference amount",
    rows: (call, from, to) =>
      standing(call, call.shop.supplierPayments.all())
        .filter((payment) => isWithin(payment.date, from, to))
        .map(({ date, supplierId, method, number, amount }) => ({
          date,
          supplier: call.shop.suppliers.get(supplierId)?.name ?? null,
          supplierId,
          method,
          reference: number,
          amount,
        })),
  },
  "expense-rpt": {
    columns: "date reference expenseCategory paidTo method amount",
    rows: (call, from, to) =>
      standing(call, call.shop.expenses.all())
        .filter((expense) => isWithin(expense.expenseDate, from, to))
        .map((expense) => ({
          date: expense.expenseDate,
          reference: expense.reference,
          expenseCategory: call.shop.expenseCategories.get(expense.categoryId)?.name ?? null,
          paidTo: expense.supplierName,
          method: expense.paymentMethod,
          amount: expense.totalAmount,
        })),
  },
  gstr2: {
    columns: "date docKind supplier gstin supplierInvoice taxType taxableValue igst cgst sgst totalTax itc",
    rows: (call, from, to) =>
      inwardSupplies(call, from, to).map((own) => {
        const supplier = call.shop.suppliers.get(own.supplierId);
        // `taxOf` takes a list, so the supply goes in as a list of one. `totalTax` is picked out
        // because it also feeds `itc`: a supply that gives no credit still shows its tax, but
        // "0.00" as credit.
        const { totalTax, ...tax } = taxOf([own]);
        return {
          date: own.date,
          docKind: own.document,
          supplier: supplier?.name ?? null,
          gstin: supplier?.gstin ?? null,
          supplierInvoice: own.number,
          taxType: own.taxType,
          ...tax,
          totalTax,
          itc: givesCredit(own) ? totalTax : "0.00",
        };
      }),
  },
};
