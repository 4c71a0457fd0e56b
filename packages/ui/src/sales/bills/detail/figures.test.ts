/*
 * Checks the small texts worked out for a bill's figures: discount percent, halved tax rate, price
 * mode and the sentence on returns. The last one feeds settlementNote with what returnsSettlement
 * really computes, so a change in either can break it.
 */
import { expect, test } from "vitest";
import { returnsSettlement } from "#shared/documents/settlement.ts";
import { gstModeText, halfRateText, lineDiscountPercent, settlementNote } from "./figures.ts";

test("figures of a line read as people say them", () => {
  const percent = (quantity: string, unitPrice: string, discountAmount: string) =>
    lineDiscountPercent({ quantity, unitPrice, discountAmount });
  // 50 off 2 × 60 is 41.66…%, rounded to one decimal. A line of quantity 0 has no price to divide
  // by and reads 0%.
  expect([
    percent("2.000", "60.00", "50.00"),
    percent("1", "100.00", "10.00"),
    percent("0", "9", "0"),
  ]).toEqual(["41.7%", "10%", "0%"]);
  expect(["18", "5", "0.25"].map(halfRateText)).toEqual(["9", "2.5", "0.125"]);
  const modes = (...types: ("inclusive" | "exclusive")[]) =>
    gstModeText(types.map((gstType) => ({ gstType })));
  expect([
    modes(),
    modes("inclusive", "inclusive"),
    modes("exclusive"),
    modes("inclusive", "exclusive"),
  ]).toEqual([null, "Inclusive", "Exclusive", "Mixed"]);
});

test("a returned bill says where the money went", () => {
  const bill = { total: "1000.00", amountPaid: "900.00", payments: [{ amount: "600.00" }] };
  const goods = { status: "refunded", total: "500.00", appliedToInvoice: "300.00", refunded: "200.00" };
  const note = (...methods: string[]) =>
    settlementNote(
      returnsSettlement(
        bill,
        methods.map((refundMethod) => ({ ...goods, refundMethod })),
      ),
    );
  expect(note()).toBeNull();
  expect(note("cash")).toBe(
    "Of ₹500.00 returned, ₹300.00 cleared what was still owed and ₹200.00 was refunded.",
  );
  // Two returns of 500 each clear 300. The 200 left over is refunded for cash but kept for credit.
  expect(note("cash", "credit")).toBe(
    "Of ₹1,000.00 returned, ₹600.00 cleared what was still owed, ₹200.00 was refunded and ₹200.00 was kept as the customer's credit.",
  );
});
