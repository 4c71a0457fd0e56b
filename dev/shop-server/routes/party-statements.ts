import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { route } from "../router.ts";
import { goodsPayable, payableTo, receiptsFrom, returnedValue, returnsOf } from "../trade/purchases.ts";

interface Movement {
  id: string;
  date: string;
  at: string;
  type: string;
  reference: string | null;
  paymentMethod: string | null;
  /** The invoice that a return takes goods back from. */
  paymentReference?: string | null;
  note?: string | null;
  debit: bigint;
  credit: bigint;
}

const UNDONE = ["voided", "void", "deleted"];
const sumOf = (amounts: bigint[]) => amounts.reduce((sum, amount) => sum + amount, 0n);

/** What happened in the days asked for, with the balance after each row. */
function statement(call: Call, all: Movement[], carried: bigint, sign: 1n | -1n) {
  const { from = null, to = businessDate(call.now) } = call.query;
  const upTo = all.filter(({ date }) => date <= to).sort((a, b) => (a.date + a.at < b.date + b.at ? -1 : 1));
  const before = upTo.filter(({ date }) => from !== null && date < from);
  const shown = upTo.slice(before.length);
  const net = (rows: Movement[]) => sumOf(rows.map(({ debit, credit }) => (debit - credit) * sign));
  const opening = carried + net(before);
  let balance = opening;
  const rows = shown.map(({ debit, credit, ...row }) => {
    balance += (debit - credit) * sign;
    const amounts = { debit: toRupees(debit), credit: toRupees(credit), balance: toRupees(balance) };
    return { note: null, ...row, account: null, ...amounts };
  });
  const isDebit = balance * sign >= 0n;
  const ofType = (...types: string[]) =>
    toRupees(sumOf(upTo.filter((row) => types.includes(row.type)).map((row) => row.debit + row.credit)));
  return {
    ofType,
    rows,
    frame: {
      period: { from, to },
      openingBalance: toRupees(opening),
      totalDebit: toRupees(sumOf(shown.map((row) => row.debit))),
      totalCredit: toRupees(sumOf(shown.map((row) => row.credit))),
      netMovement: toRupees(sumOf(shown.map((row) => row.debit - row.credit))),
      closingBalance: toRupees(balance),
      closingSense: isDebit ? "dr" : "cr",
      transactionCount: shown.length,
    },
  };
}

function customerStatement(call: Call) {
  const { shop } = call;
  const { id, name, phone, email, balance } = shop.customers.find(call.query.customerId ?? "");
  const none = { paymentMethod: null, debit: 0n, credit: 0n };
  const bills = shop.bills.all().filter((bill) => bill.customerId === id && bill.status === "finalized");
  const movements: Movement[] = [
    ...bills.flatMap((bill) => {
      const when = {
        date: bill.invoiceDate ?? "",
        at: bill.finalizedAt ?? bill.createdAt,
        reference: bill.billNumber,
      };
      return [
        { ...none, ...when, id: bill.id, type: "invoice", debit: toPaise(bill.total) },
        ...bill.payments.map(({ id: paymentId, method, amount, reference, createdAt }) => ({
          ...none,
          date: businessDate(new Date(createdAt)),
          at: createdAt,
          reference: bill.billNumber,
          id: paymentId,
          type: "payment",
          paymentMethod: method,
          paymentReference: reference,
          credit: toPaise(amount),
        })),
      ];
    }),
    ...shop.receipts
      .all()
      .filter((receipt) => receipt.customerId === id && !UNDONE.includes(receipt.status))
      .map((receipt) => ({
        ...none,
        id: receipt.id,
        date: receipt.receiptDate,
        at: receipt.createdAt,
        type: "payment",
        reference: receipt.receiptNumber,
        paymentMethod: receipt.method,
        paymentReference: receipt.reference,
        note: receipt.note,
        credit: toPaise(receipt.amount),
      })),
    ...shop.returns
      .all()
      .filter((made) => made.customerId === id && !UNDONE.includes(made.status))
      .flatMap((made) => {
        const when = { date: made.returnDate, at: made.createdAt, reference: made.returnNumber };
        const own = { ...none, ...when, id: made.id };
        const against = { paymentReference: made.billNumber, note: made.note };
        const back = { ...own, ...against, type: "return", credit: toPaise(made.total) };
        const refund = { ...own, type: "refund", debit: toPaise(made.refunded) };
        return refund.debit > 0n ? [back, refund] : [back];
      }),
  ];
  const moved = sumOf(movements.map(({ debit, credit }) => debit - credit));
  const carried = toPaiseSigned(balance) - moved;
  const { frame, rows, ofType } = statement(call, movements, carried, 1n);
  const billIds = new Set(bills.map((bill) => bill.id));
  const today = businessDate(call.now);
  const late = bills.find((bill) => Number(bill.balanceDue) > 0 && bill.dueDate && bill.dueDate < today);
  return {
    customer: { id, name, phone, email },
    ...frame,
    carriedForward: toRupees(carried),
    rows: rows.map((row) => ({
      paymentReference: null,
      ...row,
      billId: billIds.has(row.id) ? row.id : null,
      itemCount: bills.find((bill) => bill.id === row.id)?.items.length ?? null,
    })),
    totalBilled: ofType("invoice"),
    totalPaid: ofType("payment"),
    totalReturned: ofType("return"),
    outstanding: toRupees(toPaiseSigned(frame.closingBalance) - carried),
    isOverdue: late !== undefined,
    overdueSince: late?.dueDate ?? null,
  };
}

function supplierStatement(call: Call) {
  const { shop } = call;
  const { id, name, phone, email } = shop.suppliers.find(call.query.supplierId ?? "");
  const movements: Movement[] = [
    ...receiptsFrom(shop, id).map((receipt) => ({
      id: receipt.id,
      date: receipt.receivedAt.slice(0, 10),
      at: receipt.createdAt,
      type: "receipt",
      reference: receipt.receiptNumber,
      paymentMethod: null,
      debit: 0n,
      credit: goodsPayable(shop, receipt) + returnedValue(shop, receipt.id),
    })),
    ...receiptsFrom(shop, id)
      .flatMap((receipt) => returnsOf(shop, receipt.id))
      .map((goods) => ({
        id: goods.id,
        date: goods.returnDate,
        at: goods.createdAt,
        type: "return",
        reference: goods.returnNumber,
        paymentMethod: null,
        debit: toPaise(goods.total),
        credit: 0n,
      })),
    ...shop.supplierPayments
      .all()
      .filter((payment) => payment.supplierId === id && payment.status === "active")
      .map((payment) => ({
        id: payment.id,
        date: payment.date,
        at: payment.date,
        type: "payment",
        reference: payment.number,
        paymentMethod: payment.method,
        debit: toPaise(payment.amount),
        credit: 0n,
      })),
  ];
  const { frame, rows, ofType } = statement(call, movements, 0n, -1n);
  return {
    supplier: { id, name, phone, email },
    ...frame,
    rows: rows.map(({ at: _, ...row }) => ({
      ...row,
      purchaseReceiptId: row.type === "receipt" ? row.id : null,
    })),
    totalReceived: ofType("receipt"),
    totalPaid: ofType("payment"),
    totalReturned: ofType("return"),
    outstanding: toRupees(payableTo(shop, id)),
  };
}

export const partyStatementRoutes = [
  route("GET /reports/customer-statement", "customers.view", customerStatement),
  route("GET /reports/supplier-statement", "suppliers.view", supplierStatement),
];
