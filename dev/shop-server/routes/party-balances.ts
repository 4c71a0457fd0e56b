/*
 * Lists what customers owe the shop and what the shop owes its suppliers, and records payments to
 * suppliers. A payment is checked in full first: its amount against the debt, its shares against
 * the open deliveries. Only then is it stored and posted, and the reply is read back from the
 * books. The lists take their figures from the shared balance code and add just the order of the
 * rows.
 */
import { randomUUID } from "node:crypto";
import {
  type SupplierPaymentInput,
  SupplierPaymentInputSchema,
  type SupplierPaymentResponse,
} from "#shared/accounting/supplier-payments.ts";
import { allocateOutstanding } from "#shared/documents/settlement.ts";
import { type Paise, sumPaise, toPaise, toRupees } from "#shared/money/paise.ts";
import {
  type PayableRow,
  PayablesQuerySchema,
  type PayablesResponse,
  type ReceivableRow,
  ReceivablesQuerySchema,
  type ReceivablesResponse,
} from "#shared/reports/party-balances.ts";
import type { Call } from "../call.ts";
import { invalid } from "../refusal.ts";
import { route } from "../router.ts";
import type { SupplierPayment } from "../store.ts";
import { takeNumber } from "../trade/numbers.ts";
import { payables, receivables } from "../trade/party-balances.ts";
import { moneyAccountFor } from "../trade/postings.ts";
import { openDeliveries, payableTo, postSupplierPayment } from "../trade/purchases.ts";
import { sharesOf } from "../trade/shares.ts";

/** What the payment settles: the deliveries named, else the oldest first. */
function sharesAsked({ shop }: Call, supplierId: string, input: SupplierPaymentInput): Map<string, Paise> {
  // Without named deliveries the whole amount is spread over this open list, so its order decides
  // what is settled first.
  const open = openDeliveries(shop, supplierId);
  if (!input.allocations) return allocateOutstanding(open, toPaise(input.amount));
  const shares = new Map(input.allocations.map((share) => [share.purchaseReceiptId, toPaise(share.amount)]));
  for (const [id, share] of shares) {
    // A delivery that isn't open for this supplier counts as nothing due, so a share above zero on
    // it is refused.
    const due = open.find(({ key }) => key === id)?.outstanding ?? 0n;
    if (share > due) throw invalid(`Only ₹${toRupees(due)} is due on that delivery`);
  }
  // The shares may come to less than the amount, but not to more; the rest is reported as
  // unallocated or as an advance.
  const given = sumPaise([...shares.values()]);
  if (given > toPaise(input.amount)) throw invalid("More is allocated than was paid");
  return shares;
}

function paySupplier(call: Call): SupplierPaymentResponse {
  const input = call.read(SupplierPaymentInputSchema);
  const { shop, branchId } = call;
  const supplier = shop.suppliers.find(call.param("id"));
  // A request repeated with the same key gets the reply for the first payment, before any check or
  // posting, so the money isn't booked twice.
  const known = shop.supplierPayments.get(shop.done.get(input.idempotencyKey ?? ""));
  if (known) return paymentReply(call, known, 0n);

  const amount = toPaise(input.amount);
  if (amount === 0n) throw invalid("Enter the amount that was paid");
  const payable = payableTo(shop, supplier.id);
  // The payable can be negative, when the supplier already holds the shop's money; then nothing is
  // owed, and any further payment needs allowAdvance.
  const owed = payable > 0n ? payable : 0n;
  if (amount > owed && !input.allowAdvance) throw invalid(`Only ₹${toRupees(owed)} is owed`);
  // Shares and money account are settled before the payment is stored, so a refusal here uses up
  // no voucher number and leaves no half-made payment.
  const shares = sharesAsked(call, supplier.id, input);
  const { paymentMethod: method, paidFromAccountId } = input;
  const moneyAccountId = moneyAccountFor(call, branchId, "out", method, paidFromAccountId);
  const payment = shop.supplierPayments.put({
    id: randomUUID(),
    number: takeNumber(call, "paymentVoucher").number,
    supplierId: supplier.id,
    branchId,
    date: input.paymentDate,
    method,
    amount: toRupees(amount),
    reference: input.memo ?? null,
    moneyAccountId,
    status: "active",
    createdById: call.person.id,
    createdAt: call.time,
  });
  // Remembered by payment id, which is what the lookup at the top turns back into a payment.
  if (input.idempotencyKey) shop.done.set(input.idempotencyKey, payment.id);
  // Has to come before the reply, which reads the entry, the shares and the new balance from the
  // books.
  postSupplierPayment(call, payment, shares);
  // Paying ₹500 where ₹300 is owed makes an advance of ₹200.
  return paymentReply(call, payment, amount > owed ? amount - owed : 0n);
}

/**
 * Splits the amount in three: settled, advance and the unallocated rest. With ₹500 paid, ₹300 owed
 * and shares of ₹250, the advance is ₹200 and ₹50 stays unallocated. If the books hold no entry,
 * the payment's own id and number stand in for the entry's.
 */
function paymentReply({ shop }: Call, payment: SupplierPayment, advance: Paise): SupplierPaymentResponse {
  const { id, number, supplierId, amount } = payment;
  const entry = shop.books.entryOf(id);
  const shares = sharesOf(shop, id);
  const settled = sumPaise([...shares.values()]);
  return {
    supplierId,
    supplierName: shop.suppliers.find(supplierId).name,
    paymentNumber: number,
    paymentId: id,
    amount,
    paymentMethod: payment.method,
    paymentDate: payment.date,
    journalEntryId: entry?.id ?? id,
    entryNumber: entry?.number ?? number,
    allocations: [...shares].map(([purchaseReceiptId, share]) => {
      const { poNumber, receivedAt } = shop.goodsReceipts.find(purchaseReceiptId);
      return { purchaseReceiptId, poNumber, receivedAt, amount: toRupees(share) };
    }),
    unallocatedAmount: toRupees(toPaise(amount) - settled - advance),
    advanceAmount: toRupees(advance),
    balanceAfter: toRupees(payableTo(shop, supplierId)),
  };
}

/** The oldest debt first, as the list says. */
function listReceivables(call: Call): ReceivablesResponse {
  const { aging, rows } = receivables(call, call.filters(ReceivablesQuerySchema));
  // A customer without an age in days gets -1 and so comes after one whose invoice is 0 days old.
  const age = (row: ReceivableRow) => row.oldestInvoiceDays ?? -1;
  return { aging, rows: rows.sort((a, b) => age(b) - age(a)) };
}

/** What is due first, first. */
function listPayables(call: Call): PayablesResponse {
  const { aging, rows } = payables(call, call.filters(PayablesQuerySchema));
  // A supplier with no due date gets the largest safe number and goes to the end; overdue ones, if
  // counted in negative days, lead.
  const due = (row: PayableRow) => row.nextDueDays ?? Number.MAX_SAFE_INTEGER;
  return { aging, rows: rows.sort((a, b) => due(a) - due(b)) };
}

export const partyBalanceRoutes = [
  route("GET /accounting/receivables", "accounting.view", listReceivables),
  route("GET /accounting/payables", "accounting.view", listPayables),
  route("POST /accounting/payables/{id}/payments", "accounting.payable.pay", paySupplier),
];
