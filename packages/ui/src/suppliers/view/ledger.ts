import type { SupplierLedgerRow } from "#shared/commerce/supplier-summary.ts";

export const SUPPLIER_LEDGER_FILTERS = ["all", "purchases", "payments"] as const;
export type SupplierLedgerFilter = (typeof SUPPLIER_LEDGER_FILTERS)[number];

const TYPE_OF_FILTER = { purchases: "receipt", payments: "payment" } as const;

/** Each row keeps the balance that stood after it. */
export const filterSupplierLedger = (rows: readonly SupplierLedgerRow[], filter: SupplierLedgerFilter) =>
  filter === "all" ? rows : rows.filter(({ type }) => type === TYPE_OF_FILTER[filter]);

/** Servers send them in either order. */
export const newestFirst = (rows: readonly SupplierLedgerRow[]) =>
  (rows[0]?.date ?? "") < (rows.at(-1)?.date ?? "") ? rows.toReversed() : rows;
