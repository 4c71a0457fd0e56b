/*
 * Builds the statements of a customer and of a supplier from their movements in the books. One
 * shared step cuts the movements to the period, carries the balance from row to row and sums
 * debits and credits; each side then names the row types and adds its own documents and totals.
 * The sign passed in lets the same sums read as a debt to the shop for a customer and as the
 * shop's own debt for a supplier.
 */
import { type Paise, toRupees } from "#shared/money/paise.ts";
import type { StatementRowType, SupplierStatementRowType } from "#shared/reports/party-statements.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { route } from "../router.ts";
import { unpaidInvoices } from "../trade/party-balances.ts";
import { type Movement, movementsOf, ratesOf } from "../trade/party-movements.ts";

/**
 * Keeps the positive part. Called with the amount negated it gives the credit, so a movement fills
 * one column and leaves the other at zero.
 */
const debitOf = (paise: Paise) => (paise > 0n ? paise : 0n);
const sumOf = (movements: Movement[]) => movements.reduce((sum, { paise }) => sum + paise, 0n);

/** What happened in the days asked for, with the balance after each row: a customer's debt, or the shop's own. */
function statement(call: Call, all: Movement[], sign: 1n | -1n) {
  const { from = null, to = businessDate(call.now) } = call.query;
  // It has no day, whenever it was written down.
  const isOpening = ({ document }: Movement) => document === "opening_balance";
  // Drops what came after the last day. The opening balance stays whatever its date, and is then
  // counted as before the period, never as a row.
  const upTo = all.filter((movement) => isOpening(movement) || movement.entry.date <= to);
  const isBefore = (movement: Movement) =>
    isOpening(movement) || (from !== null && movement.entry.date < from);
  const opening = sumOf(upTo.filter(isBefore)) * sign;
  const shown = upTo.filter((movement) => !isBefore(movement));
  // Carried along inside the map below, so the movements must come in the order in which they are
  // to be shown.
  let balance = opening;
  const rows = shown.map((movement) => {
    const { entry, paise } = movement;
    // A supplier is owed ₹1000 and gets ₹300: the movement is +300, the sign -1, and the balance
    // falls to 700.
    balance += paise * sign;
    const amounts = {
      debit: toRupees(debitOf(paise)),
      credit: toRupees(debitOf(-paise)),
      balance: toRupees(balance),
    };
    const common = {
      date: entry.date,
      reference: entry.source.number,
      note: entry.reverses || movement.document === "voucher" ? entry.narration : null,
      account: movement.contra,
      rates: movement.isCorrection ? undefined : ratesOf(call, entry),
      ...amounts,
    };
    return { movement, common };
  });
  // The sense undoes the sign again: ₹700 owed to a supplier is -700 in the books, hence "cr";
  // zero counts as "dr". upTo is handed back as well, since the callers' totals reach back before
  // the period.
  return {
    upTo,
    rows,
    frame: {
      period: { from, to },
      openingBalance: toRupees(opening),
      totalDebit: toRupees(shown.reduce((sum, { paise }) => sum + debitOf(paise), 0n)),
      totalCredit: toRupees(shown.reduce((sum, { paise }) => sum + debitOf(-paise), 0n)),
      netMovement: toRupees(sumOf(shown)),
      closingBalance: toRupees(balance),
      closingSense: balance * sign >= 0n ? "dr" : "cr",
      transactionCount: shown.length,
    },
  };
}

/**
 * The order of the tests matters, as the edit of a return would otherwise be judged by its sign.
 * For vouchers, sign and reversal are weighed together: a charge of +50 is an invoice, and so is
 * its reversal of -50, because both comparisons give the same answer.
 */
function customerRowType({ document, entry, paise }: Movement): StatementRowType {
  if (document === "bill") return entry.source.type.includes("_edit") ? "edit" : "invoice";
  // Less of it came back than was written down: nobody paid anything.
  if (entry.source.type.startsWith("sales_return_edit")) return "return";
  // A return lowers the debt and paying its money out raises it. Reversing either flips the sign
  // but also sets reverses, so the name holds.
  if (document === "sales_return") return paise < 0n === (entry.reverses === null) ? "return" : "refund";
  if (["payment", "receipt", "credit_used"].includes(document)) return "payment";
  // What a voucher charged or let off keeps its name when it is taken back.
  return paise > 0n === (entry.reverses === null) ? "invoice" : "payment";
}

