import { z } from "zod";
import { dayRangeFields, integerFromText, ListFromText, Uuid } from "#shared/commerce/fields.ts";
import { AccountResponseSchema, AccountTypeSchema } from "./accounts.ts";
import { JournalSourceTypeSchema } from "./journal-sources.ts";
import { RateRowSchema } from "./rate-ledgers.ts";

export const LedgerRowSchema = z.object({
  entryId: Uuid,
  entryNumber: z.string(),
  entryDate: z.string(),
  narration: z.string().nullable(),
  sourceType: JournalSourceTypeSchema,
  sourceId: Uuid.nullable(),
  sourceLabel: z.string().nullable(),
  /** The largest line on the other side of the entry, tax heads last. */
  contraAccount: z.string().nullable(),
  contraParty: z.string().nullish(),
  partyName: z.string().nullable(),
  debit: z.string(),
  credit: z.string(),
  /** In the account's own direction: above zero means more of it. */
  runningBalance: z.string(),
  rate: RateRowSchema.nullable(),
});
export type LedgerRow = z.infer<typeof LedgerRowSchema>;

/** Every page carries the totals and the closing balance of the whole window. */
export const AccountLedgerResponseSchema = z.object({
  account: AccountResponseSchema,
  openingBalance: z.string(),
  closingBalance: z.string(),
  totalDebit: z.string(),
  totalCredit: z.string(),
  movementCount: z.int(),
  rows: z.array(LedgerRowSchema),
  nextCursor: z.string().nullable(),
});
export type AccountLedgerResponse = z.infer<typeof AccountLedgerResponseSchema>;

export const LEDGER_ENTRY_KINDS = [
  "sale",
  "receipt",
  "sales_return",
  "purchase",
  "supplier_payment",
  "purchase_return",
  "expense",
  "journal",
  "other",
] as const;
export const LedgerEntryKindSchema = z.enum(LEDGER_ENTRY_KINDS);
export type LedgerEntryKind = z.infer<typeof LedgerEntryKindSchema>;

const RATE_TAG = /^(\d{1,2}(\.\d{1,3})?\|(intra|inter)|\|(nil|exempt|non_gst))$/;

export const LedgerQuerySchema = z.object({
  ...dayRangeFields,
  customerId: Uuid.nullish(),
  supplierId: Uuid.nullish(),
  kinds: ListFromText.transform((kinds) => kinds.filter((kind) => kind !== ""))
    .pipe(z.array(LedgerEntryKindSchema).max(LEDGER_ENTRY_KINDS.length))
    .nullish(),
  /** As `rateTagValue` writes them. */
  rates: ListFromText.pipe(z.array(z.string().regex(RATE_TAG)).max(64)).nullish(),
  cursor: z.string().max(512).nullish(),
  limit: integerFromText(1, 200).nullish(),
});
export type LedgerQuery = z.infer<typeof LedgerQuerySchema>;

export const TrialBalanceRowSchema = z.object({
  accountId: Uuid,
  code: z.string(),
  name: z.string(),
  type: AccountTypeSchema,
  debit: z.string(),
  credit: z.string(),
});

/** The plain list of balances on a day; the statement with its tree is a report. */
export const AccountBalancesResponseSchema = z.object({
  asOf: z.string(),
  rows: z.array(TrialBalanceRowSchema),
  totalDebit: z.string(),
  totalCredit: z.string(),
  isBalanced: z.boolean(),
});
export type AccountBalancesResponse = z.infer<typeof AccountBalancesResponseSchema>;
