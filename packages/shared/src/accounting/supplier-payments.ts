import { z } from "zod";
import { optionalText, Uuid } from "#shared/commerce/fields.ts";
import { MoneyString } from "#shared/money/text-forms.ts";
import { MONEY_OUT_METHODS } from "./money-accounts.ts";

export const SUPPLIER_PAYMENT_METHODS = MONEY_OUT_METHODS;
export const SupplierPaymentMethodSchema = z.enum(SUPPLIER_PAYMENT_METHODS);
export type SupplierPaymentMethod = z.infer<typeof SupplierPaymentMethodSchema>;

export const SupplierPaymentAllocationInputSchema = z.object({
  purchaseReceiptId: Uuid,
  amount: MoneyString,
});

export const SupplierPaymentInputSchema = z.object({
  amount: z.string().regex(/^\d{1,10}(\.\d{1,2})?$/, "must be a rupee amount like 5000 or 5000.50"),
  paymentMethod: SupplierPaymentMethodSchema,
  paymentDate: z.iso.date(),
  /** Left out, the shop's money routing chooses by the method. */
  paidFromAccountId: Uuid.nullish(),
  memo: optionalText(300),
  /** Left out, the oldest deliveries are settled first; an empty list settles none of them. */
  allocations: z.array(SupplierPaymentAllocationInputSchema).max(100).optional(),
  idempotencyKey: Uuid.optional(),
  /** Holds what is paid beyond the payable as an advance, where it would be refused otherwise. */
  allowAdvance: z.boolean().optional(),
});
export type SupplierPaymentInput = z.infer<typeof SupplierPaymentInputSchema>;

export const SupplierPaymentAllocationSchema = z.object({
  purchaseReceiptId: Uuid,
  poNumber: z.string().nullable(),
  receivedAt: z.string(),
  amount: z.string(),
});

export const SupplierPaymentResponseSchema = z.object({
  supplierId: Uuid,
  supplierName: z.string(),
  paymentNumber: z.string(),
  paymentId: Uuid,
  amount: z.string(),
  paymentMethod: SupplierPaymentMethodSchema,
  paymentDate: z.string(),
  journalEntryId: Uuid,
  entryNumber: z.string(),
  allocations: z.array(SupplierPaymentAllocationSchema),
  /** Paid against the payable with no receipt behind it, such as an opening balance. */
  unallocatedAmount: z.string(),
  /** Paid beyond what was owed. */
  advanceAmount: z.string(),
  balanceAfter: z.string(),
});
export type SupplierPaymentResponse = z.infer<typeof SupplierPaymentResponseSchema>;
