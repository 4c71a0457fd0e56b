/*
 * Describes estimates as they are created, changed, listed and answered. The update schema is the
 * base: creation takes its fields, drops `status`, gives `lines` a default and then demands a
 * customer. The header fields and printed copies come from the shapes that sales documents share,
 * so a change there reaches estimates too.
 */
import { z } from "zod";
import { GstTypeSchema } from "#shared/money/gst.ts";
import { MoneyString } from "#shared/money/text-forms.ts";
import { BillChargeResponseSchema, BillLineInputSchema, DocumentCustomFieldSchema } from "./bill-lines.ts";
import { DocumentFieldsSchema, documentResponseFields } from "./document-fields.ts";
import {
  dayRangeFields,
  IdList,
  listQueryFields,
  MAX_DOCUMENT_LINES,
  OptionalPhone,
  optionalText,
  Uuid,
  UuidList,
} from "./fields.ts";

export const ESTIMATE_STATUSES = ["open", "accepted", "expired", "converted"] as const;
export const EstimateStatusSchema = z.enum(ESTIMATE_STATUSES);
export type EstimateStatus = z.infer<typeof EstimateStatusSchema>;

export const ESTIMATE_SORT_FIELDS = ["date", "recent", "total", "estimateNumber", "customerName"] as const;
export const EstimateSortSchema = z.enum(ESTIMATE_SORT_FIELDS);

/**
 * The same object as the bill's line schema, so estimates accept whatever a bill line accepts.
 */
export const EstimateLineInputSchema = BillLineInputSchema;

/** An update leaves out what it does not change; a default for `lines` here would delete them all. */
export const UpdateEstimateSchema = z.object({
  customerId: Uuid.nullish(),
  customerName: optionalText(200),
  customerPhone: OptionalPhone,
  salespersonId: Uuid.nullish(),
  estimateDate: z.iso.date().nullish(),
  validUntil: z.iso.date().nullish(),
  lines: z.array(EstimateLineInputSchema).max(MAX_DOCUMENT_LINES).optional(),
  discountAmount: MoneyString.nullish(),
  notes: z.string().max(1000).nullish(),
  ...DocumentFieldsSchema.omit({ invoiceDate: true, dueDate: true }).shape,
  status: EstimateStatusSchema.nullish(),
});
export type UpdateEstimate = z.infer<typeof UpdateEstimateSchema>;

/**
 * `lines` must come after the spread, because the later key wins and replaces the optional list
 * with one that defaults to []. A `status` sent on creation is dropped, as `z.object` strips
 * unknown keys.
 */
export const EstimateFieldsSchema = z.object({
  ...UpdateEstimateSchema.omit({ status: true }).shape,
  lines: z.array(EstimateLineInputSchema).max(MAX_DOCUMENT_LINES).default([]),
});

/**
 * The check comes last because spreading a `shape` carries fields over but not refinements. It
 * tests for truth, so a name of "  ", trimmed to "", counts as missing. Updates have no such check
 * and may leave out both.
 */
export const CreateEstimateSchema = EstimateFieldsSchema.refine(
  (estimate) => Boolean(estimate.customerId || estimate.customerName),
  { path: ["customerName"], message: "Either customerId or customerName is required" },
);

/**
 * `itemId` may be null but `itemName` may not, so a line can be shown without a catalogue item.
 */
export const EstimateItemResponseSchema = z.object({
  id: Uuid,
  itemId: Uuid.nullable(),
  itemName: z.string(),
  itemCode: z.string().nullable(),
  description: z.string().nullable(),
  hsnCode: z.string().nullable(),
  uom: z.string(),
  quantity: z.string(),
  unitPrice: z.string(),
  discountAmount: z.string(),
  billDiscountShare: z.string(),
  gstRate: z.string(),
  gstType: GstTypeSchema,
  taxableValue: z.string(),
  taxAmount: z.string(),
  lineTotal: z.string(),
  position: z.number().int(),
  customFields: z.array(DocumentCustomFieldSchema),
});
export type EstimateItemResponse = z.infer<typeof EstimateItemResponseSchema>;

export const EstimateResponseSchema = z.object({
  id: Uuid,
  estimateNumber: z.string(),
  customerId: Uuid.nullable(),
  customerName: z.string().nullable(),
  customerPhone: z.string().nullable(),
  salespersonId: Uuid.nullable(),
  estimateDate: z.string(),
  validUntil: z.string().nullable(),
  status: EstimateStatusSchema,
  convertedBillId: z.string().nullable(),
  editCount: z.number().int(),
  ...documentResponseFields,
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type EstimateResponse = z.infer<typeof EstimateResponseSchema>;

export const EstimateDetailResponseSchema = z.object({
  ...EstimateResponseSchema.shape,
  items: z.array(EstimateItemResponseSchema),
  charges: z.array(BillChargeResponseSchema),
  convertedBillNumber: z.string().nullable(),
  createdByName: z.string().nullable(),
});
export type EstimateDetailResponse = z.infer<typeof EstimateDetailResponseSchema>;

/**
 * `customerIds` takes up to 50 UUIDs, as a list or as comma-separated text; `createdByIds` takes
 * ids of 1 to 64 characters that need not be UUIDs.
 */
export const ListEstimatesQuerySchema = z.object({
  ...listQueryFields,
  status: EstimateStatusSchema.nullish(),
  customerId: Uuid.nullish(),
  ...dayRangeFields,
  createdByIds: IdList.nullish(),
  customerIds: UuidList.nullish(),
  sort: EstimateSortSchema.nullish(),
});
export type ListEstimatesQuery = z.infer<typeof ListEstimatesQuerySchema>;
