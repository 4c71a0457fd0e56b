/*
 * Checks the arithmetic and the rules behind a return without a page: prorating a line, the sums
 * of a return, limits on quantities, the refund in force and the return window. The two builders
 * give a plain invoice of 3 units at 100.00, and each test overrides only the fields it is about.
 * Prices come in as decimal strings, while figures are bigint paise and quantities bigint
 * thousandths, so `1000n` is one unit and `100_00n` is 100.00.
 */
import { expect, test } from "vitest";
import type { ReturnableBill, ReturnableLine } from "#shared/commerce/sales-returns.ts";
import { prorateReturnLine } from "#shared/documents/prorate.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { everythingBack, returnFigures, stillPossible, withQuantity } from "./figures.ts";
import { invoiceAge, isPastWindow, refundFields, refundInForce } from "./refund.ts";

const line = (fields: Partial<ReturnableLine> = {}): ReturnableLine => ({
  billItemId: "rice",
  itemId: null,
  itemName: "Basmati rice",
  uom: "PCS",
  description: null,
  unitPrice: "100.00",
  discountAmount: "0.00",
  billDiscountShare: "0.00",
  gstRate: "18.00",
  gstType: "inclusive",
  quantitySold: "3",
  quantityReturned: "0",
  quantityReturnable: "3",
  ...fields,
});

const bill = (fields: Partial<ReturnableBill> = {}): ReturnableBill => ({
  billId: "b1",
  billNumber: "INV-1",
  invoiceDate: "2026-06-01",
  customerId: null,
  customerName: null,
  paidVia: ["cash"],
  total: "300.00",
  balanceDue: "0.00",
  otherDues: "0.00",
  lines: [line()],
  discountAfterTax: false,
  hasReturnableLines: true,
  ...fields,
});

test("a part of a line comes back with its part of each discount", () => {
  const sold = {
    quantity: "3",
    unitPrice: "100.00",
    discountAmount: "10.00",
    billDiscountShare: "5.00",
    gstRate: "18.00",
    gstType: "inclusive" as const,
  };
  // The line comes to 300 − 10 − 5 = 285.00, so one of three is 95.00. With 18% included, that
  // splits into 80.51 and 14.49 tax.
  expect(prorateReturnLine(sold, "1", false)).toEqual({
    taxableValue: "80.51",
    taxAmount: "14.49",
    lineTotal: "95.00",
    afterTaxDiscount: "0.00",
  });
  // With the discount after tax, the tax is worked out on the full 100.00, giving 84.75 and 15.25.
  // A third of both discounts, 5.00, then comes off the total.
  expect(prorateReturnLine(sold, "1", true)).toEqual({
    taxableValue: "84.75",
    taxAmount: "15.25",
    lineTotal: "95.00",
    afterTaxDiscount: "5.00",
  });
  // A share of points lowers the total like a discount: 300 − 10 − 5 − 30 = 255.00 for the whole
  // line.
  expect(prorateReturnLine({ ...sold, pointsShare: "30.00" }, "3", false).lineTotal).toBe("255.00");
});

test("what was given away free brings back nothing, whatever its tax", () => {
  const free = { ...line(), gstType: "exclusive" as const, quantity: "2" };
  // One unit is 100.00 plus 18.00 tax, and half of the 236.00 discount is 118.00, so the total is
  // zero while the tax is still stated.
  const back = { taxableValue: "100.00", taxAmount: "18.00", lineTotal: "0.00", afterTaxDiscount: "118.00" };
  expect(prorateReturnLine({ ...free, billDiscountShare: "236.00" }, "1", true)).toEqual(back);
  // Taken before tax, the 200.00 discount uses up the whole price of two units, which leaves
  // nothing to tax.
  const beforeTax = prorateReturnLine({ ...free, billDiscountShare: "200.00" }, "1", false);
  expect(beforeTax).toMatchObject({ taxAmount: "0.00", lineTotal: "0.00" });
});

