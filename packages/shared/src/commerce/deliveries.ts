/*
 * Checks what is sent to record, correct or list deliveries from suppliers, and describes the
 * answers. Each line is first judged alone by `ReceiptLineInputSchema`;
 * `ReceivePurchaseOrderSchema` gathers lines under a header, and `DirectReceiveSchema` reuses that
 * shape, then refuses lines that name an order line. Both kinds of answer start from
 * `receiptHeader`: a single delivery adds its lines and order, a list row adds names and sums.
 * Quantities and money are answered as text.
 */
import { z } from "zod";
import { GstRateSchema, PurchaseTaxTypeSchema } from "#shared/money/gst.ts";
import { MoneyString, QtyString } from "#shared/money/text-forms.ts";
import { fieldsSettingSchema } from "#shared/rules/custom-fields.ts";
import { dayRangeFields, isGiven, listQueryFields, NumberFromText, optionalText, Uuid } from "./fields.ts";
import {
  PurchaseOrderListSummarySchema,
  PurchaseOrderResponseSchema,
  ReceiptPaymentStatusSchema,
} from "./purchase-orders.ts";

export const REQUIRABLE_PURCHASE_RECEIPT_FIELDS = [
  "notes",
  "supplierInvoiceNumber",
  "supplierInvoiceDate",
  "lrNumber",
  "shippingAddress",
] as const;
export const HIDE_ONLY_PURCHASE_RECEIPT_FIELDS = ["attachments"] as const;
export const PURCHASE_RECEIPT_FIELDS = [
  ...REQUIRABLE_PURCHASE_RECEIPT_FIELDS,
  ...HIDE_ONLY_PURCHASE_RECEIPT_FIELDS,
] as const;
/**
 * Derived from the two lists above, so a name added to either one also widens this type.
 */
export type PurchaseReceiptField = (typeof PURCHASE_RECEIPT_FIELDS)[number];
/** Hidden while the shop's own choice has not been read. */
export const DEFAULT_HIDDEN_PURCHASE_RECEIPT_FIELDS: readonly PurchaseReceiptField[] = [
  "lrNumber",
  "shippingAddress",
];
export const PurchaseReceiptFieldsSettingSchema = fieldsSettingSchema(
  REQUIRABLE_PURCHASE_RECEIPT_FIELDS,
  [],
  HIDE_ONLY_PURCHASE_RECEIPT_FIELDS,
);

/**
 * Refused on a line that names an order line, even when the value sent equals the one on the
 * order.
 */
const TAKEN_FROM_ORDER_LINE = ["itemId", "name", "gstRate"] as const;
const REQUIRED_UNCATALOGUED = ["name", "gstRate"] as const;

/** One thing on the delivery note: ordered, an item that was not ordered, or something not in the catalogue. */
export const ReceiptLineInputSchema = z
  .object({
    purchaseOrderLineId: Uuid.nullish(),
    itemId: Uuid.nullish(),
    name: z.string().trim().min(1).max(200).nullish(),
    gstRate: GstRateSchema.nullish(),
    quantityReceived: QtyString,
    /** What was charged in the end. List price and discount only record how it was reached. */
    unitCost: MoneyString.nullish(),
    listUnitCost: MoneyString.nullish(),
    discountPercent: NumberFromText.pipe(z.number().min(0).max(100)).nullish(),
    mrp: MoneyString.nullish(),
    sellingPrice: MoneyString.nullish(),
    keepExistingPrice: z.boolean().optional(),
    supplierBatchNo: z.string().max(64).nullish(),
    expiryDate: z.iso.date().nullish(),
  })
  .superRefine((line, context) => {
    if (isGiven(line.purchaseOrderLineId)) {
      // One issue covers the whole line, however many of these fields were sent: `itemId` and
      // `name` together still give one, and it carries no field path.
      if (TAKEN_FROM_ORDER_LINE.some((field) => isGiven(line[field]))) {
        context.addIssue({
          code: "custom",
          message:
            "A line against an order takes its item, name and GST from the order line, never from the request",
        });
      }
      // Without this return, the checks below would ask for the very name and GST rate that were
      // just refused.
      return;
    }
    // A catalogue item is enough by itself; a name or rate sent beside it is accepted, not
    // required.
    if (isGiven(line.itemId)) return;
    // Each missing field gets its own issue under its own path, so a line with only a quantity
    // gets two, at `name` and at `gstRate`. A rate of 0 would count as given, since `isGiven`
    // turns away just undefined, null and "".
    for (const field of REQUIRED_UNCATALOGUED) {
      if (!isGiven(line[field])) {
        context.addIssue({
          code: "custom",
          path: [field],
          message: `${field} is required on a line with no order line and no item`,
        });
      }
    }
  });
