import type { Database } from "better-sqlite3";
import { z } from "zod";
import { readEnrolment } from "#main/device/enrolment.ts";
import { readInvoiceSeries } from "#main/mirror/tables/invoice-series.ts";
import { issueNextNumber, type OfflineDocument } from "#main/offline/numbering.ts";
import type { ReportedReply } from "#main/server/api.ts";
import { type OutboxEntry, rewriteBody } from "./outbox.ts";

/** Another sale holds the number: this counter has a twin, or its disk was set back. */
export const isNumberTaken = ({ code, message }: Pick<ReportedReply, "code" | "message">) =>
  code === "CONFLICT" && /already been issued/i.test(message ?? "");

const DocumentSchema = z.looseObject({
  id: z.string(),
  number: z.object({ number: z.string(), seriesCode: z.string() }),
  invoiceSeriesId: z.string().nullish(),
  notes: z.string().nullish(),
  createdAtClient: z.string(),
});
const NOTE_LENGTH = 1000;

const DOCUMENTS: Record<string, { type: OfflineDocument; table?: string }> = {
  "/api/v1/sync/bills": { type: "invoice", table: "bills" },
  "/api/v1/sync/estimates": { type: "estimate", table: "local_estimates" },
  "/api/v1/sync/drafts": { type: "draft" },
};

/**
 * The document under a number of the letter that this counter has by now, with a note of the one that its customer holds; null
 * while it still has the letter under which that number was given twice.
 */
export function underNewNumber(
  db: Database,
  { id, url, body }: Pick<OutboxEntry, "id" | "url" | "body">,
): string | null {
  const document = DocumentSchema.parse(JSON.parse(body ?? "null"));
  const enrolment = readEnrolment(db);
  const { type, table } = DOCUMENTS[url] ?? {};
  if (!type || !enrolment || enrolment.seriesCode === document.number.seriesCode) return null;
  const { deviceId, branchId, seriesCode } = enrolment;
  const series = readInvoiceSeries(db).find((known) => known.id === document.invoiceSeriesId) ?? null;
  return db
    .transaction(() => {
      const at = new Date(document.createdAtClient);
      const { periodKey, ...issued } = issueNextNumber(db, seriesCode, type, at, series);
      const notes = [`Printed as ${document.number.number}`, document.notes].filter(Boolean).join("\n");
      const anew = JSON.stringify({
        ...document,
        deviceId,
        ...(branchId && { branchId }),
        number: { ...issued, seriesPeriod: periodKey },
        notes: notes.slice(0, NOTE_LENGTH),
      });
      rewriteBody(db, id, anew);
      if (table) {
        db.prepare(
          `UPDATE ${table} SET number = @number, series_code = @seriesCode, financial_year = @financialYear, seq = @seq
           WHERE id = @id`,
        ).run({ ...issued, id: document.id });
      }
      return anew;
    })
    .immediate();
}