test("the round-off comes back with the last goods alone", () => {
  // One of three units came back earlier, so the two that are left are the last ones.
  const rounded = bill({
    roundOff: "-0.40",
    lines: [line({ quantityReturned: "1", quantityReturnable: "2" })],
  });
  // 200.00 for two units less 0.40 gives 199.60. Returning just one of them, or none, leaves the
  // round-off out.
  expect(returnFigures(rounded, everythingBack(rounded.lines))).toMatchObject({
    units: "2",
    roundOff: -40n,
    value: 199_60n,
  });
  expect(returnFigures(rounded, { rice: 1000n })).toMatchObject({ roundOff: 0n, value: 100_00n });
  expect(returnFigures(rounded, {})).toMatchObject({ roundOff: 0n, value: 0n });
});

test("what the invoice still owes is relieved first", () => {
  const figures = (balanceDue: string, appliedToInvoice?: string) => {
    // An edited return brings its own earlier share, which is added back to the balance first. The
    // last case owes 0.00 but had 200.00 applied, so 200.00 can be relieved again.
    const edited = appliedToInvoice ? { appliedToInvoice } : undefined;
    const { invoiceBalance, applied, toCustomer } = returnFigures(
      bill({ balanceDue }),
      { rice: 3000n },
      edited,
    );
    return [invoiceBalance, applied, toCustomer];
  };
  // Three units are worth 300.00: 100.00 owed leaves 200.00 for the customer, and 500.00 owed
  // takes it all.
  expect(figures("100.00")).toEqual([100_00n, 100_00n, 200_00n]);
  expect(figures("500.00")).toEqual([500_00n, 300_00n, 0n]);
  expect(figures("0.00", "200.00")).toEqual([200_00n, 200_00n, 100_00n]);
});

test("quantities stay between nothing and what can come back", () => {
  const loose = line({ quantityReturnable: "1.25" });
  const one = withQuantity({}, loose, 1000n);
  // The third argument is the new quantity and not a step, and it is cut to what the line allows:
  // 2000n becomes 1250n.
  expect([one, withQuantity(one, loose, 2000n)]).toEqual([{ rice: 1000n }, { rice: 1250n }]);
  // Below zero the line is removed altogether, not kept at `0n`, so an empty object means that
  // nothing is chosen.
  expect(withQuantity(one, loose, -750n)).toEqual({});
  expect(withQuantity({}, line({ quantityReturnable: "0" }), 1000n)).toEqual({});
  // A stored choice is cut to today's limit, and an id that the invoice no longer has is dropped.
  expect(stillPossible([loose], { rice: 3000n, gone: 1000n })).toEqual({ rice: 1250n });
  expect([1250n, 1000n, 5n, 0n].map(quantityText)).toEqual(["1.25", "1", "0.005", "0"]);
});

test("the refund follows the customer and the shop's rules", () => {
  // Runs both steps together, from the pick to the fields for the server, with one account
  // throughout. The account shows up in the cash results only.
  const inForce = (
    picked: Parameters<typeof refundInForce>[0],
    creditOffered: boolean,
    hasOtherDues: boolean,
  ) => refundFields(refundInForce(picked, { creditOffered, hasOtherDues }), "till");
  expect(inForce("keep", false, true)).toEqual({ refundMethod: "cash", moneyAccountId: "till" });
  expect(inForce(null, true, false)).toEqual({ refundMethod: "cash", moneyAccountId: "till" });
  expect(inForce("credit", true, false)).toEqual({ refundMethod: "credit" });
  // "credit" isn't among the choices when there are other dues, so it turns into "settle", as no
  // pick at all does.
  expect(inForce("credit", true, true)).toEqual({ refundMethod: "credit", creditUse: "settle" });
  expect(inForce(null, true, true)).toEqual({ refundMethod: "credit", creditUse: "settle" });
  expect(inForce("keep", true, true)).toEqual({ refundMethod: "credit", creditUse: "keep" });
  expect(inForce("cash", true, true)).toEqual({ refundMethod: "cash", moneyAccountId: "till" });
});

test("the window closes after its last day", () => {
  const isClosed = (date: string | null, days: number) => isPastWindow(invoiceAge(date, "2026-06-12"), days);
  // 5 June is 7 days back and still counts. 4 June is 8 days back, because the time of day is cut
  // off before counting.
  expect([isClosed("2026-06-05", 7), isClosed("2026-06-04T18:00:00Z", 7)]).toEqual([false, true]);
  // A window of 0 days stays open for any age, and a missing or unreadable date gives no age,
  // which never counts as late.
  expect([isClosed("2020-01-01", 0), isClosed(null, 7), isClosed("soon", 7)]).toEqual([false, false, false]);
});
