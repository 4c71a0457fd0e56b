import { useState } from "react";
import { computedPaise, lesser, type Paise, paiseOrZero, toRupees } from "#shared/money/paise.ts";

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

/** The proposed shares with what was typed over them: that stays, and the others take no more than it leaves. */
export function useTypedShares() {
  const [values, setValues] = useState<Record<string, string>>({});
  return {
    withTyped(rows: readonly AllocationRow[], amount: Paise): AllocationRow[] {
      let left = rows.reduce((rest, { key }) => rest - paiseOrZero(values[key] ?? ""), amount);
      return rows.map((row) => {
        const typed = values[row.key];
        if (typed !== undefined) return { ...row, value: typed };
        const share = lesser(paiseOrZero(row.value), left > 0n ? left : 0n);
        left -= share;
        return { ...row, value: toRupees(share) };
      });
    },
    type: (key: string, value: string) => setValues({ ...values, [key]: value }),
    /** Part of the money is booked: what was typed was meant for all of it. */
    forget: () => setValues({}),
  };
}

/** Where the texts of such a payment stand: what its documents are called, and the rest. */
export type AllocationWords = "ledger.receipt" | "accounting.ap.payModal";
