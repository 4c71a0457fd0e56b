/*
 * Lists the money that moved between the shop and its parties, and voids, deletes or edits single
 * payments. The list is put together at each request from four places: payments on bills, money
 * paid back on returns, receipts, and payments to suppliers. Edits and deletions first ask whether
 * the payment may still be changed, which uses the same list. A change takes the old posting back
 * before a new one is made, and a void of a bill payment or an edit leaves a note in the trail.
 */
import type { z } from "zod";
import type { MoneyMethod } from "#shared/accounting/money-accounts.ts";
import { SupplierPaymentMethodSchema } from "#shared/accounting/supplier-payments.ts";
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
import { lesser, toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { methodNames } from "#ui/i18n/payment-methods.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { type Call, checked } from "../call.ts";
import { holds, isWithin, pageOf, sortedBy } from "../engine.ts";
import { conflict, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import type { Shop } from "../store.ts";
import { billsOwedBy, claimPayments, dayOfPayment, dueOn, paidOn, paymentsIn } from "../trade/bill-money.ts";
import { editabilityOf, refuseFixed } from "../trade/edit-window.ts";
import { changeHeld } from "../trade/held-money.ts";
import { moneyAccountFor, takeBack } from "../trade/postings.ts";
import { openDeliveries, payableTo, postSupplierPayment } from "../trade/purchases.ts";
import { correctReceipt, isLive, receiptView, takeReceiptBack } from "../trade/receipts.ts";
import { sharesAfter, sharesOf } from "../trade/shares.ts";
import { keep } from "../trail.ts";

/**
 * A row while it is still being filtered and sorted. The two fields left out need a look into the
 * books and are added when the row is sent.
 */
interface Listed extends Omit<PaymentRow, "journalEntryId" | "edited"> {
  /** When it was recorded, which orders the payments of one day. */
  createdAt: string;
}
/**
 * What each source has to supply itself; the rest has a default.
 */
type Own = "id" | "kind" | "date" | "method" | "amount" | "createdAt";

/**
 * The known fields are spread last and so override the defaults. Rows are neither voidable nor
 * editable unless their source says so.
 */
const listed = (known: Partial<Listed> & Pick<Listed, Own>): Listed => ({
  direction: known.kind === "receipt" || known.kind === "collection" ? "in" : "out",
  number: null,
  partyType: null,
  partyId: null,
  partyName: null,
  documentId: null,
  documentNumber: null,
  status: "active",
  reference: null,
  voidable: false,
  editable: false,
  ...known,
});

/** Every movement of money with a party at the branches in view, whichever document it stands on. */
function rows(call: Call): Listed[] {
  const { shop } = call;
  /** What a receipt or a supplier's payment settled, be it until it was cancelled. */
  const against = (id: string, isActive: boolean): Pick<Listed, "documentId" | "documentNumber"> => {
    // Shares of a cancelled payment no longer stand, so the flag asks for those it had before.
    const ids = [...sharesOf(shop, id, !isActive).keys()];
    const numbers = ids.map(
      (one) => shop.bills.get(one)?.billNumber ?? shop.goodsReceipts.get(one)?.receiptNumber,
    );
    // A link is given only when a single bill was settled. With two bills the row has no
    // documentId but shows both numbers, joined by a comma; a supplier's delivery gives its number
    // and no link either.
    const [only, ...others] = ids;
    const bill = others.length === 0 ? shop.bills.get(only) : undefined;
    return { documentId: bill?.id ?? null, documentNumber: numbers.join(", ") || null };
  };
  // A buyer who isn't on record as a customer keeps the name but gets no type or id.
  const buyer = (document: { customerId: string | null; customerName: string | null }) => ({
    partyType: document.customerId ? ("customer" as const) : null,
    partyId: document.customerId,
    partyName: document.customerName,
  });
  // Picks the shared fields by name, so that nothing else on a receipt or payment record slips
  // into the row.
  const own = (row: Pick<Listed, "id" | "method" | "amount" | "reference" | "createdAt">) => {
    const { id, method, amount, reference, createdAt } = row;
    return { id, method, amount, reference, createdAt };
  };
  const collected = shop.bills.all().flatMap((bill) =>
    paymentsIn(call, bill).map((payment) => {
      const { id, method, amount, reference, createdAt } = payment;
      // A refund on a bill is a payment with a negative amount: "-200.00" becomes a refund of
      // "200.00", with the direction out.
      const isRefund = amount.startsWith("-");
      return listed({
        ...{ id, method, reference, createdAt, ...buyer(bill) },
        kind: isRefund ? "refund" : "collection",
        date: dayOfPayment(shop, payment),
        amount: amount.replace("-", ""),
        documentId: bill.id,
        documentNumber: bill.billNumber,
        voidable: bill.status === "finalized" && !isRefund,
      });
    }),
  );
  // Returns settled as credit moved no money, so they are left out, as are those with nothing
  // refunded. A voided return stays in the list, marked as such.
  const paidBack = call
    .inView(shop.returns.all())
    .filter((made) => made.refundMethod !== "credit" && toPaise(made.refunded) > 0n)
    .map((made) =>
      listed({
        ...{ id: made.id, kind: "refund", method: "cash", ...buyer(made) },
        date: made.returnDate,
        createdAt: made.createdAt,
        number: made.returnNumber,
        amount: made.refunded,
        documentId: made.billId,
        documentNumber: made.billNumber,
        status: made.voidedAt ? "voided" : "active",
      }),
    );
  // The amounts come from the receipt, the document from its shares, and the status from whether
  // it is live; a cancelled one can be neither voided nor edited.
  const received = listedOf(call.inView(shop.receipts.all())).map((receipt) => {
    const { receiptDate: date, receiptNumber: number } = receipt;
    return listed({
      ...own(receipt),
      ...buyer(receipt),
      ...against(receipt.id, isLive(receipt)),
      ...{ date, number, kind: "receipt" },
      ...changeable(isLive(receipt)),
    });
  });
  // The supplier's name is looked up now rather than read from the payment, which holds only the
  // id.
  const paid = listedOf(call.inView(shop.supplierPayments.all())).map((payment) => {
    const { date, number, supplierId: partyId } = payment;
    const partyName = shop.suppliers.get(partyId)?.name ?? null;
    return listed({
      ...own(payment),
      ...against(payment.id, payment.status === "active"),
      ...{ date, number, kind: "supplier_payment", partyType: "supplier", partyId, partyName },
      ...changeable(payment.status === "active"),
    });
  });
  return [...collected, ...paidBack, ...received, ...paid];
}

/** What was deleted is in no list; what was voided is. */
const listedOf = <Row extends { status: string }>(rows: readonly Row[]) =>
  rows.filter(({ status }) => status !== "deleted");

/**
 * Status and both permissions follow from one flag, so a voided row can't be offered for a change.
 */
const changeable = (isActive: boolean) => ({
  status: isActive ? ("active" as const) : ("voided" as const),
  voidable: isActive,
  editable: isActive,
});

/**
 * Drops the sorting time and asks the books for the rest. A payment counts as edited once an entry
 * about it has a source type ending in "_edit".
 */
const shown = ({ books }: Shop, { createdAt: _, ...row }: Listed): PaymentRow => ({
  ...row,
  journalEntryId: books.entryOf(row.id)?.id ?? null,
  edited: books.about(row.id).some(({ source }) => source.type.endsWith("_edit")),
});

/**
 * Maps the filter's words to row kinds: "received" covers money taken with a bill and separate
 * receipts. A word that isn't here matches no row.
 */
const TYPES: Record<string, PaymentRow["kind"][]> = {
  received: ["collection", "receipt"],
  paid: ["supplier_payment"],
  refund: ["refund"],
};

/**
 * A filter that is left out lets each row pass; those given must all hold.
 */
function matches(row: Listed, query: z.output<typeof ListPaymentsQuerySchema>): boolean {
  const { type, status, search, from, to } = query;
  return (
    (!type || TYPES[type]?.includes(row.kind) === true) &&
    (!status || row.status === status) &&
    (!search || holds([row.number, row.partyName, row.documentNumber, row.reference], search)) &&
    isWithin(row.date, from, to)
  );
}

/**
 * The part that a bill's payment, a receipt and a supplier's payment have in common, so one text
 * can describe any of them before and after a change.
 */
interface Paid {
  method: MoneyMethod;
  amount: string;
}

/** "UPI ₹500.00": what people read of a payment in a trail. */
const paidText = ({ method, amount }: Paid) => `${methodNames[method]} ${formatRupees(amount)}`;

/** Who has changed a payment, or taken it back, stands in the trail of its party. */
function keepPaid(
  call: Call,
  ids: readonly (string | null)[],
  number: string | null,
  { before, after, reason = null }: { before: Paid; after: Paid | null; reason?: string | null },
): void {
  // A payment taken back has no text after it, and to becomes null.
  const [from, to] = [paidText(before), after && paidText(after)];
  // The text holds method and amount only, so an edit of just the reference or the note leaves no
  // trail.
  if (from === to) return;
  const changes = [{ field: `payment:${number ?? ""}`, from, to }];
  const why = reason === null ? [] : [{ field: "Reason", from: null, to: reason }];
  // Null ids are passed over, as for a bill without a customer. The same changes go to each party
  // or document named.
  for (const id of ids) if (id) keep(call, id, [...changes, ...why]);
}

function voidCollection(call: Call) {
  const { reason } = call.read(VoidPaymentSchema);
  const id = call.param("id");
  // The request names only the payment, so the bills are searched for the one that holds it.
  const bill = call.shop.bills.all().find((known) => known.payments.some((payment) => payment.id === id));
  const payment = bill?.payments.find((known) => known.id === id);
  if (!bill || !payment) throw conflict("This payment is no longer on its invoice");
  if (bill.status === "voided") throw conflict("This invoice is cancelled. Restore it first.");
  // A refund can't be cancelled, nor a payment of which a part was refunded.
  const payments = bill.payments.filter(({ method }) => method === payment.method);
  // Both sums are needed. ₹500 by UPI with ₹200 refunded by UPI leaves 300 for the method; had the
  // ₹200 gone back in cash, the UPI sum would still be 500 but the bill's 300. The lesser catches
  // either case, and voiding the 500 is refused.
  const left = lesser(paidOn({ payments }), paidOn(bill));
  if (payment.amount.startsWith("-") || toPaise(payment.amount) > left)
    throw conflict("Some of this money has been given back");
  // The posting is taken back and the claims redone while the bill still holds the payment; the
  // payment leaves the bill only afterwards.
  changeHeld(call, id, () => {
    takeBack(call, id, `Payment on ${bill.billNumber} cancelled`);
    claimPayments(call, bill);
  });
  // Compares by object, which works because the payment was found in this very array.
  call.shop.bills.put({ ...bill, payments: bill.payments.filter((known) => known !== payment) });
  keepPaid(call, [bill.id, bill.customerId], bill.billNumber, { before: payment, after: null, reason });
  return { ok: true };
}

/**
 * Serves both voiding and deleting. The books are treated alike; only the status differs, and it
 * decides whether the payment still appears in the list.
 */
function takePaymentBack(call: Call, id: string, voidReason: string, status: "voided" | "deleted") {
  const payment = call.shop.supplierPayments.find(id);
  // Stops a second cancellation, which would take the posting back twice.
  if (payment.status !== "active") throw conflict("This payment has been cancelled already");
  takeBack(call, id, `${payment.number} cancelled`);
  return call.shop.supplierPayments.change(id, {
    ...{ status, voidReason, voidedAt: call.time, voidedById: call.person.id },
  });
}

/**
 * Whatever isn't "receipts" in the path is treated as a supplier's payment.
 */
const kindOf = (call: Call): PaymentEditKind =>
  call.param("kind") === "receipts" ? "receipt" : "supplier_payment";

function editability(call: Call): PaymentEditability {
  const kind = kindOf(call);
  // Goes through the list, so a payment of a branch out of view, or a deleted one, isn't found. It
  // then counts as voided, which blocks a change.
  const row = rows(call).find((known) => known.id === call.param("id"));
  // Noon in India on the payment's own date. The edit window thus runs from the day of the
  // payment, not from when it was written down.
  const createdAt = `${row?.date ?? businessDate(call.now)}T06:30:00.000Z`;
  const status = row?.status ?? "voided";
  const { lockedLineIds: _, ...rules } = editabilityOf(call, "payment", { createdAt, status });
  // Two reasons are passed on by name and null means not blocked; any other becomes "disabled".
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
    const { supplierId, method, amount, note = null } = shop.supplierPayments.find(id);
    const owed = payableTo(shop, supplierId);
    // A supplier who holds an advance gives a negative payable, which would otherwise pull the
    // limit below what was already paid.
    const openDue = owed > 0n ? owed : 0n;
    const shares = [...sharesOf(shop, id)].map(([documentId, paise]) => {
      const { receiptNumber: documentNumber, receivedAt: date } = shop.goodsReceipts.find(documentId);
      return { documentId, documentNumber, date, amount: toRupees(paise) };
    });
    const settled = shares.reduce((sum, share) => sum + toPaise(share.amount), 0n);
    // The present amount is set free by an edit, so it adds to the limit: ₹500 paid with ₹300
    // still owed allows up to ₹800. What the shares don't use up is unallocated.
    return {
      method,
      note,
      unallocated: toRupees(toPaise(amount) - settled),
      allocations: shares.reverse(),
      openDue: toRupees(openDue),
      maxAmount: toRupees(toPaise(amount) + openDue),
    };
  }
  const { customerId, method, note, unallocatedAmount, allocations } = receiptView(
    shop,
    shop.receipts.find(id),
  );
  // Null means no upper limit: a customer may pay more than is due, and the edit then skips its
  // check.
  return {
    method,
    note,
    unallocated: unallocatedAmount,
    allocations: allocations
      .map(({ billId, billNumber, invoiceDate, amount }) => {
        return { documentId: billId, documentNumber: billNumber, date: invoiceDate, amount };
      })
      .reverse(),
    openDue: toRupees(billsOwedBy(shop, customerId).reduce((sum, bill) => sum + dueOn(shop, bill), 0n)),
    maxAmount: null,
  };
}

function removePayment(call: Call) {
  const { reason } = call.read(DeletePaymentSchema);
  // Refuses before anything is touched, by the same rules that the editability route reports.
  refuseFixed("payment", editability(call).deleteBlockedReason);
  const id = call.param("id");
  return kindOf(call) === "receipt"
    ? takeReceiptBack(call, id, reason, "deleted")
    : takePaymentBack(call, id, reason, "deleted");
}

/**
 * Takes the limits from the payment as it stands, then follows one of two paths. A receipt is
 * handed to correctReceipt as a whole; a supplier's payment is taken back and posted again here.
 * Both end with editability worked out anew, so the caller sees the changed state.
 */
function edit(call: Call): PaymentEditability {
  const { method, amount, increase, moneyAccountId, ...texts } = call.read(EditPaymentSchema);
  const { editBlockedReason, maxAmount } = editability(call);
  refuseFixed("payment", editBlockedReason);
  if (maxAmount && toPaise(amount) > toPaise(maxAmount)) throw invalid(`At most ₹${maxAmount} can be paid`);
  const { shop } = call;
  const id = call.param("id");
  if (kindOf(call) === "receipt") {
    const known = shop.receipts.find(id);
    // Receipts and supplier payments each have their own list of methods, so the method is checked
    // once the kind is known.
    const received = checked(PaymentMethodSchema, method);
    // The old account is kept only while the method stays the same, as one for cash needn't suit
    // UPI. An account named in the request comes first.
    const sameId = received === known.method ? known.moneyAccountId : null;
    const account = moneyAccountFor(call, known.branchId, "in", received, moneyAccountId ?? sameId);
    // A text that is left out stays as it is.
    const { reference = known.reference, note = known.note } = texts;
    // Passing the amount through paise gives it one form, so "500" and "500.00" don't look like a
    // change in the trail.
    const changes = { method: received, amount: toRupees(toPaise(amount)), reference, note };
    correctReceipt(call, known, { ...changes, moneyAccountId: account }, increase);
    keepPaid(call, [known.customerId], known.receiptNumber, { before: known, after: changes });
    return editability(call);
  }
  const known = shop.supplierPayments.find(id);
  const paid = checked(SupplierPaymentMethodSchema, method);
  const sameId = paid === known.method ? known.moneyAccountId : null;
  const account = moneyAccountFor(call, known.branchId, "out", paid, moneyAccountId ?? sameId);
  const amounts = { before: toPaise(known.amount), after: toPaise(amount) };
  // An increase meant as an advance gets no open deliveries, so the extra money can't be spread
  // over them.
  const open = increase === "advance" ? [] : openDeliveries(shop, known.supplierId);
  // Has to be worked out before the payment is taken back, while its old shares still stand in the
  // books.
  const shares = sharesAfter(sharesOf(shop, id), amounts, open);
  takeBack(call, id, `${known.number} before its edit`, true);
  const { reference = known.reference, note = known.note } = texts;
  const changes = { method: paid, amount: toRupees(amounts.after), reference, note, moneyAccountId: account };
  // The record is changed first, because the new posting is made from the changed payment.
  postSupplierPayment(call, shop.supplierPayments.change(id, changes), shares, true);
  // Needs the old method and amount still in known, so the change above must not alter that object
  // in place.
  keepPaid(call, [known.supplierId], known.number, { before: known, after: changes });
  return editability(call);
}

/**
 * Shared by the three routes below; the kind in the path is what kindOf reads.
 */
const EDITED = "/payments/{kind}/{id}";

export const paymentRoutes = [
  route("GET /payments", "billing.view", (call) => {
    const query = call.filters(ListPaymentsQuerySchema);
    const found = rows(call).filter((row) => matches(row, query));
    // The date leads and the time of recording orders the payments of one day. Joined as text this
    // works because the dates are equally long.
    return pageOf(
      call,
      sortedBy(found, (row) => row.date + row.createdAt, "desc"),
      (row) => shown(call.shop, row),
    );
  }),
  route("POST /payments/collections/{id}/void", "billing.invoice.void", voidCollection),
  route(
    "POST /payments/supplier-payments/{id}/void",
    "accounting.payable.pay",
    (call) => takePaymentBack(call, call.param("id"), call.read(VoidPaymentSchema).reason, "voided"),
    { of: "supplierPayments" },
  ),
  route(`GET ${EDITED}/editability`, "billing.view", editability),
  route(`POST ${EDITED}/edit`, "accounting.payment.edit_issued", edit, {
    of: ["receipts", "supplierPayments"],
  }),
  route(`POST ${EDITED}/delete`, "accounting.payment.edit_issued", removePayment, {
    of: ["receipts", "supplierPayments"],
  }),
];
