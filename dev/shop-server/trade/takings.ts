/*
 * Gathers what one person took and gave back into a flat list of takings, drawn from payments on
 * bills, live receipts and returns not refunded as credit. Amounts stay in paise, with refunds
 * signed, so a plain sum nets them. The two functions at the end work on that list alone: one adds
 * it up in rupees, the other uses it for each method.
 */
import type { PaymentMethod } from "#shared/commerce/fields.ts";
import { type Paise, toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import { isWithin } from "../engine.ts";
import { dayOfPayment, paymentsIn, refundsOf } from "./bill-money.ts";
import { isLive } from "./receipts.ts";
import { standsReturn } from "./returns.ts";

interface Taking {
  documentId: string;
  method: PaymentMethod;
  /** Below zero, what was given back. */
  paise: Paise;
}

/** Money that this person took and gave back between two days: what an evening's count has to come to. */
export function takingsBetween(call: Call, from: string, to: string, until = call.time): Taking[] {
  const { shop, person } = call;
  // Two limits hold: the entry was made no later than until, and the day it counts for lies within
  // from and to.
  const isMeant = (madeById: string, createdAt: string, day: string) =>
    madeById === person.id && createdAt <= until && isWithin(day, from, to);
  const onBills = shop.bills.all().flatMap((bill) =>
    paymentsIn(call, bill)
      .filter((own) => isMeant(own.createdById ?? bill.createdById, own.createdAt, dayOfPayment(shop, own)))
      .map(({ method, amount }) => ({ documentId: bill.id, method, paise: toPaiseSigned(amount) })),
  );
  const received = call
    .inView(shop.receipts.all())
    .filter(isLive)
    .filter(({ createdById, createdAt, receiptDate }) => isMeant(createdById, createdAt, receiptDate))
    .map(({ id: documentId, method, amount }) => ({ documentId, method, paise: toPaise(amount) }));
  const paidBack = call
    .inView(shop.returns.all())
    .filter((made) => standsReturn(made) && made.refundMethod !== "credit")
    .filter(({ createdById, createdAt, returnDate }) => isMeant(createdById, createdAt, returnDate))
    .flatMap(({ id: documentId, billId, refunded, refundMethod }) => {
      // Any method but cash goes on as null; the takings bear the methods that refundsOf gives
      // back, so one return can become several.
      const method = refundMethod === "cash" ? refundMethod : null;
      return refundsOf(call, shop.bills.find(billId), toPaise(refunded), method).map((refund) => {
        return { documentId, method: refund.method, paise: toPaiseSigned(refund.amount) };
      });
    });
  return [...onBills, ...received, ...paidBack];
}

export const sumOfTakings = (takings: Taking[]) =>
  toRupees(takings.reduce((sum, { paise }) => sum + paise, 0n));

export const takingsByMethod = (takings: Taking[]) =>
  [...new Set(takings.map(({ method }) => method))].map((method) => {
    const own = takings.filter((taking) => taking.method === method);
    // Two cash payments on one bill count as one document here.
    const billCount = new Set(own.map(({ documentId }) => documentId)).size;
    return { method, amount: sumOfTakings(own), billCount };
  });
