/*
 * Holds the amount format of ledger lines and the two rules of double entry: a line has one side,
 * and the sides of an entry agree. Amounts stay text in the data and become whole paise for
 * comparing and adding, which keeps the sums exact.
 */
import { z } from "zod";
import { optionalText, Uuid } from "#shared/commerce/fields.ts";
import { type Paise, toPaise } from "#shared/money/paise.ts";

/**
 * At most ten digits before the point and two after it; signs and thousands separators fail.
 */
export const LedgerAmountString = z.string().regex(/^\d{1,10}(\.\d{1,2})?$/, {
  error: "must be a non-negative rupee amount like 1250.00",
  // The checks of lines and totals compute with it.
  abort: true,
});

export interface LedgerSides {
  debit: string;
  credit: string;
}

/**
 * The inequality works as an exclusive or: 100 and 0 pass, while 100 and 50 or 0 and 0 fail.
 */
export function isDebitOrCredit({ debit, credit }: LedgerSides): boolean {
  return toPaise(debit) > 0n !== toPaise(credit) > 0n;
}
export const DEBIT_OR_CREDIT = "a line is either a debit or a credit, never both and never neither";

/**
 * No lines give zero on both sides.
 */
export function sidesTotal(lines: readonly LedgerSides[]): { debit: Paise; credit: Paise } {
  return {
    debit: lines.reduce((sum, line) => sum + toPaise(line.debit), 0n),
    credit: lines.reduce((sum, line) => sum + toPaise(line.credit), 0n),
  };
}
export const MUST_BALANCE = "debits and credits must balance (C5)";

/** What a posted line and one still to be posted have in common. */
export const ledgerLineFields = {
  accountId: Uuid,
  debit: LedgerAmountString.default("0"),
  credit: LedgerAmountString.default("0"),
  memo: optionalText(500),
  customerId: Uuid.nullish(),
  supplierId: Uuid.nullish(),
};

export const JournalLineResponseSchema = z.object({
  id: Uuid,
  accountId: Uuid,
  accountCode: z.string(),
  accountName: z.string(),
  debit: z.string(),
  credit: z.string(),
  memo: z.string().nullable(),
  customerId: Uuid.nullable(),
  supplierId: Uuid.nullable(),
  position: z.int(),
});
export type JournalLineResponse = z.infer<typeof JournalLineResponseSchema>;

export const ManualJournalLineSchema = z.object(ledgerLineFields).refine(isDebitOrCredit, DEBIT_OR_CREDIT);
