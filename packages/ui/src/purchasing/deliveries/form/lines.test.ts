/*
 * Builds receipt line drafts from an order line or from an item, changes them by hand or through
 * the helpers, and checks the resulting text, flags and payload. Quantities and amounts stay
 * decimal strings throughout, so the expected values also pin how they are written: a cost of
 * 120.50 opens as 120.5, one worked out from a list price keeps two decimals. The drafts are plain
 * objects that get spread and overridden, which stands in for typing.
 */
import { expect, test } from "vitest";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PurchaseOrderLineResponse } from "#shared/commerce/purchase-orders.ts";
import { quotedLine } from "#ui/purchasing/lines.ts";
import {
  checkReceiptLine,
  patchReceiptLine,
  type ReceiptLineDraft,
  receiptLineFromItem,
  receiptLineFromOrderLine,
  receiptLinesPayload,
  withLastCost,
  withOwnCost,
  withoutOrder,
} from "./lines.ts";

/**
 * The id carries both quantities, so a payload can be traced back to its line. With no
 * receivedUnitCost given, the cost falls back to the estimate.
 */
const ordered = (quantity: string, receivedQuantity: string): ReceiptLineDraft =>
  receiptLineFromOrderLine({
    id: `line-${quantity}-${receivedQuantity}`,
    itemId: "rice",
    name: "Rice",
    unit: "kg",
    quantity,
    receivedQuantity,
    estimatedUnitCost: "120.50",
  } as PurchaseOrderLineResponse);

test("an ordered line opens at what is outstanding, and says when more comes than that", () => {
  // 10 ordered less 3.3 received leaves 6.7. Typing 7 is then 0.3 too many, while 12 received of
  // 10 would leave -2 and opens at 0 instead.
  const line = ordered("10", "3.3");
  expect([line.quantity, line.unitCost]).toEqual(["6.7", "120.5"]);
  expect(checkReceiptLine(line).excess).toBeNull();
  expect(checkReceiptLine({ ...line, quantity: "7" }).excess).toBe("0.3");
  expect(ordered("10", "12").quantity).toBe("0");
});

test("goods that came without the order after all stay as they were counted, without what it proposed", () => {
  // Clearing isProposed marks the 3 as counted. Without that the line would be dropped like the
  // untouched one, unless the whole order is said to have arrived.
  const counted = { ...ordered("5", "1"), isProposed: false, quantity: "3", supplierBatchNo: "L7" };
  const [line, ...others] = withoutOrder([ordered("10", "0"), counted], false);
  expect(others).toEqual([]);
  expect(withoutOrder([ordered("10", "0"), counted], true)).toHaveLength(2);
  expect(line).toMatchObject({ quantity: "3", supplierBatchNo: "L7", ordered: "0", already: "0" });
  // With its order line id gone, the line has to be sent by its item.
  expect(receiptLinesPayload(line ? [line] : [], false)).toMatchObject([{ itemId: "rice" }]);
});

test.each([
  [{ listUnitCost: "120", discountPercent: "15" }, "102.00"],
  [{ listUnitCost: "120" }, "120.00"],
  [{ listUnitCost: "120", discountPercent: "150" }, "120.5"],
  [{ discountPercent: "15" }, "120.5"],
])("%o makes the cost %s", (patch, unitCost) => {
  // 120 less 15 percent is 102.00, and a blank discount counts as 0. A discount of 150 or a
  // missing list price leaves the cost of 120.5 alone.
  expect(patchReceiptLine(ordered("1", "0"), patch).unitCost).toBe(unitCost);
});

test("a new price above the MRP stops the delivery, GST counted where it comes on top", () => {
  const line = { ...ordered("1", "0"), sellingPrice: "100" };
  // 100 with 18 percent on top is 118, above the MRP of 105; with GST included it stays 100.
  // Without an item there is no ceiling to break.
  const item = (gstType: string) => ({ mrp: "105", gstRate: "18", gstType });
  expect(checkReceiptLine(line, item("exclusive"))).toMatchObject({ mrpCeiling: "105", isInvalid: true });
  expect(checkReceiptLine(line, item("inclusive")).isInvalid).toBe(false);
  expect(checkReceiptLine(line).isInvalid).toBe(false);
});

