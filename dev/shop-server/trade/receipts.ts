/*
 * Posts, corrects and cancels money received from customers, and shows what each receipt settles.
 * How a receipt is split over invoices is read from the books and not from its row, so what is
 * shown follows the entries. A correction takes the old entries back and posts the receipt anew,
 * while a cancellation only takes them back and marks the row.
 */
import type { PaymentIncreaseAction } from "#shared/commerce/payments.ts";
import {
  type ReceiptAllocationResponse,
  type ReceiptResponse,
  ReceiptResponseSchema,
} from "#shared/commerce/receipts.ts";
import { allocateOutstanding } from "#shared/documents/settlement.ts";
import { type Paise, toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { conflict } from "../refusal.ts";
import type { BillRow, ReceiptRow, Shop } from "../store.ts";
import { billsOwedBy, dueOn } from "./bill-money.ts";
import { changeHeld } from "./held-money.ts";
import { accountFor, post, takeBack } from "./postings.ts";
import { settling, sharesAfter, sharesOf } from "./shares.ts";

const outstandingOf = (shop: Shop, bills: BillRow[]) =>
  bills.map((bill) => ({ key: bill.id, outstanding: dueOn(shop, bill) }));

/** Settles the oldest invoices first. */
export const spread = (shop: Shop, bills: BillRow[], paise: Paise) =>
  allocateOutstanding(outstandingOf(shop, bills), paise);

export const isLive = ({ status }: Pick<ReceiptResponse, "status">) => status === "active";

/** What a receipt settles today: its part of a cancelled invoice is the customer's again. */
const sharesNow = (shop: Shop, receiptId: string) =>
  new Map([...sharesOf(shop, receiptId)].filter(([id]) => shop.bills.find(id).status === "finalized"));

/** A receipt as it is read, with the invoices that it settles today. */
export function receiptView(shop: Shop, receipt: ReceiptRow): ReceiptResponse {
  const allocations = [...sharesNow(shop, receipt.id)].map(([billId, paise]) =>
    allocationOf(shop, receipt, shop.bills.find(billId), paise),
  );
  const allocated = allocations.reduce((sum, share) => sum + toPaise(share.amount), 0n);
  // Of a receipt of 500 with 300 on an invoice since cancelled and 200 on another, 200 is
  // allocated and 300 unallocated. A receipt that is no longer active has nothing left to
  // allocate.
  return ReceiptResponseSchema.parse({
    ...receipt,
    allocatedAmount: toRupees(allocated),
    unallocatedAmount: toRupees(isLive(receipt) ? toPaise(receipt.amount) - allocated : 0n),
    allocations,
  });
}

function allocationOf(
  shop: Shop,
  { id }: ReceiptRow,
  bill: BillRow,
  paise: Paise,
): ReceiptAllocationResponse {
  const about = shop.books.about(bill.id);
  // The last entry counts, since a corrected receipt has several. Later payments stay out: on an
  // invoice of 1000 paid by 400 and then 600, the first receipt shows a balance of 600 and the
  // second 0.
  const until = about.findLastIndex(({ source }) => source.id === id);
  const owed = about
    .slice(0, until + 1)
    .flatMap(({ lines }) => lines.filter((line) => line.documentId === bill.id))
    .reduce((sum, line) => sum + line.paise, 0n);
  const { billNumber, invoiceDate, dueDate, total: billTotal } = bill;
  const balanceAfter = toRupees(owed > 0n ? owed : 0n);
  const amount = toRupees(paise);
  return {
    paymentId: id,
    billId: bill.id,
    billNumber,
    invoiceDate,
    dueDate,
    billTotal,
    amount,
    balanceAfter,
  };
}

export function postReceipt(
  call: Call,
  receipt: ReceiptRow,
  shares: ReadonlyMap<string, Paise>,
  type: "receipt" | "receipt_edit" = "receipt",
): void {
  const {
    id,
    branchId,
    customerId,
    customerName,
    receiptNumber: number,
    receiptDate,
    moneyAccountId,
  } = receipt;
  // A correction counts today, the same day on which takeBack dates the reversal, so the two stand
  // together.
  const date = type === "receipt" ? receiptDate : businessDate(call.now);
  const paise = toPaise(receipt.amount);
  const debtor = { accountId: accountFor(call.shop, "accounts_receivable"), customerId };
  // Money in is positive and the customer's debt falls by the same amount, so the entry balances.
  post(call, type, { id, number, branchId, date, narration: `Received from ${customerName}` }, [
    { accountId: moneyAccountId, paise },
    ...settling(debtor, -paise, shares),
  ]);
}

export function correctReceipt(
  call: Call,
  known: ReceiptRow,
  changes: Partial<ReceiptRow> & { amount: string },
  increase: PaymentIncreaseAction = "spread",
): void {
  const { shop } = call;
  const amounts = { before: toPaise(known.amount), after: toPaise(changes.amount) };
  // Without "spread" no open invoices are offered for a higher amount.
  const open = increase === "spread" ? outstandingOf(shop, billsOwedBy(shop, known.customerId)) : [];
  // The shares must be worked out before takeBack, because they are read from the entries that it
  // reverses.
  const shares = sharesAfter(sharesNow(shop, known.id), amounts, open);
  changeHeld(call, known.id, () => {
    takeBack(call, known.id, `${known.receiptNumber} before its edit`, true);
    // The row is changed first, and the changed row it returns is what gets posted, with the new
    // amount.
    postReceipt(call, shop.receipts.change(known.id, changes), shares, "receipt_edit");
  });
}

export function takeReceiptBack(
  call: Call,
  id: string,
  voidReason: string,
  status: "voided" | "deleted",
): ReceiptResponse {
  const { shop } = call;
  const receipt = shop.receipts.find(id);
  // Refused before anything is written, so a receipt's entries are not reversed twice.
  if (!isLive(receipt)) throw conflict("This receipt has been cancelled already");
  changeHeld(call, id, () => takeBack(call, id, `${receipt.receiptNumber} cancelled`));
  const undone = { status, voidReason, voidedAt: call.time, voidedById: call.person.id };
  // The row stays even when its status becomes "deleted".
  return receiptView(shop, shop.receipts.change(id, undone));
}
