/*
 * Checks the reasons demanded for voiding and deleting, and the rules for receipts, returns and
 * payment edits. Each schema is tried at the edge of what it accepts.
 */
import { expect, test } from "vitest";
import { DeleteDocumentSchema } from "./edit-blocks.ts";
import { DeletePaymentSchema, EditPaymentSchema, VoidPaymentSchema } from "./payments.ts";
import { CreateReceiptSchema, VoidReceiptSchema } from "./receipts.ts";
import { ID, refusals } from "./refusals.fixture.ts";
import { CreateReturnSchema, ReturnableInvoicesQuerySchema, VoidReturnSchema } from "./sales-returns.ts";

// The reason is measured after trimming: ` no  ` has five characters but only two that count. The
// upper limit of 500 is inclusive, and passing it gives no message of its own.
test.each([
  [VoidReturnSchema, "A reason is required to void a return"],
  [VoidReceiptSchema, "A reason is required to void a receipt"],
  [VoidPaymentSchema, "A reason is required to void a payment"],
  [DeletePaymentSchema, "A reason is required to delete a payment"],
  [DeleteDocumentSchema, "A reason is required to delete a document"],
])("%#: %s", (record, message) => {
  expect(refusals(record, { reason: " no  " })).toEqual([`reason: ${message}`]);
  expect(refusals(record, { reason: "x".repeat(500) })).toEqual([]);
  expect(refusals(record, { reason: "x".repeat(501) })).toEqual(["reason"]);
});

// Parsing must not fill in a default: an empty list added to the first receipt would make it equal
// to the second.
test("a receipt that says nothing of invoices differs from one that settles none", () => {
  const receipt = { customerId: ID, method: "upi", amount: "500" };
  expect(CreateReceiptSchema.parse(receipt)).toEqual(receipt);
  expect(CreateReceiptSchema.parse({ ...receipt, allocations: [] })).toEqual({ ...receipt, allocations: [] });
});

/**
 * Leaves out `reason`, so each row has to supply one.
 */
const goods = { billId: ID, lines: [{ billItemId: ID, quantity: "1" }], refundMethod: "cash" };

// `amend` is refused as a reason although the rest of the record is valid. The limit arrives as
// text, as in a query string, and is still held to its maximum.
test.each([
  ["goods", CreateReturnSchema, { ...goods, reason: "wrong", creditUse: "keep" }, []],
  ["goods as a correction", CreateReturnSchema, { ...goods, reason: "amend" }, ["reason"]],
  [
    "nothing",
    CreateReturnSchema,
    { ...goods, reason: "wrong", lines: [] },
    ["lines: Select at least one item to return"],
  ],
  ["by a list of 51 invoices", ReturnableInvoicesQuerySchema, { limit: "51" }, ["limit"]],
  ["money by a changed tender", EditPaymentSchema, { amount: "5", method: "cheque" }, []],
])("giving back %s", (_name, record, value, expected) => {
  expect(refusals(record, value)).toEqual(expected);
});
