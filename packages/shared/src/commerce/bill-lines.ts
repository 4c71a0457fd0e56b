/*
 * Checks the lines and extra charges that a request puts on a bill and describes how they are
 * returned. An input line is either a catalog line, which points to an item, or a custom line that
 * brings its own details; a check over the whole line keeps the two apart. Responses give amounts
 * and quantities as plain strings and are fuller than the input, with tax and totals for each
 * line.
 */
import { z } from "zod";
import { GstRateSchema, GstTypeSchema, TaxCategorySchema } from "#shared/money/gst.ts";
import { MoneyString, QtyString, UnitRateString } from "#shared/money/text-forms.ts";
import { CustomFieldTypeSchema } from "#shared/rules/custom-fields.ts";
import { optionalText, Uuid } from "./fields.ts";
import { checkLineKind } from "./line-kind.ts";

/**
 * The record holds values made of parts, such as an address { city: "Salem" }. It goes one level
 * deep, since its values must be strings. A plain text may have 500 characters; 501 are refused.
 */
export const DocumentCustomValueSchema = z.union([
  z.string().max(500),
  z.number(),
  z.boolean(),
  z.null(),
  z.record(z.string().max(80), z.string().max(300)),
]);

/** A custom field as stored on a document, with its label as it read when the value was written. */
export const DocumentCustomFieldSchema = z.object({
  key: z.string(),
  label: z.string(),
  fieldType: CustomFieldTypeSchema,
  value: z.union([
    z.string(),
    z.number(),
    z.boolean(),
    z.array(z.object({ key: z.string(), label: z.string(), value: z.string() })),
  ]),
});
export type DocumentCustomField = z.infer<typeof DocumentCustomFieldSchema>;

/**
 * A catalog line that sends one of these is refused, even with a rate of "0"; an empty unit text
 * counts as left out. The price is not in this list, so a catalog line may bring its own.
 */
const TAKEN_FROM_ITEM = ["itemName", "uom", "gstRate", "gstType"];
/**
 * A custom line has no item to fill these in, so each one that is missing gives its own error.
 */
const REQUIRED_ON_CUSTOM_LINE = ["itemName", "unitPrice", "uom", "gstRate", "gstType"];

/**
 * The fields are nearly all optional here because the two kinds of line need different ones; the
 * closing check decides what must be there. The name is trimmed before its length is checked, so a
 * name of blanks counts as empty.
 */
export const BillLineInputSchema = z
  .object({
    itemId: Uuid.nullish(),
    quantity: QtyString,
    unitId: Uuid.nullish(),
    packId: Uuid.nullish(),
    unitPrice: UnitRateString.nullish(),
    priceTierId: Uuid.nullish(),
    discountAmount: MoneyString.nullish(),
    batchId: Uuid.nullish(),
    itemName: z.string().trim().min(1).max(200).nullish(),
    uom: z.string().max(12).nullish(),
    gstRate: GstRateSchema.nullish(),
    gstType: GstTypeSchema.nullish(),
    hsnCode: optionalText(10),
    taxCategory: TaxCategorySchema.nullish(),
    description: optionalText(500),
    sourceLineId: Uuid.nullish(),
    customFields: z.record(z.string(), DocumentCustomValueSchema).nullish(),
  })
  .superRefine(checkLineKind(TAKEN_FROM_ITEM, REQUIRED_ON_CUSTOM_LINE));
export type BillLineInput = z.infer<typeof BillLineInputSchema>;

/**
 * Item, batch and unit may be null, while name, unit text and rate are required, so a line can be
 * shown without looking up its item. Fields marked optional may be missing altogether, so readers
 * must allow for that.
 */
export const BillItemResponseSchema = z.object({
  id: Uuid,
  itemId: Uuid.nullable(),
  batchId: Uuid.nullable(),
  batchSeq: z.int().optional(),
  expiryDate: z.iso.date().nullish(),
  itemName: z.string(),
  itemCode: z.string().nullable(),
  description: z.string().nullable(),
  hsnCode: z.string().nullable(),
  uom: z.string(),
  unitId: Uuid.nullable(),
  unitFactor: z.string(),
  quantity: z.string(),
  baseQuantity: z.string(),
  unitPrice: z.string(),
  priceTierId: Uuid.nullable(),
  isPriceOverridden: z.boolean(),
  discountAmount: z.string(),
  billDiscountShare: z.string(),
  pointsShare: z.string().optional(),
  gstRate: z.string(),
  gstType: GstTypeSchema,
  taxCategory: TaxCategorySchema.optional(),
  taxableValue: z.string(),
  taxAmount: z.string(),
  lineTotal: z.string(),
  position: z.number().int(),
  customFields: z.array(DocumentCustomFieldSchema),
});
export type BillItemResponse = z.infer<typeof BillItemResponseSchema>;

/**
 * A charge may leave out its GST rate and type. The label is trimmed first and must then have 1 to
 * 80 characters.
 */
export const BillChargeInputSchema = z.object({
  label: z.string().trim().min(1).max(80),
  amount: MoneyString,
  gstRate: GstRateSchema.nullish(),
  gstType: GstTypeSchema.nullish(),
});
export type BillChargeInput = z.infer<typeof BillChargeInputSchema>;

/**
 * Rate and type are always present here, unlike in the input.
 */
export const BillChargeResponseSchema = z.object({
  id: Uuid,
  label: z.string(),
  amount: z.string(),
  gstRate: z.string(),
  gstType: GstTypeSchema,
  taxableValue: z.string(),
  taxAmount: z.string(),
  total: z.string(),
  position: z.number().int(),
});
export type BillChargeResponse = z.infer<typeof BillChargeResponseSchema>;
