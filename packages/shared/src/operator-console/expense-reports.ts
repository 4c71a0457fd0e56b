/*
 * Describes what is read from the expense register: details with files and history, coming
 * renewals, an overview, costs by month and insights over a span of days. Both report queries
 * carry a rule beyond the form of their fields, one on the number of months and one on the order
 * of two dates. The reports reuse the register's expense, commitment and category schemas, so a
 * change there changes these answers too. Rupee amounts are texts: joining two with + gives a
 * longer text, not a sum.
 */
import { z } from "zod";
import { NumberFromText, Uuid } from "#shared/commerce/fields.ts";
import {
  ExpenseCycleSchema,
  isoDate,
  OpsCommitmentSchema,
  OpsExpenseCategorySchema,
  OpsExpenseSchema,
} from "./expense-register.ts";
import { filled } from "./fields.ts";

export const OPS_ATTACHMENT_CONTENT_TYPES = [
  "application/pdf",
  "image/jpeg",
  "image/png",
  "image/webp",
  "image/heic",
] as const;
export const OpsAttachmentContentTypeSchema = z.enum(OPS_ATTACHMENT_CONTENT_TYPES);
/**
 * 15 MiB, which is 15,728,640 bytes; a file of exactly this size still passes.
 */
export const OPS_ATTACHMENT_MAX_BYTES = 15 * 1024 * 1024;

export const OpsAttachmentSchema = z.object({
  id: Uuid,
  fileName: z.string(),
  contentType: z.string(),
  sizeBytes: z.int(),
  /** Works for a short while; null where files have no place to lie. */
  url: z.string().nullable(),
  createdByName: z.string().nullable(),
  createdAt: z.string(),
});
/**
 * An upload takes two messages. This one names the file; OpsAttachmentConfirmSchema then brings
 * the object key with the type and size.
 */
export const OpsAttachmentUploadRequestSchema = z.object({ fileName: filled(200) });
export const OpsAttachmentConfirmSchema = z.object({
  objectKey: z.string().min(1).max(500),
  fileName: filled(200),
  contentType: OpsAttachmentContentTypeSchema,
  sizeBytes: z.int().min(0).max(OPS_ATTACHMENT_MAX_BYTES),
});

/** One change to an expense or a commitment. */
export const OpsActivitySchema = z.object({
  id: Uuid,
  action: z.string(),
  reason: z.string(),
  staffName: z.string(),
  createdAt: z.string(),
});

/**
 * Shared by the details of an expense and of a commitment, so both can show files and changes in
 * the same way.
 */
const historyFields = {
  attachments: z.array(OpsAttachmentSchema),
  activity: z.array(OpsActivitySchema),
  uploadsEnabled: z.boolean(),
};
export const OpsExpenseDetailSchema = z.object({
  expense: OpsExpenseSchema,
  createdByName: z.string().nullable(),
  ...historyFields,
});
export const OpsCommitmentDetailSchema = z.object({
  commitment: OpsCommitmentSchema,
  /** The newest ones. */
  payments: z.array(OpsExpenseSchema),
  /** Of all payments. */
  paymentCount: z.int(),
  paidThisYearInr: z.string(),
  paidAllTimeInr: z.string(),
  lastPaidOn: z.string().nullable(),
  ...historyFields,
});

/**
 * Merges two kinds of rows, so `id` has a meaning only together with `source`. Assets have neither
 * category nor amount in the register, and both may be null here. `daysAway` is a plain integer
 * and may be below zero.
 */
export const OpsRenewalSchema = z.object({
  source: z.enum(["commitment", "asset"]),
  id: Uuid,
  label: z.string(),
  category: OpsExpenseCategorySchema.nullable(),
  vendorName: z.string().nullable(),
  renewsOn: z.string(),
  daysAway: z.int(),
  overdue: z.boolean(),
  amountInr: z.string().nullable(),
});

export const OpsExpenseOverviewSchema = z.object({
  monthlyRecurringInr: z.string(),
  annualRecurringInr: z.string(),
  monthToDateInr: z.string(),
  lastMonthInr: z.string(),
  yearToDateInr: z.string(),
  byCategory: z.array(
    z.object({
      category: OpsExpenseCategorySchema,
      spentInr: z.string(),
      /** Committed, whether or not anything was paid. */
      monthlyInr: z.string(),
    }),
  ),
  renewals: z.array(OpsRenewalSchema),
});

