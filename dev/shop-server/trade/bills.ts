/*
 * Turns a draft bill into an issued one and carries its later payments, cancellation, restoring
 * and correction through stock, books, points and held money. Issuing settles the date, takes a
 * number and hands over to bookBill, which takes the goods, stores the row, and then posts the
 * sale and the payments. Rows are replaced by new objects, so a later step has to go on with the
 * row that an earlier one returned. takeGoods must run before postSale, which reads the costs that
 * it puts on the bill. takePayments both stores a row and posts money, and voiding, restoring and
 * correcting all pass through it.
 */
import { randomUUID } from "node:crypto";
import type { JournalSourceType } from "#shared/accounting/journal-sources.ts";
import type { EditIssuedBill } from "#shared/commerce/bill-edits.ts";
import type { StockReason } from "#shared/commerce/stock.ts";
import { paymentExcess } from "#shared/documents/settlement.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { billDiscountBase, grossOf } from "#shared/rules/computation.ts";
import { DEVICE_ID_HEADER } from "#shared/server/headers.ts";
import type { Call } from "../call.ts";
import { conflict, invalid } from "../refusal.ts";
import type { BillPayment, BillRow } from "../store.ts";
import {
  allocatedTo,
  claimPayments,
  countedFor,
  dueOn,
  paidOn,
  postPayments,
  refundsOf,
  tenderChanges,
} from "./bill-money.ts";
import { registerWalkIn } from "./customers.ts";
import { payFromHeld } from "./held-money.ts";
import { bookPoints, pointsValue, turnPoints } from "./loyalty.ts";
import { takeNumber } from "./numbers.ts";
import { accountFor, goodsLines, negated, post, rateTag, takeBack, taxLines } from "./postings.ts";
import { thousandthsOf } from "./quantities.ts";
import { returnsOf } from "./returns.ts";
import { release } from "./shares.ts";
import { reverseStock, stockOf, takeStock, tracksStock } from "./stock.ts";

/**
 * Percentage points by which a computed share may pass its cap, as the share is a floating-point
 * number. At a cap of 10, a share of 10.0005 passes and one of 10.01 is refused.
 */
const CAP_MARGIN = 0.001;

/**
 * A bill without an estimate passes, and so does the bill that the estimate itself names as its
 * own. That second case matters because markBilled writes the bill's id there.
 */
function refuseBilledEstimate({ shop }: Call, { id, convertedFromEstimateId }: BillRow): void {
  const billedAs = shop.estimates.get(convertedFromEstimateId)?.convertedBillId;
  if (billedAs && billedAs !== id) throw conflict("The estimate of this bill has been billed already");
}

/** What the counter checks before it saves, the server checks again when a bill is issued. */
export function checkIssue(call: Call, bill: BillRow): void {
  const { billing, inventory } = call.settings;
  refuseBilledEstimate(call, bill);
  if (bill.items.length === 0) throw invalid("Add an item to save this bill");
  if (billing.requireCustomerNameOnBill && !bill.customerName)
    throw invalid("This shop's bills need a customer name");
  if (billing.requireCustomerPhoneOnBill && !bill.customerPhone)
    throw invalid("This shop's bills need a phone number");

  refuseNamelessCredit(call, bill);
  // Points may have been spent on another bill since this one was written.
  pointsValue(call.shop, call.settings, bill.customerId, bill.pointsRedeemed ?? 0);

  // Caps are enforced in "block" mode only, and the override permission lifts both the line cap
  // and the bill cap.
  if (billing.discountLimitEnforcement === "block" && !call.may("billing.discount.override")) {
    // A base of zero is never over, which also keeps the division from running on it. A discount
    // of 15.00 on 120.00 gives 1500 / 12000 * 100 = 12.5, so a cap of 10 refuses it and a cap of
    // 15 does not.
    const isOver = (discount: string, base: bigint, cap: number) =>
      base > 0n && (Number(toPaise(discount)) / Number(base)) * 100 > cap + CAP_MARGIN;
    if (
      bill.items.some((line) =>
        isOver(line.discountAmount, grossOf(line), billing.maxItemDiscountPercent ?? 100),
      )
    ) {
      throw invalid(`A line discount is over this shop's cap of ${billing.maxItemDiscountPercent}%`);
    }
    // The bill discount is measured against a base that depends on the shop's tax mode and on the
    // points already taken off, not against the plain sum of the lines.
    const base = toPaise(
      billDiscountBase(bill.items, billing.discountTaxMode ?? "beforeTax", bill.pointsDiscount),
    );
    if (isOver(bill.discountAmount, base, billing.maxCartDiscountPercent ?? 100)) {
      throw invalid(`The bill discount is over this shop's cap of ${billing.maxCartDiscountPercent}%`);
    }
  }

  // This leaves the whole function, so a check that must hold under every stock policy belongs
  // above it.
  if (inventory.outOfStockPolicy !== "block" || call.may("billing.stock.override")) return;
  // Quantities are added up per item first, as one item can stand on several lines. With 5 in
  // stock, two lines of 3 would each pass alone, but together they ask for 6000 thousandths
  // against 5000.
  const wanted = new Map<string, number>();
  for (const { itemId, baseQuantity } of bill.items) {
    if (itemId) wanted.set(itemId, (wanted.get(itemId) ?? 0) + thousandthsOf(baseQuantity));
  }
  for (const [itemId, quantity] of wanted) {
    const item = call.shop.items.get(itemId);
    // Only the stock of the bill's own branch counts, and items whose stock is not tracked can be
    // sold without limit.
    if (tracksStock(item) && quantity > stockOf(call.shop, itemId, [bill.branchId])) {
      throw invalid(`There is not enough ${item.name} in stock`);
    }
  }
}

