import { z } from "zod";
import { Uuid } from "./fields.ts";

/** Counted from the due date, or from the invoice date where there is none. */
export const OVERDUE_BANDS = ["current", "days1To30", "days31To60", "days61To90", "days90Plus"] as const;
export const OverdueBandSchema = z.enum(OVERDUE_BANDS);
export type OverdueBand = z.infer<typeof OverdueBandSchema>;

export const CustomerFinancialsSchema = z.object({
  customerId: Uuid,
  openInvoiceCount: z.number().int(),
  openInvoicesTotal: z.string(),
  oldestOpenInvoiceDate: z.string().nullable(),
  overdue: z.record(OverdueBandSchema, z.string()),
  lastPayment: z.object({ date: z.string(), amount: z.string() }).nullable(),
  /** The figures cover only the branches that the caller may see. */
  partial: z.boolean().optional(),
  /** What the customer owes at every branch: the figure that a credit limit is measured against. */
  wholeOutstanding: z.string().optional(),
  billCount: z.number().int(),
  lifetimeSpend: z.string(),
  currentYearSpend: z.string(),
  avgOrderValue: z.string(),
});
export type CustomerFinancials = z.infer<typeof CustomerFinancialsSchema>;
