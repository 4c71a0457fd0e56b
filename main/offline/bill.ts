/*
 * Turns a cart into a final, numbered bill in one database transaction. A cart sold before is
 * answered with its earlier record; otherwise the counter's right to bill, the prices, the
 * discount limit and the agreed total are checked before a number is taken. The validated record
 * then goes to the local tables, the outbox and the list of sold lines. These writes stand or fall
 * together, so a failure at any step undoes the number too.
 */
import { randomUUID } from "node:crypto";
import type { Database } from "better-sqlite3";
import { z } from "zod";
import { prepareOnce } from "#main/mirror/prepare-once.ts";
import { prepareInsert } from "#main/mirror/upsert.ts";
import { mayUndercut } from "#main/staff/users.ts";
import { enqueue } from "#main/sync/outbox.ts";
import { computedPaise, toPaise } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import {
  type OfflineBill,
  OfflineBillSchema,
  type OfflineCart,
  type OfflineCartPayment,
} from "#shared/sync/offline-documents.ts";
import { assertWithinDiscountCap } from "./discount-cap.ts";
import { assertMayIssue, pushedDocument, storeLines } from "./document.ts";
import { issueNextNumber, OfflineSeriesError, resolveOfflineSeries, type SeriesChoice } from "./numbering.ts";
import { priceOfflineDocument, readOfflineTax } from "./pricing.ts";
import { accept, OfflineFinalizeError, OtherTotalError } from "./refusal.ts";
import { assertNotSent, markSold, soldBefore } from "./sold-lines.ts";

export const SYNC_BILLS_PATH = "/api/v1/sync/bills";

let recordSchema: typeof OfflineBillSchema | undefined;
/** Written out as code, its check takes half of the time. */
function billRecordSchema() {
  // At the first bill: the start does not wait for it.
  recordSchema ??= z.compile(OfflineBillSchema);
  return recordSchema;
}

/**
 * Makes a refused series one of the bill's own refusals, with its message kept. Other errors pass
 * through unchanged.
 */
function chosenSeries(db: Database, requested: string | null | undefined): SeriesChoice {
  try {
    return resolveOfflineSeries(db, requested);
  } catch (error) {
    throw error instanceof OfflineSeriesError ? new OfflineFinalizeError(error.message) : error;
  }
}

/**
 * Each payment gets an id and an idempotency key here, once. They are stored with the bill and
 * queued in it, so both sides know the payment by the same id.
 */
const takenPayment = (payment: OfflineCartPayment, createdAtClient: string) => ({
  id: randomUUID(),
  idempotencyKey: randomUUID(),
  method: payment.method,
  amount: payment.amount,
  reference: payment.reference ?? null,
  createdAtClient,
  ...(payment.moneyAccountId && { moneyAccountId: payment.moneyAccountId }),
});

/**
 * Makes a bill on this counter. It is final at once: the receipt carries its number, and the server later gets
 * exactly this record.
 */
