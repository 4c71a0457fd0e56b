/*
 * Describes what opens behind a dashboard card, one schema for each kind of detail. The literal
 * `card` in each shape is what the union at the end selects by, so a reader checks `card` first
 * and then has the fields of that kind. Payments, counters and staff share one shape, built by a
 * function; the others have their own. Rows and trend points reuse the dashboard schemas, with the
 * figures of the previous period added where they are compared.
 */
import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";
import {
  DashboardBreakdownRowSchema,
  DashboardCategorySchema,
  DashboardKpiSchema,
  DashboardTrendSchema,
  TrendGrainSchema,
} from "./dashboards.ts";
import { InsightWindowSchema } from "./insights.ts";
import { ReceivablesResponseSchema } from "./party-balances.ts";

/**
 * The kinds by name. The union at the end repeats them as literals, so a new kind needs an entry
 * in both places.
 */
export const DASHBOARD_DETAILS = [
  "sales",
  "payments",
  "items",
  "counters",
  "staff",
  "dues",
  "products",
] as const;
export const DashboardDetailKindSchema = z.enum(DASHBOARD_DETAILS);
export type DashboardDetailKind = z.infer<typeof DashboardDetailKindSchema>;

/**
 * Serves hours and weekdays alike, hence the limit of 23; for a weekday the slots run from 0 to 6.
 */
export const DashboardSlotSchema = z.object({
  slot: z.int().min(0).max(23),
  revenue: z.string(),
  bills: z.int(),
});
export type DashboardSlot = z.infer<typeof DashboardSlotSchema>;

/**
 * The fixed lengths of `byWeekday` and `byHour` mean that a slot without sales is sent too, with
 * zero figures; leaving it out makes the whole detail invalid.
 */
export const SalesDetailSchema = z.object({
  card: z.literal("sales"),
  window: InsightWindowSchema,
  revenue: DashboardKpiSchema,
  bills: DashboardKpiSchema,
  avgBill: DashboardKpiSchema,
  unitsSold: DashboardKpiSchema,
  /** Named ones; walk-ins don't count. */
  customers: DashboardKpiSchema,
  discount: DashboardKpiSchema,
  trend: DashboardTrendSchema,
  /** Sunday first. */
  byWeekday: z.array(DashboardSlotSchema).length(7),
  /** Midnight first. */
  byHour: z.array(DashboardSlotSchema).length(24),
});
export type SalesDetail = z.infer<typeof SalesDetailSchema>;

/**
 * Null means that there is nothing to compare with, which differs from a previous period that sold
 * nothing.
 */
const previousFigures = { previousRevenue: z.string().nullable(), previousBills: z.int().nullable() };
/** Amounts and counts by the key of their row. */
const BreakdownPointSchema = z.object({
  label: z.string(),
  revenue: z.record(z.string(), z.string()),
  bills: z.record(z.string(), z.int()),
});

/**
 * A row and its series meet by key: the figures of row `k` in bucket `i` are `trend[i].revenue[k]`
 * and `trend[i].bills[k]`. The type parameter keeps the literal of each call, which lets the union
 * tell the three apart.
 */
export const breakdownDetail = <Card extends "payments" | "counters" | "staff">(card: Card) =>
  z.object({
    card: z.literal(card),
    window: InsightWindowSchema,
    grain: TrendGrainSchema,
    rows: z.array(DashboardBreakdownRowSchema.extend(previousFigures)),
    trend: z.array(BreakdownPointSchema),
    /** The same buckets at the same positions. */
    previousTrend: z.array(BreakdownPointSchema).nullable(),
  });
/**
 * Without a type argument `Card` falls back to its constraint, so `card` is any of the three names
 * here.
 */
export type BreakdownDetail = z.infer<ReturnType<typeof breakdownDetail>>;

export const ItemsDetailSchema = z.object({
  card: z.literal("items"),
  window: InsightWindowSchema,
  /** By revenue. */
  items: z.array(
    z.object({
      itemId: Uuid.nullable(),
      name: z.string(),
      quantity: z.string(),
      revenue: z.string(),
      bills: z.int(),
      previousQuantity: z.string().nullable(),
      previousRevenue: z.string().nullable(),
    }),
  ),
  categories: z.array(DashboardCategorySchema.extend({ previousRevenue: z.string().nullable() })),
});
export type ItemsDetail = z.infer<typeof ItemsDetailSchema>;

/**
 * Unlike the rows of the items detail, a margin row needs an `itemId`.
 */
export const ProductMarginRowSchema = z.object({
  itemId: Uuid,
  name: z.string(),
  quantity: z.string(),
  bills: z.int(),
  sales: z.string(),
  cost: z.string(),
  profit: z.string(),
  /** Null when nothing was earned. */
  marginPct: z.string().nullable(),
  profitPerUnit: z.string(),
});
export type ProductMarginRow = z.infer<typeof ProductMarginRowSchema>;

/**
 * `margins`, `uncosted` and `stockValue` are optional but not nullable: a value to be withheld
 * must be absent, as null fails the parse.
 */
export const ProductsDetailSchema = z.object({
  card: z.literal("products"),
  window: InsightWindowSchema,
  slowDays: z.int(),
  deadDays: z.int(),
  /** Fastest first. */
  fast: z.array(
    z.object({
      itemId: Uuid,
      name: z.string(),
      quantity: z.string(),
      revenue: z.string(),
      bills: z.int(),
      perDay: z.string(),
      stock: z.string().nullable(),
      daysCover: z.int().nullable(),
    }),
  ),
  /** Biggest stock value first. */
  slow: z.array(
    z.object({
      itemId: Uuid,
      name: z.string(),
      stock: z.string(),
      daysSinceSale: z.int().nullable(),
      stockValue: z.string().optional(),
    }),
  ),
  /** Left out, like `stockValue`, for someone who may not see margins. */
  margins: z.array(ProductMarginRowSchema).optional(),
  /** Items sold at an unknown cost, which `margins` leaves out. */
  uncosted: z.int().optional(),
});
export type ProductsDetail = z.infer<typeof ProductsDetailSchema>;

/**
 * The one detail without a `window`, so shared code can read that field only after it has ruled
 * out "dues".
 */
export const DuesDetailSchema = z.object({
  card: z.literal("dues"),
  receivables: ReceivablesResponseSchema,
});
export type DuesDetail = z.infer<typeof DuesDetailSchema>;

export const DashboardDetailSchema = z.discriminatedUnion("card", [
  SalesDetailSchema,
  breakdownDetail("payments"),
  ItemsDetailSchema,
  breakdownDetail("counters"),
  breakdownDetail("staff"),
  DuesDetailSchema,
  ProductsDetailSchema,
]);
export type DashboardDetail = z.infer<typeof DashboardDetailSchema>;
