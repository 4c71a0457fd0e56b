/*
 * Reads the mirror's customers, by search or by id, and stores the rows pulled from the server.
 * Both reads turn a stored row into a customer and then add to its dues what bills made here leave
 * unpaid, as long as is_in_dues is 0 on them. Storing a pulled balance sets that flag on the
 * delivered bills of the same customers, so that no bill counts both in the balance and on top of
 * it.
 */
import type { Database } from "better-sqlite3";
import type { MirrorSearch } from "#bridge/types.ts";
import { BillPaymentModeSchema } from "#shared/commerce/fields.ts";
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { SyncCustomer } from "#shared/sync/tables.ts";
import { prepareOnce } from "../prepare-once.ts";
import { boundedLimit, tokenClauses } from "../search.ts";
import { type PulledRow, prepareUpsert } from "../upsert.ts";

const SELECT_CUSTOMERS = `
  SELECT id, updated_at AS updatedAt, name, phone, dues_balance AS duesBalance,
    default_price_tier_id AS defaultPriceTierId, default_payment_mode AS defaultPaymentMode, gstin,
    billing_address AS billingAddress, state
  FROM customers`;

type StoredCustomer = Omit<SyncCustomer, "defaultPaymentMode"> & { defaultPaymentMode: string | null };

function asCustomer(row: StoredCustomer): SyncCustomer {
  // The column holds plain text, so a mode that the schema does not know is read as null instead
  // of failing the whole list.
  const mode = BillPaymentModeSchema.safeParse(row.defaultPaymentMode);
  return { ...row, defaultPaymentMode: mode.success ? mode.data : null };
}

/** What this counter's own bills have left unpaid, by customer, as long as no balance that was read has it. */
const UNREAD_DEBTS = `
  SELECT COALESCE(server_id, customer_id) AS id, sum(max(0, round(100 * total) - taken)) AS paise
  FROM (
    SELECT customer_id, total,
      (SELECT COALESCE(sum(round(100 * amount)), 0) FROM payments WHERE bill_id = bills.id) AS taken
    FROM bills WHERE is_in_dues = 0 AND customer_id IS NOT NULL
  ) LEFT JOIN customers ON customers.id = customer_id
  GROUP BY 1`;

function withOwnDebts(db: Database, customers: readonly SyncCustomer[]): SyncCustomer[] {
  const debts = prepareOnce<[], { id: string; paise: number }>(db, UNREAD_DEBTS).all();
  if (debts.length === 0) return [...customers];
  // BigInt throws on a fraction, so the sums must come as whole paise: the query rounds every
  // amount first. A bill of 100.50 with 40 paid leaves 10050 - 4000 = 6050, and an overpaid one
  // counts as 0 rather than lowering the others.
  const owed = new Map(debts.map(({ id, paise }) => [id, BigInt(paise)]));
  return customers.map((customer) => {
    const paise = owed.get(customer.id);
    // Both no entry and a sum of 0n are falsy and leave the customer as it was. A stored balance
    // of 200 rupees with 6050 paise of own debts reads as 260.50.
    const duesBalance = paise && toRupees(toPaiseSigned(customer.duesBalance) + paise);
    return duesBalance ? { ...customer, duesBalance } : customer;
  });
}

export function readCustomers(db: Database, { search, limit }: MirrorSearch): SyncCustomer[] {
  const words = tokenClauses(search, ["name", "phone"]);
  const rows = db
    .prepare<unknown[], StoredCustomer>(
      `${SELECT_CUSTOMERS} WHERE deleted_at IS NULL${words.sql} ORDER BY name LIMIT ?`,
    )
    .all(...words.patterns, boundedLimit(limit));
  return withOwnDebts(db, rows.map(asCustomer));
}

/** Also a customer made here that the server has since merged into another: open bills still name its id. */
export function readCustomer(db: Database, id: string): SyncCustomer | null {
  // Unlike the search, this does not filter on deleted_at.
  const row = db.prepare<[string], StoredCustomer>(`${SELECT_CUSTOMERS} WHERE id = ?`).get(id);
  return row ? (withOwnDebts(db, [asCustomer(row)])[0] ?? null) : null;
}

export function upsertCustomers(db: Database, rows: readonly PulledRow[]): void {
  const store = prepareUpsert(
    db,
    "customers",
    "id",
    `name phone dues_balance local_origin updated_at deleted_at default_price_tier_id gstin billing_address
     state default_payment_mode`,
  );
  // A pulled row also takes over one that was made here or marked as deleted: both marks are
  // reset.
  for (const row of rows) store({ ...row, localOrigin: 0, deletedAt: null });
  // A bill that is not yet delivered cannot be in the server's balance, so it stays counted as an
  // own debt. The second condition finds bills that still name a local id whose server_id was
  // pulled. Without this step, a pulled balance of 500 that includes a delivered bill of 100 would
  // read as 600.
  db.prepare(
    `WITH read AS (SELECT value AS id FROM json_each(?))
     UPDATE bills SET is_in_dues = 1
     WHERE is_in_dues = 0 AND synced_at IS NOT NULL AND (customer_id IN (SELECT id FROM read)
       OR customer_id IN (SELECT id FROM customers WHERE server_id IN (SELECT id FROM read)))`,
  ).run(JSON.stringify(rows.map(({ id }) => id)));
}
