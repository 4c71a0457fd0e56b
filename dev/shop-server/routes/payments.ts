import type { z } from "zod";
import { PaymentMethodSchema } from "#shared/commerce/fields.ts";
import {
  DeletePaymentSchema,
  EditPaymentSchema,
  ListPaymentsQuerySchema,
  type PaymentEditability,
  type PaymentEditKind,
  type PaymentRow,
  VoidPaymentSchema,
} from "#shared/commerce/payments.ts";
import type { ReceiptResponse } from "#shared/commerce/receipts.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds, pageOf, sortedBy } from "../engine.ts";
import { conflict } from "../refusal.ts";
import { route } from "../router.ts";
import { lesser, owe, receiveMoney, settled } from "../trade/bills.ts";
import { editabilityOf } from "../trade/edit-window.ts";
import { payableTo } from "../trade/purchases.ts";
import { voidReceipt } from "./receipts.ts";

const common = {
  partyType: null,
  partyId: null,
  partyName: null,
  documentId: null,
  documentNumber: null,
};

/** Every movement of money with a party, whichever document it stands on. */
function rows(call: Call): PaymentRow[] {
  const { shop } = call;
  const branches = call.viewedBranches;
  const bills = shop.bills
    .all()
    .filter((bill) => branches.includes(bill.branchId) && bill.status !== "draft");
  const collected = bills.flatMap((bill) =>
    bill.payments.map(
      (payment): PaymentRow => ({
        ...common,
        id: payment.id,
        journalEntryId: payment.id,
        kind: "collection",
        direction: "in",
        date: businessDate(payment.createdAt),
        number: null,
        partyType: bill.customerId ? "customer" : null,
        partyId: bill.customerId,
        partyName: bill.customerName,
        documentId: bill.id,
        documentNumber: bill.billNumber,
        method: payment.method,
        amount: payment.amount,
        status: "active",
        reference: payment.reference,
        voidable: bill.status === "finalized",
        editable: false,
        edited: false,
      }),
    ),
  );
  const received = shop.receipts.all().map(
    (receipt): PaymentRow => ({
      ...common,
      id: receipt.id,
      journalEntryId: receipt.status === "active" ? receipt.id : null,
      kind: "receipt",
      direction: "in",
      date: receipt.receiptDate,
      number: receipt.receiptNumber,
      partyType: "customer",
      partyId: receipt.customerId,
      partyName: receipt.customerName,
      method: receipt.method,
      amount: receipt.amount,
      status: receipt.status === "active" ? "active" : "voided",
      reference: receipt.reference,
      voidable: receipt.status === "active",
      editable: receipt.status === "active",
      edited: false,
    }),
  );
  const paid = shop.supplierPayments.all().map(
    (payment): PaymentRow => ({
      ...common,
      id: payment.id,
      journalEntryId: payment.status === "active" ? payment.id : null,
      kind: "supplier_payment",
      direction: "out",
      date: payment.date,
      number: payment.number,
      partyType: "supplier",
      partyId: payment.supplierId,
      partyName: shop.suppliers.get(payment.supplierId)?.name ?? null,
      method: payment.method,
      amount: payment.amount,
      status: payment.status,
      reference: payment.reference,
      voidable: payment.status === "active",
      editable: payment.status === "active",
      edited: false,
    }),
  );
  return [...collected, ...received, ...paid];
}

const TYPES: Record<string, PaymentRow["kind"][]> = {
  received: ["collection", "receipt"],
  paid: ["supplier_payment"],
  refund: ["refund"],
};

function matches(row: PaymentRow, query: z.output<typeof ListPaymentsQuerySchema>): boolean {
  const { type, status, search, from, to } = query;
  return (
    (!type || TYPES[type]?.includes(row.kind) === true) &&
    (!status || row.status === status) &&
    (!search || holds([row.number, row.partyName, row.documentNumber, row.reference], search)) &&
    (!from || row.date >= from) &&
    (!to || row.date <= to)
  );
}

function voidCollection(call: Call) {
  call.read(VoidPaymentSchema);
  const id = call.param("id");
  const bill = call.shop.bills.all().find((known) => known.payments.some((payment) => payment.id === id));
  const payment = bill?.payments.find((known) => known.id === id);
  if (!bill || !payment) throw conflict("This payment is no longer on its invoice");
  owe(call.shop, bill.customerId, toPaise(payment.amount));
  receiveMoney(call.shop, payment.moneyAccountId, -toPaise(payment.amount));
  call.shop.bills.put(settled({ ...bill, payments: bill.payments.filter((known) => known !== payment) }));
  return { ok: true };
}

function voidSupplierPayment(call: Call, id: string) {
  const payment = call.shop.supplierPayments.find(id);
  if (payment.status === "voided") throw conflict("This payment has been cancelled already");
  receiveMoney(call.shop, payment.moneyAccountId, toPaise(payment.amount));
  return call.shop.supplierPayments.change(id, { status: "voided" });
}

const kindOf = (call: Call): PaymentEditKind =>
  call.param("kind") === "receipts" ? "receipt" : "supplier_payment";

