import { randomUUID } from "node:crypto";
import type { EditTender } from "#shared/commerce/bill-edits.ts";
import type { PaymentInput, PaymentResponse } from "#shared/commerce/bill-payments.ts";
import { type BillDetailResponse, BillDetailResponseSchema } from "#shared/commerce/bills.ts";
import { PAYMENT_METHODS, type PaymentMethod } from "#shared/commerce/fields.ts";
import { lesser, type Paise, toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { sortedBy } from "../engine.ts";
import type { BillPayment, BillRow, Shop } from "../store.ts";
import { accountFor, moneyAccountFor, post } from "./postings.ts";
import { sharesOf } from "./shares.ts";
import { layerOf } from "./stock.ts";

/** Taken at the counter, less what was given back. */
export const paidOn = (bill: { payments: readonly Pick<PaymentResponse, "amount">[] }): Paise =>
  bill.payments.reduce((sum, payment) => sum + toPaiseSigned(payment.amount), 0n);

export function dueOn(shop: Shop, bill: Pick<BillRow, "id" | "status" | "total">): Paise {
  if (bill.status === "draft") return toPaise(bill.total);
  const due = bill.status === "voided" ? 0n : shop.books.balance({ document: bill.id });
  return due > 0n ? due : 0n;
}

/** What the customer still owes, the oldest invoice first. */
export function billsOwedBy(shop: Shop, customerId: string): BillRow[] {
  const ids = new Set(
    shop.books.about(customerId).flatMap(({ lines }) => lines.map((line) => line.documentId)),
  );
  const open = [...ids]
    .flatMap((id) => shop.bills.get(id) ?? [])
    .filter((bill) => bill.customerId === customerId && dueOn(shop, bill) > 0n);
  return sortedBy(open, (bill) => `${bill.invoiceDate} ${bill.createdAt}`);
}

/** What receipts and store credit put on a bill; below zero where its own money went to a later one. */
export const allocatedTo = (shop: Shop, bill: BillRow): Paise =>
  toPaise(bill.total) - shop.books.balance({ document: bill.id }) - paidOn(bill);

/** What goods that came back settled, on this bill or as store credit from another: no money was taken for it. */
export const creditedOn = (shop: Shop, { id }: BillRow): Paise =>
  shop.books
    .about(id)
    .flatMap(({ source, lines }) => (shop.returns.get(source.id) ? lines : []))
    .reduce((sum, line) => (line.documentId === id ? sum - line.paise : sum), 0n);

export function settledOn(shop: Shop, bill: BillRow): Pick<BillDetailResponse, "amountPaid" | "balanceDue"> {
  const total = toPaise(bill.total);
  const due = dueOn(shop, bill);
  const paid = bill.status === "voided" ? lesser(paidOn(bill), total) : total - due;
  return { amountPaid: toRupees(paid), balanceDue: toRupees(due) };
}

/** A bill as it is read: with what is paid and due today. */
export function billView(shop: Shop, bill: BillRow): BillDetailResponse {
  return BillDetailResponseSchema.parse({
    ...bill,
    ...settledOn(shop, bill),
    items: bill.items.map((line) => {
      const { batchSeq, expiryDate } = layerOf(shop, line) ?? {};
      return { ...line, batchSeq, expiryDate };
    }),
    payments: [...bill.payments, ...receivedFor(shop, bill)],
    convertedFromEstimateNumber: shop.estimates.get(bill.convertedFromEstimateId)?.estimateNumber ?? null,
  });
}

/** The parts of the customer's receipts that settled this bill, as payments of it. */
function receivedFor(shop: Shop, { id, customerId }: BillRow): PaymentResponse[] {
  if (!customerId) return [];
  const receipts = shop.receipts.all().filter((receipt) => receipt.customerId === customerId);
  return receipts.flatMap(({ id: receiptId, method, reference, createdAt, moneyAccountId }) => {
    const share = sharesOf(shop, receiptId).get(id) ?? 0n;
    if (share <= 0n) return [];
    const amount = toRupees(share);
    return { id: receiptId, method, amount, reference, createdByName: null, createdAt, moneyAccountId };
  });
}

/** What was taken and given back for a bill at the branches in view. */
export const paymentsIn = (call: Call, bill: BillRow): BillPayment[] => {
  const branches = call.viewedBranches;
  return bill.payments.filter(({ branchId = bill.branchId }) => branches.includes(branchId));
};

/** The day on which the money is in the books, whenever it was written down. */
export const dayOfPayment = ({ books }: Shop, { id, createdAt }: BillPayment): string =>
  books.entryOf(id)?.date ?? businessDate(createdAt);

/** Money lies where it is taken, whichever branch issued the bill. */
export function paymentOf(call: Call, input: PaymentInput): BillPayment {
  const { branchId } = call;
  return {
    id: randomUUID(),
    branchId,
    method: input.method,
    amount: toRupees(toPaise(input.amount)),
    reference: input.reference ?? null,
    createdById: call.person.id,
    createdByName: call.person.name,
    createdAt: call.time,
    moneyAccountId: moneyAccountFor(call, branchId, "in", input.method, input.moneyAccountId),
  };
}

/** Money that was taken for a bill or, below zero, given back on that day. */
export function postPayments(
  call: Call,
  bill: BillRow,
  payments: readonly BillPayment[],
  date: string,
): void {
  const { shop } = call;
  const { customerId, billNumber: number, id: documentId } = bill;
  for (const { id, amount, method, moneyAccountId, branchId = bill.branchId } of payments) {
    const paise = toPaiseSigned(amount);
    const narration = paise < 0n ? `Given back on ${number}` : `Payment on ${number}`;
    post(call, "payment", { id, number, branchId, date, narration }, [
      { accountId: moneyAccountId ?? moneyAccountFor(call, branchId, "in", method), paise },
      { accountId: accountFor(shop, "accounts_receivable"), paise: -paise, customerId, documentId },
    ]);
  }
}

/** A walk-in who became a customer has paid already, under no name or a former one: that money is the customer's. */
export function claimPayments(call: Call, bill: BillRow): void {
  const { shop } = call;
  const { id, customerId, branchId, billNumber: number } = bill;
  const paid = new Map<string | null, Paise>();
  for (const line of shop.books.about(id).flatMap((entry) => entry.lines)) {
    const payer = line.customerId ?? null;
    if (line.documentId === id && payer !== customerId) paid.set(payer, (paid.get(payer) ?? 0n) + line.paise);
  }
  const others = [...paid].filter(([, paise]) => paise !== 0n);
  if (others.length === 0) return;
  const debtors = { accountId: accountFor(shop, "accounts_receivable"), documentId: id };
  const document = { id, number, branchId, date: businessDate(call.now), narration: `Paid for ${number}` };
  const moved = others.flatMap(([payer, paise]) => [
    { ...debtors, paise: -paise, customerId: payer },
    { ...debtors, paise, customerId },
  ]);
  post(call, "bill_edit", document, moved);
}

/** The bill's counter tenders as they stand, one for each method. What went back by another is off the largest. */
export function tendersOf({ payments }: Pick<BillRow, "payments">): EditTender[] {
  const methods = PAYMENT_METHODS.map((method) => {
    const own = payments.filter((payment) => payment.method === method);
    return { method, own, paise: paidOn({ payments: own }) };
  });
  let back = methods.reduce((sum, { paise }) => (paise < 0n ? sum - paise : sum), 0n);
  for (const tender of methods.toSorted((a, b) => Number(b.paise - a.paise))) {
    if (tender.paise <= 0n) break;
    const part = lesser(back, tender.paise);
    tender.paise -= part;
    back -= part;
  }
  return methods
    .filter(({ paise }) => paise > 0n)
    .map(({ method, own, paise }) => ({
      method,
      amount: toRupees(paise),
      reference: own.findLast(({ reference }) => reference)?.reference ?? null,
      moneyAccountId: own.at(-1)?.moneyAccountId,
    }));
}

/** What stands of the bill's tenders for the bill itself: not what was too much, and paid a later one. */
export function tendersFor(shop: Shop, bill: BillRow): EditTender[] {
  const [first] = bill.payments;
  const allocated = allocatedTo(shop, bill);
  if (!first || allocated >= 0n) return tendersOf(bill);
  return tendersOf({ payments: [...bill.payments, { ...first, amount: toRupees(allocated) }] });
}

/** What has to be taken and given back until the tenders stand as asked. */
export function tenderChanges(call: Call, bill: BillRow, asked: readonly EditTender[]): BillPayment[] {
  const known = tendersFor(call.shop, bill);
  const sum = (tenders: readonly EditTender[], method: PaymentMethod) =>
    tenders.reduce((total, own) => (own.method === method ? total + toPaise(own.amount) : total), 0n);
  return PAYMENT_METHODS.flatMap((method) => {
    const change = sum(asked, method) - sum(known, method);
    if (change === 0n) return [];
    const own = asked.find((tender) => tender.method === method);
    if (change < 0n) return givenBack(call, bill, method, -change, own?.moneyAccountId);
    return paymentOf(call, { ...own, method, amount: toRupees(change) });
  });
}

/**
 * What was written down wrongly counts for whoever took the money. Only what the invoice comes to more or less by now (`more`)
 * changes hands with its correction.
 */
export function countedFor(bill: BillRow, changes: readonly BillPayment[], more: Paise): BillPayment[] {
  const sumOf = (list: readonly BillPayment[]) =>
    list.reduce((sum, { amount }) => sum + toPaiseSigned(amount), 0n);
  const sign = more < 0n ? -1n : 1n;
  const net = sumOf(changes) * sign;
  let now = lesser(net > 0n ? net : 0n, more * sign);
  const taken = bill.payments.filter(({ amount }) => !amount.startsWith("-"));
  return changes.flatMap((change) => {
    const { createdById: _, ...known } = change;
    const took = taken.findLast(({ method }) => method === change.method) ?? taken.at(-1);
    const takerId = took ? (took.createdById ?? bill.createdById) : change.createdById;
    const paise = toPaiseSigned(change.amount) * sign;
    const part = lesser(paise > 0n ? paise : 0n, now);
    now -= part;
    const ofTaker = { ...known, ...(takerId && { createdById: takerId }) };
    if (part === 0n) return ofTaker;
    if (part === paise) return change;
    return [
      { ...change, amount: toRupees(part * sign) },
      { ...ofTaker, id: randomUUID(), amount: toRupees((paise - part) * sign) },
    ];
  });
}

/** Money goes back by the method named, else by the bill's largest tenders. */
export function refundsOf(
  call: Call,
  bill: BillRow,
  paise: Paise,
  method?: PaymentMethod | null,
  moneyAccountId?: string | null,
): BillPayment[] {
  if (method) return [givenBack(call, bill, method, paise, moneyAccountId)];
  const largestFirst = tendersOf(bill).sort((a, b) => Number(b.amount) - Number(a.amount));
  let left = paise;
  const refunds = largestFirst.flatMap((tender) => {
    const part = lesser(left, toPaise(tender.amount));
    left -= part;
    return part > 0n ? givenBack(call, bill, tender.method, part, moneyAccountId) : [];
  });
  // What a receipt paid has no tender here, and goes back in cash.
  return left > 0n ? [...refunds, givenBack(call, bill, "cash", left, moneyAccountId)] : refunds;
}

/** Out of the account that took it, unless that was at another branch or the account is closed. */
function givenBack(
  call: Call,
  bill: BillRow,
  method: PaymentMethod,
  paise: Paise,
  askedId?: string | null,
): BillPayment {
  const here = bill.payments.filter(({ branchId = bill.branchId }) => branchId === call.branchId);
  const tookIt = tendersOf({ payments: here }).find((tender) => tender.method === method)?.moneyAccountId;
  const openId = [askedId, tookIt].find((id) => id && call.shop.moneyAccounts.find(id).isActive);
  const moneyAccountId = moneyAccountFor(call, call.branchId, "out", method, openId);
  const amount = toRupees(paise);
  return { ...paymentOf(call, { method, amount, moneyAccountId }), amount: `-${amount}` };
}
