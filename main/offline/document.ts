/*
 * Holds the steps that bills, estimates and drafts share. A caller first asks assertMayIssue for
 * the enrolment, then builds the record from it with pushedDocument, and finally writes the lines
 * with storeLines. The last two open no transaction, so the caller has to hold one if number,
 * record and lines are to stand together.
 */
import { randomUUID } from "node:crypto";
import type { Database } from "better-sqlite3";
import { type Enrolment, readEnrolment } from "#main/device/enrolment.ts";
import { META_KEYS, readMeta } from "#main/mirror/meta.ts";
import { prepareOnce } from "#main/mirror/prepare-once.ts";
import type { OfflineBillLine, OfflineEstimateDraft } from "#shared/sync/offline-documents.ts";
import { type IssuedNumber, offlineIssuingRefusal } from "./numbering.ts";
import type { priceOfflineDocument } from "./pricing.ts";
import { OfflineFinalizeError } from "./refusal.ts";

/** The enrolment of a counter that may make such documents by itself; refuses otherwise. */
export function assertMayIssue(
  db: Database,
  what: "a bill" | "an estimate" | "a draft",
  cannot: string,
): Enrolment {
  // The checks go from the device to the shop: activation, then a device switched off, then the
  // settings for this kind of document. The first that fails gives the message.
  const enrolment = readEnrolment(db);
  if (!enrolment) {
    throw new OfflineFinalizeError(
      `This counter has not been activated yet, so it cannot ${cannot} offline.`,
    );
  }
  // What it holds is still delivered.
  if (readMeta(db, META_KEYS.revokedDeviceId) === enrolment.deviceId) {
    throw new OfflineFinalizeError(
      `This counter has been switched off in Settings → Devices, so it cannot ${cannot}.`,
    );
  }
  const refusal = offlineIssuingRefusal(db, what);
  if (refusal) throw new OfflineFinalizeError(refusal);
  return enrolment;
}

type Parties = Pick<
  OfflineEstimateDraft,
  "customerId" | "customerName" | "customerPhone" | "salespersonId" | "salespersonName" | "notes"
>;

/** What bill, estimate and draft have in common in the record that the server gets. */
export function pushedDocument(
  { deviceId, branchId }: Enrolment,
  { number, seriesCode, financialYear, periodKey, seq }: IssuedNumber,
  cart: Parties,
  priced: ReturnType<typeof priceOfflineDocument>,
  at: Date,
) {
  // Each call makes a new id and idempotency key, so it must run once for a document. Absent
  // parties become null, while a missing branch leaves its key out altogether.
  return {
    id: randomUUID(),
    idempotencyKey: randomUUID(),
    deviceId,
    ...(branchId && { branchId }),
    number: { number, seriesCode, financialYear, seriesPeriod: periodKey, seq },
    customerId: cart.customerId ?? null,
    customerName: cart.customerName ?? null,
    customerPhone: cart.customerPhone ?? null,
    salespersonId: cart.salespersonId ?? null,
    salespersonName: cart.salespersonName ?? null,
    notes: cart.notes ?? null,
    ...priced,
    charges: [],
    createdAtClient: at.toISOString(),
  };
}

/** Where the lines of a document are kept; one column is each table's own. */
const LINE_TABLES = {
  bill: { table: "bill_items", owner: "bill_id", own: "bill_discount_share", field: "billDiscountShare" },
  estimate: {
    table: "local_estimate_items",
    owner: "estimate_id",
    own: "taxable_value",
    field: "taxableValue",
  },
} as const;

/** In the order of the columns below. */
const LINE_FIELDS = [
  ...["id", "itemId", "itemName", "quantity", "uom", "baseQuantity", "unitFactor", "unitPrice"],
  ...["discountAmount", "gstRate", "gstType", "taxAmount", "lineTotal", "position"],
] as (keyof OfflineBillLine)[];

export function storeLines(
  db: Database,
  type: keyof typeof LINE_TABLES,
  { id, lines }: { id: string; lines: readonly OfflineBillLine[] },
): void {
  // The type picks from fixed names, so no outside text gets into the SQL below.
  const { table, owner, own, field } = LINE_TABLES[type];
  // The array of question marks turns into a comma-separated list inside the template. A field
  // added to LINE_FIELDS therefore needs its column at the same place here.
  const store = prepareOnce(
    db,
    `INSERT INTO ${table} (${owner}, ${own}, id, item_id, name, quantity, uom, base_quantity, uom_factor,
       unit_price, discount, gst_rate, gst_type, tax_amount, line_total, line_no)
     VALUES (?, ?, ${LINE_FIELDS.map(() => "?")})`,
  );
  // Values are bound by place: the document's id, the table's own field, then LINE_FIELDS in
  // order, which puts position into line_no.
  for (const line of lines) store.run([id, line[field], ...LINE_FIELDS.map((name) => line[name])]);
}
