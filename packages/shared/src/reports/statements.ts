/*
 * Shapes of the profit and loss account, the balance sheet and the trial balance, along with the
 * range of days that other statement queries extend. Lines of all three build on
 * StatementNodeSchema and add their own amounts. They arrive as a flat list in which `parentKey`
 * and `depth` describe the tree. Days in queries are checked as dates, while amounts in answers
 * are plain strings.
 */
import { z } from "zod";
import { RateRowSchema } from "#shared/accounting/rate-ledgers.ts";
import { Uuid } from "#shared/commerce/fields.ts";

/** Lines that no account stands for; the screen names them. */
export const STATEMENT_COMPUTED_LINES = [
  "salesReturns",
  "profitPriorYears",
  "profitCurrentYear",
  "profitEarlier",
] as const;
export const StatementComputedLineSchema = z.enum(STATEMENT_COMPUTED_LINES);
export type StatementComputedLine = z.infer<typeof StatementComputedLineSchema>;

/** Lines come in display order, a group before its members. */
export const StatementNodeSchema = z.object({
  /** An account's id, a computed line's key, or for a rate row "account:rate:kind:r" or "…:s". */
  key: z.string(),
  kind: z.enum(["group", "account", "computed", "rate"]),
  accountId: Uuid.nullable(),
  code: z.string().nullable(),
  name: z.string().nullable(),
  computed: StatementComputedLineSchema.nullable(),
  parentKey: z.string().nullable(),
  depth: z.int().min(0),
  /** On rate rows only; the account's own line still carries the whole sum. */
  rate: RateRowSchema.nullable(),
});
/**
 * The schema does not tie the nullable fields to `kind`, so a reader still has to check for null
 * after looking at the kind.
 */
export type StatementNode = z.infer<typeof StatementNodeSchema>;

/**
 * A difference from zero can be stated, but a percentage of zero cannot: `changePct` may be null
 * while `change` may not.
 */
export const FinancialTotalSchema = z.object({
  current: z.string(),
  previous: z.string(),
  change: z.string(),
  changePct: z.string().nullable(),
});
export type FinancialTotal = z.infer<typeof FinancialTotalSchema>;

/**
 * Both ends are required here, unlike in the queries, so an answer names the days it covers.
 */
export const ReportPeriodSchema = z.object({ from: z.string(), to: z.string() });

/**
 * Checks the calendar and not just the pattern: "2026-02-30" is refused. Null and a missing day
 * both pass.
 */
const day = z.iso.date().nullish();
/**
 * Either end may come without the other. The customer, supplier and profit and loss queries extend
 * this, so a change reaches all of them.
 */
export const StatementRangeQuerySchema = z.object({ from: day, to: day });
export type StatementRangeQuery = z.infer<typeof StatementRangeQuerySchema>;

/**
 * The enum checks names only; the order of an answer is that of its `sections` array.
 */
export const PL_SECTIONS = [
  "sales",
  "direct_income",
  "cogs",
  "direct_expense",
  "gross_profit",
  "indirect_income",
  "indirect_expense",
  "net_profit",
] as const;
export const PlSectionSchema = z.enum(PL_SECTIONS);
export type PlSection = z.infer<typeof PlSectionSchema>;

/**
 * Takes over the four columns of a total, so a field added to FinancialTotalSchema appears on each
 * line as well as on section totals.
 */
export const PlLineSchema = StatementNodeSchema.extend(FinancialTotalSchema.shape);
export type PlLine = z.infer<typeof PlLineSchema>;

/**
 * `lines` is required whatever the kind: a section without lines sends an empty list.
 */
export const ProfitLossSectionSchema = z.object({
  key: PlSectionSchema,
  kind: z.enum(["accounts", "computed"]),
  lines: z.array(PlLineSchema),
  total: FinancialTotalSchema,
});
export type ProfitLossSection = z.infer<typeof ProfitLossSectionSchema>;

/**
 * The margin changes in points, not in percent: from 20 to 25 percent is 5 points, though it is a
 * growth of 25 percent.
 */
export const ProfitLossMetricsSchema = z.object({
  totalIncome: z.string(),
  totalIncomePrevious: z.string(),
  totalIncomeDeltaPct: z.string().nullable(),
  totalExpenses: z.string(),
  totalExpensesPrevious: z.string(),
  totalExpensesDeltaPct: z.string().nullable(),
  netProfit: z.string(),
  netProfitPrevious: z.string(),
  netProfitDeltaPct: z.string().nullable(),
  profitMarginPct: z.string(),
  profitMarginPctPrevious: z.string(),
  profitMarginChangePts: z.string().nullable(),
});
export type ProfitLossMetrics = z.infer<typeof ProfitLossMetricsSchema>;

