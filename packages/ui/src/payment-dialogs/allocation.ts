import { useState } from "react";
import { computedPaise, type Paise, paiseOrZero } from "#shared/money/paise.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";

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

type Slot =
  | "title"
  | "document"
  | "noAmount"
  | "noAmountShort"
  | "noneOpen"
  | "noneOpenShort"
  | "one"
  | "many"
  | "over"
  | "onAccountHint";

/** What the documents are called. */
export type AllocationCopy = Readonly<Record<Slot, TextKey>>;

export const RECEIPT_ALLOCATION_COPY: AllocationCopy = {
  title: "ledger.receipt.allocation",
  document: "ledger.receipt.colInvoice",
  noAmount: "ledger.receipt.enterAmount",
  noAmountShort: "ledger.receipt.enterAmountShort",
  noneOpen: "ledger.receipt.noOpenInvoices",
  noneOpenShort: "ledger.receipt.noOpenInvoicesShort",
  one: "ledger.receipt.invoiceOne",
  many: "ledger.receipt.invoiceMany",
  over: "ledger.receipt.overInvoice",
  onAccountHint: "ledger.receipt.onAccountHint",
};

export const SUPPLIER_PAYMENT_ALLOCATION_COPY: AllocationCopy = {
  title: "accounting.ap.payModal.allocation",
  document: "accounting.ap.payModal.colDelivery",
  noAmount: "accounting.ap.payModal.enterAmount",
  noAmountShort: "ledger.receipt.enterAmountShort",
  noneOpen: "accounting.ap.payModal.noneOpen",
  noneOpenShort: "accounting.ap.payModal.noneOpenShort",
  one: "accounting.ap.payModal.deliveryOne",
  many: "accounting.ap.payModal.deliveryMany",
  over: "accounting.ap.payModal.overDelivery",
  onAccountHint: "accounting.ap.payModal.onAccountHint",
};
