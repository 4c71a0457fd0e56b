/*
 * Reads and stores the bills of the mirror. Reading brings two tables into one shape, the shop's
 * bills and the counter's own, and leaves out an own bill that the mirror has under the same id.
 * The rows then get their lines from the table of their side, and a single bill also gets what its
 * outbox entry or its kept copy adds. Pulled rows come in through upsertBills, which notes in
 * twin_bills when a number already stands on another bill; takeTwins hands these pairs out and
 * empties the table.
 */
import type { Database } from "better-sqlite3";
import type { MirrorBill, MirrorSearch } from "#bridge/types.ts";
import type { NamedDocument } from "#shared/sync/counter-notices.ts";
import { type OfflineBill, OfflineBillSchema } from "#shared/sync/offline-documents.ts";
import { type SyncBill, type SyncBillItem, SyncBillSchema } from "#shared/sync/tables.ts";
import { boundedLimit, tokenClauses } from "../search.ts";
import { type PulledRow, prepareUpsert } from "../upsert.ts";
import { mayBeOfOtherGstin } from "./branches.ts";
import { readKeptBill } from "./kept-bills.ts";

// `bills` holds what this counter finalized offline, `mirror_bills` the shop's recent bills. A delivered bill
// comes back under its own id and is then read from the mirror, which knows of payments and cancellations.
// What still waits for a shop that this counter has left is that shop's alone.

const SHARED_FIELDS = `
  number, series_code AS seriesCode, financial_year AS financialYear, seq, status, customer_id AS customerId,
  customer_name AS customerName, subtotal, discount_amount AS discountAmount, tax_amount AS taxAmount,
  round_off AS roundOff, total, finalized_at AS finalizedAt, after_tax_discount AS afterTaxDiscount,
  discount_after_tax AS discountAfterTax, invoice_series_id AS invoiceSeriesId, tax_policy AS taxPolicy,
  supply_kind AS supplyKind, points_redeemed AS pointsRedeemed, points_discount AS pointsDiscount`;

const MIRRORED_BILLS = `
  SELECT id, 0 AS own, 0 AS pendingSync, updated_at AS updatedAt, created_at AS createdAt,
    customer_phone AS customerPhone, amount_paid AS amountPaid, invoice_date AS invoiceDate,
    voided_at AS voidedAt, void_reason AS voidReason, restored_at AS restoredAt,
    billed_by_name AS billedByName, ${SHARED_FIELDS}
  FROM mirror_bills`;

/**
 * UNION ALL pairs columns by position, so this list must keep the order of MIRRORED_BILLS.
 * Payments of 10.00 and 5.50 give an amountPaid of 15.50, and a bill without payments gets 0.00
 * from the COALESCE.
 */
const OWN_BILLS = `
  SELECT id, 1 AS own, synced_at IS NULL AS pendingSync,
    COALESCE(finalized_at, created_at_client) AS updatedAt,
    COALESCE(created_at, created_at_client) AS createdAt, NULL AS customerPhone,
    COALESCE(taken, '0.00') AS amountPaid,
    NULL AS invoiceDate, NULL AS voidedAt, NULL AS voidReason, NULL AS restoredAt, NULL AS billedByName,
    ${SHARED_FIELDS}
  FROM bills
  LEFT JOIN (SELECT bill_id, format('%.2f', sum(amount)) AS taken FROM payments GROUP BY bill_id) ON bill_id = id
  WHERE NOT EXISTS (SELECT 1 FROM mirror_bills WHERE mirror_bills.id = bills.id)
    AND NOT EXISTS (SELECT 1 FROM outbox WHERE entity_id = bills.id AND former_shop IS NOT NULL)`;

/**
 * The row as SQLite gives it: flags are 0 or 1, absent values are null, and the lines are still to
 * be read from their own table.
 */
type StoredBill = Omit<SyncBill, "items" | "discountAfterTax" | "taxPolicy" | "supplyKind"> & {
  own: number;
  pendingSync: number;
  discountAfterTax: number;
  taxPolicy: SyncBill["taxPolicy"] | null;
  supplyKind: SyncBill["supplyKind"] | null;
};

