/*
 * Shapes of the two lists of open balances: what customers owe the shop and what the shop owes its
 * suppliers. Each response pairs an aging summary, split into bands, with the rows behind it, and
 * each query takes the shared list fields plus a band. Apart from "all", the band names are keys
 * of the matching aging object, so a renamed band has to change in both. Amounts travel as strings
 * and counts as integers.
 */
import { z } from "zod";
import { integerFromText, optionalText, Uuid } from "#shared/commerce/fields.ts";

export const AgingBandSchema = z.object({ amount: z.string(), partyCount: z.int() });

/**
 * Spread into both queries, so a new bound here moves both lists. The limit arrives as text and
 * must be from 1 to 200; null or nothing passes too.
 */
const listFields = { search: optionalText(120), limit: integerFromText(1, 200).nullish() };

export const ReceivableRowSchema = z.object({
  /** Null for somebody who is not on file: that row stands for one unpaid invoice. */
  customerId: Uuid.nullable(),
  invoice: z.object({ id: Uuid, billNumber: z.string().nullable(), total: z.string() }).optional(),
  customerName: z.string(),
  phone: z.string().nullable(),
  openInvoices: z.int(),
  outstanding: z.string(),
  /** What the shop holds for the customer all the same, until his next invoice. */
  advance: z.string().optional(),
  current: z.string(),
  overdue: z.string(),
  oldestInvoiceDate: z.string().nullable(),
  oldestInvoiceDays: z.int().nullable(),
});
export type ReceivableRow = z.infer<typeof ReceivableRowSchema>;

export const ReceivablesAgingSchema = z.object({
  total: z.string(),
  customerCount: z.int(),
  current: AgingBandSchema,
  days1To30: AgingBandSchema,
  days31To60: AgingBandSchema,
  days60Plus: AgingBandSchema,
});

export const ReceivablesResponseSchema = z.object({
  aging: ReceivablesAgingSchema,
  rows: z.array(ReceivableRowSchema),
});
export type ReceivablesResponse = z.infer<typeof ReceivablesResponseSchema>;

/**
 * "all" is the one choice without a band of its own in the aging summary.
 */
export const RECEIVABLE_BANDS = ["all", "current", "days1To30", "days31To60", "days60Plus"] as const;
/**
 * No default is filled in for a missing band, so whoever reads the query has to settle what that
 * means.
 */
export const ReceivablesQuerySchema = z.object({ ...listFields, band: z.enum(RECEIVABLE_BANDS).nullish() });
export type ReceivablesQuery = z.infer<typeof ReceivablesQuerySchema>;

export const PayableRowSchema = z.object({
  supplierId: Uuid,
  supplierName: z.string(),
  gstin: z.string().nullable(),
  billCount: z.int(),
  payable: z.string(),
  nextDueDate: z.string().nullable(),
  nextDueDays: z.int().nullable(),
  isMsme: z.boolean(),
});
export type PayableRow = z.infer<typeof PayableRowSchema>;

/**
 * Nothing here ties the four bands to `total`: a row carries `isMsme` apart from its due days, so
 * one supplier can be both.
 */
export const PayablesAgingSchema = z.object({
  total: z.string(),
  supplierCount: z.int(),
  notDue: AgingBandSchema,
  dueIn7Days: AgingBandSchema,
  overdue: AgingBandSchema,
  msme: AgingBandSchema,
});

export const PayablesResponseSchema = z.object({
  aging: PayablesAgingSchema,
  rows: z.array(PayableRowSchema),
});
export type PayablesResponse = z.infer<typeof PayablesResponseSchema>;

export const PAYABLE_BANDS = ["all", "notDue", "dueIn7Days", "overdue", "msme"] as const;
export const PayablesQuerySchema = z.object({ ...listFields, band: z.enum(PAYABLE_BANDS).nullish() });
export type PayablesQuery = z.infer<typeof PayablesQuerySchema>;
