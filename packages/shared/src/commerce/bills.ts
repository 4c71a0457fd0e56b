/*
 * Holds the schemas for a bill's life: creating and changing a draft, finalizing, voiding, reading
 * it back, and listing bills with their totals. The draft update is the base; creating spreads its
 * fields and adds a default, and editing an issued bill builds on it elsewhere. Reading works the
 * same way, with the detail extending the plain response and the list query extending the summary
 * query. A field added to a base therefore reaches everything built on it.
 */
import { z } from "zod";
import { BoolFlag, MoneyString } from "#shared/money/text-forms.ts";
import { fieldsSettingSchema } from "#shared/rules/custom-fields.ts";
import { BillChargeResponseSchema, BillItemResponseSchema, BillLineInputSchema } from "./bill-lines.ts";
import { PaymentInputSchema, PaymentResponseSchema } from "./bill-payments.ts";
import { DocumentFieldsSchema, documentResponseFields } from "./document-fields.ts";
import {
  dayRangeFields,
  IdList,
  listQueryFields,
  MAX_DOCUMENT_LINES,
  OptionalPhone,
  optionalText,
  PAYMENT_METHODS,
  reasonText,
  Uuid,
  UuidList,
} from "./fields.ts";
import { InvoiceSeriesFilterSchema } from "./invoice-series.ts";
import { BillPriceTierSnapshotSchema } from "./price-tiers.ts";

/**
 * The status filter and the response share this list, so a new status shows up in both.
 */
export const BILL_STATUSES = ["draft", "finalized", "voided"] as const;
export const BillStatusSchema = z.enum(BILL_STATUSES);
export type BillStatus = z.infer<typeof BillStatusSchema>;

export const BILL_SORT_FIELDS = ["date", "recent", "total", "due", "billNumber", "customerName"] as const;
export const BillSortSchema = z.enum(BILL_SORT_FIELDS);

export const AMEND_REASONS = ["wrong-item", "wrong-quantity", "wrong-price", "other"] as const;
export const AmendReasonSchema = z.enum(AMEND_REASONS);

export const BILL_PAYMENT_STATUSES = ["paid", "partial", "credit"] as const;
export const BillPaymentStatusSchema = z.enum(BILL_PAYMENT_STATUSES);

/**
 * Built from the payment methods, so a new method can be filtered by at once; "credit-acc" exists
 * only for this filter and is no method of payment.
 */
export const BILL_PAYMENT_TYPES = [...PAYMENT_METHODS, "credit-acc"] as const;
export const BillPaymentTypeSchema = z.enum(BILL_PAYMENT_TYPES);

export const BILL_DUE_BANDS = ["has-due", "no-due", "overdue"] as const;
export const BillDueBandSchema = z.enum(BILL_DUE_BANDS);

/**
 * These names are handed to the settings schema as the fields a shop can require.
 */
export const REQUIRABLE_BILL_FIELDS = [
  "saleType",
  "poReference",
  "customerEmail",
  "billingAddress",
  "shippingAddress",
  "ewayBillNumber",
  "transporterName",
  "vehicleNumber",
  "lrNumber",
  "notes",
  "terms",
] as const;
/**
 * Empty for now, yet already wired into the list and the setting below. A name added here joins
 * BILL_FIELDS without joining the requirable ones.
 */
export const HIDE_ONLY_BILL_FIELDS = [] as const;
export const BILL_FIELDS = [...REQUIRABLE_BILL_FIELDS, ...HIDE_ONLY_BILL_FIELDS] as const;
export const BillFieldsSettingSchema = fieldsSettingSchema(REQUIRABLE_BILL_FIELDS, [], HIDE_ONLY_BILL_FIELDS);

/**
 * Changes a draft. A field that is left out keeps what was saved: a default here, `lines` above all, would
 * empty the draft on an edit of its notes.
 */
export const UpdateDraftBillSchema = z.object({
  customerId: Uuid.nullish(),
  customerName: optionalText(160),
  customerPhone: OptionalPhone,
  salespersonId: Uuid.nullish(),
  priceTierId: Uuid.nullish(),
  lines: z.array(BillLineInputSchema).max(MAX_DOCUMENT_LINES).optional(),
  discountAmount: MoneyString.nullish(),
  redeemPoints: z.number().int().min(0).max(100_000_000).nullish(),
  notes: z.string().max(1000).nullish(),
  convertedFromEstimateId: Uuid.nullish(),
  invoiceSeriesId: Uuid.nullish(),
  saveAsDraft: z.boolean().optional(),
  ...DocumentFieldsSchema.shape,
});
/**
 * Lines and saveAsDraft may be left out but not sent as null, while fields such as customerId or
 * notes accept null as well. Code that applies an update has to tell an absent field from a null
 * one.
 */
export type UpdateDraftBill = z.infer<typeof UpdateDraftBillSchema>;

/**
 * The lines entry has to follow the spread, since the later key wins and replaces the optional
 * list with one that defaults to empty. A new bill has nothing saved that this default could wipe
 * out.
 */
