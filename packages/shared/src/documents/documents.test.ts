/*
 * Fixes the arithmetic of bills, expenses, returns and GST set-off with small worked cases. Rupee
 * amounts are passed as decimal strings, while allocation and set-off work in bigint paise. Each
 * test stands alone, and the expected figures show which way a remainder goes, what is capped and
 * which input counts as zero.
 */
import { expect, test } from "vitest";
import { type GstSetoff, validateGstSetoff } from "./gst-setoff.ts";
import {
  billDiscountSummary,
  lenientPaise,
  marginPercent,
  pointsRedeemValue,
  purchaseCostWithItc,
  splitInclusiveExpense,
  taxSummaryByRate,
} from "./money.ts";
import {
  allocateOutstanding,
  canSellOnCredit,
  editedBillExcess,
  returnsSettlement,
  splitAllocationsOverTenders,
} from "./settlement.ts";

test("the tax table has one row a rate, lowest first, and none for a rate without value", () => {
  const line = (gstRate: string, taxableValue: string, taxAmount: string) => ({
    gstRate,
    taxableValue,
    taxAmount,
  });
  const rows = taxSummaryByRate(
    [
      line("18", "10.00", "1.80"),
      line("5.00", "0.20", "0.01"),
      line("0", "0", "0"),
      line("5", "0.20", "0.01"),
    ],
    "intra",
  );
  // "5.00" and "5" share a row. The tax is halved line by line: each 0.01 goes whole to CGST,
  // giving 0.02 and 0.00, where halving the row's sum would give 0.01 each.
  expect(rows).toEqual([
    { gstRate: "5", taxableValue: "0.40", taxAmount: "0.02", cgst: "0.02", sgst: "0.00", igst: "0.00" },
    { gstRate: "18", taxableValue: "10.00", taxAmount: "1.80", cgst: "0.90", sgst: "0.90", igst: "0.00" },
  ]);
});

test("a half-typed expense amount is read, never refused", () => {
  const typed = ["", ".", "12.", ".5", " 10.129 ", "-5", "1,200", "7"];
  // Extra decimals are cut off, not rounded, so 10.129 is 1012 paise. A negative amount or one
  // with a comma reads as zero.
  expect(typed.map(lenientPaise)).toEqual([0n, 0n, 1200n, 50n, 1012n, 0n, 0n, 700n]);
});

test("an expense entered with its GST is split, unless it is not taxed", () => {
  // 118 × 18 / 118 = 18 of tax, halved between CGST and SGST within the state.
  expect(splitInclusiveExpense("118", true, "18", "intra")).toEqual({
    baseAmount: "100.00",
    cgst: "9.00",
    sgst: "9.00",
    igst: "0.00",
    taxAmount: "18.00",
    total: "118.00",
  });
  expect(splitInclusiveExpense("118", false, "18", "intra")).toMatchObject({
    baseAmount: "118.00",
    taxAmount: "0.00",
  });
  // Between states the whole tax is IGST, exact to the paisa even for a large amount: 99999999999
  // × 18 / 118.
  expect(splitInclusiveExpense("99999999999", true, "18", "inter").igst).toBe("15254237287.98");
});

test("what came off before tax is added back to subtotal and discount", () => {
  const bill = { subtotal: "900.00", discountAmount: "100.00", pointsDiscount: "20.00" };
  // Both discounts came off before tax: 900 + 100 + 20 = 1020, and 100 + 20 = 120.
  expect(billDiscountSummary({ ...bill, afterTaxDiscount: "0.00", discountAfterTax: false })).toEqual({
    subtotal: "1020.00",
    discount: "120.00",
  });
  // With the discount after tax only the points go back on the subtotal, 900 + 20 = 920, and the
  // 130 stands in for the 100: 130 + 20 = 150.
  expect(billDiscountSummary({ ...bill, afterTaxDiscount: "130.00", discountAfterTax: true })).toEqual({
    subtotal: "920.00",
    discount: "150.00",
  });
});

// Part of a block counts in proportion, so 25 points at 10 for 1.00 give 2.50. A block of 0 gives
// nothing instead of dividing by zero.
test.each([
  [150, 100, "10.00", "15.00"],
  [25, 10, "1.00", "2.50"],
  [1, 3, "10.00", "3.33"],
  [0, 100, "10.00", "0.00"],
  [5, 0, "10.00", "0.00"],
])("%i points, where %i are worth %s, take off %s", (points, block, value, worth) => {
  expect(pointsRedeemValue(points, block, value)).toBe(worth);
});

test("cost and margin", () => {
  const purchase = { enteredCost: "118.00", gstRate: "18", costPriceType: "inclusive" } as const;
  expect(purchaseCostWithItc({ ...purchase, itcRecognised: true })).toMatchObject({ cost: "100.00" });
  // Tax that cannot be claimed back stays in the cost.
  expect(purchaseCostWithItc({ ...purchase, itcRecognised: false })).toMatchObject({ cost: "118.00" });
  const item = { gstRate: "18", sellingPrice: "118.00", gstType: "inclusive" } as const;
  // The margin is on cost and without tax: 118 holds 100 before tax, and (100 − 80) / 80 is 25%. A
  // cost of zero has no margin.
  expect(marginPercent({ ...item, cost: "80.00" })).toBe(25);
  expect(marginPercent({ ...item, cost: "0.00" })).toBeNull();
});