/**
 * The type after parsing: a `discountPercent` sent as "12.5" is the number 12.5 here.
 */
export type ReceiptLineInput = z.infer<typeof ReceiptLineInputSchema>;

export const SupplierInvoiceFields = z.object({
  taxType: PurchaseTaxTypeSchema.nullish(),
  supplierInvoiceNumber: optionalText(64),
  supplierInvoiceDate: z.iso.date().nullish(),
  lrNumber: optionalText(64),
  shippingAddress: optionalText(500),
});

/**
 * These fields are spread into `DirectReceiveSchema` too, so a change here affects deliveries with
 * and without an order.
 */
export const ReceivePurchaseOrderSchema = z.object({
  receivedAt: z.iso.date(),
  notes: z.string().max(2000).nullish(),
  ...SupplierInvoiceFields.shape,
  lines: z.array(ReceiptLineInputSchema).min(1, "A receipt needs at least one line"),
  idempotencyKey: Uuid.nullish(),
});
export type ReceivePurchaseOrder = z.infer<typeof ReceivePurchaseOrderSchema>;

/** Goods that arrived without an order. */
export const DirectReceiveSchema = z
  .object({ supplierId: Uuid, ...ReceivePurchaseOrderSchema.shape })
  .superRefine((receipt, context) => {
    // Runs over the whole list, since a line that is valid against an order is wrong here. The
    // index in the path leads to the line: the third one is reported at `lines`, 2,
    // `purchaseOrderLineId`.
    receipt.lines.forEach((line, index) => {
      // Leaves the callback for this line alone; the lines after it are still checked.
      if (!isGiven(line.purchaseOrderLineId)) return;
      context.addIssue({
        code: "custom",
        path: ["lines", index, "purchaseOrderLineId"],
        message: "A direct receive has no order, so no line may name an order line",
      });
    });
  });

/**
 * A nullable field must be present even when it holds null; `unit` is the one that may also be
 * left out.
 */
export const ReceiptLineResponseSchema = z.object({
  id: Uuid,
  purchaseOrderLineId: Uuid.nullable(),
  itemId: Uuid.nullable(),
  name: z.string(),
  /** In which it was counted: "kg". */
  unit: z.string().nullish(),
  quantityReceived: z.string(),
  unitCost: z.string(),
  listUnitCost: z.string().nullable(),
  discountPercent: z.string().nullable(),
  mrp: z.string().nullable(),
  stockMovementId: Uuid.nullable(),
  batchId: Uuid.nullable(),
});
export type ReceiptLineResponse = z.infer<typeof ReceiptLineResponseSchema>;

/**
 * A plain object to be spread, not a schema. A field added here becomes part of the single
 * delivery and of the list row, so both answers must then supply it.
 */
const receiptHeader = {
  id: Uuid,
  receiptNumber: z.string(),
  purchaseOrderId: Uuid.nullable(),
  poNumber: z.string().nullable(),
  supplierId: Uuid.nullable(),
  receivedAt: z.string(),
  notes: z.string().nullable(),
  supplierInvoiceNumber: z.string().nullable(),
  journalEntryId: Uuid.nullable(),
  editCount: z.number().int(),
  taxType: PurchaseTaxTypeSchema,
  createdAt: z.string(),
};

