/*
 * Describes the payments taken on a bill, as sent and as returned. A request may carry one payment
 * by itself or a list of them, and both forms use the same payment shape.
 */
import { z } from "zod";
import { MoneyString } from "#shared/money/text-forms.ts";
import { PAYMENT_METHODS, PaymentMethodSchema, Uuid } from "./fields.ts";

export const PaymentInputSchema = z.object({
  method: PaymentMethodSchema,
  amount: MoneyString,
  reference: z.string().max(120).nullish(),
  idempotencyKey: Uuid.nullish(),
  moneyAccountId: Uuid.nullish(),
});
export type PaymentInput = z.infer<typeof PaymentInputSchema>;

export const RecordPaymentSchema = PaymentInputSchema;

/**
 * The limit follows the number of payment methods, but nothing here stops one method from
 * appearing twice.
 */
export const RecordPaymentsSchema = z.object({
  payments: z.array(PaymentInputSchema).min(1).max(PAYMENT_METHODS.length),
});
export type RecordPayments = z.infer<typeof RecordPaymentsSchema>;

/**
 * The list form is tried first. A single payment has no payments field, fails there and is matched
 * by the second form.
 */
export const RecordBillPaymentRequestSchema = z.union([RecordPaymentsSchema, RecordPaymentSchema]);

export const PaymentResponseSchema = z.object({
  id: Uuid,
  method: PaymentMethodSchema,
  amount: z.string(),
  reference: z.string().nullable(),
  createdByName: z.string().nullable(),
  createdAt: z.string(),
  moneyAccountId: Uuid.nullable(),
});
export type PaymentResponse = z.infer<typeof PaymentResponseSchema>;
