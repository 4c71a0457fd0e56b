import { payables, receivables } from "../trade/party-balances.ts";
import { billsBetween, grouped, revenueOf, taxCells } from "../trade/sales-figures.ts";
import { inside, type Report } from "./report.ts";

const customerBalances: Report = {
  columns: "customer openInvoices current overdue outstanding oldestInvoice",
  rows: (call) =>
    receivables(call).rows.map((row) => ({
      customer: row.customerName,
      openInvoices: row.openInvoices,
      current: row.current,
      overdue: row.overdue,
      outstanding: row.outstanding,
      oldestInvoice: row.oldestInvoiceDate,
    })),
};

const transactions: Report = {
  columns: "date docKind reference customer amount",
  rows: (call, from, to) => {
    const { returns, receipts } = call.shop;
    const rows = [
      ...billsBetween(call, from, to).map(
        (bill) => [bill.invoiceDate, "invoice", bill.billNumber, bill] as const,
      ),
      ...returns.all().map((made) => [made.returnDate, "credit_note", made.returnNumber, made] as const),
      ...receipts.all().map((made) => {
        const customerName = call.shop.customers.get(made.customerId)?.name ?? null;
        return [
          made.receiptDate,
          "receipt",
          made.receiptNumber,
          { customerName, total: made.amount },
        ] as const;
      }),
    ];
    return rows
      .filter(([date]) => inside(date ?? "", from, to))
      .map(([date, docKind, reference, { customerName, total }]) => ({
        date,
        docKind,
        reference,
        customer: customerName,
        amount: total,
      }));
  },
};

export const bookReports: Record<string, Report> = {
  "recv-aging": customerBalances,
  "cust-aging": customerBalances,
  "pay-aging": {
    columns: "supplier openBills outstanding nextDue",
    rows: (call) =>
      payables(call).rows.map((row) => ({
        supplier: row.supplierName,
        openBills: row.billCount,
        outstanding: row.payable,
        nextDue: row.nextDueDate,
      })),
  },
  "all-txn": transactions,
  daybook: transactions,
  gstr3b: {
    columns: "section nature taxableValue igst cgst sgst",
    rows: (call, from, to) => [
      { section: "3.1(a)", nature: "Outward taxable supplies", ...taxCells(billsBetween(call, from, to)) },
    ],
  },
  gstr9: {
    columns: "month taxableValue igst cgst sgst totalTax",
    rows: (call, from, to) =>
      grouped(billsBetween(call, from, to), (bill) => bill.invoiceDate?.slice(0, 7) ?? null).map(
        ({ key, bills }) => ({ month: key, ...taxCells(bills) }),
      ),
  },
  "gst-comp": {
    columns: "month sales returns turnover",
    rows: (call, from, to) =>
      grouped(billsBetween(call, from, to), (bill) => bill.invoiceDate?.slice(0, 7) ?? null).map(
        ({ key, bills }) => ({
          month: key,
          sales: revenueOf(bills),
          returns: "0.00",
          turnover: revenueOf(bills),
        }),
      ),
  },
};
