import { z } from "zod";
import { requiredText, Uuid } from "./fields.ts";

export const INVOICE_SERIES_PREFIX_PATTERN = /^[A-Z][A-Z0-9]{0,2}$/;
export const INVOICE_SERIES_PREFIX_MAX_LENGTH = 3;
export const INVOICE_SERIES_NAME_MAX_LENGTH = 40;
/** Besides the standard series, retired ones included. */
export const MAX_INVOICE_SERIES_PER_BRANCH = 5;
export const STANDARD_INVOICE_SERIES = "standard";
export const ALL_INVOICE_SERIES = "all";
export const INVOICE_SERIES_PREFIX_FILTER = "prefix:";

export const InvoiceSeriesPrefixSchema = z
  .string()
  .trim()
  .toUpperCase()
  .regex(INVOICE_SERIES_PREFIX_PATTERN, "Use 1–3 letters or digits, starting with a letter");

export const InvoiceSeriesSchema = z.object({
  id: Uuid,
  branchId: Uuid,
  prefix: z.string(),
  name: z.string(),
  isDefault: z.boolean(),
  retired: z.boolean(),
  used: z.boolean(),
});
export type InvoiceSeries = z.infer<typeof InvoiceSeriesSchema>;

export const InvoiceSeriesListSchema = z.object({ series: z.array(InvoiceSeriesSchema) });
export type InvoiceSeriesList = z.infer<typeof InvoiceSeriesListSchema>;

export const CreateInvoiceSeriesSchema = z.object({
  branchId: Uuid,
  prefix: InvoiceSeriesPrefixSchema,
  name: requiredText("Give the series a name", 1, INVOICE_SERIES_NAME_MAX_LENGTH),
  isDefault: z.boolean().optional(),
});

export const UpdateInvoiceSeriesSchema = z.object({
  name: z.string().trim().min(1).max(INVOICE_SERIES_NAME_MAX_LENGTH).optional(),
  retired: z.boolean().optional(),
  isDefault: z.boolean().optional(),
});
export type UpdateInvoiceSeries = z.infer<typeof UpdateInvoiceSeriesSchema>;

/** "standard", a series id, or the series of every branch with one prefix. */
export const InvoiceSeriesFilterSchema = z.union([
  z.literal(STANDARD_INVOICE_SERIES),
  Uuid,
  z.string().regex(/^prefix:[A-Z][A-Z0-9]{0,2}$/),
]);

/** The key under which a series counts its numbers. */
export const invoiceSeriesDocKey = (seriesId?: string | null) =>
  seriesId ? `invoice:${seriesId}` : "invoice";

export const seriesPrefixFilter = (prefix: string) => `${INVOICE_SERIES_PREFIX_FILTER}${prefix}`;

/** Nothing chosen leaves the field out (the branch's default series); null asks for the standard series. */
export function billSeriesFields(chosen?: string | null): { invoiceSeriesId?: string | null } {
  if (!chosen) return {};
  return { invoiceSeriesId: chosen === STANDARD_INVOICE_SERIES ? null : chosen };
}