// The excess is what tenders and receipts come to above the new total, 700 + 300 − 800 = 200. It
// never exceeds the tenders: 50 + 1200 − 800 would be 450, but only 50 was tendered.
test.each([
  ["payments locked", "800", ["1000"], "0", "200.00"],
  ["part paid by a receipt", "800", ["700"], "300", "200.00"],
  ["receipts alone cover it", "800", ["50"], "1200", "50.00"],
  ["still owed", "800", ["500"], "0", "0.00"],
])("an edited bill's excess: %s", (_, total, tenders, allocated, excess) => {
  expect(editedBillExcess({ total, tenders: tenders.map((amount) => ({ amount })), allocated })).toBe(excess);
});

test("a walk-in buys on account only with name and phone", () => {
  const walkIn = { hasCustomer: false, allowWalkInCredit: true, name: "Ravi", phone: "98" };
  expect(canSellOnCredit(walkIn)).toBe(true);
  // A phone of spaces counts as missing.
  expect(canSellOnCredit({ ...walkIn, phone: " " })).toBe(false);
  expect(canSellOnCredit({ ...walkIn, allowWalkInCredit: false })).toBe(false);
});

test("an invoice after its returns", () => {
  const goods = { status: "adjusted", total: "500.00", appliedToInvoice: "300.00", refunded: "200.00" };
  const bill = { total: "1000.00", amountPaid: "1000.00", payments: [{ amount: "600.00" }] };
  const returns = [
    { ...goods, refundMethod: "credit" },
    { ...goods, refundMethod: "cash", status: "voided" },
  ];
  // The voided return is ignored. Of the 1000 paid, 600 came as payments and 300 from the return,
  // which leaves 100 as otherCredit.
  expect(returnsSettlement(bill, returns)).toEqual({
    total: "1000.00",
    returned: "500.00",
    netTotal: "500.00",
    paid: "600.00",
    refunded: "0.00",
    toAccount: "200.00",
    kept: "0.00",
    otherCredit: "100.00",
    cleared: "300.00",
    balanceDue: "0.00",
    hasReturns: true,
  });
  // A paid bill of the counter's own copy must not read as settled by credit.
  expect(returnsSettlement({ ...bill, payments: null }, [])).toMatchObject({
    paid: "1000.00",
    otherCredit: "0.00",
  });
});

test("money is spread over what is owed, and tenders over the shares", () => {
  const rows = [
    { key: "paid", outstanding: 0n },
    { key: "old", outstanding: 100n },
    { key: "new", outstanding: 100n },
  ];
  // The money follows the order of the rows, and a row that owes nothing gets no entry.
  const shares = [...allocateOutstanding(rows, 150n)].map(([key, paise]) => ({ key, paise }));
  expect(shares).toEqual([
    { key: "old", paise: 100n },
    { key: "new", paise: 50n },
  ]);
  const tenders = [
    { method: "cash", paise: 120n },
    { method: "upi", paise: 40n },
    { method: "card", paise: 0n },
  ];
  // Cash fills the old bill and 20 of the new one, and 10 of the UPI tender stays unallocated. A
  // tender of zero keeps its place with an empty list.
  expect(splitAllocationsOverTenders(tenders, shares).map((tender) => tender.allocations)).toEqual([
    [
      { key: "old", paise: 100n },
      { key: "new", paise: 20n },
    ],
    [{ key: "new", paise: 30n }],
    [],
  ]);
});

const nothing: GstSetoff = {
  igst_igst: 0n,
  igst_cgst: 0n,
  igst_sgst: 0n,
  cgst_cgst: 0n,
  cgst_igst: 0n,
  sgst_sgst: 0n,
  sgst_igst: 0n,
};

// Each case starts from a set-off of zeros and changes a few pairs. The first uses exactly the 100
// of IGST credit, 60 + 40; one paisa more is refused.
test.each<[string | null, Partial<GstSetoff>]>([
  [null, { igst_igst: 60n, igst_cgst: 40n }],
  ["A set-off amount cannot be negative.", { cgst_igst: -1n }],
  ["More IGST credit is used than is available.", { igst_igst: 60n, igst_cgst: 41n }],
  ["More SGST is set off than is owed.", { igst_igst: 60n, igst_sgst: 21n }],
  ["IGST credit pays IGST first, then CGST and SGST.", { igst_igst: 50n, igst_cgst: 40n }],
  ["Use all the IGST credit before CGST or SGST credit.", { igst_igst: 60n, cgst_cgst: 10n }],
])("a set-off of GST credit: %s", (message, setoff) => {
  const liability = { igst: 60n, cgst: 50n, sgst: 20n };
  const credit = { igst: 100n, cgst: 30n, sgst: 30n };
  expect(validateGstSetoff(liability, credit, { ...nothing, ...setoff })).toBe(message);
});