export function finalizeOffline(
  db: Database,
  cart: OfflineCart,
  now = new Date(),
  billedById: string | null = null,
): OfflineBill {
  // What is read stands inside as well: outside, each question would take a lock of its own.
  return db
    .transaction(() => {
      // This comes before the other checks, so a cart sent twice gets its first bill back even if
      // the counter may no longer issue or prices have changed since.
      const known = soldBefore(db, "invoice", cart, OfflineBillSchema);
      if (known) return known;
      assertNotSent(db, cart);
      const enrolment = assertMayIssue(db, "a bill", "issue a bill");
      if (cart.lines.length === 0) throw new OfflineFinalizeError("A bill needs at least one line");
      const invoiceDate = businessDate(now);
      const tax = readOfflineTax(db, invoiceDate, cart);
      const priced = priceOfflineDocument(db, cart, tax.taxPolicy, billedById);
      // This skips only the discount limit. Pricing gets the same user id and decides on the price
      // floor itself.
      if (!mayUndercut(db, billedById)) assertWithinDiscountCap(db, priced);
      const { agreedTotal } = cart;
      // Compared in paise, so that "382" agrees with "382.00". It stands before numbering, and the
      // error carries the whole priced document with a null number.
      if (agreedTotal !== undefined && toPaise(agreedTotal) !== computedPaise(priced.totals.total)) {
        throw new OtherTotalError({ number: null, ...tax, ...priced }, agreedTotal);
      }
      const series = chosenSeries(db, cart.invoiceSeriesId);
      const finalizedAtClient = now.toISOString();
      const issued = issueNextNumber(db, enrolment.seriesCode, "invoice", now, series);
      const record = {
        ...pushedDocument(enrolment, issued, cart, priced, now),
        ...tax,
        billedByName: cart.billedByName ?? null,
        ...(billedById && { billedById }),
        invoiceDate,
        dueDate: null,
        payments: cart.payments?.map((payment) => takenPayment(payment, finalizedAtClient)) ?? [],
        convertedFromEstimateId: cart.convertedFromEstimateId ?? null,
        invoiceSeriesId: series?.id ?? null,
        ...(cart.document && { document: cart.document }),
        finalizedAtClient,
      };
      // From here on the parsed bill is used, not the raw record, so that the tables, the queue
      // and the sold lines hold the same values.
      const bill = accept(billRecordSchema(), record, "That bill cannot be saved as typed");
      writeLocalBill(db, bill);
      const { customerId, convertedFromEstimateId: estimateId } = bill;
      // The customer and estimate ids let the entry wait for those that are themselves still
      // undelivered.
      enqueue(db, { url: SYNC_BILLS_PATH, table: "bills", document: bill, customerId, estimateId }, now);
      markSold(db, "invoice", cart, bill);
      return bill;
    })
    .immediate();
}

/** What the counter itself shows of the bill. Runs inside the transaction that queues it for the server. */
export function writeLocalBill(db: Database, bill: OfflineBill): void {
  if (bill.convertedFromEstimateId) {
    prepareOnce(db, "UPDATE local_estimates SET converted_bill_id = ? WHERE id = ?").run(
      bill.id,
      bill.convertedFromEstimateId,
    );
  }
  const storeBill = prepareInsert(
    db,
    "bills",
    `id number series_code financial_year seq doc_type customer_id customer_name subtotal
     discount_amount tax_amount round_off total status created_at_client finalized_at idempotency_key
     after_tax_discount discount_after_tax invoice_series_id tax_policy supply_kind`,
  );
  // The order of the spreads matters: bill.number is an object, and its own number field, such as
  // "I-A-26-000001", has to replace it for the column.
  storeBill({
    ...bill,
    ...bill.number,
    ...bill.totals,
    afterTaxDiscount: bill.totals.afterTaxDiscount ?? bill.totals.discountAmount,
    docType: "invoice",
    status: "finalized",
    finalizedAt: bill.finalizedAtClient,
    discountAfterTax: bill.discountAfterTax ?? false,
  });

  storeLines(db, "bill", bill);
  // Only a hint for the screen: it may go below zero, and an item without one gets none.
  const sold = bill.lines.map(({ itemId, baseQuantity }) => [itemId, Number(baseQuantity)]);
  // Quantities are summed by item first, because an UPDATE with FROM applies just one matching
  // row: tea on two lines of 1 and 0.5 has to take off 1.5. Rounding to three places keeps binary
  // fractions out of the text.
  prepareOnce(
    db,
    `UPDATE stock_hints SET qty_hint = format('%.12g', round(qty_hint - sold.quantity, 3)), updated_at = ?
     FROM (SELECT value ->> 0 AS id, sum(value ->> 1) AS quantity FROM json_each(?) GROUP BY 1) AS sold
     WHERE item_id = sold.id`,
  ).run(bill.finalizedAtClient, JSON.stringify(sold));

  const storePayment = prepareInsert(
    db,
    "payments",
    "id bill_id customer_id mode amount reference created_at_client idempotency_key",
  );
  // The customer is copied from the bill, as a payment in the cart names none.
  for (const payment of bill.payments) {
    storePayment({ ...payment, billId: bill.id, customerId: bill.customerId, mode: payment.method });
  }
}
