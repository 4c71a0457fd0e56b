/*
 * Models the GSTR-1 return, India's statement of outward supplies, as one response: a summary of
 * the whole period and the rows of a single section. The summary lists the sections with their
 * counts, the query picks one, and `data` carries its rows, typed by the section's name. Tax
 * columns are defined once and spread into the row shapes, so a change to them reaches the totals
 * and most sections together. Amounts and rates are strings; only counts are integers.
 */
import { z } from "zod";
import {
  GstReconciliationRowSchema,
  GstRegistrationRefSchema,
  MONTH_RE,
} from "#shared/accounting/gst-periods.ts";
import { optionalText, Uuid } from "#shared/commerce/fields.ts";
import { InvoiceSeriesFilterSchema } from "#shared/commerce/invoice-series.ts";
import { SupplyKindSchema } from "#shared/money/gst.ts";

/**
 * These names are used in the query, in the summary and as the discriminator of the data, so a new
 * one also needs a member in the union of section data.
 */
export const GSTR1_SECTIONS = ["b2b", "b2cl", "b2cs", "cdnr", "cdnur", "nil", "at", "hsn", "docs"] as const;
export const Gstr1SectionSchema = z.enum(GSTR1_SECTIONS);
export type Gstr1Section = z.infer<typeof Gstr1SectionSchema>;

/**
 * `available` is separate from `count`, so a section with nothing in it can be told from one that
 * is not worked out.
 */
export const Gstr1SectionStateSchema = z.object({
  section: Gstr1SectionSchema,
  count: z.int(),
  available: z.boolean(),
});
export type Gstr1SectionState = z.infer<typeof Gstr1SectionStateSchema>;

/**
 * A supply between states bears IGST alone, so rows that can only be such supplies leave out CGST
 * and SGST.
 */
const interStateTax = { taxableValue: z.string(), igst: z.string(), totalTax: z.string() };
/**
 * Within a state the tax is split into CGST and SGST instead; a row of this shape has room for
 * either case.
 */
const tax = { ...interStateTax, cgst: z.string(), sgst: z.string() };

export const Gstr1TotalsSchema = z.object(tax);
export type Gstr1Totals = z.infer<typeof Gstr1TotalsSchema>;

/**
 * `totals` already has the credit notes taken off, so subtracting `creditNotes` from it would
 * count them twice: with 1000.00 billed and 100.00 credited, `totals` holds 900.00.
 */
export const Gstr1SummarySchema = z.object({
  gstin: z.string().nullable(),
  period: z.string(),
  /** Net of the period's credit notes. */
  totals: Gstr1TotalsSchema,
  creditNotes: Gstr1TotalsSchema.optional(),
  nilExemptNonGst: z.object({ nil: z.string(), exempt: z.string(), nonGst: z.string() }).optional(),
  recordCount: z.int(),
  sections: z.array(Gstr1SectionStateSchema),
});

export const Gstr1InvoiceTypeSchema = z.enum(["regular", "sez", "export"]);

/**
 * One row for each invoice, with `billId` to lead back to the bill. The buyer's `gstin` is
 * required here, unlike in the credit note rows, where it may be null.
 */
export const Gstr1B2bRowSchema = z.object({
  billId: Uuid,
  gstin: z.string(),
  tradeName: z.string().nullable(),
  invoiceNumber: z.string().nullable(),
  invoiceDate: z.string(),
  invoiceType: Gstr1InvoiceTypeSchema,
  ...tax,
  invoiceTotal: z.string(),
});
export type Gstr1B2bRow = z.infer<typeof Gstr1B2bRowSchema>;

/**
 * Has the place of supply where the registered buyer's row has a GSTIN, and IGST as its only tax.
 */
export const Gstr1B2clRowSchema = z.object({
  billId: Uuid,
  placeOfSupply: z.string(),
  invoiceNumber: z.string().nullable(),
  invoiceDate: z.string(),
  ...interStateTax,
  invoiceTotal: z.string(),
});
export type Gstr1B2clRow = z.infer<typeof Gstr1B2clRowSchema>;

/**
 * A sum over invoices, not a single one: there is no `billId`, and `invoiceCount` says how many
 * went into the row for its place, rate and kind of supply.
 */
export const Gstr1B2csRowSchema = z.object({
  placeOfSupply: z.string(),
  gstRate: z.string(),
  supplyKind: SupplyKindSchema,
  invoiceCount: z.int(),
  ...tax,
});
export type Gstr1B2csRow = z.infer<typeof Gstr1B2csRowSchema>;

/**
 * `nilRated` is required but `exempt` and `nonGst` may be absent, so a reader must not add them up
 * unchecked.
 */
