import { useState } from "react";
import { computedPaise, type Paise, paiseOrZero } from "#shared/money/paise.ts";

/** An open document, and what of a payment goes to it. */
export interface AllocationRow {
  /** The document's id. */
  key: string;
  reference: string;
  /** "YYYY-MM-DD" */
  date: string | null;
  daysOverdue: number;
  outstanding: string;
  /** As proposed, or as typed. */
  value: string;
}

export const isRowOver = ({ value, outstanding }: AllocationRow) =>
  paiseOrZero(value) > computedPaise(outstanding);

export const allocatedIn = (rows: readonly AllocationRow[]): Paise =>
  rows.reduce((sum, { value }) => sum + paiseOrZero(value), 0n);

/** No document gets more than it is owed, and together they get no more than is paid. */
export const isAllocationValid = (rows: readonly AllocationRow[], amount: Paise) =>
  allocatedIn(rows) <= amount && !rows.some(isRowOver);

/** The proposed shares with what was typed over them, until another amount is paid. */
export function useTypedShares(amount: Paise) {
  const [typed, setTyped] = useState<{ amount: Paise; values: Record<string, string> }>({
    amount,
    values: {},
  });
  const values = typed.amount === amount ? typed.values : {};
  return {
    withTyped: (rows: readonly AllocationRow[]): AllocationRow[] =>
      rows.map((row) => ({ ...row, value: values[row.key] ?? row.value })),
    type: (key: string, value: string) => setTyped({ amount, values: { ...values, [key]: value } }),
  };
}

/** Where the texts of such a payment stand: what its documents are called, and the rest. */
export type AllocationWords = "ledger.receipt" | "accounting.ap.payModal";