/**
 * The previous figures stay required strings even when `comparisonPeriod` is null, so check the
 * period before showing them as a comparison.
 */
export const ProfitLossResponseSchema = z.object({
  period: ReportPeriodSchema,
  /** Null when no comparable period came before. */
  comparisonPeriod: ReportPeriodSchema.nullable(),
  sections: z.array(ProfitLossSectionSchema),
  metrics: ProfitLossMetricsSchema,
});
export type ProfitLossResponse = z.infer<typeof ProfitLossResponseSchema>;

/**
 * The comparison days follow the same rule as the main range and may be left out.
 */
export const ProfitLossQuerySchema = StatementRangeQuerySchema.extend({ compareFrom: day, compareTo: day });
export type ProfitLossQuery = z.infer<typeof ProfitLossQuerySchema>;

export const BS_SIDES = ["liabilities", "assets"] as const;
export const BsSideSchema = z.enum(BS_SIDES);

/**
 * One balance as of a day, where a profit and loss line has two periods and their change.
 */
export const BsLineSchema = StatementNodeSchema.extend({ balance: z.string() });
export type BsLine = z.infer<typeof BsLineSchema>;

/**
 * Each section here stands for an account group, so `groupId` is required; in the trial balance it
 * may be null.
 */
export const BalanceSheetSectionSchema = z.object({
  key: z.string(),
  side: BsSideSchema,
  groupId: Uuid,
  name: z.string(),
  lines: z.array(BsLineSchema),
  total: z.string(),
});

export const RetainedEarningsSchema = z.object({
  priorYears: z.string(),
  currentYear: z.string(),
  total: z.string(),
});

/** A difference is a fault of the books and shown as it is. */
export const BalanceSheetResponseSchema = z.object({
  asOf: z.string(),
  financialYear: z.object({ start: z.string(), end: z.string(), label: z.string() }),
  sections: z.array(BalanceSheetSectionSchema),
  retainedEarnings: RetainedEarningsSchema,
  totalLiabilities: z.string(),
  totalAssets: z.string(),
  balanced: z.boolean(),
  difference: z.string(),
});
export type BalanceSheetResponse = z.infer<typeof BalanceSheetResponseSchema>;

/**
 * The day may be left out, but the answer's `asOf` is required and tells which day was used.
 */
export const BalanceSheetQuerySchema = z.object({ asOf: day });
export type BalanceSheetQuery = z.infer<typeof BalanceSheetQuerySchema>;

/** Opening and closing are signed, debit above zero. */
export const TrialBalanceFiguresSchema = z.object({
  opening: z.string(),
  debit: z.string(),
  credit: z.string(),
  closing: z.string(),
});
/**
 * With debit above zero, an opening of -100.00, debits of 30.00 and credits of 50.00 close at
 * -120.00.
 */
export type TrialBalanceFigures = z.infer<typeof TrialBalanceFiguresSchema>;

/**
 * Lines and section totals share these four figures, so a column added to them appears in both.
 */
export const TbLineSchema = StatementNodeSchema.extend(TrialBalanceFiguresSchema.shape);

export const TrialBalanceSectionSchema = z.object({
  key: z.string(),
  groupId: Uuid.nullable(),
  name: z.string(),
  lines: z.array(TbLineSchema),
  total: TrialBalanceFiguresSchema,
});

/**
 * Signed balances of opposite sides would cancel out in a single sum, so `totals` keeps debit and
 * credit apart for opening and closing too.
 */
export const TrialBalanceResponseSchema = z.object({
  /** From null: since the books began, and then there is no opening column. */
  period: z.object({ from: z.string().nullable(), to: z.string() }),
  sections: z.array(TrialBalanceSectionSchema),
  totals: z.object({
    openingDebit: z.string(),
    openingCredit: z.string(),
    debit: z.string(),
    credit: z.string(),
    closingDebit: z.string(),
    closingCredit: z.string(),
  }),
  isBalanced: z.boolean(),
});
export type TrialBalanceResponse = z.infer<typeof TrialBalanceResponseSchema>;
