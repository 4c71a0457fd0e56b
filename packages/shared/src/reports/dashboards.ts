/*
 * Defines the data of the dashboard: which cards exist, the query for a period, the summary that
 * fills the cards and the smaller view for counter staff. The small schemas for figures, trends,
 * bills and breakdown rows are the building blocks, and both views draw on them. The period rules
 * come from the insights schemas, so a dashboard and an insight read the same period in the same
 * way. Amounts are strings, counts are mostly integers, and null marks a figure that is not
 * available rather than zero.
 */
import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";
import { checkPeriod, InsightWindowSchema, periodFields } from "./insights.ts";

/** In display order. */
export const ANALYTICS_CARDS = [
  "kpis",
  "trend",
  "profit-loss",
  "payments",
  "top-items",
  "categories",
  "dues",
  "counters",
  "staff",
  "low-stock",
  "item-performance",
  "recent-invoices",
] as const;
/**
 * Taken from the list, so a card added there is at once part of the type.
 */
export type AnalyticsCard = (typeof ANALYTICS_CARDS)[number];
/**
 * Typed as card names, so one that is renamed in the list stops compiling here.
 */
export const DEFAULT_HIDDEN_CARDS: readonly AnalyticsCard[] = ["categories"];

/**
 * `current` is a string even for a count such as bills. `previous` and `deltaPct` are null
 * independently: a previous "0.00" is a known figure, yet no percentage can be taken of it.
 */
export const DashboardKpiSchema = z.object({
  current: z.string(),
  previous: z.string().nullable(),
  deltaPct: z.number().nullable(),
});

/**
 * The grain says how to read the `label` of a point, which is itself just text.
 */
export const TREND_GRAINS = ["hour", "day", "month"] as const;
export const TrendGrainSchema = z.enum(TREND_GRAINS);
export type TrendGrain = z.infer<typeof TrendGrainSchema>;

/**
 * Current and previous figures of a bucket share one point, so a chart needs no second list to
 * line up. The previous pair is null where no earlier bucket matches.
 */
export const DashboardTrendPointSchema = z.object({
  label: z.string(),
  revenue: z.string(),
  bills: z.int(),
  previousRevenue: z.string().nullable(),
  previousBills: z.int().nullable(),
});
export type DashboardTrendPoint = z.infer<typeof DashboardTrendPointSchema>;

export const DashboardTrendSchema = z.object({
  grain: TrendGrainSchema,
  points: z.array(DashboardTrendPointSchema),
});
export type DashboardTrend = z.infer<typeof DashboardTrendSchema>;

export const DashboardPaymentSplitSchema = z.object({
  method: z.string(),
  amount: z.string(),
  billCount: z.int(),
});
export type DashboardPaymentSplit = z.infer<typeof DashboardPaymentSplitSchema>;

/**
 * `itemId` may be null, so it can neither key a list nor be linked to without a check.
 */
export const DashboardTopItemSchema = z.object({
  itemId: Uuid.nullable(),
  itemName: z.string(),
  quantity: z.string(),
  revenue: z.string(),
});
export type DashboardTopItem = z.infer<typeof DashboardTopItemSchema>;

/**
 * Used by the full dashboard and the staff view. The number, customer, tender and time may each be
 * null, and `status` is open text, so a display needs a fallback for a value it does not know.
 */
export const DashboardRecentBillSchema = z.object({
  id: Uuid,
  billNumber: z.string().nullable(),
  customerName: z.string().nullable(),
  total: z.string(),
  amountPaid: z.string(),
  /** The tender that paid most of it. */
  paymentMethod: z.string().nullable(),
  status: z.string(),
  finalizedAt: z.string().nullable(),
});
export type DashboardRecentBill = z.infer<typeof DashboardRecentBillSchema>;

/**
 * Check `isInvoice` before building a link from `id`: when it is true the id leads to an invoice,
 * and when it is false or absent to a customer.
 */
export const DashboardDueCustomerSchema = z.object({
  id: Uuid,
  /** Somebody who is not on file stands here with an unpaid invoice, whose id this is. */
  isInvoice: z.boolean().optional(),
  name: z.string(),
  phone: z.string().nullable(),
  balance: z.string(),
});
export type DashboardDueCustomer = z.infer<typeof DashboardDueCustomerSchema>;

/**
 * `name` can be null, while `key` is there to identify the row and to find its series in the
 * breakdown detail.
 */
export const DashboardBreakdownRowSchema = z.object({
  /** With several branches, a counter's key is "branch id:counter code" and `branchName` is set. */
  key: z.string(),
  name: z.string().nullable(),
  branchName: z.string().optional(),
  revenue: z.string(),
  bills: z.int(),
});
export type DashboardBreakdownRow = z.infer<typeof DashboardBreakdownRowSchema>;

export const DashboardCategorySchema = z.object({
  name: z.string().nullable(),
  revenue: z.string(),
  quantity: z.string(),
});
export type DashboardCategory = z.infer<typeof DashboardCategorySchema>;

/**
 * A query without a period means today; "custom" needs both days, and `checkPeriod` refuses it
 * otherwise.
 */
export const DashboardQuerySchema = checkPeriod(z.object(periodFields("today")));
export type DashboardQuery = z.infer<typeof DashboardQuerySchema>;

/**
 * `dues.customerCount` is sent apart from `dues.customers`, so take the number from there and not
 * from the length of the list.
 */
export const DashboardSummarySchema = z.object({
  window: InsightWindowSchema,
  revenue: DashboardKpiSchema,
  bills: DashboardKpiSchema,
  avgBill: DashboardKpiSchema,
  trend: DashboardTrendSchema,
  paymentSplit: z.array(DashboardPaymentSplitSchema),
  topItems: z.array(DashboardTopItemSchema),
  categories: z.array(DashboardCategorySchema),
  recentBills: z.array(DashboardRecentBillSchema),
  dues: z.object({
    total: z.string(),
    customerCount: z.int(),
    customers: z.array(DashboardDueCustomerSchema),
  }),
  counters: z.array(DashboardBreakdownRowSchema),
  staff: z.array(DashboardBreakdownRowSchema),
});
export type DashboardSummary = z.infer<typeof DashboardSummarySchema>;

/** The counter staff's own day; a part is null for someone without its permission. */
export const ShiftDashboardSchema = z.object({
  own: z
    .object({
      billsToday: z.int(),
      billsDelta: z.int().nullable(),
      recentBills: z.array(DashboardRecentBillSchema),
    })
    .nullable(),
  estimatesToday: z.int().nullable(),
  returnsToday: z.int().nullable(),
  money: z
    .object({
      collectedToday: z.string(),
      collectedDeltaPct: z.number().nullable(),
      avgBillValue: z.string(),
      avgBillDeltaPct: z.number().nullable(),
      paymentSplit: z.array(DashboardPaymentSplitSchema),
    })
    .nullable(),
  /** Dues of the bills that this person made. */
  dues: z
    .object({
      outstandingDues: z.string(),
      outstandingCustomerCount: z.int(),
      dueCustomers: z.array(DashboardDueCustomerSchema),
    })
    .nullable(),
});
/**
 * Each nullable part has to be tested by itself: `returnsToday` of 0 is a day without returns,
 * null is a person who may not see them.
 */
export type ShiftDashboard = z.infer<typeof ShiftDashboardSchema>;
