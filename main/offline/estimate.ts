/*
 * Prices and numbers an estimate, stores it in the counter's own tables and queues it for the
 * server. All of that is one transaction, so a failure at any step leaves neither a row, a queued
 * document nor a used number. A draft that already became an estimate gets that estimate back
 * before anything else is checked.
 */
import type { Database } from "better-sqlite3";
import { prepareInsert } from "#main/mirror/upsert.ts";
import { enqueue } from "#main/sync/outbox.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import {
  type OfflineEstimate,
  type OfflineEstimateDraft,
  OfflineEstimateSchema,
} from "#shared/sync/offline-documents.ts";
import { assertMayIssue, pushedDocument, storeLines } from "./document.ts";
import { issueNextNumber } from "./numbering.ts";
import { priceOfflineDocument, readOfflineTax } from "./pricing.ts";
import { accept } from "./refusal.ts";
import { markSold, soldBefore } from "./sold-lines.ts";

export const SYNC_ESTIMATES_PATH = "/api/v1/sync/estimates";

/** Raises an estimate on this counter; it posts nothing to the books. */
export function createOfflineEstimate(
  db: Database,
  draft: OfflineEstimateDraft,
  now = new Date(),
  madeById: string | null = null,
): OfflineEstimate {
  return db
    .transaction(() => {
      const known = soldBefore(db, "estimate", draft, OfflineEstimateSchema);
      if (known) return known;
      const enrolment = assertMayIssue(db, "an estimate", "raise an estimate");
      // One date serves twice: it picks the tax policy and is stored as the estimate's own.
      const estimateDate = businessDate(now);
      const tax = readOfflineTax(db, estimateDate, draft);
      const priced = priceOfflineDocument(db, draft, tax.taxPolicy, madeById);
      const issued = issueNextNumber(db, enrolment.seriesCode, "estimate", now);
      // Spreading the tax puts both taxPolicy and supplyKind into the record, though pricing needs
      // only the first.
      const record = {
        ...pushedDocument(enrolment, issued, draft, priced, now),
        ...tax,
        estimateDate,
        validTill: draft.validTill ?? null,
      };
      const estimate = accept(OfflineEstimateSchema, record, "That estimate cannot be saved as typed");
      writeLocalEstimate(db, estimate);
      const { customerId } = estimate;
      enqueue(db, { url: SYNC_ESTIMATES_PATH, table: "estimates", document: estimate, customerId }, now);
      markSold(db, "estimate", draft, estimate);
      return estimate;
    })
    .immediate();
}

/**
 * Opens no transaction of its own: the caller's must hold the head and its lines together.
 */
export function writeLocalEstimate(db: Database, estimate: OfflineEstimate): void {
  const storeEstimate = prepareInsert(
    db,
    "local_estimates",
    `id idempotency_key number series_code financial_year seq customer_id customer_name customer_phone
     salesperson_id salesperson_name notes estimate_date valid_till subtotal discount_amount tax_amount
     round_off total created_at_client`,
  );
  // The order of the spreads matters: the estimate's number is an object with a number inside, and
  // spreading it second puts the printed text where the object was, which SQLite could not bind.
  storeEstimate({ ...estimate, ...estimate.number, ...estimate.totals });
  storeLines(db, "estimate", estimate);
}
