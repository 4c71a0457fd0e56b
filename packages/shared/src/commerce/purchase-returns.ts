/*
 * Covers goods going back to a supplier: what can still be returned from a delivery, the request
 * to return it, later edits and voiding, and the responses and list query. A return points at one
 * delivery, and its lines point at lines of that delivery rather than at items. Creating builds on
 * the edit schema, so a rule added to the edit also binds the create. In requests an optional
 * field is left out, and null is refused.
 */
import { z } from "zod";
import { BoolFlag } from "#shared/money/text-forms.ts";
import { integerFromText, SortOrderSchema, Uuid } from "./fields.ts";

export const PURCHASE_RETURN_STATUSES = ["issued", "voided", "deleted"] as const;
export const PurchaseReturnStatusSchema = z.enum(PURCHASE_RETURN_STATUSES);
export type PurchaseReturnStatus = z.infer<typeof PurchaseReturnStatusSchema>;

export const PURCHASE_RETURN_SORT_FIELDS = ["returnDate", "returnNumber", "supplier", "total"] as const;
export const PurchaseReturnSortSchema = z.enum(PURCHASE_RETURN_SORT_FIELDS);

/**
 * Digits with an optional fraction of one to three places: "2" and "1.500" pass, while "-1", ".5",
 * "1." and "1.2345" do not. The number of whole digits has no cap, so "123456789012" is accepted.
 */
const Qty = z.string().regex(/^\d+(\.\d{1,3})?$/, "expected a quantity");
/**
 * Trimming runs before the length check, so "  " shrinks to nothing and is refused, while " x "
 * becomes "x" and passes. Editing, creating and voiding share it.
 */
const reason = z.string().trim().min(1).max(200);

export const CreatePurchaseReturnLineSchema = z.object({ purchaseReceiptLineId: Uuid, quantity: Qty });
export type CreatePurchaseReturnLine = z.infer<typeof CreatePurchaseReturnLineSchema>;

/** What these requests leave out is absent, never null. */
export const EditPurchaseReturnSchema = z.object({
  returnDate: z.iso.date().optional(),
  reason,
  note: z.string().trim().max(1000).optional(),
  lines: z.array(CreatePurchaseReturnLineSchema).min(1),
});

/**
 * Takes the fields of the edit through `.shape`, which copies fields and their own checks but
 * would not carry a refinement put on the edit object as a whole. The delivery can be named here
 * alone, so an edit has no field to move a return to another one.
 */
export const CreatePurchaseReturnSchema = z.object({
  purchaseReceiptId: Uuid,
  ...EditPurchaseReturnSchema.shape,
  idempotencyKey: Uuid.optional(),
  createdAtClient: z.iso.datetime().optional(),
});

export const VoidPurchaseReturnSchema = z.object({ reason });

/**
 * `unit` may be absent as well as null, unlike the other nullable fields, which must be present.
 */
export const PurchaseReturnLineResponseSchema = z.object({
  id: Uuid,
  purchaseReceiptLineId: Uuid,
  itemId: Uuid.nullable(),
  name: z.string().nullable(),
  gstRate: z.string().nullable(),
  gstType: z.string().nullable(),
  unit: z.string().nullish(),
  quantity: z.string(),
  unitCost: z.string(),
  taxableValue: z.string(),
  taxAmount: z.string(),
  lineTotal: z.string(),
  batchId: Uuid.nullable(),
});

export const PurchaseReturnResponseSchema = z.object({
  id: Uuid,
  returnNumber: z.string(),
  purchaseReceiptId: Uuid,
  receiptNumber: z.string().nullable(),
  supplierId: Uuid.nullable(),
  supplierName: z.string().nullable(),
  returnDate: z.string(),
  reason: z.string(),
  note: z.string().nullable(),
  status: PurchaseReturnStatusSchema,
  subtotal: z.string(),
  taxAmount: z.string(),
  total: z.string(),
  voidReason: z.string().nullable(),
  editCount: z.number().int(),
  voidedAt: z.string().nullable(),
  createdAt: z.string(),
  lines: z.array(PurchaseReturnLineResponseSchema),
});
export type PurchaseReturnResponse = z.infer<typeof PurchaseReturnResponseSchema>;

/**
 * A list row is the full response with its lines swapped for their count, so a field added to the
 * response appears here too, and the server must then fill it for lists.
 */
export const PurchaseReturnListItemSchema = z.object({
  ...PurchaseReturnResponseSchema.omit({ lines: true }).shape,
  /** Valued as its delivery is, without GST, so that the two net like for like. */
  receiptValue: z.string(),
  lineCount: z.number().int(),
});
export type PurchaseReturnListItem = z.infer<typeof PurchaseReturnListItemSchema>;

/**
 * `limit` goes through `integerFromText` because query values arrive as text; the bounds are 1 and
 * 100. No default is set, so whoever reads the parsed query must handle an absent limit.
 */
export const ListPurchaseReturnsQuerySchema = z.object({
  cursor: z.string().optional(),
  limit: integerFromText(1, 100).optional(),
  supplierId: Uuid.optional(),
  purchaseReceiptId: Uuid.optional(),
  status: PurchaseReturnStatusSchema.optional(),
  from: z.iso.date().optional(),
  to: z.iso.date().optional(),
  search: z.string().trim().max(120).optional(),
  sort: PurchaseReturnSortSchema.optional(),
  order: SortOrderSchema.optional(),
  withTotal: BoolFlag.optional(),
});
export type ListPurchaseReturnsQuery = z.infer<typeof ListPurchaseReturnsQuerySchema>;

/**
 * `purchaseReceiptLineId` is the same key that a line of a create request carries, so a chosen row
 * can be turned into a request line by adding a quantity.
 */
export const ReturnableReceiptLineSchema = z.object({
  purchaseReceiptLineId: Uuid,
  itemId: Uuid.nullable(),
  name: z.string().nullable(),
  gstRate: z.string().nullable(),
  gstType: z.string().nullable(),
  unitCost: z.string(),
  unit: z.string().nullish(),
  quantityReceived: z.string(),
  quantityReturned: z.string(),
  quantityReturnable: z.string(),
});
export type ReturnableReceiptLine = z.infer<typeof ReturnableReceiptLineSchema>;

export const ReturnableReceiptSchema = z.object({
  purchaseReceiptId: Uuid,
  receiptNumber: z.string(),
  supplierId: Uuid.nullable(),
  supplierName: z.string().nullable(),
  receivedAt: z.string(),
  lines: z.array(ReturnableReceiptLineSchema),
});
export type ReturnableReceipt = z.infer<typeof ReturnableReceiptSchema>;
