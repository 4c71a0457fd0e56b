/*
 * Stores the money accounts pulled from the server and reads all of them back in order of code,
 * with the flag columns turned into booleans.
 */
import type { Database } from "better-sqlite3";
import type { SyncMoneyAccount } from "#shared/sync/tables.ts";
import { type PulledRow, prepareUpsert } from "../upsert.ts";

/**
 * The fields that the table holds as numbers; a flag added here needs its own conversion in the
 * read below.
 */
type Flags = "showOnInvoice" | "isInvoiceDefault" | "isActive" | "isSystem";

/**
 * Inactive and system accounts are included, and so are those of every branch, so callers must
 * filter for themselves. A flag counts as set only when it is exactly 1; null reads as false.
 */
export function readMoneyAccounts(db: Database): SyncMoneyAccount[] {
  return db
    .prepare<[], Omit<SyncMoneyAccount, Flags> & Record<Flags, number>>(
      `SELECT id, updated_at AS updatedAt, kind, code, name, bank_name AS bankName, account_name AS accountName,
         account_number AS accountNumber, ifsc, bank_account_type AS bankAccountType, upi_id AS upiId,
         branch_id AS branchId, show_on_invoice AS showOnInvoice, is_invoice_default AS isInvoiceDefault,
         is_active AS isActive, is_system AS isSystem
       FROM money_accounts ORDER BY code`,
    )
    .all()
    .map((account) => ({
      ...account,
      showOnInvoice: account.showOnInvoice === 1,
      isInvoiceDefault: account.isInvoiceDefault === 1,
      isActive: account.isActive === 1,
      isSystem: account.isSystem === 1,
    }));
}

export function upsertMoneyAccounts(db: Database, rows: readonly PulledRow[]): void {
  const store = prepareUpsert(
    db,
    "money_accounts",
    "id",
    `kind code name bank_name account_name account_number ifsc bank_account_type upi_id show_on_invoice
     is_invoice_default branch_id is_active is_system updated_at`,
  );
  for (const row of rows) store(row);
}
