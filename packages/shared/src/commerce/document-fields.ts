import { z } from "zod";
import { SupplyKindSchema, TaxPolicySchema } from "#shared/money/gst.ts";
import { recordOf } from "#shared/rules/record-of.ts";
import { BillChargeInputSchema, DocumentCustomFieldSchema, DocumentCustomValueSchema } from "./bill-lines.ts";
import { BUYER_COPIES, buyerText, byCopy, SHIPPING_COPIES } from "./buyer-copies.ts";
import { MAX_DOCUMENT_CHARGES, optionalText, Uuid } from "./fields.ts";

export const DISPATCH_FIELDS = ["ewayBillNumber", "transporterName", "vehicleNumber", "lrNumber"] as const;
export type DispatchField = (typeof DISPATCH_FIELDS)[number];

/** Who is billed, where the goods go and how: what a paper says of it beside goods and sums. */
export const paperFields = {
  ...byCopy(BUYER_COPIES, (_, field) => buyerText(field)),
  shippingSameAsBilling: z.boolean().nullish(),
  ...byCopy(SHIPPING_COPIES, (_, field) => buyerText(field)),
  ewayBillNumber: optionalText(20),
  transporterName: optionalText(120),
  vehicleNumber: optionalText(20),
  lrNumber: optionalText(40),
};

const savedText = () => z.string().nullable();

/** The same, as the server answers it. */
export const paperResponseFields = {
  ...byCopy(BUYER_COPIES, savedText),
  shippingSameAsBilling: z.boolean(),
  ...byCopy(SHIPPING_COPIES, savedText),
  ...recordOf(DISPATCH_FIELDS, savedText),
};

/** The header of a sales document. No field has a default: what an edit leaves out stays as it was saved. */
export const DocumentFieldsSchema = z.object({
  invoiceDate: z.iso.date().nullish(),
  dueDate: z.iso.date().nullish(),
  poReference: optionalText(60),
  terms: z.string().max(2000).nullish(),
  charges: z.array(BillChargeInputSchema).max(MAX_DOCUMENT_CHARGES).nullish(),
  ...paperFields,
  customFields: z.record(z.string(), DocumentCustomValueSchema).nullish(),
  bankAccountId: Uuid.nullish(),
  showBankDetails: z.boolean().nullish(),
  roundOff: z.boolean().nullish(),
});

const PaperDetailsSchema = z.object({
  ...paperResponseFields,
  customFields: z.array(DocumentCustomFieldSchema),
});
export type PaperDetails = z.infer<typeof PaperDetailsSchema>;

export const NO_PAPER_DETAILS: PaperDetails = {
  ...byCopy(BUYER_COPIES, () => null),
  shippingSameAsBilling: true,
  ...byCopy(SHIPPING_COPIES, () => null),
  ...recordOf(DISPATCH_FIELDS, () => null),
  customFields: [],
};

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
  ...PaperDetailsSchema.shape,
  ...BankSnapshotSchema.shape,
};
