import { expect, test } from "vitest";
import type { MirrorBill } from "#bridge/types.ts";
import { BillDetailResponseSchema } from "#shared/commerce/bills.ts";
import { billFromMirror } from "./bills-from-mirror.ts";

const id = "018f3b6e-0000-7000-8000-000000000001";
const bill: MirrorBill = {
  id,
  updatedAt: "2026-06-12T05:00:00.000Z",
  pendingSync: true,
  number: "C1-7",
  seriesCode: "C1",
  financialYear: "2627",
  seq: 7,
  status: "finalized",
  customerId: null,
  customerName: null,
  customerPhone: null,
  subtotal: "100.00",
  discountAmount: "4.00",
  taxAmount: "18.00",
  roundOff: "0.00",
  total: "104.00",
  amountPaid: "120.00",
  invoiceDate: "2026-06-12",
  finalizedAt: null,
  createdAt: "2026-06-12T05:00:00.000Z",
  voidedAt: null,
  voidReason: null,
  restoredAt: null,
  billedByName: "Ravi",
  discountAfterTax: true,
  items: [
    {
      id,
      itemId: id,
      name: "Rice",
      quantity: "1",
      uom: "kg",
      baseQuantity: "1",
      uomFactor: "1",
      unitPrice: "100.00",
      discount: "10.00",
      gstRate: "18",
      gstType: "exclusive",
      taxAmount: "18.00",
      lineTotal: "104.00",
      lineNo: 0,
      billDiscountShare: "4.00",
      pointsShare: "0.00",
    },
  ],
};

test("a bill of the counter's own copy reads like one of the server", () => {
  const shown = billFromMirror(bill);
  expect(BillDetailResponseSchema.safeParse(shown).error).toBeUndefined();
  expect(shown).toMatchObject({ billNumber: "C1-7", balanceDue: "-16.00", taxPolicy: "regular" });
  expect(shown.items[0]?.taxableValue).toBe("100.00");
  const before = billFromMirror({ ...bill, discountAfterTax: false });
  expect(before.items[0]?.taxableValue).toBe("86.00");
});
