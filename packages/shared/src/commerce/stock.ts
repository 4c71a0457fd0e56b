/*
 * Checks stock requests and describes the answers about movements, levels, batches, layers and
 * prices. Quantities travel as decimal text: an adjustment is checked by SignedQtyString, while
 * the answers take any string. isLowStock and isOutOfStock turn such text into numbers just to
 * compare it, and accept the null that the stock fields of the answers may hold. In the answers a
 * nullable field must be present even when it is null, and an optional one may be missing.
 */
import { z } from "zod";
import { MoneyString } from "#shared/money/text-forms.ts";
import { BATCH_PICK_POLICIES } from "#shared/settings/inventory.ts";
import { pageQueryFields, Uuid } from "./fields.ts";

/** Stored with every movement: append only, and never give an old reason a new meaning. */
export const STOCK_REASONS = [
  "sale",
  "sales_return",
  "bill_void",
  "bill_restore",
  "bill_edit",
  "purchase_receipt",
  "purchase_return",
  "adjustment",
  "opening_balance",
  "transfer",
] as const;
/**
 * Matches the stored texts exactly, so renaming a reason would make movements saved under the old
 * name fail this check.
 */
export const StockReasonSchema = z.enum(STOCK_REASONS);
export type StockReason = z.infer<typeof StockReasonSchema>;

/**
 * The sign gives the direction: "-2" takes away, "1.500" adds, and a plus sign is refused. The
 * form is checked first, and abort keeps a malformed text from also reaching the zero check. That
 * check compares numbers, so "0.000" and "-0" are refused as well.
 */
export const SignedQtyString = z
  .string()
  .regex(/^-?\d{1,10}(\.\d{1,3})?$/, { error: "must be a signed quantity like -2 or 1.500", abort: true })
  .refine((text) => Number(text) !== 0, "a stock movement cannot be zero");

/**
 * The quantity is a change, not the new level, and it is the one field that must be given.
 * createdAtClient needs a time zone, either Z or an offset such as +05:30; a local time without
 * one is refused.
 */
export const StockAdjustmentSchema = z.object({
  qtyDelta: SignedQtyString,
  note: z.string().max(500).nullish(),
  idempotencyKey: Uuid.nullish(),
  createdAtClient: z.iso.datetime({ offset: true }).nullish(),
  unitId: Uuid.nullish(),
  packId: Uuid.nullish(),
});
export type StockAdjustment = z.infer<typeof StockAdjustmentSchema>;

/**
 * The part of a movement that fell on one batch. batchId and batchSeq can be null, and unbatched
 * says outright whether the quantity belongs to no batch.
 */
export const StockMovementBatchSchema = z.object({
  batchId: Uuid.nullable(),
  batchSeq: z.number().int().nullable(),
  supplierBatchNo: z.string().nullable(),
  unbatched: z.boolean(),
  qtyDelta: z.string(),
});
export type StockMovementBatch = z.infer<typeof StockMovementBatchSchema>;

/** One row per causing document, however many batches it drew from. */
export const StockMovementResponseSchema = z.object({
  id: Uuid,
  itemId: Uuid,
  branchId: Uuid,
  qtyDelta: z.string(),
  reason: StockReasonSchema,
  sourceType: z.string().nullable(),
  sourceId: Uuid.nullable(),
  note: z.string().nullable(),
  reference: z.string().nullable(),
  balanceAfter: z.string(),
  createdAt: z.string(),
  batches: z.array(StockMovementBatchSchema),
});
export type StockMovementResponse = z.infer<typeof StockMovementResponseSchema>;

export const ListStockMovementsQuerySchema = z.object(pageQueryFields);
export type ListStockMovementsQuery = z.infer<typeof ListStockMovementsQuerySchema>;

/**
 * The same schema object under a second name: a filter added to the movements query would be
 * accepted for price history too.
 */
export const ListPriceHistoryQuerySchema = ListStockMovementsQuerySchema;
export type ListPriceHistoryQuery = ListStockMovementsQuery;

type Quantity = string | null | undefined;

/**
 * The loose comparison with null also catches undefined, so a missing stock or alert is never low.
 * Both texts must become numbers first: as strings, "9" would sort after "10" and not count as
 * low. Equality counts, so 10 with an alert at 10.000 is low.
 */
export const isLowStock = (currentStock: Quantity, lowStockAlertQty: Quantity) =>
  currentStock != null && lowStockAlertQty != null && Number(currentStock) <= Number(lowStockAlertQty);

/**
 * Stock below zero is out as well. A stock of "0.000" with an alert at 5 is both low and out, so
 * the two checks do not exclude each other.
 */
export const isOutOfStock = (currentStock: Quantity) => currentStock != null && Number(currentStock) <= 0;

/**
 * The two flags travel beside the quantities they speak of, but the schema does not check one
 * against the other; whoever builds the answer must keep them in agreement.
 */