export function refuseNamelessCredit({ settings }: Call, bill: BillRow, paid = paidOn(bill)): void {
  // A bill with a customer or with nothing left to pay is no nameless credit. Otherwise both a
  // name and a phone number are needed, and the shop must not have switched walk-in credit off; a
  // setting that is absent counts as allowed.
  if (bill.customerId || paid >= toPaise(bill.total)) return;
  const isKnown = settings.billing.allowWalkInCredit !== false && bill.customerName && bill.customerPhone;
  if (!isKnown) throw invalid("Credit needs a customer on the bill");
}

/** A date that nobody chose is that of the day on which the invoice is issued. */
const dateOf = ({ now }: Call, { invoiceDate, createdAt, isDateSent }: BillRow) =>
  invoiceDate && (isDateSent || invoiceDate !== businessDate(createdAt)) ? invoiceDate : businessDate(now);

/** Numbers a draft and books it. A forgotten invoice of last year goes on with the numbers of that year. */
export function issueBill(call: Call, draft: BillRow): BillRow {
  const { branchId, invoiceSeriesId } = draft;
  // Settled before the number is taken, because takeNumber goes by this date. A draft written on
  // 30 March with that same date, not sent by anyone, gets 2 April when it is issued then; a date
  // of 28 March stays.
  const invoiceDate = dateOf(call, draft);
  // The number itself becomes billNumber, and the remaining fields of the answer are kept together
  // under the bill's own number field.
  const { number: billNumber, ...number } = takeNumber(
    call,
    "invoice",
    branchId,
    invoiceSeriesId,
    invoiceDate,
  );
  return bookBill(call, {
    ...draft,
    status: "finalized",
    invoiceDate,
    billNumber,
    number,
    counterCode: call.shop.devices.get(call.header(DEVICE_ID_HEADER))?.seriesCode ?? undefined,
    billedByName: call.person.name,
    finalizedAt: call.time,
  });
}

/** Everything that issuing a bill sets off. The number, the time and the payments are on the bill already. */
export function bookBill(call: Call, bill: BillRow): BillRow {
  const { shop, settings, time } = call;
  // The customer has to be known before the row is stored and posted, since the debtors line of
  // the sale carries the customer's id.
  const customerId =
    bill.customerId ?? (settings.billing.autoRegisterWalkIn ? registerWalkIn(call, bill) : null);
  const issued = shop.bills.put(takeGoods(call, { ...bill, customerId }, "sale"));
  // What is paid with it belongs to its day, also when it is typed in or arrives on a later one.
  const day = issued.invoiceDate ?? businessDate(call.now);
  postSale(call, issued, "bill", day);
  postPayments(call, issued, issued.payments, day);
  bookPoints(shop, settings, issued, time);
  // Held money comes after the payments and is asked for only what they leave open: with a total
  // of 500.00 and 300.00 paid, the due handed over is 200.00, unless other money already covers
  // part of it.
  payFromHeld(call, issued, dueOn(shop, issued), day);

  const series = shop.invoiceSeries.get(issued.invoiceSeriesId);
  if (series && !series.used) shop.invoiceSeries.change(series.id, { used: true });
  markBilled(call, issued);
  return issued;
}

function markBilled({ shop }: Call, { id, convertedFromEstimateId }: BillRow): void {
  const estimate = shop.estimates.get(convertedFromEstimateId);
  if (estimate) shop.estimates.change(estimate.id, { status: "converted", convertedBillId: id });
}