function editability(call: Call): PaymentEditability {
  const kind = kindOf(call);
  const row = rows(call).find((known) => known.id === call.param("id"));
  const createdAt = `${row?.date ?? businessDate(call.now)}T06:30:00.000Z`;
  const status = row?.status ?? "voided";
  const { lockedLineIds: _, ...rules } = editabilityOf(call, "payment", { createdAt, status });
  const blocked = (reason: string | null) =>
    reason === "voided" || reason === "outside-window" || reason === null ? reason : "disabled";
  return {
    ...rules,
    editBlockedReason: blocked(rules.editBlockedReason),
    deleteBlockedReason: blocked(rules.deleteBlockedReason),
    kind,
    id: call.param("id"),
    number: row?.number ?? "",
    partyName: row?.partyName ?? null,
    amount: row?.amount ?? "0.00",
    reference: row?.reference ?? null,
    ...settlementOf(call, kind, call.param("id")),
  };
}

/** How the payment was made, what it settled, and how much more it could settle. */
function settlementOf({ shop }: Call, kind: PaymentEditKind, id: string) {
  if (kind === "supplier_payment") {
    const { supplierId, method, amount } = shop.supplierPayments.find(id);
    const owed = toRupees(payableTo(shop, supplierId));
    const maxAmount = toRupees(toPaise(amount) + toPaise(owed));
    return { method, note: null, unallocated: amount, allocations: [], openDue: owed, maxAmount };
  }
  const { customerId, method, note, unallocatedAmount, allocations } = shop.receipts.find(id);
  const open = shop.bills.all().filter((bill) => bill.customerId === customerId);
  return {
    method,
    note,
    unallocated: unallocatedAmount,
    allocations: allocations
      .map(({ billId, billNumber, invoiceDate, amount }) => {
        return { documentId: billId, documentNumber: billNumber, date: invoiceDate, amount };
      })
      .reverse(),
    openDue: toRupees(open.reduce((sum, bill) => sum + toPaise(bill.balanceDue), 0n)),
    maxAmount: null,
  };
}

function removePayment(call: Call) {
  const { reason } = call.read(DeletePaymentSchema);
  const id = call.param("id");
  return kindOf(call) === "receipt" ? voidReceipt(call, id, reason) : voidSupplierPayment(call, id);
}

/** A lower amount gives up what is on account first, then the newest allocations. */
function editReceipt(call: Call, amount: bigint, changes: Partial<ReceiptResponse>): void {
  const receipt = call.shop.receipts.find(call.param("id"));
  if (receipt.status !== "active") throw conflict("This receipt has been cancelled already");
  let over = toPaise(receipt.allocatedAmount) - amount;
  const allocations = receipt.allocations.toReversed().flatMap((share) => {
    const released = over > 0n ? lesser(over, toPaise(share.amount)) : 0n;
    over -= released;
    const bill = call.shop.bills.find(share.billId);
    call.shop.bills.put(settled({ ...bill, allocated: toRupees(toPaise(bill.allocated) - released) }));
    const kept = toPaise(share.amount) - released;
    return kept > 0n ? [{ ...share, amount: toRupees(kept) }] : [];
  });
  const allocated = allocations.reduce((sum, share) => sum + toPaise(share.amount), 0n);
  owe(call.shop, receipt.customerId, toPaise(receipt.amount) - amount);
  receiveMoney(call.shop, receipt.moneyAccountId, amount - toPaise(receipt.amount));
  call.shop.receipts.change(receipt.id, {
    ...changes,
    amount: toRupees(amount),
    allocatedAmount: toRupees(allocated),
    unallocatedAmount: toRupees(amount - allocated),
    allocations: allocations.reverse(),
  });
}

function edit(call: Call): PaymentEditability {
  const input = call.read(EditPaymentSchema);
  const { editBlockedReason } = editability(call);
  if (editBlockedReason) throw conflict(`This payment can't be edited (${editBlockedReason})`);
  const { method, amount, reference = null, note = null } = input;
  if (kindOf(call) === "receipt") {
    const received = PaymentMethodSchema.parse(method);
    editReceipt(call, toPaise(amount), { method: received, reference, note });
  } else
    call.shop.supplierPayments.change(call.param("id"), {
      method,
      amount: toRupees(toPaise(amount)),
      reference,
    });
  return editability(call);
}

const EDITED = "/payments/{kind}/{id}";

export const paymentRoutes = [
  route("GET /payments", "billing.view", (call) => {
    const query = call.filters(ListPaymentsQuerySchema);
    const found = rows(call).filter((row) => matches(row, query));
    return pageOf(
      call,
      sortedBy(found, (row) => row.date, "desc"),
      (row) => row,
    );
  }),
  route("POST /payments/collections/{id}/void", "billing.invoice.void", voidCollection),
  route("POST /payments/supplier-payments/{id}/void", "accounting.payable.pay", (call) => {
    call.read(VoidPaymentSchema);
    return voidSupplierPayment(call, call.param("id"));
  }),
  route(`GET ${EDITED}/editability`, "billing.view", editability),
  route(`POST ${EDITED}/edit`, "accounting.payment.edit_issued", edit),
  route(`POST ${EDITED}/delete`, "accounting.payment.edit_issued", removePayment),
];
