/*
 * Describes commission from earning to payout: entries per bill, totals, the balance of each
 * salesperson, and the payouts that settle it. The entry list and the summary take the same
 * filters, and a payout is answered together with the balance. Amounts sent in must be a
 * MoneyString, while amounts sent back are checked only as text.
 */
import { z } from "zod";
import { ExpensePaymentMethodSchema } from "#shared/accounting/expenses.ts";
import { MoneyString } from "#shared/money/text-forms.ts";
import { dayRangeFields, listQueryFields, pageQueryFields, Uuid, UuidList } from "./fields.ts";

export const COMMISSION_ENTRY_STATUSES = ["unpaid", "partly_paid", "paid", "reversed"] as const;
export const CommissionEntryStatusSchema = z.enum(COMMISSION_ENTRY_STATUSES);
export type CommissionEntryStatus = z.infer<typeof CommissionEntryStatusSchema>;

/**
 * Not the same list as the statuses: "all" is no status of an entry, and "partly_paid" cannot be
 * asked for by itself.
 */
export const COMMISSION_ENTRY_FILTERS = ["all", "unpaid", "paid", "reversed"] as const;
export const CommissionEntryFilterSchema = z.enum(COMMISSION_ENTRY_FILTERS);
export type CommissionEntryFilter = z.infer<typeof CommissionEntryFilterSchema>;

export const COMMISSION_ENTRY_SORT_FIELDS = ["date", "commission", "salesperson"] as const;
export const CommissionEntrySortSchema = z.enum(COMMISSION_ENTRY_SORT_FIELDS);

/** What one bill earned its salesperson. */
export const CommissionEntryResponseSchema = z.object({
  id: Uuid,
  billId: Uuid,
  billNumber: z.string().nullable(),
  billDate: z.string().nullable(),
  customerName: z.string().nullable(),
  salespersonId: Uuid,
  salespersonName: z.string().nullable(),
  basisAmount: z.string(),
  rateApplied: z.string().nullable(),
  commissionAmount: z.string(),
  status: CommissionEntryStatusSchema,
  paidAmount: z.string(),
  earnedAt: z.string(),
  planName: z.string().nullable(),
});
export type CommissionEntryResponse = z.infer<typeof CommissionEntryResponseSchema>;

/**
 * Takes only the search from the common list fields, as totals have no use for pages or sorting.
 */
export const CommissionSummaryQuerySchema = z.object({
  search: listQueryFields.search,
  salespersonId: Uuid.nullish(),
  salespersonIds: UuidList.nullish(),
  ...dayRangeFields,
});
export type CommissionSummaryQuery = z.infer<typeof CommissionSummaryQuerySchema>;

/**
 * Spreads the summary's own fields, so a filter added there also reaches the list, and both can be
 * asked about the same entries.
 */
export const CommissionEntryListQuerySchema = z.object({
  ...listQueryFields,
  ...CommissionSummaryQuerySchema.shape,
  status: CommissionEntryFilterSchema.nullish(),
  sort: CommissionEntrySortSchema.nullish(),
});
export type CommissionEntryListQuery = z.infer<typeof CommissionEntryListQuerySchema>;

/**
 * Counts are whole numbers, but money stays text, which keeps decimals from being rounded as
 * floating-point numbers.
 */
export const CommissionSummarySchema = z.object({
  totalEarned: z.string(),
  totalPaid: z.string(),
  outstanding: z.string(),
  billsThisMonth: z.number().int(),
});
export type CommissionSummary = z.infer<typeof CommissionSummarySchema>;

/** `outstanding` is signed: below zero the salesperson owes back commission of a bill that was voided. */
export const CommissionBalanceSchema = z.object({
  salespersonId: Uuid,
  salespersonName: z.string().nullable(),
  earned: z.string(),
  reversed: z.string(),
  paid: z.string(),
  outstanding: z.string(),
  unpaidCount: z.number().int(),
});
export type CommissionBalance = z.infer<typeof CommissionBalanceSchema>;

/**
 * The salesperson may be left out or null, so the query is valid without naming one.
 */
export const CommissionBalanceQuerySchema = z.object({ salespersonId: Uuid.nullish() });
export type CommissionBalanceQuery = z.infer<typeof CommissionBalanceQuerySchema>;

/**
 * Names a salesperson and an amount but no entries, so the input does not say which bills are
 * being paid. The idempotencyKey is free text of up to 120 characters, not necessarily a Uuid as
 * it is for a new customer.
 */
export const CreateCommissionPayoutSchema = z.object({
  salespersonId: Uuid,
  amount: MoneyString,
  paymentMethod: ExpensePaymentMethodSchema,
  paidAt: z.iso.date().nullish(),
  memo: z.string().max(500).nullish(),
  paidFromAccountId: Uuid.nullish(),
  idempotencyKey: z.string().max(120).nullish(),
});

/**
 * The journalEntryId may be null, so a reader must not count on a journal entry being linked to
 * each payout.
 */
export const CommissionPayoutResponseSchema = z.object({
  id: Uuid,
  salespersonId: Uuid,
  salespersonName: z.string().nullable(),
  amount: z.string(),
  paidAt: z.string(),
  paymentMethod: ExpensePaymentMethodSchema,
  memo: z.string().nullable(),
  journalEntryId: Uuid.nullable(),
  createdAt: z.string(),
});
export type CommissionPayoutResponse = z.infer<typeof CommissionPayoutResponseSchema>;

/**
 * Carries the balance beside the payout, so a client can show what is outstanding without a second
 * request.
 */
export const CommissionPayResultSchema = z.object({
  payout: CommissionPayoutResponseSchema,
  balance: CommissionBalanceSchema,
});
export type CommissionPayResult = z.infer<typeof CommissionPayResultSchema>;

/**
 * Days and salesperson narrow the list; unlike the entry list, it declares no status or sort of
 * its own.
 */
export const CommissionPayoutListQuerySchema = z.object({
  ...pageQueryFields,
  salespersonId: Uuid.nullish(),
  ...dayRangeFields,
});
export type CommissionPayoutListQuery = z.infer<typeof CommissionPayoutListQuerySchema>;
