import type { BillEditability, EditIssuedBill, EditTender } from "#shared/commerce/bill-edits.ts";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { PaymentMethod } from "#shared/commerce/fields.ts";
import { canSellOnCredit, editedBillExcess } from "#shared/documents/settlement.ts";
import { computedPaise, type Paise, toPaise, toRupees } from "#shared/money/paise.ts";
import type { BillParty } from "#ui/data/buyer.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import type { Buyer } from "../sale/buyer.ts";
import { type IssuedDocument, issuedOf } from "../sale/open-bill.ts";
import type { SaleNow } from "./till.ts";

/** One tender a method, in the order of their first payments. */
export function mergeTendersByMethod(payments: readonly PaymentInput[]): EditTender[] {
  const merged = new Map<PaymentMethod, EditTender>();
  for (const { method, amount, moneyAccountId } of payments) {
    const known = merged.get(method);
    const account = moneyAccountId ?? known?.moneyAccountId;
    merged.set(method, {
      method,
      amount: toRupees(toPaise(known?.amount ?? "0") + toPaise(amount)),
      ...(account && { moneyAccountId: account }),
    });
  }
  return [...merged.values()];
}

/** What an edit does to the bill's payments. Without `tenders` they stay exactly as they are. */
export function paymentsAfterCorrection(
  total: string,
  payments: readonly PaymentInput[],
  editability: Pick<BillEditability, "allowTenders" | "tenders" | "allocated"> | undefined,
): { tenders: Pick<EditIssuedBill, "tenders">; excess: string; paid: readonly { amount: string }[] } {
  const changed = editability?.allowTenders ? mergeTendersByMethod(payments) : null;
  const tenders = changed ?? editability?.tenders ?? [];
  const allocated = editability?.allocated ?? "0";
  return {
    tenders: changed ? { tenders: changed } : {},
    excess: editedBillExcess({ total, tenders, allocated }),
    paid: [...tenders, { amount: allocated }],
  };
}

/** What receipts and store credit leave to the payments at the counter. */
export function dueAtCounter(total: string, { allocated }: Pick<BillEditability, "allocated">): string {
  const due = computedPaise(total) - toPaise(allocated);
  return toRupees(due > 0n ? due : 0n);
}

/** What the cashier should know of the money while a bill is corrected. */
export function paidNote({ allowTenders, tenders, allocated }: BillEditability): string {
  const paid = toRupees(tenders.reduce((sum, tender) => sum + toPaise(tender.amount), 0n));
  const amount = (text: string, value: string) => fillPlaceholders(text, { amount: formatRupees(value) });
  const notes = [translate("billing.edit.gstNote")];
  if (!allowTenders && Number(paid) > 0) notes.push(amount(translate("billing.edit.tendersLocked"), paid));
  if (Number(allocated) > 0) notes.push(amount(translate("billing.edit.allocated"), allocated));
  return notes.join(" ");
}

/** What stays on account; nothing, or less, where all is paid. */
export const leftOnAccount = (total: string, paid: readonly { amount: string }[]) =>
  paid.reduce((left, { amount }) => left - toPaise(amount), computedPaise(total));

/** What an issued invoice left open, by the payments that it has: below zero where it was paid too much. */
export const leftBefore = (
  { rounded }: Pick<IssuedDocument, "rounded">,
  { tenders, allocated }: Pick<BillEditability, "tenders" | "allocated">,
) => leftOnAccount(rounded?.total ?? "0", [...tenders, { amount: allocated }]);

/** What an earlier correction has left on the customer's account stays there. */
export const isKeptAlready = (
  buyer: Buyer,
  issued: Pick<IssuedDocument, "rounded">,
  editability: Pick<BillEditability, "tenders" | "allocated">,
  excess: Paise,
) => buyer.kind !== "typed" && excess <= -leftBefore(issued, editability);

const stillToPay = (left: Paise, ...waysOn: string[]) =>
  translate("billing.pos.leftToPay", {
    amount: formatRupees(toRupees(left)),
    needs: waysOn.join(" "),
  });

/** The field of an issued invoice holds all that was paid on it: whoever types what is missing has typed too little. */
export function inAll({ bill, paid: { due, payments } }: Pick<SaleNow, "bill" | "paid">): string[] {
  const [only, ...others] = payments;
  if (!issuedOf(bill) || !only || others.length) return [];
  const method = translate(`billing.pos.method.${only.method}`);
  return [translate("billing.edit.inAll", { method, amount: formatRupees(due) })];
}

interface Credit {
  total: string;
  paid: readonly { amount: string }[];
  allowWalkInCredit: boolean;
  /** The payments of an issued invoice that stay as they are. */
  isFixed?: boolean;
  /** What else there is to know of them. */
  notes?: readonly string[];
}

/** Why the rest of a bill that is not paid in full cannot stand on account: the shop would be owed money by nobody. */
export function creditRefusal(
  party: BillParty,
  { total, paid, allowWalkInCredit, isFixed = false, notes = [] }: Credit,
): string | null {
  const left = leftOnAccount(total, paid);
  if (left <= 0n) return null;
  if (canSellOnCredit({ ...party, hasCustomer: party.customerId !== null, allowWalkInCredit })) return null;
  if (isFixed) return stillToPay(left, translate("billing.edit.onNewBill"));
  const needs = allowWalkInCredit ? "billing.pos.creditNeedsNamePhone" : "billing.pos.creditNeedsCustomer";
  return stillToPay(left, ...notes, translate(needs));
}

/**
 * Why nothing is put on account that nobody has put there: a field may have been forgotten, or 21 typed for 216. What is
 * forgotten on an issued invoice is asked for once that is corrected.
 */
export function shortRefusal(
  { bill, customer, shop, paid: { isTypedShort, isOnAccount } }: SaleNow,
  party: BillParty,
  credit: Credit,
): string | null {
  const isSlip = issuedOf(bill) ? isTypedShort : !isOnAccount;
  // What the shop holds for the customer pays the rest, as long as the server is there to tell.
  const held = shop.isOffline ? 0n : toPaise(customer?.advance ?? "0");
  const left = leftOnAccount(credit.total, credit.paid);
  if (!isSlip || left <= held) return null;
  const { notes = [] } = credit;
  return creditRefusal(party, credit) ?? stillToPay(left, ...notes, translate("billing.pos.creditPuts"));
}
