import { z } from "zod";
import { GstPeriodSchema, GstReportMetaSchema } from "#shared/accounting/gst-periods.ts";
import { integerFromText, SortOrderSchema, Uuid, UuidList } from "#shared/commerce/fields.ts";
import { InvoiceSeriesFilterSchema } from "#shared/commerce/invoice-series.ts";
import { StockReasonSchema } from "#shared/commerce/stock.ts";
import { BoolFlag } from "#shared/money/text-forms.ts";

export const REPORT_COLUMN_TYPES = ["text", "money", "qty", "int", "date", "percent"] as const;
export const ReportColumnTypeSchema = z.enum(REPORT_COLUMN_TYPES);
export type ReportColumnType = z.infer<typeof ReportColumnTypeSchema>;

export const ReportColumnSchema = z.object({
  key: z.string().min(1).max(40),
  type: ReportColumnTypeSchema,
  /** Only such a key may be sent as `sort`. */
  sortable: z.boolean(),
  /** A cost or margin column, which the server leaves out for a role that may not see it. */
  cost: z.boolean().optional(),
  /** What an empty cell means here: its text is `reports.null.` and this key. */
  nullKey: z.string().min(1).max(40).optional(),
  /** The cells are codes: their texts are this key, a dot and the value. */
  labelKey: z.string().min(1).max(60).optional(),
});
export type ReportColumn = z.infer<typeof ReportColumnSchema>;

export const ReportCellSchema = z.union([z.string(), z.number()]).nullable();
export type ReportCell = z.infer<typeof ReportCellSchema>;
const cells = z.record(z.string(), ReportCellSchema);

export const ReportRowSchema = z.object({ id: z.string(), cells });
export type ReportRow = z.infer<typeof ReportRowSchema>;

export const ReportSortDirSchema = SortOrderSchema;
export type ReportSortDir = z.infer<typeof ReportSortDirSchema>;

const day = z.string().regex(/^\d{4}-\d{2}-\d{2}$/);

/** The server ignores a filter that the report does not honour. */
export const ReportTableExportQuerySchema = z.object({
  from: day.nullish(),
  to: day.nullish(),
  search: z.string().max(100).nullish(),
  sort: z.string().max(40).nullish(),
  dir: ReportSortDirSchema.nullish(),
  invoiceSeries: InvoiceSeriesFilterSchema.nullish(),
  /** GST reports cover one return period of one registration and take no dates. */
  period: GstPeriodSchema.nullish(),
  registrationId: Uuid.nullish(),
  movementType: StockReasonSchema.nullish(),
  customerIds: UuidList.nullish(),
  supplierIds: UuidList.nullish(),
  salespersonIds: UuidList.nullish(),
  status: z.string().max(40).nullish(),
});
export type ReportTableExportQuery = z.infer<typeof ReportTableExportQuerySchema>;

export const ReportTableQuerySchema = ReportTableExportQuerySchema.extend({
  cursor: z.string().max(512).nullish(),
  limit: integerFromText(1, 200).nullish(),
  withTotal: BoolFlag.nullish(),
});
export type ReportTableQuery = z.infer<typeof ReportTableQuerySchema>;

/** A report as the server defines it; `totals` and `total` cover the whole range, never one page. */
export const ReportTableSchema = z.object({
  columns: z.array(ReportColumnSchema),
  rows: z.array(ReportRowSchema),
  /** Only columns with a meaningful total. */
  totals: cells,
  sort: z.object({ key: z.string(), dir: ReportSortDirSchema }),
  nextCursor: z.string().nullable(),
  total: z.int().optional(),
  gst: GstReportMetaSchema.optional(),
  /** Each row's id is a journal entry to open. */
  drill: z.literal("journalEntry").optional(),
});
export type ReportTable = z.infer<typeof ReportTableSchema>;

export function reportColumnAlign(type: ReportColumnType): "left" | "center" | "right" {
  if (type === "int") return "center";
  return type === "text" || type === "date" ? "left" : "right";
}
