/*
 * Tests the shared field schemas, partly through the list queries that use them: which phones
 * pass, where a bad query is refused, and what its text becomes once parsed.
 */
import { expect, test } from "vitest";
import { ListBillsQuerySchema } from "./bills.ts";
import { ListCustomersQuerySchema } from "./customers.ts";
import { Phone } from "./fields.ts";
import { ItemListQuerySchema } from "./items.ts";
import { ListReceiptsQuerySchema } from "./receipts.ts";
import { ID, refusals } from "./refusals.fixture.ts";

const PHONE = "record: must be a 10-digit Indian mobile number";

// Outer blanks are trimmed before the pattern is tried, so they pass while the inner blank fails.
// A leading 0 or +91 is refused, not removed.
test.each([
  [" 9876543210 ", []],
  ["09876543210", [PHONE]],
  ["5876543210", [PHONE]],
  ["98765 43210", [PHONE]],
  ["+919876543210", [PHONE]],
  [undefined, [PHONE]],
])("phone %s", (phone, expected) => {
  expect(refusals(Phone, phone)).toEqual(expected);
});

// Splitting at commas keeps empty parts: an id with a comma after it gives two entries, and the
// empty one is refused at index 1. Item ids are the exception and drop it.
test.each([
  ["numbers and flags come as text", ItemListQuerySchema, { limit: "50", withTotal: "1" }, []],
  ["a flag is a flag", ItemListQuerySchema, { withTotal: "yes" }, ["withTotal"]],
  ["no page is empty", ItemListQuerySchema, { limit: "0" }, ["limit"]],
  ["nor longer than 100", ItemListQuerySchema, { limit: 101 }, ["limit"]],
  ["an emptied limit is no number", ItemListQuerySchema, { limit: "" }, ["limit"]],
  ["item ids may end in a comma", ItemListQuerySchema, { ids: `${ID},` }, []],
  ["at most 100 items by id", ItemListQuerySchema, { ids: Array(101).fill(ID) }, ["ids"]],
  ["bill filters may not", ListBillsQuerySchema, { customerIds: `${ID},` }, ["customerIds.1"]],
  ["at most 50 customers", ListBillsQuerySchema, { customerIds: Array(51).fill(ID) }, ["customerIds"]],
  ["two commas leave a name empty", ListCustomersQuerySchema, { cities: "Salem,,Erode" }, ["cities.1"]],
])("%s", (_name, record, query, expected) => {
  expect(refusals(record, query)).toEqual(expected);
});

test("queries are read from their text", () => {
  expect(ItemListQuerySchema.parse({ limit: "50", withTotal: "false", ids: `${ID},` })).toEqual({
    limit: 50,
    withTotal: false,
    ids: [ID],
  });
  expect(ListCustomersQuerySchema.parse({ cities: "Salem, Erode" })).toEqual({ cities: ["Salem", "Erode"] });
  // Receipts fill in a limit of 25; the customer query above gets none.
  expect(ListReceiptsQuerySchema.parse({})).toEqual({ limit: 25 });
});
