import type { ActivityEntry } from "#shared/accounting/activity-log.ts";
import type { PaymentResponse } from "#shared/commerce/bill-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import type { ReturnsSettlement } from "#shared/documents/settlement.ts";
import { readPaise, sumPaise, toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { editEntries } from "#ui/activity/edit-entries.ts";
import { oldestFirst, type TimelineEntry } from "#ui/activity/entry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { ESTIMATE_ROUTES, RETURN_ROUTES } from "#ui/paths/sales.ts";
import { isAboveZero } from "./figures.ts";

/** A payment this close to the moment of issue was taken with the bill. */
export const PAYMENT_AT_ISSUE_WINDOW_MS = 60_000;

const fill = (key: TextKey, values: Record<string, string>) => translate(key, values);

/** "Paid ₹300.00 · UPI · UTR 42" */
export function paymentActivityText({ amount, method, reference }: PaymentResponse): string {
  const text = fill("billing.bills.actPaidVia", {
    amount: formatRupees(amount),
    method: translate(`billing.pos.method.${method}`),
  });
  return reference ? `${text} · ${reference}` : text;
}

interface BillHistory {
  bill: BillDetailResponse;
  returns: readonly ReturnResponse[];
  /** The bill's edits, newest first. */
  trail: readonly ActivityEntry[];
  /** The counter's own copy holds no payments: what was paid at issue is then unknown. */
  paymentsKnown: boolean;
  settlement: Pick<ReturnsSettlement, "otherCredit">;
}

/** All that happened to a bill, oldest first. */
export function billTimeline({
  bill,
  returns,
  trail,
  paymentsKnown,
  settlement,
}: BillHistory): TimelineEntry[] {
  const atIssue = bill.payments.filter((payment) => isTakenAtIssue(payment, bill.finalizedAt));
  const advances = bill.payments.filter((payment) => isAdvance(payment, bill));
  const held = sumPaise([settlement.otherCredit, ...advances.map(({ amount }) => amount)].map(toPaise));
  const entries: TimelineEntry[] = [
    {
      tone: "green",
      title: translate("billing.bills.actCreated"),
      details: bill.finalizedAt && paymentsKnown ? issueDetails(bill, atIssue, trail, toRupees(held)) : [],
      link: estimateLink(bill),
      actor: bill.billedByName,
      at: bill.finalizedAt ?? bill.createdAt,
    },
    ...bill.payments
      .filter((payment) => !atIssue.includes(payment) && !advances.includes(payment))
      .map((payment) => ({
        tone: "blue" as const,
        title: translate(paymentTitle(payment, bill)),
        details: [paymentActivityText(payment)],
        actor: payment.createdByName,
        at: payment.createdAt,
      })),
    ...returns.flatMap(returnEntries),
    ...editEntries(trail, translate("billing.edit.actEdited")),
  ];
  if (bill.voidedAt) {
    entries.push({
      tone: "red",
      title: translate("billing.bills.actVoided"),
      details: [bill.voidReason || translate("billing.bills.cancelledNoReason")],
      actor: bill.voidedByName,
      at: bill.voidedAt,
    });
  }
  if (bill.restoredAt) {
    entries.push({
      tone: "green",
      title: translate("billing.bills.actRestored"),
      actor: bill.restoredByName,
      at: bill.restoredAt,
    });
  }
  return oldestFirst(entries);
}

/** A cancelled bill is edited no more: what goes back then goes back for good. */
function paymentTitle({ amount, createdAt }: PaymentResponse, { voidedAt }: BillDetailResponse): TextKey {
  if (toPaiseSigned(amount) >= 0n) return "billing.bills.actPayment";
  return voidedAt && createdAt >= voidedAt ? "billing.bills.settle.refunded" : "billing.edit.actRefund";
}

/** A mistake is often corrected within the minute: what was paid back then was no part of the sale. */
const isTakenAtIssue = (payment: PaymentResponse, issuedAt: string | null) =>
  issuedAt !== null &&
  toPaiseSigned(payment.amount) >= 0n &&
  Math.abs(Date.parse(payment.createdAt) - Date.parse(issuedAt)) <= PAYMENT_AT_ISSUE_WINDOW_MS;

/** The shop held this money for the customer before it sold him anything on this bill. */
export const isAdvance = ({ createdAt }: PaymentResponse, { finalizedAt }: BillDetailResponse) =>
  finalizedAt !== null && Date.parse(createdAt) < Date.parse(finalizedAt) - PAYMENT_AT_ISSUE_WINDOW_MS;

/** How the bill was paid when it was issued, what went on credit, and what the shop held for the customer. */
function issueDetails(
  bill: BillDetailResponse,
  payments: readonly PaymentResponse[],
  trail: readonly ActivityEntry[],
  held: string,
): string[] {
  // The first edit of the total still knows what the bill came to at first.
  const firstEdit = trail
    .toReversed()
    .flatMap(({ changes }) => changes)
    .find(({ field }) => field === "total");
  const paid = payments.reduce((sum, { amount }) => sum + toPaiseSigned(amount), 0n);
  const total = readPaise(firstEdit?.from ?? "") ?? toPaiseSigned(bill.total);
  const credit = toRupees(total - paid);
  const details = payments.map(paymentActivityText);
  if (isAboveZero(credit)) {
    details.push(fill("billing.bills.actCreditSale", { amount: formatRupees(credit) }));
  }
  if (isAboveZero(held)) details.push(fill("billing.bills.actPaidFromHeld", { amount: formatRupees(held) }));
  return details;
}

function estimateLink({
  convertedFromEstimateId: id,
  convertedFromEstimateNumber: number,
}: BillDetailResponse) {
  if (!id || !number) return undefined;
  return {
    to: ESTIMATE_ROUTES.estimate(id),
    label: fill("billing.bills.actConvertedFrom", { number }),
    guide: "billing.bills.activity-from-estimate",
  };
}

function returnEntries(goods: ReturnResponse): TimelineEntry[] {
  const { returnNumber: number, appliedToInvoice, refunded, refundMethod } = goods;
  const details = [fill("billing.bills.actReturnNumber", { number })];
  if (isAboveZero(appliedToInvoice)) {
    details.push(fill("billing.bills.actReturnApplied", { amount: formatRupees(appliedToInvoice) }));
  }
  if (isAboveZero(refunded)) {
    const method = translate(`billing.pos.method.${refundMethod === "credit" ? "credit" : "cash"}`);
    details.push(fill("billing.bills.actReturnRefund", { amount: formatRupees(refunded), method }));
  }
  const issued = {
    tone: "red" as const,
    title: translate("billing.bills.actReturned"),
    details,
    link: { to: RETURN_ROUTES.detailFor(goods.id), label: number },
    actor: goods.createdByName,
    at: goods.createdAt,
  };
  if (!goods.voidedAt) return [issued];
  return [
    issued,
    {
      tone: "gray",
      title: fill("billing.bills.returnVoidedActivity", { number }),
      details: goods.voidReason ? [goods.voidReason] : [],
      actor: goods.voidedByName,
      at: goods.voidedAt,
    },
  ];
}
