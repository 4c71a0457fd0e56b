import type { SupplierLedgerRow } from "#shared/commerce/supplier-summary.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { SupplierStatementRowType } from "#shared/reports/party-statements.ts";

export const SUPPLIER_LEDGER_FILTERS = ["all", "purchases", "payments"] as const;
export type SupplierLedgerFilter = (typeof SUPPLIER_LEDGER_FILTERS)[number];

export type NamedLedgerRow = Omit<SupplierLedgerRow, "type"> & { type: SupplierStatementRowType };

/** The summary counts debit notes among the deliveries: they lower the debt, and correct no delivery in it. */
export function nameDebitNotes(rows: readonly SupplierLedgerRow[]): NamedLedgerRow[] {
  const isOwed = ({ credit }: SupplierLedgerRow) => toPaise(credit) > 0n;
  const delivered = new Set(rows.filter(isOwed).map(({ reference }) => reference));
  return rows.map((row) =>
    row.type === "receipt" && !isOwed(row) && !delivered.has(row.reference)
      ? { ...row, type: "return" }
      : row,
  );
}

/** Each row keeps the balance that stood after it. */
export const filterSupplierLedger = (rows: readonly NamedLedgerRow[], filter: SupplierLedgerFilter) =>
  filter === "all" ? rows : rows.filter(({ type }) => (type === "payment") === (filter === "payments"));

/** What was owed before the first movement; the latest come first. */
export function openingBalanceOf(rows: readonly SupplierLedgerRow[]): string {
  const first = rows.at(-1);
  if (!first) return "0.00";
  return toRupees(toPaiseSigned(first.balance) - toPaise(first.credit) + toPaise(first.debit));
}
