import { z } from "zod";
import { DocumentCustomFieldSchema } from "#shared/commerce/bill-lines.ts";
import { paperFields } from "#shared/commerce/document-fields.ts";
import {
  MAX_DOCUMENT_CHARGES,
  MAX_DOCUMENT_LINES,
  optionalText,
  PaymentMethodSchema,
  Uuid,
} from "#shared/commerce/fields.ts";
import {
  GstRateSchema,
  GstTypeSchema,
  SupplyKindSchema,
  TaxCategorySchema,
  TaxPolicySchema,
} from "#shared/money/gst.ts";
import { MoneyString, QtyString, UnitRateString } from "#shared/money/text-forms.ts";

// Pushed records only ever gain optional fields: a counter built before a field existed must still get its
// documents into the books.

const optionalUuid = Uuid.nullish();
const isoTime = z.iso.datetime();
const isoDate = z.iso.date();
const words = (max: number) => z.string().normalize().trim().min(1).max(max);
const position = z.number().int().min(0);

export const OfflineBillLineSchema = z.object({
  id: Uuid,
  itemId: Uuid.nullable(),
  itemName: words(200),
  itemCode: optionalText(60),
  description: optionalText(500),
  hsnCode: optionalText(10),
  uom: z.string().max(12),
  unitId: optionalUuid,
  /** Stock units in one sold unit at the moment of sale; a later change of the item must not alter it. */
  unitFactor: z.string().regex(/^\d{1,6}(\.\d{1,6})?$/),
  quantity: QtyString,
  baseQuantity: QtyString,
  unitPrice: UnitRateString,
  discountAmount: MoneyString,
  gstRate: GstRateSchema,
  gstType: GstTypeSchema,
  taxableValue: MoneyString,
  taxAmount: MoneyString,
  lineTotal: MoneyString,
  billDiscountShare: MoneyString.optional(),
  batchId: optionalUuid,
  position,
  customFields: z.array(DocumentCustomFieldSchema).optional(),
  taxCategory: TaxCategorySchema.optional(),
});
export type OfflineBillLine = z.infer<typeof OfflineBillLineSchema>;

export const OfflineBillChargeSchema = z.object({
  id: Uuid,
  label: words(120),
  amount: MoneyString,
  gstRate: GstRateSchema,
  gstType: GstTypeSchema,
  taxableValue: MoneyString,
  taxAmount: MoneyString,
  total: MoneyString,
  position,
});

export const OfflineCartPaymentSchema = z.object({
  method: PaymentMethodSchema,
  amount: MoneyString,
  reference: optionalText(120),
  moneyAccountId: optionalUuid,
});
export type OfflineCartPayment = z.infer<typeof OfflineCartPaymentSchema>;

export const OfflinePaymentSchema = z.object({
  id: Uuid,
  idempotencyKey: Uuid,
  ...OfflineCartPaymentSchema.shape,
  createdAtClient: isoTime,
});

export const OfflineBillTotalsSchema = z.object({
  subtotal: MoneyString,
  discountAmount: MoneyString,
  taxAmount: MoneyString,
  roundOff: z.string().regex(/^-?\d{1,10}(\.\d{1,2})?$/, "must be a signed rupee amount"),
  total: MoneyString,
  afterTaxDiscount: MoneyString.optional(),
});

export const OfflineDocumentNumberSchema = z.object({
  number: words(40),
  seriesCode: words(2),
  financialYear: z.string().regex(/^\d{4}$/, "must be the 4-digit FY key, e.g. 2627"),
  /** The period that the sequence was drawn from; absent when that is the financial year. */
  seriesPeriod: words(8).optional(),
  seq: z.number().int().min(1),
});

/** The additional details as the receipt printed them. */
export const OfflineDocumentDetailsSchema = z.object({
  ...paperFields,
  customFields: z.array(DocumentCustomFieldSchema).max(50).default([]),
});
export type OfflineDocumentDetails = z.infer<typeof OfflineDocumentDetailsSchema>;

const customer = {
  customerId: optionalUuid,
  customerName: optionalText(160),
  customerPhone: optionalText(20),
};
const salesperson = {
  salespersonId: optionalUuid,
  salespersonName: optionalText(160),
};
const notes = z.string().max(1000).nullish();

const pushedDocument = {
  id: Uuid,
  idempotencyKey: Uuid,
  deviceId: Uuid,
  branchId: Uuid.optional(),
  number: OfflineDocumentNumberSchema,
  ...customer,
  ...salesperson,
  notes,
  lines: z.array(OfflineBillLineSchema).min(1).max(MAX_DOCUMENT_LINES),
  charges: z.array(OfflineBillChargeSchema).max(MAX_DOCUMENT_CHARGES).default([]),
  totals: OfflineBillTotalsSchema,
  discountAfterTax: z.boolean().optional(),
  createdAtClient: isoTime,
};
const taxTreatment = {
  taxPolicy: TaxPolicySchema.optional(),
  supplyKind: SupplyKindSchema.optional(),
};