/**
 * The query checks against this list, but its message spells out 6 and 12 and has to be changed
 * along with it. A query for 9 months is refused, and one without a number gets 6.
 */
export const OPS_INFRA_MONTH_SPANS = [6, 12] as const;
export const OpsInfraQuerySchema = z.object({
  months: NumberFromText.refine(
    (months) => OPS_INFRA_MONTH_SPANS.some((span) => span === months),
    "Use 6 or 12 months",
  ).default(6),
});

/**
 * The amounts match the months by position: paidInr[0] belongs to months[0], the oldest. The
 * schema does not compare the two lengths, so whoever builds the report has to keep them equal.
 */
const paidFields = {
  committedMonthlyInr: z.string(),
  /** One for each of the report's months. */
  paidInr: z.array(z.string()),
  totalInr: z.string(),
};
export const OpsInfraCostsSchema = z.object({
  /** "2026-06", the oldest first; the last one is not over yet. */
  months: z.array(z.string()),
  rows: z.array(
    z.object({
      /** Null gathers what was spent without a vendor. */
      vendorId: Uuid.nullable(),
      vendorName: z.string().nullable(),
      category: OpsExpenseCategorySchema.nullable(),
      cycles: z.array(ExpenseCycleSchema),
      ...paidFields,
    }),
  ),
  totals: z.object(paidFields),
});

/**
 * Appears in the answer alone: the query takes just the two dates, so a caller cannot choose the
 * step.
 */
export const OPS_INSIGHT_GRANULARITIES = ["day", "week", "month"] as const;

/**
 * Plain text comparison works on dates of fixed width: "2026-09-30" comes before "2026-10-01". The
 * same day twice is a valid span of one day. The rule may also run on a malformed date, as isoDate
 * does not abort, but comparing two texts cannot throw.
 */
export const OpsInsightsQuerySchema = z
  .object({ from: isoDate, to: isoDate })
  .refine(({ from, to }) => from <= to, "The start date must be on or before the end date");

/** A slice of the spending, beside what it was in the window before. */
const shareFields = { spentInr: z.string(), count: z.int(), previousInr: z.string() };

/**
 * `previousInr` in the totals, categories and vendors refers to the window from previousFrom to
 * previousTo. The slices by currency do not spread shareFields and so have no earlier amount to
 * compare with.
 */
export const OpsInsightsSchema = z.object({
  from: z.string(),
  to: z.string(),
  previousFrom: z.string(),
  previousTo: z.string(),
  granularity: z.enum(OPS_INSIGHT_GRANULARITIES),
  totals: z.object({
    ...shareFields,
    perMonthInr: z.string(),
    recurringInr: z.string(),
    oneOffInr: z.string(),
    foreignInr: z.string(),
    missingInvoiceCount: z.int(),
    missingInvoiceInr: z.string(),
    committedMonthlyInr: z.string(),
  }),
  /** Without gaps: a time without spending has its bucket too. */
  series: z.array(
    z.object({
      start: z.string(),
      totalInr: z.string(),
      byCategory: z.array(z.object({ category: OpsExpenseCategorySchema, inr: z.string() })),
    }),
  ),
  byCategory: z.array(z.object({ ...shareFields, category: OpsExpenseCategorySchema })),
  byVendor: z.array(
    z.object({ ...shareFields, vendorId: Uuid.nullable(), vendorName: z.string().nullable() }),
  ),
  byCurrency: z.array(
    z.object({ currency: z.string(), spentInr: z.string(), billed: z.string(), count: z.int() }),
  ),
  largest: z.array(OpsExpenseSchema),
  subscriptions: z.array(
    z.object({
      id: Uuid,
      label: z.string(),
      vendorName: z.string(),
      cycle: ExpenseCycleSchema,
      variable: z.boolean(),
      active: z.boolean(),
      usualInr: z.string(),
      payments: z.int(),
      paidInr: z.string(),
      minInr: z.string(),
      maxInr: z.string(),
      avgInr: z.string(),
    }),
  ),
});
