/*
 * Works out what salespeople earn on bills, books it as a cost and a debt, and reports what is
 * still owed to them. recogniseCommission takes up the bills and returns changed since its last
 * run, brings their commission entries up to date and then posts the difference to the books. An
 * entry keeps the amount as it was earned; what goods coming back take from it is worked out at
 * each reading by leftOf. Payouts are not tied to bills: they are summed per salesperson and
 * spread over the entries, oldest first, whenever a list is asked for.
 */
import { randomUUID } from "node:crypto";
import type {
  CommissionBalance,
  CommissionEntryResponse,
  CommissionEntryStatus,
} from "#shared/commerce/commission.ts";
import type { CommissionPlanVersion } from "#shared/commerce/commission-plans.ts";
import type { SalespersonResponse } from "#shared/commerce/salespersons.ts";
import { allocateOutstanding } from "#shared/documents/settlement.ts";
import { divRound, lesser, type Paise, toMilli, toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { computeDocument } from "#shared/rules/computation.ts";
import { type Call, settingsOf } from "../call.ts";
import { seededId } from "../seed/ids.ts";
import type { BillRow, Commission, Shop } from "../store.ts";
import { dueOn } from "./bill-money.ts";
import { type CommissionMonth, type CommissionTerms, commissionOn, shareOf } from "./commission-terms.ts";
import { accountFor, post } from "./postings.ts";
import { returnableLines, returnsOf } from "./returns.ts";

/** Keeps the plan's terms by the day from which they hold: a bill earns by those of its own day. */
export function datePlanTerms(
  shop: Shop,
  planId: string,
  terms: CommissionTerms,
  effectiveFrom: string,
  createdAt: string,
): void {
  const version = { id: randomUUID(), commissionPlanId: planId, effectiveFrom, ...terms, createdAt };
  // The new version goes in front and the sort is stable, so of two versions with the same
  // effectiveFrom the later one comes first. agreedWith takes the first that fits and relies on
  // this newest-first order.
  const dated = [version, ...(shop.commissionTerms.get(planId) ?? [])];
  dated.sort((one, other) => other.effectiveFrom.localeCompare(one.effectiveFrom));
  shop.commissionTerms.set(planId, dated);
}

/** Looks through the bills that were issued, paid, corrected or returned since the last time. */
export function recogniseCommission(shop: Shop, time: string): void {
  // The changed bills are read before the mark moves up to the current revision; the other way
  // round, none would be found.
  const changed = shop.bills.changedAfter(shop.billsSeenForCommission);
  shop.billsSeenForCommission = shop.bills.revision;
  for (const bill of changed) if (bill.status === "finalized") recognise(shop, bill, time);
  const returned = shop.returns.changedAfter(shop.returnsSeenForCommission).map(({ billId }) => billId);
  shop.returnsSeenForCommission = shop.returns.revision;
  // Bills that are no longer finalized are booked as well, which is how a voided one has its
  // commission taken out of the books. The set keeps a bill that was both changed and returned
  // from being handled twice.
  for (const billId of new Set([...changed.map(({ id }) => id), ...returned])) bookEarned(shop, billId, time);
}

/** What was earned is a cost and a debt from its own day; what changes of it later is booked when it does. */
function bookEarned(shop: Shop, billId: string, time: string): void {
  const bill = shop.bills.get(billId);
  if (!bill) return;
  const entry = shop.commissions.get(billId);
  const left = entry?.earnedAt ? leftOf(shop, bill, entry) : 0n;
  // Its own name: the entry that shows the bill is the sale.
  const id = seededId(`commission ${billId}`, 0);
  // Reads the first line of each posting, so the expense line has to stay first in the post below.
  const booked = shop.books.about(id).reduce((sum, { lines: [cost] }) => sum + (cost?.paise ?? 0n), 0n);
  // Nothing is posted when the books already agree, so a repeated run changes nothing.
  if (left === booked) return;
  // While nothing stands booked, the posting is dated to the day of earning; a later change is
  // dated to the run. If 100.00 is booked and returns leave 60.00, then -40.00 goes to the expense
  // and 40.00 to the payable on that later day.
  const day = booked === 0n && entry?.earnedAt ? entry.earnedAt : time;
  const paise = left - booked;
  post(
    { shop, time },
    "commission",
    {
      id,
      number: bill.billNumber,
      branchId: bill.branchId,
      date: businessDate(day),
      narration: `Commission on ${bill.billNumber}`,
    },
    [
      { accountId: accountFor(shop, "commission_expense"), paise },
      { accountId: accountFor(shop, "commission_payable"), paise: -paise },
    ],
  );
}

function recognise(shop: Shop, bill: BillRow, time: string): void {
  const known = shop.commissions.get(bill.id);
  const salesperson = shop.salespersons.get(bill.salespersonId);
  // With the same salesperson the terms agreed at first stay, even if the plan has changed since.
  // Another salesperson means a new agreement, and a bill that no longer has a known one loses its
  // entry.
  if (known && known.salespersonId === bill.salespersonId) {
    if (known.terms) shop.commissions.put(earnedOn(shop, bill, known, known.terms, time));
  } else if (salesperson) {
    const agreed = agreedWith(shop, salesperson, bill);
    const isPaidLater = settingsOf(shop).modules.commissionCalculation === "on_payment_received";
    const issuedAt = bill.finalizedAt ?? bill.createdAt;
    const earnedAt = isPaidLater || !agreed.terms ? null : issuedAt;
    // The way of earning is written on the entry, so a later change of the shop's setting does not
    // touch bills already recognised.
    const entry = { ...agreed, earnedAt, ...(isPaidLater && { isOnPayment: true }) };
    shop.commissions.put(agreed.terms ? earnedOn(shop, bill, entry, agreed.terms, issuedAt) : entry);
  } else if (known) shop.commissions.remove(bill.id);
}

/** The plan that holds for a salesperson on the day of the bill. */
function agreedWith(shop: Shop, salesperson: SalespersonResponse, bill: BillRow): Commission {
  const issuedOn = businessDate(bill.finalizedAt ?? bill.createdAt);
  const plan = shop.commissionPlans.get(salesperson.commissionPlanId);
  const dated = shop.commissionTerms.get(plan?.id ?? "") ?? [];
  // With versions from 1 April and 1 June, a bill of 15 May gets the one of April. A bill older
  // than every version gets no terms, and its entry then stays at zero.
  return {
    id: bill.id,
    salespersonId: salesperson.id,
    salespersonName: salesperson.name,
    planName: plan?.name ?? null,
    terms: dated.find((version) => version.effectiveFrom <= issuedOn) ?? null,
    earnedAt: null,
    basis: "0.00",
    rate: null,
    amount: "0.00",
  };
}

/** The entry as the bill stands now: earned when it was issued, or once nothing is due on it any more. */
function earnedOn(
  shop: Shop,
  bill: BillRow,
  entry: Commission,
  terms: CommissionPlanVersion,
  time: string,
): Commission {
  const isPaid = dueOn(shop, bill) === 0n;
  // An entry that waits for payment loses its day again if something becomes due later. bookEarned
  // then sees nothing earned and takes the booked amount back.
  if (entry.isOnPayment && !isPaid) return { ...entry, earnedAt: null };
  const earnedAt = entry.earnedAt ?? (isPaid ? time : null);
  const basis = basisOf(bill, terms);
  // An unchanged basis leaves the entry alone, so its slab rate does not shift as other bills join
  // the month.
  const isCounted = entry.earnedAt !== null && toPaise(entry.basis) === basis;
  if (earnedAt === null || isCounted) return entry;
  // Passed as a function because going through all entries is needed only for slabs and monthly
  // caps. With 9,000.00 from other bills and 2,000.00 on this one, a slab from 10,000.00 is
  // reached; at 5% this bill earns 100.00.
  const month = () => monthOf(shop, entry.salespersonId, bill.id, earnedAt);
  const { amount, rate } = commissionOn(terms, basis, month);
  return { ...entry, earnedAt, basis: toRupees(basis), rate, amount: toRupees(amount) };
}

/** The value of a bill that its plan goes by: before or after discounts, with or without GST. */
function basisOf(bill: BillRow, { basisDiscount, basisGst }: CommissionPlanVersion): Paise {
  // A net basis uses the bill's stored totals. For a gross one the document is computed again
  // without line or bill discounts and without rounding.
  const { totals } =
    basisDiscount === "net"
      ? { totals: bill }
      : computeDocument({
          lines: bill.items.map((line) => ({ ...line, discountAmount: "0" })),
          charges: bill.charges,
          billDiscount: "0",
          mode: "beforeTax",
          rounding: { enabled: false },
        });
  if (basisGst === "incl") return toPaise(totals.total);
  // A discount given after tax is not yet in the subtotal, so it comes off here: 1000.00 less
  // 50.00 gives 950.00. The result does not go below zero.
  const value = toPaise(totals.subtotal) - toPaise(totals.afterTaxDiscount);
  return value > 0n ? value : 0n;
}

/** What is still sold of the month: goods that came back leave room under its cap. */
function monthOf(shop: Shop, salespersonId: string, exceptId: string, day: string): CommissionMonth {
  const month = businessDate(day).slice(0, 7);
  const others = shop.commissions.all().flatMap((entry) => {
    const bill = shop.bills.get(entry.id);
    // The month is that of earning, not of the bill: one issued in March and earned on payment in
    // April counts for April.
    const isCounted =
      entry.salespersonId === salespersonId &&
      entry.id !== exceptId &&
      entry.earnedAt !== null &&
      businessDate(entry.earnedAt).startsWith(month);
    return isCounted && bill?.status === "finalized" && !isAllBack(shop, bill) ? { entry, bill } : [];
  });
  return {
    sales: others.reduce((sum, { entry, bill }) => sum + basisLeft(shop, bill, entry), 0n),
    bills: others.length,
    earned: others.reduce((sum, { entry, bill }) => sum + leftOf(shop, bill, entry), 0n),
  };
}

/**
 * The first test is needed because every is true for an empty list, which would make a bill with
 * no returnable lines look fully returned.
 */
const isAllBack = (shop: Shop, bill: BillRow) =>
  returnsOf(shop, bill.id).length > 0 &&
  returnableLines(shop, bill).every((line) => toMilli(line.quantityReturnable) === 0n);

/** What is left of a commission once goods came back: nothing without any goods, else the rate on the rest. */
function leftOf(shop: Shop, bill: BillRow, entry: Commission): Paise {
  if (bill.status === "voided") return 0n;
  const amount = toPaise(entry.amount);
  if (returnsOf(shop, bill.id).length === 0) return amount;
  if (isAllBack(shop, bill)) return 0n;
  // A flat commission stays whole until all goods are back. With a rate, the lesser of the two
  // keeps an earlier cap: 5% of 10,000.00 capped at 300.00 stays 300.00 while 9,000.00 is still
  // sold, and falls to 250.00 at 5,000.00.
  return entry.rate === null ? amount : lesser(amount, shareOf(basisLeft(shop, bill, entry), entry.rate));
}

/** The part of a bill's basis that is still sold. */
function basisLeft(shop: Shop, bill: BillRow, { basis }: Commission): Paise {
  const total = toPaise(bill.total);
  const kept = total - returnsOf(shop, bill.id).reduce((sum, made) => sum + toPaise(made.total), 0n);
  // Without returns the basis is exact, and a bill with a total of zero leaves here before the
  // division.
  if (kept === total) return toPaise(basis);
  // The basis shrinks in step with the total: for a basis of 1000.00, a total of 1180.00 and
  // 295.00 returned, 1000 * 885 / 1180 leaves 750.00.
  return kept > 0n ? divRound(toPaise(basis) * kept, total) : 0n;
}

interface Earned {
  entry: Commission;
  earnedAt: string;
  bill: BillRow;
  left: Paise;
}

function earnedCommission(shop: Shop): Earned[] {
  const earned = shop.commissions.all().flatMap((entry): Earned[] => {
    const bill = shop.bills.get(entry.id);
    // Entries not yet earned, or earned at zero, appear in no list or balance.
    if (!bill || entry.earnedAt === null || toPaise(entry.amount) === 0n) return [];
    return [{ entry, bill, earnedAt: entry.earnedAt, left: leftOf(shop, bill, entry) }];
  });
  return earned.sort((one, other) => (one.earnedAt < other.earnedAt ? -1 : 1));
}

/**
 * Builds a new map at each call, since commissionEntries counts its copy down while
 * commissionBalances needs the full sums.
 */
function paidTo(shop: Shop): Map<string, Paise> {
  const paid = new Map<string, Paise>();
  for (const { salespersonId, amount } of shop.commissionPayouts.all()) {
    paid.set(salespersonId, (paid.get(salespersonId) ?? 0n) + toPaise(amount));
  }
  return paid;
}

/** Oldest first; what was paid out covers the oldest ones. */
function commissionEntries(shop: Shop): CommissionEntryResponse[] {
  const paid = paidTo(shop);
  return earnedCommission(shop).map(({ entry, bill, earnedAt, left }) => {
    // Without this flag an entry with nothing left would read as paid, because zero covered equals
    // zero left. A reversed entry shows its original basis and amount instead.
    const isReversed = left === 0n && toPaise(entry.amount) > 0n;
    const open = paid.get(entry.salespersonId) ?? 0n;
    // With 150.00 paid out and entries of 100.00, 80.00 and 50.00, the first is paid, the second
    // is partly paid with 50.00, and the third is unpaid.
    const covered = lesser(open, left);
    paid.set(entry.salespersonId, open - covered);
    const status: CommissionEntryStatus = covered === left ? "paid" : covered > 0n ? "partly_paid" : "unpaid";
    return {
      id: entry.id,
      billId: bill.id,
      billNumber: bill.billNumber,
      billDate: bill.invoiceDate,
      customerName: bill.customerName,
      salespersonId: entry.salespersonId,
      salespersonName: shop.salespersons.get(entry.salespersonId)?.name ?? entry.salespersonName,
      basisAmount: isReversed ? entry.basis : toRupees(basisLeft(shop, bill, entry)),
      rateApplied: entry.rate,
      commissionAmount: isReversed ? entry.amount : toRupees(left),
      status: isReversed ? "reversed" : status,
      paidAmount: toRupees(covered),
      earnedAt,
      planName: entry.planName,
    };
  });
}

/** Where the oldest commission of a salesperson that is open is owed, up to an amount. */
export function commissionOwed(shop: Shop, salespersonId: string, paise: Paise) {
  const open = commissionEntries(shop).filter(
    (entry) => entry.salespersonId === salespersonId && entry.status !== "reversed",
  );
  const shares = allocateOutstanding(
    open.map(({ billId, commissionAmount, paidAmount }) => ({
      key: billId,
      outstanding: toPaise(commissionAmount) - toPaise(paidAmount),
    })),
    paise,
  );
  // There is one share per bill, so a branch can occur more than once in the result.
  return [...shares].map(([billId, share]) => ({ branchId: shop.bills.find(billId).branchId, paise: share }));
}

/** Those earned at the branches in view. */
export function commissionInView(call: Call): CommissionEntryResponse[] {
  const branches = call.viewedBranches;
  const { bills } = call.shop;
  // Filtered only after the payouts have been spread over all branches, so an entry has the same
  // status whichever branches are viewed.
  return commissionEntries(call.shop).filter(({ billId }) => branches.includes(bills.find(billId).branchId));
}

export const isOpen = ({ status }: CommissionEntryResponse) =>
  status === "unpaid" || status === "partly_paid";

/** What each salesperson is owed; below zero, what they owe back. */
export function commissionBalances(shop: Shop, salespersonId?: string | null): CommissionBalance[] {
  const paid = paidTo(shop);
  const earned = earnedCommission(shop);
  const entries = commissionEntries(shop);
  const asked = shop.salespersons.all().filter(({ id }) => !salespersonId || salespersonId === id);
  return asked.map(({ id, name }) => {
    const own = earned.filter(({ entry }) => entry.salespersonId === id);
    const whole = own.reduce((sum, { entry }) => sum + toPaise(entry.amount), 0n);
    const left = own.reduce((sum, entry) => sum + entry.left, 0n);
    return {
      salespersonId: id,
      salespersonName: name,
      earned: toRupees(whole),
      reversed: toRupees(whole - left),
      paid: toRupees(paid.get(id) ?? 0n),
      outstanding: toRupees(left - (paid.get(id) ?? 0n)),
      unpaidCount: entries.filter((entry) => entry.salespersonId === id && isOpen(entry)).length,
    };
  });
}
