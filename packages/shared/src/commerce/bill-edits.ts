/*
 * Describes the edit of a bill that has already been issued and the answer that tells whether and
 * how it may be edited. The edit builds on the draft's fields minus those an issued bill must
 * keep, then replaces the optional lines with a required list of at least one. That replacement
 * works only because it comes after the spread.
 */
import { z } from "zod";
import { MoneyString } from "#shared/money/text-forms.ts";
import { EDIT_RECORD_MODES, INVOICE_EDIT_WINDOWS } from "#shared/settings/billing.ts";
import { BillLineInputSchema } from "./bill-lines.ts";
import { UpdateDraftBillSchema } from "./bills.ts";
import { MAX_DOCUMENT_LINES, PaymentMethodSchema, Uuid } from "./fields.ts";

/**
 * Has no idempotency key, unlike a payment recorded by itself.
 */
export const EditTenderSchema = z.object({
  method: PaymentMethodSchema,
  amount: MoneyString,
  reference: z.string().max(120).nullish(),
  moneyAccountId: Uuid.nullish(),
});
export type EditTender = z.infer<typeof EditTenderSchema>;

/**
 * The two choices for the excess of an edit; the edit may also leave the choice out.
 */
export const EDIT_EXCESS_ACTIONS = ["refund", "advance"] as const;
export const EditExcessActionSchema = z.enum(EDIT_EXCESS_ACTIONS);
export type EditExcessAction = z.infer<typeof EditExcessActionSchema>;

/** The whole bill as it should stand. Its series is part of the number, which an edit keeps. */
export const EditIssuedBillSchema = z.object({
  ...UpdateDraftBillSchema.omit({ saveAsDraft: true, convertedFromEstimateId: true, invoiceSeriesId: true })
    .shape,
  lines: z.array(BillLineInputSchema).min(1).max(MAX_DOCUMENT_LINES),
  tenders: z.array(EditTenderSchema).max(10).nullish(),
  excess: EditExcessActionSchema.nullish(),
  refundMethod: PaymentMethodSchema.nullish(),
});
export type EditIssuedBill = z.infer<typeof EditIssuedBillSchema>;

export const BILL_EDIT_BLOCKS = [
  "disabled",
  "not-issued",
  "voided",
  "has-return",
  "outside-window",
  "paid",
] as const;
/**
 * Shared with the editability answer below, where null takes the place of a reason.
 */
export const BillEditBlockSchema = z.enum(BILL_EDIT_BLOCKS);
export type BillEditBlock = z.infer<typeof BillEditBlockSchema>;

/**
 * Sends the limits along with the verdict, such as the earliest and latest invoice date.
 */
export const BillEditabilitySchema = z.object({
  blockedReason: BillEditBlockSchema.nullable(),
  allowTenders: z.boolean(),
  customerLocked: z.boolean(),
  recordMode: z.enum(EDIT_RECORD_MODES),
  window: z.enum(INVOICE_EDIT_WINDOWS),
  editableUntil: z.string(),
  allocated: z.string(),
  tenders: z.array(EditTenderSchema),
  minInvoiceDate: z.string(),
  maxInvoiceDate: z.string(),
});
export type BillEditability = z.infer<typeof BillEditabilitySchema>;
