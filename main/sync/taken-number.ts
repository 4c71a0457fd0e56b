/*
 * Settles a CONFLICT over a document whose number may be in use already. resolveConflict reads the
 * document from the entry, asks who holds its number and returns either a reply to report or a
 * body to send again. For the latter, underNewNumber issues a number and stores it in the outbox
 * and the document's own table in one transaction.
 */
import type { Database } from "better-sqlite3";
import { z } from "zod";
import { readEnrolment } from "#main/device/enrolment.ts";
import { readInvoiceSeries } from "#main/mirror/tables/invoice-series.ts";
import { wasNumberedForUs } from "#main/mirror/tables/own-numbers.ts";
import { issueNextNumber, type OfflineDocument } from "#main/offline/numbering.ts";
import type { ReportedReply } from "#main/server/api.ts";
import type { CounterNotice } from "#shared/sync/counter-notices.ts";
import { NUMBER_IN_DOUBT, NUMBER_TAKEN } from "#shared/sync/waiting-documents.ts";
import type { Inquiry } from "./inquiry.ts";
import { findHolders, type Holder } from "./number-holder.ts";
import { type OutboxEntry, rewriteBody } from "./outbox.ts";

/**
 * Loose, because the parsed document is spread into the new body: fields that are not named here
 * must survive.
 */
const DocumentSchema = z.looseObject({
  id: z.string(),
  number: z.object({ number: z.string(), seriesCode: z.string() }),
  invoiceSeriesId: z.string().nullish(),
  customerName: z.string().nullish(),
  totals: z.looseObject({ total: z.string() }),
  notes: z.string().nullish(),
  createdAtClient: z.string(),
});
type NumberedDocument = z.output<typeof DocumentSchema>;
const NOTE_LENGTH = 1000;

/**
 * By the url of the entry. A draft has no table, so only its body in the outbox changes.
 */
const DOCUMENTS: Record<string, { type: OfflineDocument; table?: string }> = {
  "/api/v1/sync/bills": { type: "invoice", table: "bills" },
  "/api/v1/sync/estimates": { type: "estimate", table: "local_estimates" },
  "/api/v1/sync/drafts": { type: "draft" },
};

type Entry = Pick<OutboxEntry, "id" | "url" | "body">;
type Resolved = { body: string } | { reply: ReportedReply };

/**
 * The server refuses a document, and may mean its number. Who holds that decides what follows: the document under a new number,
 * or why it stays set aside. Without an answer nothing is decided, since a twin that is none costs the counter its letter.
 */
export async function resolveConflict(
  { db, api, notices }: Inquiry,
  entry: Entry,
  reply: ReportedReply,
): Promise<Resolved> {
  const { type } = DOCUMENTS[entry.url] ?? {};
  const { data: document } = DocumentSchema.safeParse(JSON.parse(entry.body ?? "null"));
  if (!type || !document) return { reply };
  const { number } = document.number;
  // Null for a failed question, which leaves the number in doubt; an empty list is an answer and
  // leaves the refusal as it came.
  const holders = await findHolders(db, api, type, [number]).catch(() => null);
  if (!holders) return { reply: { ...reply, code: NUMBER_IN_DOUBT } };
  // A holder with the same id is this very document, not a rival for the number.
  const holder = holders.find(({ id }) => id !== document.id);
  if (!holder) return { reply };
  // Also true without an enrolment; underNewNumber then gives null and the refusal stands.
  const hasNewLetter = readEnrolment(db)?.seriesCode !== document.number.seriesCode;
  const isOwn = wasNumberedForUs(db, holder.id);
  if (!hasNewLetter && !isOwn) return { reply: { ...reply, code: NUMBER_TAKEN } };
  const anew = underNewNumber(db, entry, document);
  if (!anew) return { reply };
  // Only now, since the notice names the new number too.
  if (isOwn) notices.say(givenTwice(holder, document, anew.number));
  return { body: anew.body };
}

const givenTwice = (
  holder: Holder,
  { id, customerName, totals, createdAtClient }: NumberedDocument,
  bookedAs: string,
): CounterNotice => ({
  kind: "number given twice",
  number: holder.number,
  documents: [holder, { id, customerName, total: totals.total, at: createdAtClient, bookedAs }],
});

/** The document under the next number of the letter that this counter has, with a note of the one that its customer holds. */
function underNewNumber(
  db: Database,
  { id, url }: Entry,
  document: NumberedDocument,
): { body: string; number: string } | null {
  const enrolment = readEnrolment(db);
  const { type, table } = DOCUMENTS[url] ?? {};
  if (!type || !enrolment) return null;
  const { deviceId, branchId, seriesCode } = enrolment;
  const series = readInvoiceSeries(db).find((known) => known.id === document.invoiceSeriesId) ?? null;
  return db
    .transaction(() => {
      // The new number goes by the time when the document was made, not by that of the sending.
      const at = new Date(document.createdAtClient);
      const { periodKey, ...issued } = issueNextNumber(db, seriesCode, type, at, series);
      // The printed number comes first, so the cut at NOTE_LENGTH takes the end of the older note.
      // “Paid” becomes “Printed as I-A-26-000001”, a line break and “Paid”.
      const notes = [`Printed as ${document.number.number}`, document.notes].filter(Boolean).join("\n");
      const body = JSON.stringify({
        ...document,
        deviceId,
        ...(branchId && { branchId }),
        number: { ...issued, seriesPeriod: periodKey },
        notes: notes.slice(0, NOTE_LENGTH),
      });
      // In the same transaction as the issue: if a step fails, neither the number is used up nor
      // the outbox changed.
      rewriteBody(db, id, body);
      if (table) {
        db.prepare(
          `UPDATE ${table} SET number = @number, series_code = @seriesCode, financial_year = @financialYear, seq = @seq
           WHERE id = @id`,
        ).run({ ...issued, id: document.id });
      }
      return { body, number: issued.number };
    })
    .immediate();
}
