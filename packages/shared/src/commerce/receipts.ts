import { z } from "zod";
import { MoneyString } from "#shared/money/text-forms.ts";
import { integerFromText, listQueryFields, PaymentMethodSchema, reasonText, Uuid } from "./fields.ts";

export const RECEIPT_STATUSES = ["active", "voided", "deleted"] as const;
export const ReceiptStatusSchema = z.enum(RECEIPT_STATUSES);

export const ReceiptAllocationInputSchema = z.object({ billId: Uuid, amount: MoneyString });

export const ReceiptAllocationResponseSchema = z.object({
  paymentId: Uuid,
  billId: Uuid,
  billNumber: z.string().nullable(),
  invoiceDate: z.string().nullable(),
  dueDate: z.string().nullable(),
  billTotal: z.string(),
  amount: z.string(),
  balanceAfter: z.string(),
});
export type ReceiptAllocationResponse = z.infer<typeof ReceiptAllocationResponseSchema>;

/** A receipt is refused with it, and with `owed` beside it, when the customer owes less by now than was shown. */
export const OWES_LESS_CODE = "CUSTOMER_OWES_LESS";

export const CreateReceiptSchema = z.object({
  customerId: Uuid,
  method: PaymentMethodSchema,
  amount: MoneyString,
  reference: z.string().max(120).nullish(),
  receiptDate: z.iso.date().nullish(),
  note: z.string().max(500).nullish(),
  /** What the customer owed on the screen when the amount was typed; left out, whatever is too much is an advance. */
  owedAsShown: MoneyString.optional(),
  /** Left out, the server settles the oldest invoices first; an empty list holds all of it on account. */
  allocations: z.array(ReceiptAllocationInputSchema).nullish(),
  idempotencyKey: Uuid.nullish(),
  moneyAccountId: Uuid.nullish(),
});
export type CreateReceipt = z.infer<typeof CreateReceiptSchema>;

export const VoidReceiptSchema = z.object({ reason: reasonText("A reason is required to void a receipt") });

export const ReceiptResponseSchema = z.object({
  id: Uuid,
  receiptNumber: z.string(),
  customerId: Uuid,
  customerName: z.string().nullable(),
  receiptDate: z.string(),
  method: PaymentMethodSchema,
  amount: z.string(),
  allocatedAmount: z.string(),
  unallocatedAmount: z.string(),
  reference: z.string().nullable(),
  note: z.string().nullable(),
  status: ReceiptStatusSchema,
  voidReason: z.string().nullable(),
  allocations: z.array(ReceiptAllocationResponseSchema),
  createdAt: z.string(),
  moneyAccountId: Uuid.nullable(),
});
export type ReceiptResponse = z.infer<typeof ReceiptResponseSchema>;

export const ReceiptAllocationSuggestionSchema = z.object({
  billId: Uuid,
  billNumber: z.string().nullable(),
  invoiceDate: z.string().nullable(),
  dueDate: z.string().nullable(),
  billTotal: z.string(),
  outstanding: z.string(),
  suggested: z.string(),
  daysOverdue: z.number().int(),
  /** Of another branch than the one that takes the money. */
  branchId: Uuid.optional(),
  branchName: z.string().optional(),
});
export type ReceiptAllocationSuggestion = z.infer<typeof ReceiptAllocationSuggestionSchema>;

export const ReceiptSuggestionSchema = z.object({
  customerId: Uuid,
  customerName: z.string(),
  totalOutstanding: z.string(),
  invoices: z.array(ReceiptAllocationSuggestionSchema),
  unallocatedAmount: z.string(),
});
export type ReceiptSuggestion = z.infer<typeof ReceiptSuggestionSchema>;

export const ReceiptSuggestionQuerySchema = z.object({ customerId: Uuid, amount: MoneyString });
export type ReceiptSuggestionQuery = z.infer<typeof ReceiptSuggestionQuerySchema>;

export const ListReceiptsQuerySchema = z.object({
  customerId: Uuid.nullish(),
  status: ReceiptStatusSchema.nullish(),
  from: z.iso.date().nullish(),
  to: z.iso.date().nullish(),
  cursor: z.string().nullish(),
  limit: integerFromText(1, 100)
    .nullish()
    .transform((limit) => limit ?? 25),
  withTotal: listQueryFields.withTotal,
});
export type ListReceiptsQuery = z.input<typeof ListReceiptsQuerySchema>;
