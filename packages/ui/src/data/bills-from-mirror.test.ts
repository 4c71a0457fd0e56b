/*
 * Checks that a bill from the counter's copy passes the schema of the server's bill, and that its
 * derived amounts come out right with discounts after and before tax.
 */
import { expect, test } from "vitest";
import type { MirrorBill } from "#bridge/types.ts";
import { BillDetailResponseSchema } from "#shared/commerce/bills.ts";
import { pulledBill, pulledBillLine } from "#shared/sync/pulled-rows.fixture.ts";
import { billFromMirror } from "./bills-from-mirror.ts";

const id = "018f3b6e-0000-7000-8000-000000000001";
/**
 * One line at 100.00 with 18.00 tax, less 10.00 and 4.00, gives 104.00.
 */
const bill: MirrorBill = {
  ...pulledBill({
    id,
    number: "C1-7",
    discountAmount: "4.00",
    afterTaxDiscount: undefined,
    taxAmount: "18.00",
    total: "104.00",
    amountPaid: "120.00",
    discountAfterTax: true,
    items: [
      {
        ...pulledBillLine(id),
        itemId: id,
        unitPrice: "100.00",
        discount: "10.00",
        gstRate: "18",
        gstType: "exclusive",
        taxAmount: "18.00",
        lineTotal: "104.00",
        billDiscountShare: "4.00",
      },
    ],
  }),
  pendingSync: true,
};

test("a bill of the counter's own copy reads like one of the server", () => {
  const shown = billFromMirror(bill);
  // Comparing the error to undefined prints the failing fields when the schema does not match.
  expect(BillDetailResponseSchema.safeParse(shown).error).toBeUndefined();
  // 104.00 less 120.00 paid: an overpaid bill keeps its minus sign.
  expect(shown).toMatchObject({ billNumber: "C1-7", balanceDue: "-16.00", taxPolicy: "regular" });
  expect(shown.items[0]?.taxableValue).toBe("100.00");
  // The same amounts with the discount before tax: 104.00 less 18.00 is 86.00, and nothing is
  // added back.
  const before = billFromMirror({ ...bill, discountAfterTax: false });
  expect(before.items[0]?.taxableValue).toBe("86.00");
});
