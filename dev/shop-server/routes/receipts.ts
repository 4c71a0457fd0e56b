/*
 * Records money received from customers and shares it out over their open invoices. A client can
 * first ask how an amount would be spread, which stores nothing, and then post the receipt with
 * its own shares or let the same spreading decide. Posting checks the request against what is due
 * at that moment, takes a receipt number, stores the row and hands it with its shares to the
 * books. Reading and voiding lean on the trade functions, and answers about a stored receipt go
 * through one view.
 */
import {
  CreateReceiptSchema,
  ListReceiptsQuerySchema,
  OWES_LESS_CODE,
  type ReceiptAllocationSuggestion,
  type ReceiptResponse,
  ReceiptResponseSchema,
  type ReceiptSuggestion,
  ReceiptSuggestionQuerySchema,
  VoidReceiptSchema,
} from "#shared/commerce/receipts.ts";
import { type Paise, sumPaise, toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { isWithin, newRecord, pageOf } from "../engine.ts";
import { invalid, Refusal } from "../refusal.ts";
import { route } from "../router.ts";
import type { CustomerRow } from "../store.ts";
import { billsOwedBy, dueOn } from "../trade/bill-money.ts";
import { customerBalance } from "../trade/customers.ts";
import { takeNumber } from "../trade/numbers.ts";
import { moneyAccountFor } from "../trade/postings.ts";
import { postReceipt, receiptView, spread, takeReceiptBack } from "../trade/receipts.ts";
import { daysBetween } from "../trade/windows.ts";

/**
 * The whole answer is worked out from the current debts. With 500 received and shares that add up
 * to 400, unallocatedAmount is 100; a bill that got no share is still listed, with 0 suggested.
 */
function suggest(call: Call): ReceiptSuggestion {
  const { customerId, amount } = call.filters(ReceiptSuggestionQuerySchema);
  const { shop } = call;
  const bills = billsOwedBy(shop, customerId);
  const shares = spread(shop, bills, toPaise(amount));
  // Overdue days run up to this day. A bill without a due date is measured from today to today and
  // so shows 0, and the floor of 0 covers bills that fall due later.
  const today = businessDate(call.now);
  const given = sumPaise([...shares.values()]);
  return {
    customerId,
    customerName: shop.customers.find(customerId).name,
    totalOutstanding: toRupees(bills.reduce((sum, bill) => sum + dueOn(shop, bill), 0n)),
    invoices: bills.map(
      (bill): ReceiptAllocationSuggestion => ({
        billId: bill.id,
        billNumber: bill.billNumber,
        invoiceDate: bill.invoiceDate,
        dueDate: bill.dueDate,
        billTotal: bill.total,
        outstanding: toRupees(dueOn(shop, bill)),
        suggested: toRupees(shares.get(bill.id) ?? 0n),
        daysOverdue: Math.max(0, daysBetween(bill.dueDate ?? today, today)),
        ...(bill.branchId !== call.branchId && {
          branchId: bill.branchId,
          branchName: shop.branches.get(bill.branchId)?.name,
        }),
      }),
    ),
    unallocatedAmount: toRupees(toPaise(amount) - given),
  };
}

/** Somebody else may have entered the same money since: what is paid beyond the debt is then no advance that anybody meant. */
function refuseTwice({ shop }: Call, { id, name }: CustomerRow, paid: Paise, shown: Paise): void {
  // A positive balance is a debt. A customer in credit counts as owing 0, so the message never
  // names a negative sum.
  const balance = customerBalance(shop, id);
  const owed = toRupees(balance > 0n ? balance : 0n);
  // Both conditions must fail before the receipt is refused. If the screen showed 500 and 500 was
  // paid, but the balance is now 200, it is refused with 200 as owed; a payment of 150 would still
  // pass, because the debt covers it.
  if (balance >= shown || paid <= toPaise(owed)) return;
  throw new Refusal(409, OWES_LESS_CODE, `${name} owes only ₹${owed} by now`, { owed });
}

function create(call: Call): ReceiptResponse {
  const { allocations: asked, idempotencyKey, owedAsShown, ...input } = call.read(CreateReceiptSchema);
  const { shop, branchId } = call;
  // A key that was stored before leads back to the first receipt, which is answered as it stands
  // now. This comes ahead of the checks, since the first posting has already lowered the debt that
  // they compare with.
  const known = shop.receipts.get(shop.done.get(idempotencyKey ?? ""));
  if (known) return receiptView(shop, known);
  const customer = shop.customers.find(input.customerId);
  const amount = toPaise(input.amount);
  if (amount === 0n) throw invalid("Enter the amount that was received");
  if (owedAsShown) refuseTwice(call, customer, amount, toPaise(owedAsShown));
  const bills = billsOwedBy(shop, customer.id);
  const shares = asked
    ? new Map(asked.map((share) => [share.billId, toPaise(share.amount)]))
    : spread(shop, bills, amount);
  // Shares are looked up among this customer's open bills alone, so an invoice of somebody else or
  // one already settled is refused. Suggested shares pass through the same test as those sent by
  // the client.
  for (const [billId, share] of shares) {
    const bill = bills.find(({ id }) => id === billId);
    if (!bill) throw invalid("That invoice is not an open one of this customer");
    const due = dueOn(shop, bill);
    if (share > due) throw invalid(`Only ₹${toRupees(due)} is due on ${bill.billNumber}`);
  }
  const given = sumPaise([...shares.values()]);
  // Less may be allocated than was received, but not more: shares of 300 and 100 fit into 500 and
  // leave 100 over, while 300 and 250 are refused.
  if (given > amount) throw invalid("More is allocated than was received");

  const moneyAccountId = moneyAccountFor(call, branchId, "in", input.method, input.moneyAccountId);
  // The number is taken here, after the checks above, so a receipt that they refuse uses none up.
  const details = {
    ...input,
    customerName: customer.name,
    receiptNumber: takeNumber(call, "receiptVoucher").number,
    receiptDate: input.receiptDate ?? businessDate(call.now),
    amount: toRupees(amount),
  };
  const made = newRecord(ReceiptResponseSchema, details, call.time);
  // The account that was resolved above stands after the spread and therefore wins over the one
  // sent in the request.
  const receipt = shop.receipts.put({ ...made, moneyAccountId, branchId, createdById: call.person.id });
  if (idempotencyKey) shop.done.set(idempotencyKey, receipt.id);
  postReceipt(call, receipt, shares);
  return receiptView(shop, receipt);
}

export const receiptRoutes = [
  route("GET /receipts", "billing.view", (call) => {
    // Without a status, rows of every status but deleted are listed; a status that was asked for
    // has to match exactly.
    const { customerId, status, from, to } = call.filters(ListReceiptsQuerySchema);
    const rows = call
      .inView(call.shop.receipts.all())
      .filter(
        (row) =>
          (!customerId || row.customerId === customerId) &&
          (status ? row.status === status : row.status !== "deleted") &&
          isWithin(row.receiptDate, from, to),
      );
    // The filter has built a new array, so reversing it in place leaves the store's own order
    // alone.
    return pageOf(call, rows.reverse(), (row) => receiptView(call.shop, row));
  }),
  route("GET /receipts/suggest", "billing.payment.record", suggest),
  route("GET /receipts/{id}", "billing.view", (call) =>
    receiptView(call.shop, call.shop.receipts.find(call.param("id"))),
  ),
  route("POST /receipts", "billing.payment.record", create),
  route(
    "POST /receipts/{id}/void",
    "billing.invoice.void",
    (call) => takeReceiptBack(call, call.param("id"), call.read(VoidReceiptSchema).reason, "voided"),
    { of: "receipts" },
  ),
];
