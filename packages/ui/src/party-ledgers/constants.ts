/*
 * Fixes for both ledgers the id of the list, its columns and the text key of each heading. The
 * column types are derived from the arrays, and `satisfies Record` makes a column without a label
 * a compile error, so array and labels are changed together.
 */
import type { TextKey } from "#ui/i18n/catalog.ts";

export const CUSTOMER_LEDGER_LIST_ID = "customer-ledger";
export const CUSTOMER_LEDGER_COLUMNS = ["reference", "description", "account"] as const;
export type CustomerLedgerColumn = (typeof CUSTOMER_LEDGER_COLUMNS)[number];
export const CUSTOMER_LEDGER_COLUMN_LABELS = {
  reference: "reports.stmt.col.reference",
  description: "reports.stmt.col.description",
  account: "ledger.col.account",
} as const satisfies Record<CustomerLedgerColumn, TextKey>;

export const SUPPLIER_LEDGER_LIST_ID = "supplier-ledger";
export const SUPPLIER_LEDGER_COLUMNS = ["reference", "type", "account"] as const;
export type SupplierLedgerColumn = (typeof SUPPLIER_LEDGER_COLUMNS)[number];
export const SUPPLIER_LEDGER_COLUMN_LABELS = {
  reference: "ledger.supplier.col.reference",
  type: "ledger.supplier.col.type",
  account: "ledger.col.account",
} as const satisfies Record<SupplierLedgerColumn, TextKey>;
