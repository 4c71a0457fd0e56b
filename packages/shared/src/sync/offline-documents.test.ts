/*
 * Pins down what the schemas for pushed documents and carts accept, fill in and refuse. One valid
 * bill is put together from shared constants, and the refusal cases for bills spread a single
 * change over it, so the base has to stay valid or they would pass for the wrong reason. The first
 * test proves that it is.
 */
import { expect, test } from "vitest";
import {
  OfflineBillSchema,
  OfflineBillTotalsSchema,
  OfflineCartSchema,
  OfflineCustomerDraftSchema,
  OfflineDocumentNumberSchema,
} from "./offline-documents.ts";

const id = "0b5bfa0c-5c0e-4b7e-9a55-0d3f0a5c7a11";
/**
 * The price includes the tax: 2 x 52.50 = 105.00, of which 100.00 is taxable and 5.00 is 5% of
 * that.
 */
const line = {
  id,
  itemId: null,
  itemName: " Tea ",
  uom: "PCS",
  unitFactor: "1",
  quantity: "2",
  baseQuantity: "2",
  unitPrice: "52.50",
  discountAmount: "0.00",
  gstRate: "5",
  gstType: "inclusive",
  taxableValue: "100.00",
  taxAmount: "5.00",
  lineTotal: "105.00",
  position: 0,
};
const number = { number: "A-1", seriesCode: "A", financialYear: "2627", seq: 1 };
/**
 * 100.00 + 5.00 - 0.40 = 104.60.
 */
const totals = {
  subtotal: "100.00",
  discountAmount: "0.00",
  taxAmount: "5.00",
  roundOff: "-0.40",
  total: "104.60",
};
const bill = {
  id,
  idempotencyKey: id,
  deviceId: id,
  number,
  invoiceDate: "2026-07-14",
  lines: [line],
  totals,
  createdAtClient: "2026-07-14T09:30:00.000Z",
  finalizedAtClient: "2026-07-14T09:30:00.000Z",
};
const cartLine = { itemId: id, quantity: "1" };

const messageOf = (result: { error?: { issues: { message: string }[] } | undefined }) =>
  result.error?.issues[0]?.message;

test("a bill from a counter that knows none of the later fields passes", () => {
  // The unknown `gift` is dropped without an error, the blanks around the name are trimmed, and
  // absent charges and payments become empty lists.
  expect(OfflineBillSchema.parse({ ...bill, gift: "wrap" })).toEqual({
    ...bill,
    lines: [{ ...line, itemName: "Tea" }],
    charges: [],
    payments: [],
  });
});

// The factor may have six digits before its point, and a bill ten payments. The time fails because
// an ISO time with an offset is not accepted, only one in UTC that ends in `Z`.
test.each([
  ["no lines", { lines: [] }],
  ["201 lines", { lines: Array(201).fill(line) }],
  [
    "11 payments",
    {
      payments: Array(11).fill({
        id,
        idempotencyKey: id,
        method: "cash",
        amount: "1",
        createdAtClient: bill.createdAtClient,
      }),
    },
  ],
  ["a factor of seven digits", { lines: [{ ...line, unitFactor: "1234567" }] }],
  ["a local time", { createdAtClient: "2026-07-14T09:30:00+05:30" }],
])("a bill with %s is refused", (_, change) => {
  expect(OfflineBillSchema.safeParse({ ...bill, ...change }).success).toBe(false);
});

test("a number carries the year's key, not its printed digits", () => {
  const check = (change: object) =>
    messageOf(OfflineDocumentNumberSchema.safeParse({ ...number, ...change }));
  const wrongYear = "must be the 4-digit FY key, e.g. 2627";
  expect([
    check({ financialYear: "26" }),
    check({ financialYear: "26-27" }),
    check({ seriesPeriod: "N:INV" }),
  ]).toEqual([wrongYear, wrongYear, undefined]);
  // Nine characters, one more than a period may have.
  expect(check({ seriesPeriod: "123456789" })).toBeDefined();
});

test("only the round-off may be below zero", () => {
  expect(messageOf(OfflineBillTotalsSchema.safeParse({ ...totals, roundOff: "0.4.0" }))).toBe(
    "must be a signed rupee amount",
  );
  expect(OfflineBillTotalsSchema.safeParse({ ...totals, discountAmount: "-1" }).success).toBe(false);
});

test("a cart needs lines and nothing else; a customer needs a name", () => {
  expect(OfflineCartSchema.parse({ lines: [cartLine], total: "1" })).toEqual({ lines: [cartLine] });
  expect(OfflineCartSchema.safeParse({ lines: Array(201).fill(cartLine) }).success).toBe(false);
  // The blanks are trimmed before the length is checked, so nothing is left of this name.
  expect(OfflineCustomerDraftSchema.safeParse({ name: "  ", phone: "9000000001" }).success).toBe(false);
});
