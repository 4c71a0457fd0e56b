/*
 * Describes moving stock between branches: the request that sends it, the request that receives
 * it, and the transfer as it is read back. Both requests carry quantities as decimal text and
 * share one pattern; they differ in whether zero is allowed. A transfer is sent by item, but
 * received by line.
 */
import { z } from "zod";
import { integerFromText, optionalText, Uuid } from "./fields.ts";

export const STOCK_TRANSFER_STATUSES = ["in_transit", "received", "cancelled"] as const;
export const StockTransferStatusSchema = z.enum(STOCK_TRANSFER_STATUSES);
export type StockTransferStatus = z.infer<typeof StockTransferStatusSchema>;

/** As seen from the branch that asks. */
export const STOCK_TRANSFER_DIRECTIONS = ["outgoing", "incoming"] as const;
export const StockTransferDirectionSchema = z.enum(STOCK_TRANSFER_DIRECTIONS);
export type StockTransferDirection = z.infer<typeof StockTransferDirectionSchema>;

/**
 * One to ten digits, then at most three decimals, with no sign: "2", "0" and "1.500" pass, ".5"
 * and "1.5000" do not. With abort, a text of the wrong form stops here, so checks added later, as
 * in SentQtyString, never see it and add no second message.
 */
export const ReceivedQtyString = z
  .string()
  .regex(/^\d{1,10}(\.\d{1,3})?$/, { error: "must be a quantity like 2 or 1.500", abort: true });
/**
 * Number is used just for the comparison, so "0.000" is refused like "0", and a text that passes
 * keeps its decimals as typed.
 */
export const SentQtyString = ReceivedQtyString.refine((text) => Number(text) > 0, "must be more than zero");

export const MAX_TRANSFER_LINES = 200;

export const CreateStockTransferSchema = z.object({
  toBranchId: Uuid,
  transferDate: z.iso.date().optional(),
  note: optionalText(500),
  lines: z
    .array(z.object({ itemId: Uuid, quantity: SentQtyString }))
    .min(1)
    .max(MAX_TRANSFER_LINES),
  idempotencyKey: Uuid.optional(),
});
export type CreateStockTransfer = z.infer<typeof CreateStockTransferSchema>;

/**
 * Zero is a valid quantity here, for a line of which nothing arrived. The schema does not know
 * what was sent, so it cannot compare the two quantities.
 */
export const ReceiveStockTransferSchema = z.object({
  lines: z
    .array(z.object({ lineId: Uuid, quantityReceived: ReceivedQtyString }))
    .min(1)
    .max(MAX_TRANSFER_LINES),
  note: optionalText(500),
});
export type ReceiveStockTransfer = z.infer<typeof ReceiveStockTransferSchema>;

/**
 * quantityReceived must be present, if only as null, while unitCost and value may be missing
 * altogether.
 */
export const StockTransferLineSchema = z.object({
  id: Uuid,
  itemId: Uuid,
  itemName: z.string(),
  uom: z.string(),
  quantitySent: z.string(),
  quantityReceived: z.string().nullable(),
  unitCost: z.string().optional(),
  value: z.string().optional(),
});
export type StockTransferLine = z.infer<typeof StockTransferLineSchema>;

/** Costs and values are left out for someone who may not see them. */
export const StockTransferSchema = z.object({
  id: Uuid,
  transferNumber: z.string(),
  status: StockTransferStatusSchema,
  direction: StockTransferDirectionSchema,
  fromBranchId: Uuid,
  fromBranchName: z.string(),
  toBranchId: Uuid,
  toBranchName: z.string(),
  transferDate: z.string(),
  note: z.string().nullable(),
  receiveNote: z.string().nullable(),
  dispatchedAt: z.string(),
  receivedAt: z.string().nullable(),
  cancelledAt: z.string().nullable(),
  totalValue: z.string().optional(),
  lines: z.array(StockTransferLineSchema),
});
export type StockTransfer = z.infer<typeof StockTransferSchema>;

export const StockTransferListQuerySchema = z.object({
  direction: StockTransferDirectionSchema.optional(),
  status: StockTransferStatusSchema.optional(),
  cursor: z.string().optional(),
  limit: integerFromText(1, 100).default(50),
});
/**
 * The input type, in which limit may be left out; after parsing it is there, 50 by default.
 */
export type StockTransferListQuery = z.input<typeof StockTransferListQuerySchema>;
