import type { Database } from "better-sqlite3";
import { z } from "zod";
import { readEnrolment } from "#main/device/enrolment.ts";
import { readInvoiceSeries } from "#main/mirror/tables/invoice-series.ts";
import { readNumberFormat } from "#main/offline/numbering.ts";
import type { ServerApi } from "#main/server/api.ts";
import { InvoiceSeriesListSchema } from "#shared/commerce/invoice-series.ts";

const NumberedSchema = z.looseObject({ number: z.looseObject({ number: z.string() }) });
const readBill = (body: string | null) => NumberedSchema.parse(JSON.parse(body ?? "null"));

/** What stands before the counter's code in the numbers of a branch's own series. */
const PRINTED_PREFIX = /^[A-Z][A-Z0-9]{0,2}(?![A-Z0-9])/;
const prefixOf = ({ number }: z.infer<typeof NumberedSchema>) =>
  PRINTED_PREFIX.exec(number.number)?.[0] ?? "";

export const missingSeriesText = (body: string | null) =>
  `The invoice series “${prefixOf(readBill(body))}” was deleted. Add it again in Settings → Numbering, and this bill arrives.`;

/**
 * A bill whose series the shop has deleted since, under the one that prints its number by now; null when there is none.
 * The customer holds the number: it has to reach the books.
 */
export async function withPresentSeries(
  db: Database,
  api: Pick<ServerApi, "callApiReporting">,
  body: string | null,
): Promise<string | null> {
  const bill = readBill(body);
  const prefix = prefixOf(bill);
  const { data } = await api.callApiReporting("GET", "/api/v1/invoice-series", null);
  // Whoever may not read them has the counter's copy.
  const known = InvoiceSeriesListSchema.safeParse(data).data?.series ?? readInvoiceSeries(db);
  const branchId = readEnrolment(db)?.branchId;
  const series = known.find((other) => other.prefix === prefix && (!branchId || other.branchId === branchId));
  if (!series && readNumberFormat(db, "invoice").prefix !== prefix) return null;
  return JSON.stringify({ ...bill, invoiceSeriesId: series?.id ?? null });
}
