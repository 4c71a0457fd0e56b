/*
 * Checks the defaults that stand in for fields an older server does not send, and the bounds of a
 * pull's page size.
 */
import { expect, test } from "vitest";
import { SyncBillSchema, SyncBranchSchema, SyncPullQuerySchema } from "./tables.ts";

test("rows of an older server parse with the meaning they had", () => {
  const branch = {
    id: "b1",
    updatedAt: "",
    name: "Main",
    code: "M",
    invoiceCode: null,
    isTrading: true,
    isActive: true,
    registrationId: "r1",
    gstin: null,
    scheme: "regular",
    state: null,
  };
  // The input lacks both of these fields, so parsing has to add them.
  expect(SyncBranchSchema.parse(branch)).toEqual({ ...branch, numberMode: "counter_offline", gstFrom: null });
  const { items, discountAfterTax } = SyncBillSchema.shape;
  expect([items.parse(undefined), discountAfterTax.parse(undefined)]).toEqual([[], false]);
});

test("a pull asks for 1 to 2,000 rows, 500 unless it says", () => {
  const limits = [undefined, "2000", "0", "2001"];
  // Limits are text, as in a query string; a refused one leaves no `data`, hence `undefined`.
  expect(limits.map((limit) => SyncPullQuerySchema.safeParse({ limit }).data?.limit)).toEqual([
    500,
    2000,
    undefined,
    undefined,
  ]);
});
