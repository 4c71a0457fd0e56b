/*
 * Tests the text forms of quantities, the difference between a missing and a null price, and the
 * two stock level checks. Whole lists of refusals are compared, so an extra message fails a test
 * too.
 */
import { expect, test } from "vitest";
import { ID, refusals } from "./refusals.fixture.ts";
import { isLowStock, isOutOfStock, SetLayerPriceSchema, StockAdjustmentSchema } from "./stock.ts";
import { CreateStockTransferSchema, ReceiveStockTransferSchema } from "./stock-transfers.ts";

const ZERO = "qtyDelta: a stock movement cannot be zero";
const FORM = "qtyDelta: must be a signed quantity like -2 or 1.500";

// Ten digits are the most before the point, so 9999999999 passes and 12345678901 does not. "-0"
// has a valid form, but equals zero as a number. A text of the wrong form gets the FORM message
// alone.
test.each([
  ["-2", []],
  ["1.500", []],
  ["9999999999", []],
  ["0", [ZERO]],
  ["-0", [ZERO]],
  ["0.000", [ZERO]],
  ["1.5000", [FORM]],
  ["+1", [FORM]],
  ["1,000", [FORM]],
  ["12345678901", [FORM]],
])("an adjustment of %s", (qtyDelta, expected) => {
  expect(refusals(StockAdjustmentSchema, { qtyDelta })).toEqual(expected);
});

test("a batch loses its own price only when told to", () => {
  expect(refusals(SetLayerPriceSchema, {})).toEqual(["sellingPrice"]);
  expect(refusals(SetLayerPriceSchema, { sellingPrice: null })).toEqual([]);
});

test("nothing is sent in a quantity of zero, but nothing may arrive", () => {
  const send = { toBranchId: ID, lines: [{ itemId: ID, quantity: "0.000" }] };
  expect(refusals(CreateStockTransferSchema, send)).toEqual(["lines.0.quantity: must be more than zero"]);
  const receive = { lines: [{ lineId: ID, quantityReceived: "0" }] };
  expect(refusals(ReceiveStockTransferSchema, receive)).toEqual([]);
});

// A stock equal to its alert is low, even when written with other decimals. Without an alert
// nothing is low, yet -1 is still out; an unknown stock is neither.
test.each([
  ["10", "10.000", true, false],
  ["10.001", "10", false, false],
  ["9", "10", true, false],
  ["-1", null, false, true],
  ["0.000", "5", true, true],
  [null, "5", false, false],
])("stock %s with an alert at %s", (stock, alert, low, out) => {
  expect([isLowStock(stock, alert), isOutOfStock(stock)]).toEqual([low, out]);
});