export const ItemStockResponseSchema = z.object({
  itemId: Uuid,
  trackInventory: z.boolean(),
  currentStock: z.string().nullable(),
  lowStockAlertQty: z.string().nullable(),
  stockUpdatedAt: z.string().nullable(),
  isLowStock: z.boolean(),
  isOutOfStock: z.boolean(),
});
export type ItemStockResponse = z.infer<typeof ItemStockResponseSchema>;

export const BranchStockResponseSchema = z.object({
  itemId: Uuid,
  branches: z.array(z.object({ branchId: Uuid, branchName: z.string(), qty: z.string().nullable() })),
});
export type BranchStockResponse = z.infer<typeof BranchStockResponseSchema>;

/**
 * previous may be null, but reconciled is always a text, so a reader can show the new quantity
 * without a check for null.
 */
export const StockReconcileResponseSchema = z.object({
  itemId: Uuid,
  previous: z.string().nullable(),
  reconciled: z.string(),
  drift: z.boolean(),
});
export type StockReconcileResponse = z.infer<typeof StockReconcileResponseSchema>;

/**
 * lowStockAlertQty may be null because one shape serves both lists of the alerts: being out of
 * stock does not depend on an alert.
 */
export const StockAlertItemSchema = z.object({
  itemId: Uuid,
  name: z.string(),
  itemCode: z.string(),
  currentStock: z.string().nullable(),
  lowStockAlertQty: z.string().nullable(),
});
export type StockAlertItem = z.infer<typeof StockAlertItemSchema>;

/**
 * The schema does not keep the lists apart, so a reader that adds up their lengths may count an
 * item twice.
 */
export const StockAlertsResponseSchema = z.object({
  lowStock: z.array(StockAlertItemSchema),
  outOfStock: z.array(StockAlertItemSchema),
});
export type StockAlertsResponse = z.infer<typeof StockAlertsResponseSchema>;

/** A batch the counter may sell from. It carries no cost, so every cashier may read it. */
export const StockBatchOptionSchema = z.object({
  id: Uuid,
  batchSeq: z.number().int(),
  qtyRemaining: z.string(),
  effectiveSellingPrice: z.string(),
  isPriced: z.boolean(),
  receivedAt: z.string(),
  expiryDate: z.string().nullable(),
  supplierBatchNo: z.string().nullable(),
  mrp: z.string().nullable(),
});
export type StockBatchOption = z.infer<typeof StockBatchOptionSchema>;

export const StockBatchOptionsResponseSchema = z.object({
  itemId: Uuid,
  policy: z.enum(BATCH_PICK_POLICIES),
  /** Only then does the counter ask which batch to sell. */
  hasPriceDivergence: z.boolean(),
  /** In the order of the shop's policy: the first is what it sells by default. */
  batches: z.array(StockBatchOptionSchema),
});
export type StockBatchOptionsResponse = z.infer<typeof StockBatchOptionsResponseSchema>;

/** Purchase prices are left out, not blanked, for someone who may not see costs. */
export const PriceHistoryEntrySchema = z.object({
  id: Uuid,
  batchId: Uuid.nullable(),
  oldPurchasePrice: z.string().nullish(),
  newPurchasePrice: z.string().nullish(),
  oldSellingPrice: z.string().nullable(),
  newSellingPrice: z.string().nullable(),
  sourceType: z.string(),
  sourceId: Uuid.nullable(),
  createdAt: z.string(),
  createdByName: z.string().nullable(),
});
export type PriceHistoryEntry = z.infer<typeof PriceHistoryEntrySchema>;

/**
 * sellingPrice is the layer's own price and null when it has none; effectiveSellingPrice is there
 * in either case, so a reader need not work it out. unitCost may be missing, and a missing cost
 * must not be read as zero.
 */
export const StockLayerSchema = z.object({
  id: Uuid,
  batchSeq: z.number().int(),
  origin: z.string(),
  qtyReceived: z.string(),
  qtyRemaining: z.string(),
  unitCost: z.string().optional(),
  sellingPrice: z.string().nullable(),
  effectiveSellingPrice: z.string(),
  receivedAt: z.string(),
  expiryDate: z.string().nullable(),
  supplierBatchNo: z.string().nullable(),
  mrp: z.string().nullable(),
});
export type StockLayer = z.infer<typeof StockLayerSchema>;

export const StockLayersResponseSchema = z.object({
  itemId: Uuid,
  itemSellingPrice: z.string(),
  layers: z.array(StockLayerSchema),
});
export type StockLayersResponse = z.infer<typeof StockLayersResponseSchema>;

/** Null takes the layer's own price away, so it must be said: a forgotten field changes no price. */
export const SetLayerPriceSchema = z.object({ sellingPrice: MoneyString.nullable() });
