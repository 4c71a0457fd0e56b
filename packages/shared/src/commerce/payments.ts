/*
 * Describes the payments list and its query, the requests to void, delete or edit a payment, and
 * the answer that tells whether one may be edited. The list mixes four kinds of row, of which two
 * have an editability answer. That answer carries the present amount, method, reference and note,
 * the same fields that an edit request sends back. Amounts are plain text in answers and are
 * checked as money only in the edit request.
 */
import { z } from "zod";
import { MONEY_METHODS } from "#shared/accounting/money-accounts.ts";
import { MoneyString } from "#shared/money/text-forms.ts";
import { EDIT_RECORD_MODES, INVOICE_EDIT_WINDOWS } from "#shared/settings/billing.ts";
import { optionalText, pageQueryFields, reasonText, Uuid } from "./fields.ts";

/**
 * The list filter has its own, coarser words, three against four, and only `refund` occurs in
 * both; a row's kind cannot be passed on as the filter's type.
 */
export const PAYMENT_ROW_KINDS = ["receipt", "collection", "supplier_payment", "refund"] as const;
export const PaymentRowKindSchema = z.enum(PAYMENT_ROW_KINDS);

export const PAYMENT_LIST_TYPES = ["received", "paid", "refund"] as const;
export const PaymentListTypeSchema = z.enum(PAYMENT_LIST_TYPES);
export type PaymentListType = z.infer<typeof PaymentListTypeSchema>;

export const PAYMENT_ROW_STATUSES = ["active", "voided"] as const;
export const PaymentRowStatusSchema = z.enum(PAYMENT_ROW_STATUSES);
export type PaymentRowStatus = z.infer<typeof PaymentRowStatusSchema>;

/**
 * A subset of the row kinds: a `collection` or `refund` is refused as the kind of an editability
 * answer.
 */
export const PAYMENT_EDIT_KINDS = ["receipt", "supplier_payment"] as const;
export const PaymentEditKindSchema = z.enum(PAYMENT_EDIT_KINDS);
export type PaymentEditKind = z.infer<typeof PaymentEditKindSchema>;

/**
 * Sent with an edit that raises the amount. The schema does not know the old amount, so it cannot
 * demand this field and leaves it optional.
 */
export const PAYMENT_INCREASE_ACTIONS = ["spread", "advance"] as const;
export const PaymentIncreaseActionSchema = z.enum(PAYMENT_INCREASE_ACTIONS);
export type PaymentIncreaseAction = z.infer<typeof PaymentIncreaseActionSchema>;

/**
 * Serves both editing and deleting, which are answered separately, so a payment can be closed to
 * one and open to the other; null stands for no block.
 */
export const PAYMENT_EDIT_BLOCKS = [
  "disabled",
  "voided",
  "outside-window",
  "cross-branch",
  "advance",
] as const;
export const PaymentEditBlockSchema = z.enum(PAYMENT_EDIT_BLOCKS);

/**
 * `method` is free text here, while an edit accepts only the known money methods, so a row's
 * method may not fit an edit request. Party, document and number can each be null.
 */
export const PaymentRowSchema = z.object({
  id: Uuid,
  kind: PaymentRowKindSchema,
  direction: z.enum(["in", "out"]),
  date: z.string(),
  number: z.string().nullable(),
  partyType: z.enum(["customer", "supplier"]).nullable(),
  partyId: Uuid.nullable(),
  partyName: z.string().nullable(),
  documentId: Uuid.nullable(),
  documentNumber: z.string().nullable(),
  method: z.string(),
  amount: z.string(),
  status: PaymentRowStatusSchema,
  reference: z.string().nullable(),
  journalEntryId: Uuid.nullable(),
  voidable: z.boolean(),
  /** Whether rows of this kind can be edited; whether this one may be, its editability answers. */
  editable: z.boolean(),
  edited: z.boolean(),
});
export type PaymentRow = z.infer<typeof PaymentRowSchema>;

export const ListPaymentsQuerySchema = z.object({
  ...pageQueryFields,
  type: PaymentListTypeSchema.nullish(),
  status: PaymentRowStatusSchema.nullish(),
  search: optionalText(100),
  from: z.iso.date().nullish(),
  to: z.iso.date().nullish(),
});
export type ListPaymentsQuery = z.infer<typeof ListPaymentsQuerySchema>;

/**
 * Kept apart from the deletion schema so that the message names the action that was refused.
 */
export const VoidPaymentSchema = z.object({ reason: reasonText("A reason is required to void a payment") });

export const DeletePaymentSchema = z.object({
  reason: reasonText("A reason is required to delete a payment"),
});

/**
 * Not a partial update: `amount` and `method` must be sent even when unchanged, so `{ amount: "5",
 * method: "cheque" }` passes and `{ amount: "5" }` does not.
 */
export const EditPaymentSchema = z.object({
  amount: MoneyString,
  method: z.enum(MONEY_METHODS),
  reference: optionalText(120),
  note: optionalText(300),
  /** Where the extra of a higher amount goes. */
  increase: PaymentIncreaseActionSchema.optional(),
  moneyAccountId: Uuid.nullish(),
});
export type EditPayment = z.infer<typeof EditPaymentSchema>;

export const PaymentEditAllocationSchema = z.object({
  documentId: Uuid,
  documentNumber: z.string().nullable(),
  date: z.string().nullable(),
  amount: z.string(),
});

/**
 * `maxAmount` may be null, so a reader must not compare with it before checking.
 */
export const PaymentEditabilitySchema = z.object({
  kind: PaymentEditKindSchema,
  id: Uuid,
  number: z.string(),
  partyName: z.string().nullable(),
  editBlockedReason: PaymentEditBlockSchema.nullable(),
  deleteBlockedReason: PaymentEditBlockSchema.nullable(),
  recordMode: z.enum(EDIT_RECORD_MODES),
  window: z.enum(INVOICE_EDIT_WINDOWS),
  editableUntil: z.string(),
  amount: z.string(),
  method: z.enum(MONEY_METHODS),
  reference: z.string().nullable(),
  note: z.string().nullable(),
  /** What a lower amount uses up first; then it releases the allocations in their order, newest first. */
  unallocated: z.string(),
  allocations: z.array(PaymentEditAllocationSchema),
  openDue: z.string(),
  maxAmount: z.string().nullable(),
});
export type PaymentEditability = z.infer<typeof PaymentEditabilitySchema>;
