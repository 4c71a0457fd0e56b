/*
 * Checks that the mark of a draft changes when a single detail beside quantity and price does,
 * while `editCount` and `total` stay as they were.
 */
import { expect, test } from "vitest";
import { type MarkedDocument, markOf } from "./document-mark.ts";

const line = { itemId: "rice", itemName: "Rice", quantity: "1", unitPrice: "100.00" };
const draft = { editCount: 0, total: "100.00", notes: null, items: [line] } as unknown as MarkedDocument;

test.each<[string, object]>([
  ["who sold it", { salespersonId: "s2" }],
  ["its terms", { terms: "Net 30" }],
  ["its date", { invoiceDate: "2026-07-01" }],
  ["when it is due", { dueDate: "2026-07-31" }],
  ["where the goods go", { shippingAddressLine1: "12 MG Road" }],
  ["in what they go", { vehicleNumber: "KL 07 AB 1234" }],
  ["a field of the shop's own", { customFields: [{ key: "site", value: "North gate" }] }],
  ["what stands under a line", { items: [{ ...line, description: "Lot 7" }] }],
])("a draft in which a colleague has changed nothing but %s is another one", (_, change) => {
  expect(markOf({ ...draft, ...change })).not.toBe(markOf(draft));
  // A mark that came out different on every call would pass the check above, so a copy with equal
  // contents has to give the same one.
  expect(markOf({ ...draft })).toBe(markOf(draft));
});
