/*
 * Turns a cart into a priced, numbered draft and queues it for the server, all in one transaction.
 * A cart that already has its draft gets that one back at once. Otherwise the checks come first,
 * then pricing, then the number, and the accepted record is queued and noted against the cart.
 */
import type { Database } from "better-sqlite3";
import { enqueue } from "#main/sync/outbox.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import {
  type OfflineSavedDraft,
  type OfflineSavedDraftCart,
  OfflineSavedDraftSchema,
} from "#shared/sync/offline-documents.ts";
import { assertMayIssue, pushedDocument } from "./document.ts";
import { issueNextNumber } from "./numbering.ts";
import { priceOfflineDocument, readOfflineTax } from "./pricing.ts";
import { accept, OfflineFinalizeError } from "./refusal.ts";
import { readBillingRules } from "./shop-rules.ts";
import { assertNotSent, markSold, soldBefore } from "./sold-lines.ts";

/**
 * The ending matters: readUndelivered goes by "/drafts" to list a waiting document as a draft, and
 * would otherwise call it an invoice.
 */
export const SYNC_DRAFTS_PATH = "/api/v1/sync/drafts";

/** Saves a bill as a draft. Until the server has it, it exists only in the outbox. */
export function createOfflineDraft(
  db: Database,
  cart: OfflineSavedDraftCart,
  now = new Date(),
  madeById: string | null = null,
): OfflineSavedDraft {
  // Immediate takes SQLite's write lock before the first read, so no other connection can take a
  // number in between.
  return db
    .transaction(() => {
      // Comes before the billing setting is read, so a repeated request still gets its draft after
      // drafts were turned off.
      const known = soldBefore(db, "draft", cart, OfflineSavedDraftSchema);
      if (known) return known;
      assertNotSent(db, cart);
      const enrolment = assertMayIssue(db, "a draft", "save a draft");
      if (!readBillingRules(db).allowSaveDraft) {
        throw new OfflineFinalizeError("Saving invoices as drafts is turned off in Settings → Billing.");
      }
      const invoiceDate = businessDate(now);
      const { taxPolicy } = readOfflineTax(db, invoiceDate, cart);
      const priced = priceOfflineDocument(db, cart, taxPolicy, madeById);
      // A throw further down rolls this count back as well, and the next draft gets the same
      // number.
      const issued = issueNextNumber(db, enrolment.seriesCode, "draft", now);
      const record = { ...pushedDocument(enrolment, issued, cart, priced, now), invoiceDate };
      const draft = accept(OfflineSavedDraftSchema, record, "That draft cannot be saved as typed");
      const { customerId } = draft;
      enqueue(db, { url: SYNC_DRAFTS_PATH, table: "bills", document: draft, customerId }, now);
      markSold(db, "draft", cart, draft);
      return draft;
    })
    .immediate();
}
