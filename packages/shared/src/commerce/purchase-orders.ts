/*
 * Describes purchase orders as they are sent in, listed and returned. Create and update share the
 * line schema and the free texts, so their limits cannot drift apart. Requests are checked
 * closely, while responses carry amounts and quantities as plain strings and hold only a few
 * fields, such as the status, to a fixed set. The types are inferred from the schemas, so a field
 * is changed in one place and both follow.
 */
import { z } from "zod";
import { GstRateSchema, GstTypeSchema } from "#shared/money/gst.ts";
import { MoneyString, QtyString } from "#shared/money/text-forms.ts";
import { fieldsSettingSchema } from "#shared/rules/custom-fields.ts";
import { dayRangeFields, listQueryFields, optionalText, Uuid } from "./fields.ts";
import { checkLineKind } from "./line-kind.ts";
import { UomSchema } from "./units.ts";

/**
 * The `as const` keeps the literal values; without it the enum, and the type inferred from it,
 * would widen to any string.
 */
export const PURCHASE_ORDER_STATUSES = ["draft", "sent", "partial", "received", "cancelled"] as const;
export const PurchaseOrderStatusSchema = z.enum(PURCHASE_ORDER_STATUSES);
export type PurchaseOrderStatus = z.infer<typeof PurchaseOrderStatusSchema>;

export const PURCHASE_ORDER_SORT_FIELDS = [
  "date",
  "poDate",
  "supplier",
  "total",
  "status",
  "poNumber",
] as const;
export const PurchaseOrderSortSchema = z.enum(PURCHASE_ORDER_SORT_FIELDS);

/** How far a delivery is paid; an order carries the roll-up of its deliveries. */
export const RECEIPT_PAYMENT_STATUSES = ["pending", "partial", "paid"] as const;
export const ReceiptPaymentStatusSchema = z.enum(RECEIPT_PAYMENT_STATUSES);
export type ReceiptPaymentStatus = z.infer<typeof ReceiptPaymentStatusSchema>;

export const REQUIRABLE_PURCHASE_ORDER_FIELDS = ["shipTo", "notes", "internalNotes"] as const;
export const PurchaseOrderFieldsSettingSchema = fieldsSettingSchema(REQUIRABLE_PURCHASE_ORDER_FIELDS);

/**
 * A line is either of a catalog item or a custom one, and `checkLineKind` tells them apart across
 * fields, which the fields cannot do alone. With an `itemId`, a sent name is refused, since the
 * item supplies it; without one, name, unit and GST rate are all required. That is why the three
 * are nullish here. A description or requested cost may go with an item.
 */
export const PurchaseOrderLineInputSchema = z
  .object({
    itemId: Uuid.nullish(),
    quantity: QtyString,
    name: z.string().trim().min(1).max(200).nullish(),
    unit: UomSchema.nullish(),
    gstRate: GstRateSchema.nullish(),
    description: optionalText(500),
    /** What the shop offers to pay. It is printed on the order and prices nothing. */
    requestedUnitCost: MoneyString.nullish(),
  })
  .superRefine(checkLineKind(["name", "unit", "gstRate"]));
export type PurchaseOrderLineInput = z.infer<typeof PurchaseOrderLineInputSchema>;

/**
 * `itemId` is null on a line that names no catalog item, so name, unit and GST rate stand on the
 * line itself and can be shown without looking an item up.
 */
export const PurchaseOrderLineResponseSchema = z.object({
  id: Uuid,
  itemId: Uuid.nullable(),
  name: z.string(),
  description: z.string().nullable(),
  unit: z.string(),
  quantity: z.string(),
  gstRate: z.string(),
  gstType: GstTypeSchema,
  /** The cost that the buyer approved; what arrived at other prices stands in `receivedUnitCost`. */
  estimatedUnitCost: z.string().nullable(),
  receivedUnitCost: z.string().nullable(),
  receivedQuantity: z.string(),
  requestedUnitCost: z.string().nullable(),
  lineOrder: z.number().int(),
});
export type PurchaseOrderLineResponse = z.infer<typeof PurchaseOrderLineResponseSchema>;

/**
 * Spread into both create and update. The two notes are not trimmed, so spaces count towards the
 * 2000 characters.
 */
const orderTexts = {
  shipTo: optionalText(200),
  internalNotes: z.string().max(2000).nullish(),
  notesToSupplier: z.string().max(2000).nullish(),
};

/**
 * Zod reports an empty `lines` with the message given here, which a form can show as it stands.
 */
export const CreatePurchaseOrderSchema = z.object({
  supplierId: Uuid,
  poDate: z.iso.date(),
  ...orderTexts,
  lines: z.array(PurchaseOrderLineInputSchema).min(1, "A purchase order needs at least one line"),
  idempotencyKey: Uuid.nullish(),
});
export type CreatePurchaseOrder = z.infer<typeof CreatePurchaseOrderSchema>;

/**
 * Supplier and date may be left out but not sent as null, whereas `lines` and the texts accept
 * both. A list that is sent still needs a line: `{ lines: [] }` is refused, so an order cannot be
 * emptied by an edit.
 */
export const UpdatePurchaseOrderSchema = z.object({
  supplierId: Uuid.optional(),
  poDate: z.iso.date().optional(),
  ...orderTexts,
  lines: z.array(PurchaseOrderLineInputSchema).min(1).nullish(),
});

export const CancelPurchaseOrderSchema = z.object({ reason: optionalText(300) });

/**
 * The `current` figures and `paymentStatus` can be null, so a reader has to handle an order
 * without them; the fixed figures, `paidAmount` and `balance` are present on each order.
 */
export const PurchaseOrderResponseSchema = z.object({
  id: Uuid,
  poNumber: z.string(),
  supplierId: Uuid,
  supplierName: z.string(),
  supplierGstin: z.string().nullable(),
  status: PurchaseOrderStatusSchema,
  editCount: z.number().int(),
  poDate: z.string(),
  shipTo: z.string().nullable(),
  internalNotes: z.string().nullable(),
  notesToSupplier: z.string().nullable(),
  /** At the estimated costs, fixed; the `current` figures follow the costs that arrived. */
  subtotal: z.string(),
  gstTotal: z.string(),
  total: z.string(),
  currentSubtotal: z.string().nullable(),
  currentGstTotal: z.string().nullable(),
  currentTotal: z.string().nullable(),
  paidAmount: z.string(),
  balance: z.string(),
  paymentStatus: ReceiptPaymentStatusSchema.nullable(),
  lines: z.array(PurchaseOrderLineResponseSchema),
  createdByName: z.string().nullable(),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type PurchaseOrderResponse = z.infer<typeof PurchaseOrderResponseSchema>;

/**
 * The spread order matters: a key written after `listQueryFields` replaces a shared one of the
 * same name, as `sort` would.
 */
export const ListPurchaseOrdersQuerySchema = z.object({
  ...listQueryFields,
  status: PurchaseOrderStatusSchema.nullish(),
  supplierId: Uuid.nullish(),
  ...dayRangeFields,
  sort: PurchaseOrderSortSchema.nullish(),
});
export type ListPurchaseOrdersQuery = z.infer<typeof ListPurchaseOrdersQuerySchema>;

export const PurchaseOrderListSummarySchema = z.object({
  count: z.number().int(),
  totalAmount: z.string(),
});
export type PurchaseOrderListSummary = z.infer<typeof PurchaseOrderListSummarySchema>;