export const PurchaseReceiptResponseSchema = z.object({
  ...receiptHeader,
  supplierGstin: z.string().nullable(),
  supplierInvoiceDate: z.string().nullable(),
  lrNumber: z.string().nullable(),
  shippingAddress: z.string().nullable(),
  lines: z.array(ReceiptLineResponseSchema),
  /** The order as it stands after this delivery. */
  order: PurchaseOrderResponseSchema.nullable(),
});
export type PurchaseReceiptResponse = z.infer<typeof PurchaseReceiptResponseSchema>;

/**
 * Quantity and cost must both be sent for a line, even if one of them stays the same. The pattern
 * takes 1 to 9 digits and up to 3 decimals: "1.500" passes, while ".5", "1.2345", "-1" and " 12"
 * fail.
 */
export const EditPurchaseReceiptLineSchema = z.object({
  purchaseReceiptLineId: Uuid,
  quantityReceived: z.string().regex(/^\d{1,9}(\.\d{1,3})?$/, "must be a quantity like 12 or 1.500"),
  unitCost: MoneyString,
});
export type EditPurchaseReceiptLine = z.infer<typeof EditPurchaseReceiptLineSchema>;

/** The delivery date stays: stock is sold in its order. */
export const EditPurchaseReceiptSchema = z.object({
  supplierInvoiceNumber: optionalText(60),
  supplierInvoiceDate: z.iso.date().nullish(),
  notes: optionalText(1000),
  taxType: PurchaseTaxTypeSchema.optional(),
  lines: z.array(EditPurchaseReceiptLineSchema).min(1).max(200),
});

export const PurchaseReceiptListItemSchema = z.object({
  ...receiptHeader,
  supplierName: z.string().nullable(),
  receivedByName: z.string().nullable(),
  lineCount: z.number().int(),
  totalCost: z.string(),
  returnedValue: z.string(),
  paymentStatus: ReceiptPaymentStatusSchema,
  /** With GST and less what went back, unlike `totalCost`. */
  amountPayable: z.string(),
  amountPaid: z.string(),
  amountDue: z.string(),
});
export type PurchaseReceiptListItem = z.infer<typeof PurchaseReceiptListItemSchema>;

/**
 * Names for the request, not keys of a row: `supplier` and `total` have no field of that name in
 * the list item, so whoever sorts must map them.
 */
export const PURCHASE_RECEIPT_SORT_FIELDS = ["receivedAt", "receiptNumber", "supplier", "total"] as const;
export const PurchaseReceiptSortSchema = z.enum(PURCHASE_RECEIPT_SORT_FIELDS);

/**
 * Nothing is filled in by default, so a filter or sort left out stays out of the parsed query. The
 * direction of the sort comes separately, as `order` from `listQueryFields`.
 */
export const ListPurchaseReceiptsQuerySchema = z.object({
  ...listQueryFields,
  purchaseOrderId: Uuid.nullish(),
  supplierId: Uuid.nullish(),
  ...dayRangeFields,
  /** Applied after a page is read: a page may be short, even empty, and not be the last. */
  paymentStatus: ReceiptPaymentStatusSchema.nullish(),
  source: z.enum(["ordered", "direct"]).nullish(),
  sort: PurchaseReceiptSortSchema.nullish(),
});
export type ListPurchaseReceiptsQuery = z.infer<typeof ListPurchaseReceiptsQuerySchema>;

/**
 * The same schema object under a second name: a change to the summary of orders changes this one
 * as well.
 */
export const PurchaseReceiptListSummarySchema = PurchaseOrderListSummarySchema;
export type PurchaseReceiptListSummary = z.infer<typeof PurchaseReceiptListSummarySchema>;
