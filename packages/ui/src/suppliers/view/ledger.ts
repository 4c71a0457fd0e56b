import type { SupplierLedgerRow } from "#shared/commerce/supplier-summary.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";

export const SUPPLIER_LEDGER_FILTERS = ["all", "purchases", "payments"] as const;
export type SupplierLedgerFilter = (typeof SUPPLIER_LEDGER_FILTERS)[number];

const TYPE_OF_FILTER = { purchases: "receipt", payments: "payment" } as const;

/** Each row keeps the balance that stood after it. */
export const filterSupplierLedger = (rows: readonly SupplierLedgerRow[], filter: SupplierLedgerFilter) =>
  filter === "all" ? rows : rows.filter(({ type }) => type === TYPE_OF_FILTER[filter]);

/** What was owed before the first movement; the latest come first. */
export function openingBalanceOf(rows: readonly SupplierLedgerRow[]): string {
  const first = rows.at(-1);
  if (!first) return "0.00";
  return toRupees(toPaiseSigned(first.balance) - toPaise(first.credit) + toPaise(first.debit));
}
