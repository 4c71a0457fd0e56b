import type { SupplierLedgerRow } from "#shared/commerce/supplier-summary.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { SupplierStatementRowType } from "#shared/reports/party-statements.ts";

export const SUPPLIER_LEDGER_FILTERS = ["all", "purchases", "payments"] as const;
export type SupplierLedgerFilter = (typeof SUPPLIER_LEDGER_FILTERS)[number];

export type NamedLedgerRow = Omit<SupplierLedgerRow, "type"> & { type: SupplierStatementRowType };

/** The summary counts debit notes among the deliveries: what began by lowering the debt is one. Latest first. */
export function nameDebitNotes(rows: readonly SupplierLedgerRow[]): NamedLedgerRow[] {
  const beginnings = new Map(rows.map((row) => [row.reference, row]));
  const isDebitNote = ({ type, reference }: SupplierLedgerRow) =>
    type === "receipt" && toPaise(beginnings.get(reference)?.debit ?? "0") > 0n;
  return rows.map((row) => (isDebitNote(row) ? { ...row, type: "return" } : row));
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

/** Each payment with what it comes to after its corrections, latest first; nothing is left of a cancelled one. */
export function standingPayments(rows: readonly SupplierLedgerRow[]): SupplierLedgerRow[] {
  const payments = new Map<string, SupplierLedgerRow>();
  for (const row of rows.toReversed()) {
    if (row.type !== "payment") continue;
    const number = row.reference ?? row.id;
    const made = payments.get(number);
    const paid = toPaiseSigned(made?.debit ?? "0") + toPaise(row.debit) - toPaise(row.credit);
    payments.set(number, { ...(made ?? row), debit: toRupees(paid) });
  }
  return [...payments.values()].filter(({ debit }) => toPaiseSigned(debit) > 0n).toReversed();
}