function customerStatement(call: Call) {
  const { shop } = call;
  const { id, name, phone, email } = shop.customers.find(call.query.customerId ?? "");
  const movements = movementsOf(call, id);
  const carried = sumOf(movements.filter(({ document }) => document === "opening_balance"));
  const { frame, rows, upTo } = statement(call, movements, 1n);
  // Sums over everything up to the last day, not just the rows shown, so from has no effect on
  // these totals. Opening balances are left out and reported as carried forward.
  const total = (...types: StatementRowType[]) =>
    sumOf(upTo.filter((row) => row.document !== "opening_balance" && types.includes(customerRowType(row))));
  // Looked up apart from the movements, so it tells how the invoices stand now, even if the
  // statement ends earlier.
  const late = unpaidInvoices(call, id).find(({ bill, daysLate }) => bill.dueDate && daysLate > 0);
  // Payments and returns lower the debt and sum to negative amounts, which are turned for display.
  // Billed less paid less returned gives the outstanding amount, as each movement falls under one
  // of those types.
  return {
    customer: { id, name, phone, email },
    ...frame,
    carriedForward: toRupees(carried),
    rows: rows.map(({ movement, common }) => {
      const { entry } = movement;
      // Found through the first line that names a document, so that payments and returns lead to
      // their invoice too.
      const bill = shop.bills.get(entry.lines.find((line) => line.documentId)?.documentId);
      const payment = bill?.payments.find((own) => own.id === entry.source.id);
      // Money taken with a bill is kept on the bill, other money as a receipt; both share their id
      // with the entry's source.
      const tender = payment ?? shop.receipts.get(entry.source.id);
      const type = customerRowType(movement);
      const isBill = movement.document === "bill";
      return {
        ...common,
        // A return is opened by its row, whatever became of it.
        id: movement.isCorrection && movement.document !== "sales_return" ? entry.id : entry.source.id,
        at: entry.createdAt,
        type,
        billId: isBill ? entry.source.id : null,
        itemCount: isBill ? (bill?.items.length ?? null) : null,
        paymentMethod: type === "payment" ? (tender?.method ?? null) : null,
        paymentReference:
          type === "return" || type === "refund"
            ? // Its money may have paid another invoice.
              (shop.returns.get(entry.source.id)?.billNumber ?? bill?.billNumber ?? null)
            : (tender?.reference ?? null),
      };
    }),
    totalBilled: toRupees(total("invoice", "edit")),
    totalPaid: toRupees(-total("payment")),
    totalReturned: toRupees(-total("return", "refund")),
    outstanding: toRupees(sumOf(upTo) - carried),
    isOverdue: late !== undefined,
    overdueSince: late?.bill.dueDate ?? null,
  };
}

/**
 * The document is tested as well as the sign, so a supplier payment that was reversed, and is
 * negative, still lowers the total paid instead of counting as goods received.
 */
function supplierRowType({ document, paise }: Movement): SupplierStatementRowType {
  if (document === "purchase_receipt") return "receipt";
  if (document === "purchase_return") return "return";
  return paise > 0n || document === "supplier_payment" ? "payment" : "receipt";
}

function supplierStatement(call: Call) {
  const { shop } = call;
  const { id, name, phone, email } = shop.suppliers.find(call.query.supplierId ?? "");
  const { frame, rows, upTo } = statement(call, movementsOf(call, id), -1n);
  // Opening balances are included here, unlike in the customer's totals, so received less paid
  // less returned equals the outstanding amount.
  const total = (type: SupplierStatementRowType) =>
    sumOf(upTo.filter((row) => supplierRowType(row) === type));
  return {
    supplier: { id, name, phone, email },
    ...frame,
    rows: rows.map(({ movement, common }) => {
      const { source, id: entryId } = movement.entry;
      // A correction goes by the id of its entry, since it shares the source document's id with
      // the first row.
      return {
        ...common,
        note: common.note ?? (movement.isCorrection ? "Edited" : null),
        id: movement.isCorrection ? entryId : source.id,
        type: supplierRowType(movement),
        paymentMethod: shop.supplierPayments.get(source.id)?.method ?? null,
        purchaseReceiptId: shop.goodsReceipts.get(source.id)?.id ?? null,
      };
    }),
    totalReceived: toRupees(-total("receipt")),
    totalPaid: toRupees(total("payment")),
    totalReturned: toRupees(total("return")),
    outstanding: toRupees(-sumOf(upTo)),
  };
}

export const partyStatementRoutes = [
  route("GET /reports/customer-statement", "customers.view", customerStatement),
  route("GET /reports/supplier-statement", "suppliers.view", supplierStatement),
];