/** Takes money for an issued bill, or gives some back. */
export function takePayments(call: Call, bill: BillRow, payments: readonly BillPayment[]): BillRow {
  // Only the new payments are posted. Handing the whole list to postPayments would book the
  // earlier ones a second time.
  const paid = call.shop.bills.put({ ...bill, payments: [...bill.payments, ...payments] });
  postPayments(call, paid, payments, businessDate(call.now));
  return paid;
}

/** A customer's money stays as an advance, a walk-in's goes back. */
export function voidBill(call: Call, bill: BillRow, voidReason: string): BillRow {
  // Checked before anything moves, so a refusal leaves stock, books and points as they were.
  if (returnsOf(call.shop, bill.id).length > 0)
    throw conflict("Goods have been returned against this invoice. Void the return first.");
  undoGoods(call, bill, "bill_void");
  takeBack(call, bill.id, `${bill.billNumber} cancelled`);
  claimPayments(call, bill);
  turnPoints(call.shop, call.settings, bill, call.time);
  const paid = paidOn(bill);
  // Refunds are made out only for a bill without a customer on which money was actually paid.
  const refunds = bill.customerId || paid <= 0n ? [] : refundsOf(call, bill, paid);
  const estimate = call.shop.estimates.get(bill.convertedFromEstimateId);
  // It can be billed again.
  if (estimate?.convertedBillId === bill.id)
    call.shop.estimates.change(estimate.id, { status: "open", convertedBillId: null });
  // restoreBill recognises the refunds of this void by a createdAt equal to voidedAt, so the two
  // stamps have to stay the same.
  const voided = { voidedAt: call.time, voidReason, voidedByName: call.person.name, restoredAt: null };
  // This call is also what stores the voided status, so it is needed even when there are no
  // refunds.
  return takePayments(call, { ...bill, ...voided, status: "voided" }, refunds);
}

/** What went back when the bill was cancelled is taken again. */
export function restoreBill(call: Call, bill: BillRow): BillRow {
  refuseBilledEstimate(call, bill);
  const restored = { restoredAt: call.time, restoredByName: call.person.name };
  const { shop } = call;
  // The goods are taken afresh, and the costs found now replace those of the first sale before
  // postSale reads them.
  const issued = shop.bills.put({
    ...takeGoods(call, bill, "bill_restore"),
    ...restored,
    status: "finalized",
  });
  postSale(call, issued, "bill_restore", businessDate(call.now));
  claimPayments(call, issued);
  bookPoints(shop, call.settings, issued, call.time);
  const refunds = issued.payments.filter(
    ({ createdAt, amount }) => createdAt === bill.voidedAt && amount.startsWith("-"),
  );
  // Each refund is mirrored as a new payment with its own id and time: "-250.00" becomes "250.00",
  // while the remaining fields, copied from the refund, stay the same.
  const again = refunds.map((refund) => ({
    ...refund,
    id: randomUUID(),
    amount: refund.amount.replace("-", ""),
    createdAt: call.time,
  }));
  const paid = takePayments(call, issued, again);
  payFromHeld(call, paid);
  markBilled(call, paid);
  return paid;
}

/** The bill as it should have been: the goods and the sale are booked anew, and money moves by the difference. */
export function correctBill(
  call: Call,
  known: BillRow,
  edited: BillRow,
  { tenders, excess, refundMethod }: Pick<EditIssuedBill, "tenders" | "excess" | "refundMethod">,
): BillRow {
  const { shop, time } = call;
  const more = toPaise(edited.total) - toPaise(known.total);
  const changes = tenders ? countedFor(known, tenderChanges(call, known, tenders), more) : [];
  // Read before the stored bill changes. With another customer it counts as zero, so the whole due
  // of the corrected bill is then asked of the new customer's held money.
  const dueBefore = known.customerId === edited.customerId ? dueOn(shop, known) : 0n;
  // The old goods go back before the new ones are taken, so that the corrected bill can draw on
  // the very stock it had used.
  undoGoods(call, known, "bill_edit");
  takeBack(call, known.id, `${known.billNumber} before its edit`, true);
  const changed = { ...edited, editCount: known.editCount + 1, editedAt: time };
  const bill = shop.bills.put(takeGoods(call, changed, "bill_edit"));
  postSale(call, bill, "bill_edit", businessDate(call.now));
  claimPayments(call, bill);
  const countsForPoints = ["customerId", "pointsRedeemed", "subtotal", "total"] as const;
  // Points are turned back and booked anew only if one of these fields differs; the turn uses the
  // old row and the booking the new one.
  if (countsForPoints.some((field) => known[field] !== bill[field])) {
    turnPoints(shop, call.settings, known, time);
    bookPoints(shop, call.settings, bill, time);
  }

  const paid = takePayments(call, bill, changes);
  const over = paymentExcess({
    total: toPaise(paid.total),
    tendered: paidOn(paid),
    allocated: allocatedTo(shop, paid),
  });
  release(call, paid, over.release);
  // Only the growth of the due is asked for. If 200.00 was open before and 500.00 is open now,
  // held money is asked for 300.00, and the old debt stays as it was.
  payFromHeld(call, paid, dueOn(shop, paid) - dueBefore);
  // Money can stay as an advance only under a customer; an excess on a walk-in's bill is refunded
  // whatever was chosen.
  const staysAsAdvance = excess === "advance" && paid.customerId !== null;
  if (over.excess === 0n || staysAsAdvance) return paid;
  return takePayments(call, paid, refundsOf(call, paid, over.excess, refundMethod));
}

