import { randomUUID } from "node:crypto";
import type { Database } from "better-sqlite3";
import { readEnrolment } from "#main/device/enrolment.ts";
import { enqueue } from "#main/sync/outbox.ts";
import type {
  OfflineCustomer,
  OfflineCustomerDraft,
  OfflineCustomerReceipt,
} from "#shared/sync/offline-documents.ts";
import type { SyncCustomer } from "#shared/sync/tables.ts";

export const SYNC_CUSTOMERS_PATH = "/api/v1/sync/customers";

/** A quick customer that this counter does not make. The cashier reads the message as it is. */
export class OfflineCustomerError extends Error {
  override readonly name = "OfflineCustomerError";
}

/** Adds a customer by name and phone; the rest is filled in on the server. */
export function createOfflineCustomer(
  db: Database,
  { name, phone }: OfflineCustomerDraft,
  now = new Date(),
): SyncCustomer {
  const enrolment = readEnrolment(db);
  if (!enrolment) {
    throw new OfflineCustomerError(
      "This counter has not been activated yet, so it cannot add a customer offline.",
    );
  }
  const holder = db
    .prepare<[string], string>("SELECT name FROM customers WHERE phone = ? AND deleted_at IS NULL LIMIT 1")
    .pluck()
    .get(phone);
  if (holder !== undefined) throw new OfflineCustomerError(`${holder} already uses the number ${phone}`);

  const createdAtClient = now.toISOString();
  const customer: OfflineCustomer = {
    id: randomUUID(),
    idempotencyKey: randomUUID(),
    deviceId: enrolment.deviceId,
    name,
    phone,
    createdAtClient,
  };
  db.transaction(() => {
    db.prepare(
      `INSERT INTO customers (id, name, phone, dues_balance, local_origin, idempotency_key, updated_at)
       VALUES (?, ?, ?, '0.00', 1, ?, ?)`,
    ).run(customer.id, name, phone, customer.idempotencyKey, createdAtClient);
    enqueue(db, { url: SYNC_CUSTOMERS_PATH, table: "customers", document: customer }, now);
  }).immediate();
  return {
    id: customer.id,
    updatedAt: createdAtClient,
    name,
    phone,
    duesBalance: "0.00",
    defaultPriceTierId: null,
    defaultPaymentMode: null,
    gstin: null,
    billingAddress: null,
    state: null,
  };
}

/** Where the phone number already belonged to a customer, that one stands for the row made here. */
export function applyOfflineCustomerReceipt(
  db: Database,
  { localId, customerId }: OfflineCustomerReceipt,
  now = new Date(),
): void {
  const retiredAt = customerId === localId ? null : now.toISOString();
  db.prepare("UPDATE customers SET server_id = ?, deleted_at = COALESCE(?, deleted_at) WHERE id = ?").run(
    customerId,
    retiredAt,
    localId,
  );
}
