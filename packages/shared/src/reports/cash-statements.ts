/*
 * Shapes the cash book of one money account and the cash flow statement, both exchanged as plain
 * strings and integers. The cash book is read in pages: the query names an account, a range, a
 * cursor and a limit, and the response returns rows with the cursor for the next request. The cash
 * flow comes whole, as three sections of lines around the opening and closing cash.
 */
import { z } from "zod";
import { MoneyAccountKindSchema } from "#shared/accounting/money-accounts.ts";
import { integerFromText, Uuid } from "#shared/commerce/fields.ts";
import { ReportPeriodSchema, StatementRangeQuerySchema } from "./statements.ts";

/**
 * At most three `particulars` pass; `moreParticulars` has the number left over, so an entry
 * against five other accounts carries three names and a 2.
 */
export const CashBookRowSchema = z.object({
  entryId: Uuid,
  entryNumber: z.string(),
  entryDate: z.string(),
  sourceType: z.string(),
  sourceId: Uuid.nullable(),
  sourceLabel: z.string().nullable(),
  narration: z.string().nullable(),
  /** The other accounts of the entry, largest first. */
  particulars: z.array(z.string()).max(3),
  moreParticulars: z.int().min(0),
  receipt: z.string(),
  payment: z.string(),
  balance: z.string(),
});
export type CashBookRow = z.infer<typeof CashBookRowSchema>;

export const CashBookAccountSchema = z.object({
  id: Uuid,
  code: z.string(),
  name: z.string(),
  kind: MoneyAccountKindSchema,
});
export type CashBookAccount = z.infer<typeof CashBookAccountSchema>;

/**
 * `account` is the one whose rows are shown, `accounts` the list to choose from. Either end of
 * `period` may be null, which is an open range.
 */
export const CashBookResponseSchema = z.object({
  account: CashBookAccountSchema,
  accounts: z.array(CashBookAccountSchema),
  period: z.object({ from: z.string().nullable(), to: z.string().nullable() }),
  opening: z.string(),
  totalReceipts: z.string(),
  totalPayments: z.string(),
  closing: z.string(),
  rows: z.array(CashBookRowSchema),
  nextCursor: z.string().nullable(),
});
export type CashBookResponse = z.infer<typeof CashBookResponseSchema>;

/** Without an account: the first cash account, else the first money account. */
export const CashBookQuerySchema = StatementRangeQuerySchema.extend({
  accountId: Uuid.nullish(),
  cursor: z.string().max(512).nullish(),
  limit: integerFromText(1, 200).nullish(),
});
/**
 * The type after parsing, since `z.infer` takes the output side of a schema; the optional fields
 * may be null as well as absent.
 */
export type CashBookQuery = z.infer<typeof CashBookQuerySchema>;

/**
 * `accountId` can be null, so tell lines apart by `key`.
 */
export const CashFlowLineSchema = z.object({
  key: z.string(),
  accountId: Uuid.nullable(),
  name: z.string(),
  amount: z.string(),
});
export type CashFlowLine = z.infer<typeof CashFlowLineSchema>;
export const CashFlowSectionSchema = z.object({ lines: z.array(CashFlowLineSchema), total: z.string() });
export type CashFlowSection = z.infer<typeof CashFlowSectionSchema>;

/**
 * A statement that does not tie up is still a valid response: `reconciled` is false then and
 * `difference` carries the gap, so a reader has to look at the flag before presenting the figures
 * as final.
 */
export const CashFlowResponseSchema = z.object({
  period: ReportPeriodSchema,
  netProfit: z.string(),
  nonCashCharges: z.string(),
  operating: CashFlowSectionSchema,
  investing: CashFlowSectionSchema,
  financing: CashFlowSectionSchema,
  netChange: z.string(),
  openingCash: z.string(),
  closingCash: z.string(),
  reconciled: z.boolean(),
  difference: z.string(),
});
export type CashFlowResponse = z.infer<typeof CashFlowResponseSchema>;
