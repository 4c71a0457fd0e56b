import { z } from "zod";
import { RateRowSchema } from "#shared/accounting/rate-ledgers.ts";
import { Uuid } from "#shared/commerce/fields.ts";
import { StatementRangeQuerySchema } from "./statements.ts";

/** A voucher's taxable value at one rate. */
export const StatementRatePartSchema = z.object({ rate: RateRowSchema, amount: z.string() });
export type StatementRatePart = z.infer<typeof StatementRatePartSchema>;

const rowFields = {
  id: Uuid,
  /** The document's own day. */
  date: z.string(),
  reference: z.string().nullable(),
  paymentMethod: z.string().nullable(),
  note: z.string().nullable(),
  /** The account on the other side of the journal entry; null for a document without one. */
  account: z.string().nullable(),
  rates: z.array(StatementRatePartSchema).optional(),
  debit: z.string(),
  credit: z.string(),
  /** After the row. */
  balance: z.string(),
};

const StatementPartySchema = z.object({
  id: Uuid,
  name: z.string(),
  phone: z.string().nullable(),
  email: z.string().nullable(),
});

const statementFields = {
  /** From null: the whole history. */
  period: z.object({ from: z.string().nullable(), to: z.string() }),
  openingBalance: z.string(),
  totalDebit: z.string(),
  totalCredit: z.string(),
  netMovement: z.string(),
  closingBalance: z.string(),
  closingSense: z.enum(["dr", "cr"]),
  totalPaid: z.string(),
  totalReturned: z.string(),
  outstanding: z.string(),
  transactionCount: z.int(),
};

export const STATEMENT_ROW_TYPES = ["invoice", "edit", "payment", "return", "refund"] as const;
export const StatementRowTypeSchema = z.enum(STATEMENT_ROW_TYPES);
export type StatementRowType = z.infer<typeof StatementRowTypeSchema>;

/** Rows are ordered by `date`, then by `at`: a backdated receipt stands on the day it names. */
export const StatementRowSchema = z.object({
  ...rowFields,
  at: z.string(),
  type: StatementRowTypeSchema,
  billId: Uuid.nullable(),
  itemCount: z.int().nullable(),
  /** The tender's own reference, such as a UPI transaction. */
  paymentReference: z.string().nullable(),
});
export type StatementRow = z.infer<typeof StatementRowSchema>;

export const CustomerStatementCustomerSchema = StatementPartySchema;

export const CustomerStatementResponseSchema = z.object({
  ...statementFields,
  customer: CustomerStatementCustomerSchema,
  /** The undated opening balance, always before the period. */
  carriedForward: z.string(),
  rows: z.array(StatementRowSchema),
  totalBilled: z.string(),
  isOverdue: z.boolean(),
  overdueSince: z.string().nullable(),
});
export type CustomerStatementResponse = z.infer<typeof CustomerStatementResponseSchema>;

export const CustomerStatementQuerySchema = StatementRangeQuerySchema.extend({ customerId: Uuid });
export type CustomerStatementQuery = z.infer<typeof CustomerStatementQuerySchema>;

export const SUPPLIER_STATEMENT_ROW_TYPES = ["receipt", "payment", "return"] as const;
export const SupplierStatementRowTypeSchema = z.enum(SUPPLIER_STATEMENT_ROW_TYPES);
export type SupplierStatementRowType = z.infer<typeof SupplierStatementRowTypeSchema>;

/** A debit lowers what the shop owes: a payment or a debit note. */
export const SupplierStatementRowSchema = z.object({
  ...rowFields,
  type: SupplierStatementRowTypeSchema,
  purchaseReceiptId: Uuid.nullable(),
});
export type SupplierStatementRow = z.infer<typeof SupplierStatementRowSchema>;

export const SupplierStatementResponseSchema = z.object({
  ...statementFields,
  supplier: StatementPartySchema,
  rows: z.array(SupplierStatementRowSchema),
  totalReceived: z.string(),
});
export type SupplierStatementResponse = z.infer<typeof SupplierStatementResponseSchema>;

export const SupplierStatementQuerySchema = StatementRangeQuerySchema.extend({ supplierId: Uuid });
export type SupplierStatementQuery = z.infer<typeof SupplierStatementQuerySchema>;
