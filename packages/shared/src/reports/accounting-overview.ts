/*
 * Describes the figures of the accounts list and the accounting overview page as Zod schemas, each
 * exported together with the type inferred from it. Account and journal shapes are extended or
 * trimmed from the accounting schemas, so a field changed there shows up here too. Amounts and
 * percentages are strings throughout, while counts are integers. The schemas check the shape of a
 * value and leave the arithmetic between totals to whoever fills them.
 */
import { z } from "zod";
import {
  AccountResponseSchema,
  AccountTypeSchema,
  BalanceDirectionSchema,
} from "#shared/accounting/accounts.ts";
import { JournalEntryResponseSchema } from "#shared/accounting/journals.ts";
import { PostingRoleSchema } from "#shared/accounting/posting-rules.ts";
import { dayRangeFields } from "#shared/commerce/fields.ts";
import { AgingBandSchema } from "./party-balances.ts";

/**
 * The side of a balance lives in `direction` alone, so code that adds up accounts must apply it
 * first: 500.00 debit and 200.00 credit come to 300.00 debit, not 700.00.
 */
export const AccountWithBalanceSchema = AccountResponseSchema.extend({
  debit: z.string(),
  credit: z.string(),
  /** Never below zero; `direction` is its side. */
  balance: z.string(),
  direction: BalanceDirectionSchema,
  /** The posting roles that this account is the default for. */
  roles: z.array(PostingRoleSchema),
});
export type AccountWithBalance = z.infer<typeof AccountWithBalanceSchema>;

export const AccountGroupSummarySchema = z.object({
  type: AccountTypeSchema,
  accountCount: z.int(),
  balance: z.string(),
  direction: BalanceDirectionSchema,
});
export type AccountGroupSummary = z.infer<typeof AccountGroupSummarySchema>;

export const AccountsSummarySchema = z.object({
  groups: z.array(AccountGroupSummarySchema),
  activeCount: z.int(),
  totalDebit: z.string(),
  totalCredit: z.string(),
  /** False is a fault of the books. */
  isBalanced: z.boolean(),
});
export type AccountsSummary = z.infer<typeof AccountsSummarySchema>;

/**
 * A list row without the lines of the entry; one `amount` stands where the full entry has a debit
 * and a credit total. The fields are dropped by name, so one added to the full entry also appears
 * here unless it is added to this list.
 */
export const JournalEntrySummarySchema = JournalEntryResponseSchema.omit({
  reversesEntryId: true,
  totalDebit: true,
  totalCredit: true,
  lines: true,
  createdAt: true,
}).extend({ amount: z.string(), isManual: z.boolean() });
export type JournalEntrySummary = z.infer<typeof JournalEntrySummarySchema>;

/**
 * The two deltas may be null but `netMarginPct` may not, so a period without revenue still needs a
 * string there. The bands differ by side: receivables name the first one `current`, payables name
 * it `notDue`.
 */
export const AccountingOverviewSchema = z.object({
  financialYear: z.string(),
  periodFrom: z.string(),
  periodTo: z.string(),
  entryCount: z.int(),
  /** Finalized bills that have no journal entry yet. */
  unpostedCount: z.int(),
  isBalanced: z.boolean(),
  revenue: z.string(),
  expenses: z.string(),
  /** Against the period of equal length just before; null when that one is empty. */
  revenueDeltaPct: z.string().nullable(),
  expensesDeltaPct: z.string().nullable(),
  netProfit: z.string(),
  netMarginPct: z.string(),
  cash: z.string(),
  bank: z.string(),
  cashAndBank: z.string(),
  recentEntries: z.array(JournalEntrySummarySchema),
  receivables: z.object({
    total: z.string(),
    current: AgingBandSchema,
    dueSoon: AgingBandSchema,
    overdue: AgingBandSchema,
  }),
  payables: z.object({
    total: z.string(),
    notDue: AgingBandSchema,
    dueSoon: AgingBandSchema,
    overdue: AgingBandSchema,
  }),
  /** Output tax less input tax. */
  gstPayable: z.string(),
  gstDueDate: z.string(),
});
export type AccountingOverview = z.infer<typeof AccountingOverviewSchema>;

export const AccountingOverviewQuerySchema = z.object(dayRangeFields);
export type AccountingOverviewQuery = z.infer<typeof AccountingOverviewQuerySchema>;
