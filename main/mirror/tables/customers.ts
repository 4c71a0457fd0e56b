import type { Database } from "better-sqlite3";
import type { MirrorSearch } from "#bridge/types.ts";
import { BillPaymentModeSchema } from "#shared/commerce/fields.ts";
import type { SyncCustomer } from "#shared/sync/tables.ts";
import { boundedLimit, tokenClauses } from "../search.ts";
import { type PulledRow, prepareUpsert } from "../upsert.ts";

const SELECT_CUSTOMERS = `
  SELECT id, updated_at AS updatedAt, name, phone, dues_balance AS duesBalance,
    default_price_tier_id AS defaultPriceTierId, default_payment_mode AS defaultPaymentMode, gstin,
    billing_address AS billingAddress, state
  FROM customers`;

type StoredCustomer = Omit<SyncCustomer, "defaultPaymentMode"> & { defaultPaymentMode: string | null };

function asCustomer(row: StoredCustomer): SyncCustomer {
  const mode = BillPaymentModeSchema.safeParse(row.defaultPaymentMode);
  return { ...row, defaultPaymentMode: mode.success ? mode.data : null };
}

export function readCustomers(db: Database, { search, limit }: MirrorSearch): SyncCustomer[] {
  const words = tokenClauses(search, ["name", "phone"]);
  return db
    .prepare<unknown[], StoredCustomer>(
      `${SELECT_CUSTOMERS} WHERE deleted_at IS NULL${words.sql} ORDER BY name LIMIT ?`,
    )
    .all(...words.patterns, boundedLimit(limit))
    .map(asCustomer);
}

/** Also a customer made here that the server has since merged into another: open bills still name its id. */
export function readCustomer(db: Database, id: string): SyncCustomer | null {
  const row = db.prepare<[string], StoredCustomer>(`${SELECT_CUSTOMERS} WHERE id = ?`).get(id);
  return row ? asCustomer(row) : null;
}

export function upsertCustomers(db: Database, rows: readonly PulledRow[]): void {
  const store = prepareUpsert(
    db,
    "customers",
    "id",
    `name phone dues_balance local_origin updated_at deleted_at default_price_tier_id gstin billing_address
     state default_payment_mode`,
  );
  for (const row of rows) store({ ...row, localOrigin: 0, deletedAt: null });
}