export const Gstr1NilRowSchema = z.object({
  supplyKind: SupplyKindSchema,
  registered: z.boolean(),
  nilRated: z.string(),
  exempt: z.string().optional(),
  nonGst: z.string().optional(),
  invoiceCount: z.int(),
});
export type Gstr1NilRow = z.infer<typeof Gstr1NilRowSchema>;

/**
 * Spells out its tax columns instead of spreading the shared ones, because it has `totalValue` and
 * no `totalTax`; a change to the shared columns does not reach it.
 */
export const Gstr1HsnRowSchema = z.object({
  supplyClass: z.enum(["b2b", "b2c"]).optional(),
  hsnCode: z.string().nullable(),
  description: z.string(),
  uom: z.string(),
  quantity: z.string(),
  gstRate: z.string(),
  taxableValue: z.string(),
  igst: z.string(),
  cgst: z.string(),
  sgst: z.string(),
  totalValue: z.string(),
});
export type Gstr1HsnRow = z.infer<typeof Gstr1HsnRowSchema>;

/** A credit note is reported against the invoice it credits. */
const noteFields = {
  noteNumber: z.string(),
  noteDate: z.string(),
  originalInvoiceNumber: z.string().nullable(),
  originalInvoiceDate: z.string().nullable(),
  gstRate: z.string(),
  totalValue: z.string(),
};

export const Gstr1CdnrRowSchema = z.object({
  ...noteFields,
  customerName: z.string().nullable(),
  customerGstin: z.string().nullable(),
  ...tax,
});
export type Gstr1CdnrRow = z.infer<typeof Gstr1CdnrRowSchema>;

/**
 * Identifies no customer; the place of supply stands in that role.
 */
export const Gstr1CdnurRowSchema = z.object({ ...noteFields, placeOfSupply: z.string(), ...interStateTax });
export type Gstr1CdnurRow = z.infer<typeof Gstr1CdnurRowSchema>;

/**
 * Describes a run of numbers in a series, not one document. Both ends may be null.
 */
export const Gstr1DocsRowSchema = z.object({
  documentType: z.enum(["invoice", "credit_note"]),
  series: z.string(),
  fromNumber: z.string().nullable(),
  toNumber: z.string().nullable(),
  total: z.int(),
  cancelled: z.int(),
  netIssued: z.int(),
});
export type Gstr1DocsRow = z.infer<typeof Gstr1DocsRowSchema>;

/**
 * Both type parameters are kept in the result, so narrowing on `section` also gives `rows` the
 * right row type.
 */
const sectionData = <Section extends Gstr1Section, Row extends z.ZodType>(section: Section, row: Row) =>
  z.object({ section: z.literal(section), rows: z.array(row), totals: Gstr1TotalsSchema });

/**
 * Parsing picks the member by `section` and reports errors for that one only. For "at",
 * `z.never()` refuses every element, so just an empty list passes.
 */
export const Gstr1SectionDataSchema = z.discriminatedUnion("section", [
  sectionData("b2b", Gstr1B2bRowSchema),
  sectionData("b2cl", Gstr1B2clRowSchema),
  sectionData("b2cs", Gstr1B2csRowSchema),
  sectionData("cdnr", Gstr1CdnrRowSchema),
  sectionData("cdnur", Gstr1CdnurRowSchema),
  sectionData("nil", Gstr1NilRowSchema),
  // Advances are not computed: saying so keeps an empty list from reading as "none received".
  sectionData("at", z.never()).extend({ unavailable: z.literal(true) }),
  sectionData("hsn", Gstr1HsnRowSchema),
  sectionData("docs", Gstr1DocsRowSchema),
]);
export type Gstr1SectionData = z.infer<typeof Gstr1SectionDataSchema>;

/** Without a month: the previous one, which is being filed. */
export const Gstr1QuerySchema = z.object({
  period: z.string().regex(MONTH_RE).nullish(),
  section: Gstr1SectionSchema.nullish(),
  search: optionalText(120),
  registrationId: Uuid.nullish(),
  invoiceSeries: InvoiceSeriesFilterSchema.nullish(),
});
export type Gstr1Query = z.infer<typeof Gstr1QuerySchema>;

/**
 * The registration without its scheme, shared by the chosen one and the list to choose from.
 */
const registration = GstRegistrationRefSchema.omit({ scheme: true });

/**
 * `summary` covers every section but `data` only one, so its `totals` and those of the summary are
 * not interchangeable.
 */
export const Gstr1ResponseSchema = z.object({
  summary: Gstr1SummarySchema,
  data: Gstr1SectionDataSchema,
  /** Partial: a branch of this registration is out of view, so this is not the whole return. */
  registration: registration.extend({ partial: z.boolean() }).optional(),
  registrations: z.array(registration).optional(),
  reconciliation: z.array(GstReconciliationRowSchema).optional(),
});
export type Gstr1Response = z.infer<typeof Gstr1ResponseSchema>;
