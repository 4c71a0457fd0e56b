/*
 * Table tests for the request schemas of purchasing: order lines, delivery lines, whole orders and
 * deliveries, attachments and returns. Each row gives a value and the exact list of refusals
 * expected, with an empty list for a value that must pass. `refusals` drops messages that start
 * with "Invalid" or "Too ", so a bare path such as "lines" means a plain bound, while text after
 * the path is wording that the schemas set themselves.
 */
import { expect, test } from "vitest";
import {
  DirectReceiveSchema,
  EditPurchaseReceiptSchema,
  ReceiptLineInputSchema,
  ReceivePurchaseOrderSchema,
} from "./deliveries.ts";
import {
  AttachmentUploadUrlRequestSchema,
  ConfirmAttachmentSchema,
  PURCHASE_ATTACHMENT_MAX_BYTES,
} from "./purchase-attachments.ts";
import {
  CreatePurchaseOrderSchema,
  PurchaseOrderLineInputSchema,
  UpdatePurchaseOrderSchema,
} from "./purchase-orders.ts";
import { CreatePurchaseReturnSchema, VoidPurchaseReturnSchema } from "./purchase-returns.ts";
import { ID, refusals } from "./refusals.fixture.ts";

const quantity = "2";
/**
 * Prefixed "record" because the refusal has an empty path: it concerns the line as a whole, not
 * one field.
 */
const FROM_ITEM = "record: A catalog line takes its name, unit and GST from the item, never from the request";

// The first row shows that a description and a requested cost may accompany an item, the second
// that a name may not. With neither item nor name, the three missing fields are reported together
// and in this order.
test.each([
  ["of an item", { itemId: ID, quantity, description: "Pack of 3", requestedUnitCost: "9.50" }, []],
  ["of an item under another name", { itemId: ID, quantity, name: "Soap" }, [FROM_ITEM]],
  [
    "of nothing",
    { quantity },
    ["name", "unit", "gstRate"].map((field) => `${field}: ${field} is required on a custom line`),
  ],
  ["of something new", { quantity, name: "Shelf", unit: "pcs", gstRate: "18" }, []],
])("an order line %s", (_name, line, expected) => {
  // `toEqual` compares the whole list, so an extra refusal or a changed order fails the row too.
  expect(refusals(PurchaseOrderLineInputSchema, line)).toEqual(expected);
});

const quantityReceived = "2";
/**
 * The same idea as for order lines, but here the order line is the source, so even a differing GST
 * rate is refused.
 */
const FROM_ORDER =
  "record: A line against an order takes its item, name and GST from the order line, never from the request";

// The discount rows pin its edges: 100 passes as a number, 100.5 exceeds the bound, and an emptied
// field must be refused instead of being read as a discount of 0.
test.each([
  ["as ordered", { purchaseOrderLineId: ID, quantityReceived, discountPercent: "15" }, []],
  ["as ordered, at another rate", { purchaseOrderLineId: ID, quantityReceived, gstRate: "5" }, [FROM_ORDER]],
  ["of an item not ordered", { itemId: ID, quantityReceived }, []],
  [
    "of nothing",
    { quantityReceived },
    ["name", "gstRate"].map(
      (field) => `${field}: ${field} is required on a line with no order line and no item`,
    ),
  ],
  ["for nothing", { itemId: ID, quantityReceived, discountPercent: 100 }, []],
  ["for less", { itemId: ID, quantityReceived, discountPercent: 100.5 }, ["discountPercent"]],
  ["with an emptied discount", { itemId: ID, quantityReceived, discountPercent: "" }, ["discountPercent"]],
])("a delivery line %s", (_name, line, expected) => {
  expect(refusals(ReceiptLineInputSchema, line)).toEqual(expected);
});

const order = { supplierId: ID, poDate: "2026-04-01", lines: [] };
/**
 * Has no `lines`, so the rows that use it must add their own.
 */
const delivery = { supplierId: ID, receivedAt: "2026-04-01" };
const extra = { itemId: ID, quantityReceived };
/**
 * Valid as it stands, so the row with 201 copies can fail on the length of the list alone.
 */
const editedLine = { purchaseReceiptLineId: ID, quantityReceived, unitCost: "10" };
/**
 * The size of 0 is deliberate to the rows below: the upload request refuses it and the
 * confirmation accepts it. The extra `objectKey` does no harm to the former, since a zod object
 * drops unknown keys.
 */
const file = { contentType: "application/pdf", fileName: "bill.pdf", objectKey: "a/b", sizeBytes: 0 };
/**
 * Twelve digits pass in a return, whereas ten are refused in the edit of a delivery.
 */
const goingBack = {
  purchaseReceiptId: ID,
  reason: "Damaged",
  lines: [{ purchaseReceiptLineId: ID, quantity: "123456789012" }],
};

// In the direct delivery the offending line comes second, so the path must read "lines.1" and not
// blame the valid line at 0. The file over the limit has 10485761 bytes, built from the constant
// so that the row follows a change of the limit.
test.each([
  ["an empty order", CreatePurchaseOrderSchema, order, ["lines: A purchase order needs at least one line"]],
  ["an emptied order", UpdatePurchaseOrderSchema, { lines: [] }, ["lines"]],
  [
    "an empty delivery",
    ReceivePurchaseOrderSchema,
    { ...delivery, lines: [] },
    ["lines: A receipt needs at least one line"],
  ],
  [
    "a direct delivery against an order",
    DirectReceiveSchema,
    { ...delivery, lines: [extra, { purchaseOrderLineId: ID, quantityReceived }] },
    ["lines.1.purchaseOrderLineId: A direct receive has no order, so no line may name an order line"],
  ],
  ["201 edited lines", EditPurchaseReceiptSchema, { lines: Array(201).fill(editedLine) }, ["lines"]],
  [
    "ten digits in an edit",
    EditPurchaseReceiptSchema,
    { lines: [{ ...editedLine, quantityReceived: "1234567890" }] },
    ["lines.0.quantityReceived: must be a quantity like 12 or 1.500"],
  ],
  [
    "a long invoice number in an edit",
    EditPurchaseReceiptSchema,
    { supplierInvoiceNumber: "1".repeat(61), lines: [editedLine] },
    ["supplierInvoiceNumber"],
  ],
  ["an empty file", AttachmentUploadUrlRequestSchema, file, ["sizeBytes"]],
  ["a stored one", ConfirmAttachmentSchema, file, []],
  [
    "a file of 10 MB and a byte",
    ConfirmAttachmentSchema,
    { ...file, sizeBytes: PURCHASE_ATTACHMENT_MAX_BYTES + 1 },
    ["sizeBytes"],
  ],
  ["a large return", CreatePurchaseReturnSchema, goingBack, []],
  ["a return with a null note", CreatePurchaseReturnSchema, { ...goingBack, note: null }, ["note"]],
  [
    "a return of less than nothing",
    CreatePurchaseReturnSchema,
    { ...goingBack, lines: [{ purchaseReceiptLineId: ID, quantity: "-1" }] },
    ["lines.0.quantity: expected a quantity"],
  ],
  ["a short reason", VoidPurchaseReturnSchema, { reason: " x " }, []],
  ["no reason", VoidPurchaseReturnSchema, { reason: "  " }, ["reason"]],
])("%s", (_name, record, value, expected) => {
  expect(refusals(record, value)).toEqual(expected);
});
