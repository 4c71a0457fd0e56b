/*
 * Shapes of the sales summary and of the comparison between branches. The sales query narrows and
 * pages the bills, and its answer joins the headline metrics to one page of rows and a cursor for
 * the next. The comparison uses one set of figures for each branch and for the total. Amounts and
 * percentages travel as strings, counts as integers.
 */
import { z } from "zod";
import { BILL_PAYMENT_MODES, integerFromText, optionalText, Uuid } from "#shared/commerce/fields.ts";
import { InvoiceSeriesFilterSchema } from "#shared/commerce/invoice-series.ts";
import { ReportPeriodSchema } from "./statements.ts";

/**
 * Each figure is required, but the change beside it may be null, so a screen has to cope with a
 * figure that has no comparison.
 */
export const SalesSummaryMetricsSchema = z.object({
  totalSales: z.string(),
  totalSalesDeltaPct: z.string().nullable(),
  billCount: z.int(),
  billCountDeltaPct: z.string().nullable(),
  avgBillValue: z.string(),
  avgBillValueDeltaPct: z.string().nullable(),
  /** A voided bill is no return. */
  returns: z.string(),
  returnsDeltaPct: z.string().nullable(),
});
export type SalesSummaryMetrics = z.infer<typeof SalesSummaryMetricsSchema>;

/**
 * Adds "split" to the modes of a bill. Rows and query share this enum, so whatever a row can show
 * can also be asked for.
 */
export const ReportPaymentModeSchema = z.enum([...BILL_PAYMENT_MODES, "split"]);

export const SalesSummaryRowSchema = z.object({
  billId: Uuid,
  date: z.string(),
  billNumber: z.string().nullable(),
  customerName: z.string().nullable(),
  itemCount: z.int(),
  amount: z.string(),
  paymentMode: ReportPaymentModeSchema,
  paymentStatus: z.enum(["paid", "partial", "unpaid"]),
});
export type SalesSummaryRow = z.infer<typeof SalesSummaryRowSchema>;

/**
 * Adding up `rows` gives the amount of one page; take `totalAmount` for the range.
 */
export const SalesSummaryResponseSchema = z.object({
  metrics: SalesSummaryMetricsSchema,
  rows: z.array(SalesSummaryRowSchema),
  /** Both over the whole range, never over the page. */
  totalBillCount: z.int(),
  totalAmount: z.string(),
  nextCursor: z.string().nullable(),
});
export type SalesSummaryResponse = z.infer<typeof SalesSummaryResponseSchema>;

/**
 * Null and a missing field both pass for the range, the cursor and the limit, and none of them
 * gets a default here.
 */
export const SalesSummaryQuerySchema = z.object({
  from: z.string().nullish(),
  to: z.string().nullish(),
  salespersonId: Uuid.nullish(),
  paymentMode: ReportPaymentModeSchema.nullish(),
  search: optionalText(120),
  cursor: z.string().nullish(),
  limit: integerFromText(1, 200).nullish(),
  invoiceSeries: InvoiceSeriesFilterSchema.nullish(),
});
export type SalesSummaryQuery = z.infer<typeof SalesSummaryQuerySchema>;

/**
 * `stockValue` is a position of the moment, so it does not follow the period that the income and
 * cost figures cover.
 */
export const BranchCompareFiguresSchema = z.object({
  income: z.string(),
  cogs: z.string(),
  grossProfit: z.string(),
  grossMarginPct: z.string().nullable(),
  expenses: z.string(),
  netProfit: z.string(),
  /** On hand now, at cost. */
  stockValue: z.string(),
  /** Sent and not yet received, at cost, in the sender's books. */
  inTransit: z.string(),
});
export type BranchCompareFigures = z.infer<typeof BranchCompareFiguresSchema>;

/**
 * The total keeps to the plain figures, as it belongs to no branch.
 */
export const BranchCompareRowSchema = BranchCompareFiguresSchema.extend({
  branchId: Uuid,
  branchName: z.string(),
});

export const BranchCompareResponseSchema = z.object({
  period: ReportPeriodSchema,
  /** Biggest income first. */
  branches: z.array(BranchCompareRowSchema),
  total: BranchCompareFiguresSchema,
});
export type BranchCompareResponse = z.infer<typeof BranchCompareResponseSchema>;