export const CreateBillSchema = z.object({
  ...UpdateDraftBillSchema.shape,
  lines: z.array(BillLineInputSchema).max(MAX_DOCUMENT_LINES).default([]),
  idempotencyKey: Uuid.nullish(),
  createdAtClient: z.iso.datetime({ offset: true }).nullish(),
});

/**
 * Payments default to an empty list, so a bill can be finalized without one. The limit of 10 is
 * fixed here and does not follow the number of methods, as the one for recorded payments does.
 */
export const FinalizeBillSchema = z.object({
  payments: z.array(PaymentInputSchema).max(10).default([]),
  idempotencyKey: Uuid.nullish(),
});

/**
 * Blanks around the reason do not count towards its length, so " ab " is refused with the same
 * message as no reason at all.
 */
export const VoidBillSchema = z.object({ reason: reasonText("A void reason is required") });

/** An issued bill holds copies: nothing on it follows later changes of customers, tiers or settings. */
export const BillResponseSchema = z.object({
  id: Uuid,
  billNumber: z.string().nullable(),
  draftNumber: z.string().nullable(),
  invoiceSeriesId: Uuid.nullable(),
  status: BillStatusSchema,
  customerId: Uuid.nullable(),
  customerName: z.string().nullable(),
  customerPhone: z.string().nullable(),
  salespersonId: Uuid.nullable(),
  salespersonName: z.string().nullable(),
  ...BillPriceTierSnapshotSchema.shape,
  pointsRedeemed: z.number().int().optional(),
  pointsDiscount: z.string().optional(),
  ...documentResponseFields,
  amountPaid: z.string(),
  balanceDue: z.string(),
  invoiceDate: z.string().nullable(),
  dueDate: z.string().nullable(),
  amendedFromBillId: Uuid.nullable(),
  amendedFromBillNumber: z.string().nullable(),
  amendReason: AmendReasonSchema.nullable(),
  amendNote: z.string().nullable(),
  billedByName: z.string().nullable(),
  finalizedAt: z.string().nullable(),
  voidedAt: z.string().nullable(),
  voidReason: z.string().nullable(),
  restoredAt: z.string().nullable(),
  editCount: z.number().int(),
  editedAt: z.string().nullable(),
  createdAt: z.string(),
});
/**
 * Both numbers are nullable, as are the dates of finalizing and voiding, so check for null before
 * showing them. Amounts arrive as strings and must be parsed before any sum.
 */
export type BillResponse = z.infer<typeof BillResponseSchema>;

/**
 * Adds what a list does not need: the lines, charges and payments, who voided or restored the
 * bill, and the estimate it came from.
 */
export const BillDetailResponseSchema = z.object({
  ...BillResponseSchema.shape,
  items: z.array(BillItemResponseSchema),
  charges: z.array(BillChargeResponseSchema),
  payments: z.array(PaymentResponseSchema),
  voidedByName: z.string().nullable(),
  restoredByName: z.string().nullable(),
  convertedFromEstimateId: z.string().nullable(),
  convertedFromEstimateNumber: z.string().nullable(),
});
export type BillDetailResponse = z.infer<typeof BillDetailResponseSchema>;

/**
 * Takes only the search from the common list fields, because totals cover all matching bills and
 * need none of the others. Every filter may be missing or null.
 */
export const BillListSummaryQuerySchema = z.object({
  search: listQueryFields.search,
  status: BillStatusSchema.nullish(),
  customerIds: UuidList.nullish(),
  salespersonIds: UuidList.nullish(),
  createdByIds: IdList.nullish(),
  paymentStatus: BillPaymentStatusSchema.nullish(),
  paymentType: BillPaymentTypeSchema.nullish(),
  dueBand: BillDueBandSchema.nullish(),
  ...dayRangeFields,
  edited: BoolFlag.nullish(),
  invoiceSeries: InvoiceSeriesFilterSchema.nullish(),
});
export type BillListSummaryQuery = z.infer<typeof BillListSummaryQuerySchema>;

/**
 * Spreads the summary's filters, so list and totals accept the same ones. A filter that belongs to
 * both should be added to the summary query, not here.
 */
export const ListBillsQuerySchema = z.object({
  ...listQueryFields,
  ...BillListSummaryQuerySchema.shape,
  sort: BillSortSchema.nullish(),
});
export type ListBillsQuery = z.infer<typeof ListBillsQuerySchema>;

/**
 * The sums must have the form of rupee amounts such as 100 or 99.50, which is stricter than the
 * plain strings of the bill responses.
 */
export const BillListSummarySchema = z.object({
  count: z.number().int(),
  total: MoneyString,
  collected: MoneyString,
  outstanding: MoneyString,
});
export type BillListSummary = z.infer<typeof BillListSummarySchema>;

/**
 * The series may be left out but not null, unlike in the list filters, where null is accepted too.
 */
export const BillNextNumberQuerySchema = z.object({ invoiceSeries: InvoiceSeriesFilterSchema.optional() });
export type BillNextNumberQuery = z.infer<typeof BillNextNumberQuerySchema>;
