import { z } from "zod";
import { Uuid } from "./fields.ts";

export const SUPPLIER_LEDGER_ROW_TYPES = ["receipt", "payment"] as const;
export const SupplierLedgerRowTypeSchema = z.enum(SUPPLIER_LEDGER_ROW_TYPES);

export const SupplierLedgerRowSchema = z.object({
  id: Uuid,
  date: z.string(),
  type: SupplierLedgerRowTypeSchema,
  reference: z.string().nullable(),
  method: z.string().nullable(),
  /** The purchase orders that a payment settled; empty means not stated, never that it settled nothing. */
  settles: z.array(z.string()),
  debit: z.string(),
  credit: z.string(),
  balance: z.string(),
});
export type SupplierLedgerRow = z.infer<typeof SupplierLedgerRowSchema>;

/** A delivery that is not yet fully paid. */
export const SupplierOutstandingReceiptSchema = z.object({
  purchaseReceiptId: Uuid,
  receiptNumber: z.string(),
  poNumber: z.string().nullable(),
  receivedAt: z.string(),
  dueDate: z.string(),
  receiptValue: z.string(),
  paid: z.string(),
  outstanding: z.string(),
  daysOverdue: z.number().int(),
  branchId: Uuid.optional(),
  branchName: z.string().optional(),
});
export type SupplierOutstandingReceipt = z.infer<typeof SupplierOutstandingReceiptSchema>;

/** Payable, ledger and open deliveries come together, so that they describe one state of the books. */
export const SupplierSummaryResponseSchema = z.object({
  supplierId: Uuid,
  lifetimePurchases: z.string(),
  orderCount: z.number().int(),
  avgOrderValue: z.string(),
  payable: z.string(),
  totalPaid: z.string(),
  lastPurchaseDate: z.string().nullable(),
  ledger: z.array(SupplierLedgerRowSchema),
  outstanding: z.array(SupplierOutstandingReceiptSchema),
});
export type SupplierSummaryResponse = z.infer<typeof SupplierSummaryResponseSchema>;