/** The sale, its tax and what its goods cost. */
function postSale(call: Call, bill: BillRow, type: JournalSourceType, date: string): void {
  const { shop } = call;
  const { id, customerId, supplyKind, branchId, billNumber: number } = bill;
  const sales = accountFor(shop, "sales_revenue");
  const debtors = accountFor(shop, "accounts_receivable");
  const sold = [...bill.items, ...bill.charges].flatMap((line) => [
    { accountId: sales, paise: toPaise(line.taxableValue), ...rateTag(line, supplyKind) },
    ...taxLines(shop, "output", toPaise(line.taxAmount), line.gstRate, supplyKind),
  ]);
  // The costs are kept per item as rupee texts, so they are turned into paise before they are
  // added.
  const cost = Object.values(bill.costs).reduce((sum, rupees) => sum + toPaiseSigned(rupees), 0n);
  const narration = `Sale to ${bill.customerName ?? "a walk-in customer"}`;
  // Positive paise are debits and negative ones credits, and the lines must cancel out. Take
  // 1000.00 taxable, 180.00 tax, 10.50 discount after tax and 0.50 rounded up, for a total of
  // 1170.00: 1170.00 - 1180.00 + 10.50 - 0.50 = 0.
  post(call, type, { id, number, branchId, date, narration }, [
    { accountId: debtors, paise: toPaise(bill.total), customerId, documentId: id },
    ...negated(sold),
    { accountId: accountFor(shop, "discount_allowed"), paise: toPaise(bill.afterTaxDiscount) },
    { accountId: accountFor(shop, "rounding_off"), paise: -toPaiseSigned(bill.roundOff) },
    ...goodsLines(shop, -cost),
  ]);
}

/**
 * Takes each tracked item from stock and returns the bill with what its goods cost; the row is not
 * stored here, so callers have to put it. Lines without an item, or with an untracked one, add no
 * cost.
 */
function takeGoods(call: Call, bill: BillRow, reason: StockReason): BillRow {
  const policy = call.settings.inventory.batchPickPolicy ?? "oldest";
  const costs: Record<string, bigint> = {};
  for (const { itemId, baseQuantity, batchId } of bill.items) {
    if (!itemId || !tracksStock(call.shop.items.get(itemId))) continue;
    const quantity = thousandthsOf(baseQuantity);
    const from = { itemId, branchId: bill.branchId, quantity, policy, batchId };
    // Lines of the same item add up under one key: costs of 4000 and 2500 paise end as a single
    // 65.00.
    costs[itemId] = (costs[itemId] ?? 0n) + takeStock(call.shop, from, causeOf(call, bill, reason));
  }
  const texts = Object.entries(costs).map(([itemId, paise]) => [itemId, toRupees(paise)]);
  return { ...bill, costs: Object.fromEntries(texts) };
}

/**
 * Lines without an item fall out of the list, because flatMap drops the empty array that stands in
 * for a missing id.
 */
const undoGoods = (call: Call, bill: BillRow, reason: StockReason) =>
  reverseStock(
    call.shop,
    bill.id,
    bill.items.flatMap((line) => line.itemId ?? []),
    causeOf(call, bill, reason),
  );

/**
 * Sale, edit, void and restore all give the bill's id as their source, and only the reason tells
 * their stock movements apart.
 */
const causeOf = (call: Call, { id, billNumber }: BillRow, reason: StockReason) => ({
  reason,
  sourceType: "bill",
  sourceId: id,
  reference: billNumber,
  time: call.time,
});
