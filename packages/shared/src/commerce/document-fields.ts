import { z } from "zod";
import { SupplyKindSchema, TaxPolicySchema } from "#shared/money/gst.ts";
import { BillChargeInputSchema, DocumentCustomFieldSchema, DocumentCustomValueSchema } from "./bill-lines.ts";
import { MAX_DOCUMENT_CHARGES, optionalText, Uuid } from "./fields.ts";

/** The header of a sales document. No field has a default: what an edit leaves out stays as it was saved. */
export const DocumentFieldsSchema = z.object({
  invoiceDate: z.iso.date().nullish(),
  dueDate: z.iso.date().nullish(),
  poReference: optionalText(60),
  terms: z.string().max(2000).nullish(),
  charges: z.array(BillChargeInputSchema).max(MAX_DOCUMENT_CHARGES).nullish(),
  customerEmail: optionalText(160),
  customerGstin: optionalText(15),
  billingAddressLine1: optionalText(200),
  billingAddressLine2: optionalText(200),
  billingArea: optionalText(120),
  billingCity: optionalText(80),
  billingState: optionalText(80),
  billingPincode: optionalText(10),
  shippingSameAsBilling: z.boolean().nullish(),
  shippingAddressLine1: optionalText(200),
  shippingAddressLine2: optionalText(200),
  shippingArea: optionalText(120),
  shippingCity: optionalText(80),
  shippingState: optionalText(80),
  shippingPincode: optionalText(10),
  ewayBillNumber: optionalText(20),
  transporterName: optionalText(120),
  vehicleNumber: optionalText(20),
  lrNumber: optionalText(40),
  customFields: z.record(z.string(), DocumentCustomValueSchema).nullish(),
  bankAccountId: Uuid.nullish(),
  showBankDetails: z.boolean().nullish(),
  roundOff: z.boolean().nullish(),
});

export const DocumentExtrasResponseSchema = z.object({
  shippingSameAsBilling: z.boolean(),
  shippingAddressLine1: z.string().nullable(),
  shippingAddressLine2: z.string().nullable(),
  shippingArea: z.string().nullable(),
  shippingCity: z.string().nullable(),
  shippingState: z.string().nullable(),
  shippingPincode: z.string().nullable(),
  ewayBillNumber: z.string().nullable(),
  transporterName: z.string().nullable(),
  vehicleNumber: z.string().nullable(),
  lrNumber: z.string().nullable(),
  customFields: z.array(DocumentCustomFieldSchema),
});
export type DocumentExtrasResponse = z.infer<typeof DocumentExtrasResponseSchema>;

/** The bank details printed on a document, copied when it was written. */
export const BankSnapshotSchema = z.object({
  bankName: z.string().nullable(),
  bankAccountName: z.string().nullable(),
  bankAccountNumber: z.string().nullable(),
  bankIfsc: z.string().nullable(),
  bankAccountType: z.string().nullable(),
  showBankDetails: z.boolean(),
});

/** What a bill and an estimate answer alike: the figures, and copies of whatever is printed. */
export const documentResponseFields = {
  subtotal: z.string(),
  discountAmount: z.string(),
  afterTaxDiscount: z.string(),
  discountAfterTax: z.boolean(),
  taxPolicy: TaxPolicySchema,
  supplyKind: SupplyKindSchema,
  chargesTotal: z.string(),
  taxAmount: z.string(),
  roundOff: z.string(),
  roundOffWaived: z.boolean(),
  total: z.string(),
  notes: z.string().nullable(),
  poReference: z.string().nullable(),
  terms: z.string().nullable(),
  customerEmail: z.string().nullable(),
  customerGstin: z.string().nullable(),
  billingAddressLine1: z.string().nullable(),
  billingAddressLine2: z.string().nullable(),
  billingArea: z.string().nullable(),
  billingCity: z.string().nullable(),
  billingState: z.string().nullable(),
  billingPincode: z.string().nullable(),
  ...DocumentExtrasResponseSchema.shape,
  ...BankSnapshotSchema.shape,
};
