import { z } from "zod";

/**
 * The business event behind a journal entry. An entry is unique by its source type and source id, so every
 * reversal, restore and edit of a document has a type of its own. New types go to the end; none is reused.
 */
export const JOURNAL_SOURCE_TYPES = [
  "bill",
  "bill_void",
  "bill_restore",
  "payment",
  "payment_void",
  "expense",
  "expense_void",
  "expense_settlement",
  "expense_settlement_void",
  "purchase",
  "purchase_receipt",
  "purchase_return",
  "supplier_payment",
  "supplier_payment_void",
  "sales_return",
  "sales_return_void",
  "commission",
  "commission_void",
  "commission_payment",
  "commission_restore",
  "receipt",
  "receipt_void",
  "loyalty_accrual",
  "loyalty_reversal",
  "loyalty_restore",
  "bill_edit",
  "bill_edit_reversal",
  "bill_edit_release",
  "commission_edit",
  "loyalty_edit",
  "receipt_edit",
  "supplier_payment_edit",
  "sales_return_edit",
  "sales_return_edit_reversal",
  "purchase_return_edit",
  "purchase_return_edit_reversal",
  "purchase_receipt_edit",
  "purchase_receipt_edit_reversal",
  "manual",
  "opening_balance",
  "stock_transfer",
  "stock_transfer_receipt",
  "stock_transfer_cancel",
  "voucher",
  "voucher_void",
  "voucher_edit",
  "gst_settlement",
  "gst_settlement_void",
  "stock_cost_correction",
  "credit_used",
] as const;
export const JournalSourceTypeSchema = z.enum(JOURNAL_SOURCE_TYPES);
export type JournalSourceType = z.infer<typeof JournalSourceTypeSchema>;

export const JOURNAL_ORIGINS = ["auto", "manual"] as const;
export const JournalOriginSchema = z.enum(JOURNAL_ORIGINS);
export type JournalOrigin = z.infer<typeof JournalOriginSchema>;

export const MANUAL_JOURNAL_SOURCES = ["manual", "voucher", "voucher_void", "voucher_edit"] as const;

export function isManualJournalSource(source: JournalSourceType): boolean {
  return MANUAL_JOURNAL_SOURCES.some((manual) => manual === source);
}