const selectLines = (table: "bill_items" | "mirror_bill_items") => `
  SELECT id, item_id AS itemId, name, quantity, uom, base_quantity AS baseQuantity, uom_factor AS uomFactor,
    unit_price AS unitPrice, discount, gst_rate AS gstRate, gst_type AS gstType, tax_amount AS taxAmount,
    line_total AS lineTotal, line_no AS lineNo, bill_discount_share AS billDiscountShare,
    points_share AS pointsShare
  FROM ${table} WHERE bill_id = ? ORDER BY line_no`;

/**
 * The own flag chooses the table of the lines and is not handed on. A tax policy or supply kind of
 * null is left out of the result, not passed on as null.
 */
function withLines(db: Database, bills: readonly StoredBill[]): MirrorBill[] {
  const ownLines = db.prepare<[string], SyncBillItem>(selectLines("bill_items"));
  const mirroredLines = db.prepare<[string], SyncBillItem>(selectLines("mirror_bill_items"));
  return bills.map(({ own, pendingSync, discountAfterTax, taxPolicy, supplyKind, ...bill }) => ({
    pendingSync: pendingSync === 1,
    ...bill,
    items: (own ? ownLines : mirroredLines).all(bill.id),
    discountAfterTax: discountAfterTax === 1,
    ...(taxPolicy && { taxPolicy }),
    ...(supplyKind && { supplyKind }),
  }));
}

/** The newest bills of the shop and of this counter. */
export function readBills(db: Database, { search, limit }: MirrorSearch): MirrorBill[] {
  // These are the aliases that the inner selects give, so the conditions stand outside of them. An
  // own bill has null as its phone and is found by number or name.
  const words = tokenClauses(search, ["number", "customerName", "customerPhone"]);
  const most = boundedLimit(limit);
  // Each side gives its newest by its own index; over the union of both, every bill would be sorted.
  const newest = (bills: string) =>
    `SELECT * FROM (SELECT * FROM (${bills}) WHERE TRUE${words.sql} ORDER BY createdAt DESC LIMIT ?)`;
  // With a limit of 20 each side gives at most 20 bills, and the last LIMIT takes 20 of those 40.
  // At the same time of creation the mirrored bill comes first. The values must follow the
  // question marks: patterns and limit for each side, then the limit of the whole.
  const bills = db
    .prepare<unknown[], StoredBill>(
      `${newest(MIRRORED_BILLS)} UNION ALL ${newest(OWN_BILLS)} ORDER BY createdAt DESC, own LIMIT ?`,
    )
    .all(...words.patterns, most, ...words.patterns, most, most);
  return withLines(db, bills);
}

/** As the server gets it: with the buyer's GSTIN and address, its payments and notes, which the rows do not have. */
function readIssued(db: Database, id: string): OfflineBill | null {
  const body = db
    .prepare<[string], string>("SELECT body FROM outbox WHERE entity_id = ? AND body IS NOT NULL")
    .pluck()
    .get(id);
  // A body that does not fit the schema counts as none, and the bill is still shown from its rows.
  return body === undefined ? null : (OfflineBillSchema.safeParse(JSON.parse(body)).data ?? null);
}

export function readBill(
  db: Database,
  { id, number }: { id?: string | undefined; number?: string | undefined },
): MirrorBill | null {
  // The id goes before the number, and an empty text counts as not given.
  const wanted = id || number;
  if (!wanted) return null;
  // The same number can stand on a mirrored bill and on an own one with another id. The mirrored
  // one has 0 as own and wins.
  const bill = db
    .prepare<[string], StoredBill>(
      `SELECT * FROM (${MIRRORED_BILLS} UNION ALL ${OWN_BILLS}) WHERE ${id ? "id" : "number"} = ?
       ORDER BY own LIMIT 1`,
    )
    .get(wanted);
  const [read] = bill ? withLines(db, [bill]) : [];
  if (!read) return null;
  // Asked of the stored row, since withLines has dropped the flag. Where the issued document is
  // found, neither the kept copy nor the question of the GSTIN is needed.
  const issued = bill?.own ? readIssued(db, read.id) : null;
  const kept = issued ? null : readKeptBill(db, read);
  const isOfOtherGstin = !issued && mayBeOfOtherGstin(db, read);
  return {
    ...read,
    ...(issued && { issued }),
    ...(kept && { kept }),
    ...(isOfOtherGstin && { isOfOtherGstin }),
  };
}

