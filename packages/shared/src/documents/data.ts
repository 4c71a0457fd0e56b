import { z } from "zod";
import { TemplateDocTypeSchema } from "#shared/templates/definition.ts";

/** What a shop and a document have to print. */
export const CapabilitiesSchema = z.object({
  /** The shop is registered for GST, as far as this document goes. */
  gst: z.boolean().default(false),
  salespersons: z.boolean().default(false),
  loyalty: z.boolean().default(false),
  bank: z.boolean().default(false),
  upi: z.boolean().default(false),
  /** The document has a ship-to address of its own. */
  shipping: z.boolean().default(false),
  einvoice: z.boolean().default(false),
});
export type Capabilities = z.infer<typeof CapabilitiesSchema>;

const textOrNull = z.string().nullable().default(null);
/** Display texts by field: the part of a binding's key after its first dot. */
const section = z.record(z.string(), z.string().nullable()).default({});

export const DocumentLineSchema = z.object({
  serial: z.int().min(1),
  name: z.string(),
  code: textOrNull,
  description: textOrNull,
  hsn: textOrNull,
  batch: textOrNull,
  expiry: textOrNull,
  qty: z.string(),
  uom: textOrNull,
  rate: z.string(),
  mrp: textOrNull,
  /** All that was taken off: the line's own, its share of the bill's, and its points. */
  discount: textOrNull,
  taxableValue: textOrNull,
  gstRate: textOrNull,
  cgst: textOrNull,
  sgst: textOrNull,
  igst: textOrNull,
  cess: textOrNull,
  /** The tax that the rate does not include; null where it does. */
  taxOnTop: textOrNull,
  amount: z.string(),
  /** On purchase orders; none prints blank, never "0.00". */
  askPrice: textOrNull,
  salesperson: textOrNull,
  custom: z.record(z.string(), z.string()).default({}),
  /** The same with their labels: what no column of the layout shows stands under the name. */
  customRows: z.array(z.object({ key: z.string(), label: z.string(), value: z.string() })).default([]),
});
export type DocumentLine = z.infer<typeof DocumentLineSchema>;

export const TaxSummaryRowSchema = z.object({
  gstRate: z.string(),
  taxableValue: z.string(),
  cgst: z.string(),
  sgst: z.string(),
  igst: z.string(),
  cess: z.string(),
});
export type TaxSummaryRow = z.infer<typeof TaxSummaryRowSchema>;

export const HsnSummaryRowSchema = z.object({
  ...TaxSummaryRowSchema.shape,
  hsn: z.string(),
  qty: z.string(),
  uom: textOrNull,
});
export type HsnSummaryRow = z.infer<typeof HsnSummaryRowSchema>;

/** A credit note against the document. */
export const DocumentReturnSchema = z.object({
  number: z.string(),
  date: textOrNull,
  amount: z.string(),
  lines: z
    .array(z.object({ name: z.string(), qty: z.string(), uom: textOrNull, amount: z.string() }))
    .default([]),
});
export type DocumentReturn = z.infer<typeof DocumentReturnSchema>;

/** A document as it is printed: every value is a text that is ready to show. */
export const DocumentDataSchema = z.object({
  docType: TemplateDocTypeSchema,
  capabilities: CapabilitiesSchema,
  shop: section,
  doc: section,
  customer: section,
  shipping: section,
  supplier: section,
  /** Besides the fields that a layout can place: what the returns and their settlement come to. */
  totals: section,
  payment: section,
  bank: section,
  custom: section,
  /** The custom fields again, with their labels and in the shop's order. */
  customRows: z.array(z.object({ label: z.string(), value: z.string() })).default([]),
  lines: z.array(DocumentLineSchema).default([]),
  taxSummary: z.array(TaxSummaryRowSchema).default([]),
  hsnSummary: z.array(HsnSummaryRowSchema).default([]),
  returns: z.array(DocumentReturnSchema).default([]),
  currencySymbol: z.string().max(4).default("₹"),
});
export type DocumentData = z.infer<typeof DocumentDataSchema>;

/** Printed as they stand, in every language. */
export const RETURNS_TEXTS = {
  returns: "Returns",
  payment: "Payment",
  creditNote: "Credit note",
  lessReturns: "Less: returns",
  netAfterReturns: "Net after returns",
  paid: "Paid",
  refunded: "Refunded to customer",
  creditedToAccount: "Kept as customer's credit",
  creditApplied: "Credit applied",
  balanceDue: "Balance due",
} as const;

export interface SettlementRow {
  label: string;
  amount: string;
  sign: "" | "-";
  bold: boolean;
}

export function hasReturns(data: DocumentData): boolean {
  return data.returns.length > 0;
}

/** Whether the document says what became of its money after it was issued. */
export function showsSettlement(data: DocumentData): boolean {
  return hasReturns(data) || Boolean(data.totals.creditApplied || data.totals.creditedToAccount);
}

export function settlementRows({ totals }: DocumentData): SettlementRow[] {
  const row = (label: string, amount: string | null | undefined, sign: "" | "-" = ""): SettlementRow[] =>
    amount ? [{ label, amount, sign, bold: false }] : [];
  return [
    ...row(RETURNS_TEXTS.paid, totals.paid || "0.00"),
    ...row(RETURNS_TEXTS.refunded, totals.refunded, "-"),
    ...row(RETURNS_TEXTS.creditedToAccount, totals.creditedToAccount, "-"),
    ...row(RETURNS_TEXTS.creditApplied, totals.creditApplied),
    { label: RETURNS_TEXTS.balanceDue, amount: totals.settledBalance || "0.00", sign: "", bold: true },
  ];
}