test("packs in stock with a lower MRP on them are told of, when the new price is above that", () => {
  const item = { mrp: "134", gstRate: "5", gstType: "inclusive", currentStock: "30" } as const;
  // The MRP typed on the line, 150, becomes the ceiling, so 148 passes. The 30 packs in stock
  // still say 134, which 148 is above and 130 is not.
  const line = { ...ordered("11", "0"), mrp: "150", sellingPrice: "148" };
  expect(checkReceiptLine(line, item)).toMatchObject({ oldMrp: "134", isInvalid: false });
  expect(checkReceiptLine({ ...line, sellingPrice: "130" }, item).oldMrp).toBeNull();
  expect(checkReceiptLine(line, { ...item, currentStock: "0" }).oldMrp).toBeNull();
});

test.each([
  [{ quantity: "." }, true],
  [{ quantity: "1.2345" }, true],
  [{ unitCost: "-1" }, true],
  [{ unitCost: "9.999" }, true],
  [{ unitCost: "9.5" }, false],
  [{ discountPercent: "101" }, true],
  [{ quantity: "" }, false],
])("%o is wrong: %s", (patch, isInvalid) => {
  // A blank field is skipped before its form is tested, so an empty quantity is not wrong.
  expect(checkReceiptLine({ ...ordered("1", "0"), ...patch }).isInvalid).toBe(isInvalid);
});

test("only what arrived is sent, and a price habit only with a new price", () => {
  // The other line, 5 received of 5, opens at 0 and is left out. The batch number is trimmed, the
  // discount becomes a number, and the habit comes from the second argument because the draft
  // holds null.
  const typed = { quantity: "2", sellingPrice: "150", discountPercent: "12.5", supplierBatchNo: " B7 " };
  const lines = [ordered("5", "5"), { ...ordered("5", "0"), ...typed }];
  expect(receiptLinesPayload(lines, true)).toEqual([
    {
      purchaseOrderLineId: "line-5-0",
      quantityReceived: "2",
      unitCost: "120.5",
      discountPercent: 12.5,
      sellingPrice: "150",
      keepExistingPrice: true,
      supplierBatchNo: "B7",
    },
  ]);
  expect(receiptLinesPayload([ordered("5", "0")], true)[0]).not.toHaveProperty("keepExistingPrice");
});

test("goods scanned without the server get their last cost once it is known, unless one was typed", () => {
  // The price is absent here, which marks the cost as unread. A null price is an answer too: it
  // clears that mark, so a later price no longer fills the field.
  const line = receiptLineFromItem({ id: "rice", name: "Rice", uom: "kg" } as ItemWithCostResponse);
  expect(line.unitCost).toBe("");
  expect(withLastCost(line, { lastPurchasePrice: "40.00" }).unitCost).toBe("40");
  expect(withLastCost({ ...line, unitCost: "38" }, { lastPurchasePrice: "40.00" }).unitCost).toBe("38");
  const never = withLastCost(line, { lastPurchasePrice: null });
  expect(withLastCost({ ...never, unitCost: "" }, { lastPurchasePrice: "40.00" }).unitCost).toBe("");
});

test("a proposed cost follows the supplier, a typed one stays", () => {
  const item = { id: "bell", name: "Bell", uom: "pcs", gstRate: "18", lastPurchasePrice: "8.4746" };
  const proposed = receiptLineFromItem(item as ItemWithCostResponse);
  // 8.4746 plus 18 percent is 10.00. Going back gives 8.47, as the proposed cost is kept unrounded
  // beside the text. Typing 12 clears that proposal, and the supplier's terms then change nothing.
  const inclusive = quotedLine(proposed, "inclusive");
  expect([inclusive, quotedLine(inclusive, "exclusive")].map(({ unitCost }) => unitCost)).toEqual([
    "10",
    "8.47",
  ]);
  const typed = withOwnCost(inclusive, { ...inclusive, unitCost: "12" });
  expect(quotedLine(typed, "exclusive").unitCost).toBe("12");
});