export function upsertBills(db: Database, rows: readonly PulledRow[]): void {
  const storeBill = prepareUpsert(
    db,
    "mirror_bills",
    "id",
    `updated_at number series_code financial_year seq status customer_id customer_name customer_phone
     subtotal discount_amount tax_amount round_off total amount_paid invoice_date finalized_at created_at
     voided_at void_reason restored_at billed_by_name after_tax_discount discount_after_tax invoice_series_id
     tax_policy supply_kind points_redeemed points_discount`,
  );
  const dropLines = db.prepare("DELETE FROM mirror_bill_items WHERE bill_id = ?");
  const storeLine = prepareUpsert(
    db,
    "mirror_bill_items",
    "id",
    `bill_id item_id name quantity uom base_quantity uom_factor unit_price discount gst_rate gst_type
     tax_amount line_total line_no bill_discount_share points_share`,
  );

  // IS also matches two years that are both null, which = would not. A bill that is pulled again
  // is not its own twin.
  const twin = db.prepare(
    `INSERT OR IGNORE INTO twin_bills (id, other_id)
     SELECT id, @id FROM mirror_bills WHERE number = @number AND financial_year IS @financialYear AND id <> @id`,
  );

  for (const row of rows) {
    const { id, number, financialYear = null } = row;
    // Sees what earlier pages and earlier rows of this page have stored: with b1 in the mirror
    // under A-7, a b2 under A-7 of the same year gives the pair b1, b2.
    if (number) twin.run({ id, number, financialYear });
    storeBill({
      ...row,
      // Servers from before these fields took every bill discount after tax.
      afterTaxDiscount: row.afterTaxDiscount ?? row.discountAmount,
      discountAfterTax: row.discountAfterTax ?? false,
      pointsRedeemed: row.pointsRedeemed ?? 0,
      pointsDiscount: row.pointsDiscount ?? "0.00",
    });
    // The upsert alone would leave lines that the bill no longer has. The bill itself is stored
    // before them because its lines refer to it.
    dropLines.run(row.id);
    // Lines that do not fit the schema throw here before they reach the table.
    for (const line of SyncBillSchema.shape.items.parse(row.items)) storeLine({ ...line, billId: row.id });
  }
}

const NAMED_BILL = "id, customer_name AS customerName, total, created_at AS at";

/**
 * The mirror does not hold numbers unique, so this may give several bills. Own bills that are not
 * in the mirror are not looked at.
 */
export const findByNumber = (db: Database, number: string): NamedDocument[] =>
  db.prepare<[string], NamedDocument>(`SELECT ${NAMED_BILL} FROM mirror_bills WHERE number = ?`).all(number);

interface Twins {
  number: string;
  documents: NamedDocument[];
}

/** The numbers that stand on two invoices of the copy, each told once. */
export function takeTwins(db: Database): Twins[] {
  const named = db.prepare<[string], NamedDocument & { number: string }>(
    `SELECT number, ${NAMED_BILL} FROM mirror_bills WHERE id = ?`,
  );
  const twins = db
    .prepare<[], [string, string]>("SELECT id, other_id FROM twin_bills")
    .raw()
    .all()
    .flatMap((ids) => {
      // A bill that has left the mirror since is passed over. A pair with one bill left is told
      // with that one, a pair with none is dropped.
      const found = ids.flatMap((id) => named.get(id) ?? []);
      const [first] = found;
      return first ? [{ number: first.number, documents: found.map(({ number: _, ...bill }) => bill) }] : [];
    });
  // The pairs have all been read by now, so the next call tells what was noted after this one.
  if (twins.length > 0) db.exec("DELETE FROM twin_bills");
  return twins;
}