/** POST /api/v1/sync/bills */
export const OfflineBillSchema = z.object({
  ...pushedDocument,
  ...taxTreatment,
  billedByName: optionalText(160),
  /** Whose sale it is: somebody else may be signed in when it is delivered. */
  billedById: optionalText(80),
  invoiceDate: isoDate,
  dueDate: isoDate.nullish(),
  payments: z.array(OfflinePaymentSchema).max(10).default([]),
  convertedFromEstimateId: optionalUuid,
  document: OfflineDocumentDetailsSchema.optional(),
  /** Null or absent for the standard series. */
  invoiceSeriesId: optionalUuid,
  shareToken: Uuid.optional(),
  finalizedAtClient: isoTime,
});
export type OfflineBill = z.infer<typeof OfflineBillSchema>;

/** POST /api/v1/sync/estimates */
export const OfflineEstimateSchema = z.object({
  ...pushedDocument,
  ...taxTreatment,
  estimateDate: isoDate,
  validTill: isoDate.nullish(),
});
export type OfflineEstimate = z.infer<typeof OfflineEstimateSchema>;

/** POST /api/v1/sync/drafts */
export const OfflineSavedDraftSchema = z.object({ ...pushedDocument, invoiceDate: isoDate });
export type OfflineSavedDraft = z.infer<typeof OfflineSavedDraftSchema>;

/** What the page sends for a quick customer. The phone is what the server merges on. */
export const OfflineCustomerDraftSchema = z.object({ name: words(160), phone: words(20) });
export type OfflineCustomerDraft = z.infer<typeof OfflineCustomerDraftSchema>;

/** POST /api/v1/sync/customers */
export const OfflineCustomerSchema = z.object({
  id: Uuid,
  idempotencyKey: Uuid,
  deviceId: Uuid,
  ...OfflineCustomerDraftSchema.shape,
  createdAtClient: isoTime,
});
export type OfflineCustomer = z.infer<typeof OfflineCustomerSchema>;

export const OfflineCartLineSchema = z.object({
  itemId: Uuid,
  quantity: QtyString,
  /** A price typed over the catalogue's. */
  unitPrice: UnitRateString.optional(),
  discountAmount: MoneyString.optional(),
  description: optionalText(500),
  customFields: z.array(DocumentCustomFieldSchema).optional(),
});
export type OfflineCartLine = z.infer<typeof OfflineCartLineSchema>;

const cart = {
  lines: z
    .array(OfflineCartLineSchema)
    .min(1)
    .max(
      MAX_DOCUMENT_LINES,
      `A document holds up to ${MAX_DOCUMENT_LINES} lines. Put the other goods on a second one`,
    ),
  ...customer,
  ...salesperson,
  notes,
  billDiscount: MoneyString.optional(),
  /** False when the cashier switched rounding off for this document; otherwise the shop's rule holds. */
  roundOff: z.boolean().optional(),
  /** The page's own ids of the lines, by which the counter knows a document that it has made already. */
  lineIds: z.array(z.string().min(1).max(80)).max(200).optional(),
};

/** The bill as the page hands it over, before it is priced. */
export const OfflineCartSchema = z.object({
  ...cart,
  convertedFromEstimateId: optionalUuid,
  billedByName: optionalText(160),
  payments: z.array(OfflineCartPaymentSchema).max(10).optional(),
  /** What the customer was asked for: a bill over another sum gets no number. */
  agreedTotal: MoneyString.optional(),
  document: OfflineDocumentDetailsSchema.optional(),
  /** Absent for the branch's default series, null for the standard one. */
  invoiceSeriesId: optionalUuid,
});
export type OfflineCart = z.infer<typeof OfflineCartSchema>;

/** What the counter would write, in place of a bill over another sum than the agreed one. */
export type OfflineReckoning = Pick<OfflineBill, "lines" | "totals" | "taxPolicy" | "supplyKind"> & {
  number: null;
};

/** A line of the page's that stands on a bill, draft or estimate made on this counter. */
export interface SoldLine {
  lineId: string;
  billNumber: string;
}

export const OfflineEstimateDraftSchema = z.object({ ...cart, validTill: isoDate.nullish() });
export type OfflineEstimateDraft = z.infer<typeof OfflineEstimateDraftSchema>;

export const OfflineSavedDraftCartSchema = z.object(cart);
export type OfflineSavedDraftCart = z.infer<typeof OfflineSavedDraftCartSchema>;

const receipt = { number: z.string(), replayed: z.boolean(), ingestedAt: isoTime };

export const OfflineBillReceiptSchema = z.object({ billId: Uuid, ...receipt });
export type OfflineBillReceipt = z.infer<typeof OfflineBillReceiptSchema>;

export const OfflineSavedDraftReceiptSchema = OfflineBillReceiptSchema;

export const OfflineEstimateReceiptSchema = z.object({ estimateId: Uuid, ...receipt });

export const OfflineCustomerReceiptSchema = z.object({
  localId: Uuid,
  /** Another id than the local one when the phone number already belonged to a customer. */
  customerId: Uuid,
  collapsed: z.boolean(),
  replayed: z.boolean(),
  name: z.string(),
});
export type OfflineCustomerReceipt = z.infer<typeof OfflineCustomerReceiptSchema>;

/** The document itself is refused: it is set aside instead of being sent again and again. */
export const INGEST_PERMANENT_REFUSAL_CODES = [
  "VALIDATION_ERROR",
  "CONFLICT",
  "NOT_FOUND",
  "DEVICE_REVOKED",
  "DEVICE_NOT_ENROLLED",
  "DEVICE_SERIES_MISMATCH",
  "BRANCH_MISMATCH",
  "INVOICE_SERIES_UNAVAILABLE",
] as const;
