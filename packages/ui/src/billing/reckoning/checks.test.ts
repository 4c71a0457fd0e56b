import { expect, test } from "vitest";
import { translate } from "#ui/i18n/translate.ts";
import { plainUnit, policyWith, rice } from "../lines/cart.fixture.ts";
import { blankCharge } from "../lines/charges.ts";
import { type CartLine, cartLineFromItem } from "../lines/line.ts";
import { setLineUnit } from "../lines/prices.ts";
import {
  type BillCheck,
  belowFloorPrice,
  blockingCapBreach,
  cartDiscountRoom,
  discountBeyondBill,
  discountCapBreach,
  discountCapMessage,
  showCartDiscount,
  showItemDiscountColumn,
  unsavableMessage,
  validateBillForSave,
} from "./checks.ts";
import { discountNotGiven } from "./given-discount.ts";

const policy = policyWith({});
const line = (change: Partial<CartLine> = {}): CartLine => ({ ...cartLineFromItem(rice), ...change });
const walkIn = { customerId: null, name: "", phone: "" };
const reason = (bill: Partial<BillCheck>) =>
  validateBillForSave({ lines: [line()], party: walkIn, policy, capBreach: null, ...bill });

test("nobody gives goods away by rupees that were typed as a percentage", () => {
  const off = (discountValue: string, discountIsFlat: boolean) =>
    reason({ lines: [line({ unitPrice: "100", minSellingPrice: null, discountValue, discountIsFlat })] });
  const refused = "The discount on Rice is more than it costs";
  expect([off("100", false), off("150", false)]).toEqual([null, refused]);
  expect([off("100", true), off("100.01", true)]).toEqual([null, refused]);
  const ofBill = (typed: string, type: "flat" | "pct") =>
    discountBeyondBill(typed, type, { cartBase: "200.00" }) !== null;
  expect([ofBill("150", "pct"), ofBill("150", "flat"), ofBill("201", "flat")]).toEqual([true, false, true]);
});

test("a bill is refused for one reason at a time, in a fixed order", () => {
  const strict = policyWith({ requireCustomerNameOnBill: true, requireCustomerPhoneOnBill: true });
  const named = { ...walkIn, name: "Ravi" };
  const reached = { ...named, phone: "9876543210" };
  const asked = {
    salespersonRequired: true,
    missingFields: ["Vehicle No.", "Site"],
    capBreach: "cart",
  } as const;
  const reasons = [
    reason({ ...asked, policy: strict, lines: [] }),
    reason({ ...asked, policy: strict }),
    reason({ ...asked, policy: strict, party: named }),
    reason({ ...asked, party: { ...walkIn, phone: "987654321" } }),
    reason({ ...asked, policy: strict, party: reached }),
    reason({ ...asked, salespersonId: "s" }),
    reason({ capBreach: "item" }),
    reason({ lines: [line({ unitPrice: "80" })] }),
    reason({ lines: [line({ unitPrice: "130" })] }),
    reason({ lines: Array.from({ length: 201 }, () => line()) }),
    reason({
      policy: policyWith({ requireCustomerNameOnBill: true }),
      party: { ...walkIn, customerId: "c" },
    }),
  ];
  expect(reasons).toEqual([
    translate("billing.pos.emptyCartBlocked"),
    translate("billing.pos.customerNameRequired"),
    translate("billing.pos.customerPhoneRequired"),
    translate("billing.pos.customerPhoneInvalid"),
    translate("billing.pos.salespersonRequired"),
    "Vehicle No. is required to save this document",
    discountCapMessage("item", policy),
    "Rice is priced below its minimum of ₹90.00",
    "Rice is priced above its MRP of ₹120.00",
    "A document holds up to 200 lines. Put the other goods on a second one",
    null,
  ]);
});

test.each([
  [{ quantity: "" }, "Enter how much of Rice is sold"],
  [{ quantity: "0" }, "Enter how much of Rice is sold"],
  [{ quantity: "1.2345" }, "Enter how much of Rice is sold"],
  [{ unitPrice: "" }, "Enter the price of Rice"],
  [{ unitPrice: "1,200" }, "Enter the price of Rice"],
])("goods that would count as nothing are refused in words: %j", (change, words) => {
  expect(reason({ lines: [line(change)] })).toContain(words);
});

test("a document holds so many charges, of which those without a name or an amount are none", () => {
  const charge = { ...blankCharge(), label: "Delivery", amount: "5" };
  const charges = Array.from({ length: 20 }, () => charge);
  expect([
    unsavableMessage([line()], [...charges, blankCharge()]),
    unsavableMessage([line()], [...charges, charge]),
  ]).toEqual([null, "A document holds up to 20 charges. Put some of them together"]);
});

test("a gift can be sold", () => {
  expect(reason({ lines: [line({ unitPrice: "0", minSellingPrice: null })] })).toBeNull();
});

test("MRP and lowest price follow the unit that the line sells", () => {
  const cheap = { ...rice, mrp: "12", minSellingPrice: "8", sellingPrice: "10" };
  const ten = setLineUnit(cartLineFromItem(cheap), "ten");
  expect(reason({ lines: [{ ...ten, unitPrice: "120" }] })).toBeNull();
  expect(reason({ lines: [{ ...ten, unitPrice: "121" }] })).toContain("₹120.00");
  expect(belowFloorPrice({ ...ten, unitPrice: "79" }, policy)).toBe("80.00");

  // Priced by the bag of 50, sold by the kilo: the MRP is the bag's.
  const kilo = plainUnit({ unitId: "kg", isPrimary: true, factorToStock: "1" });
  const flour = {
    ...cheap,
    unitId: "kg",
    sellableUnits: [kilo],
    priceUnitId: "bag",
    priceFactorToStock: "50",
  };
  const sold = cartLineFromItem({ ...flour, sellingPrice: "1000", mrp: "1100", minSellingPrice: "900" });
  expect([sold.unitPrice, reason({ lines: [sold] })]).toEqual(["20.00", null]);
  expect(reason({ lines: [{ ...sold, unitPrice: "23" }] })).toContain("₹22.00");
});

test("GST on top counts against the MRP; half a paisa below the floor does not count", () => {
  const taxed = { ...rice, mrp: "115", minSellingPrice: "100", gstType: "exclusive" };
  expect(reason({ lines: [cartLineFromItem(taxed)] })).toContain("above its MRP");
  expect(reason({ lines: [cartLineFromItem({ ...taxed, gstType: "inclusive" })] })).toBeNull();
  const floors = ["99.996", "99.99", ""].map((unitPrice) =>
    belowFloorPrice({ ...cartLineFromItem(taxed), unitPrice }, policy),
  );
  expect(floors).toEqual([null, "100.00", null]);
});

test("discounts over the shop's cap", () => {
  const capped = policyWith({ maxItemDiscountPercent: 10, maxCartDiscountPercent: 10 });
  const breach = (discountValue: string, cartDiscount: string, cartBase: string, rules = capped) =>
    discountCapBreach([line({ discountValue })], { cartBase, cartDiscount }, rules);
  expect(breach("10", "100.00", "1000.00")).toBeNull();
  expect(breach("10.01", "0.00", "1000.00")).toBe("item");
  expect(breach("", "100.02", "1000.00")).toBe("cart");
  // 10 % of 9.99 is rounded to 1.00, a little more than 10 %.
  expect(breach("", "1.00", "9.99")).toBeNull();

  const warns = policyWith({ maxItemDiscountPercent: 10, discountLimitEnforcement: "warn" });
  const none = { cartBase: "0.00", cartDiscount: "0.00" };
  expect(breach("50", "0.00", "0.00", warns)).toBe("item");
  expect(blockingCapBreach([line({ discountValue: "50" })], none, warns)).toBeNull();
  expect(discountCapMessage("item", warns)).toBe("A line discount is over this shop’s cap of 10%");
});

test("with discounts switched off a saved document keeps those that it has, and gets no others", () => {
  const off = policyWith({ allowDiscounting: false });
  const given = (isFlat: boolean) => ({ amount: "20.00", gross: "200.00", isFlat });
  const cases: [quantity: string, discountValue: string, isFlat: boolean | null, most: string | null][] = [
    ["2", "10", false, null],
    ["3", "10", false, null],
    ["2", "11", false, "₹20.00"],
    ["3", "20", true, null],
    ["3", "21", true, "₹20.00"],
    ["1", "20", true, "₹10.00"],
    ["1", "5", null, "₹0.00"],
  ];
  const none = { cartDiscount: "0", cartBase: "200.00" };
  for (const [quantity, discountValue, isFlat, most] of cases) {
    const givenDiscount = isFlat === null ? undefined : given(isFlat);
    const lines = [line({ quantity, discountValue, discountIsFlat: isFlat ?? false, givenDiscount })];
    const refusal = discountNotGiven({ lines }, none, off);
    expect([quantity, discountValue, refusal]).toEqual([
      quantity,
      discountValue,
      most && `This shop gives no discounts now. At most ${most}: Rice`,
    ]);
  }
  const bill = { lines: [], givenDiscount: { amount: "20.00", base: "200.00" } };
  const onBill = (cartDiscount: string, cartBase: string) =>
    discountNotGiven(bill, { cartDiscount, cartBase }, off) === null;
  expect([onBill("20", "300"), onBill("21", "300"), onBill("20", "100"), onBill("10", "100")]).toEqual([
    ...[true, false, false, true],
  ]);
});

test("with discounts switched off no cap speaks, and a discount that is there stays in sight", () => {
  const off = policyWith({ allowDiscounting: false, allowItemDiscounting: true });
  const discounted = [line({ discountValue: "5" })];
  expect(off).toMatchObject({ allowItemDiscounting: false, maxItemDiscountPercent: 0 });
  expect(discountCapBreach(discounted, { cartBase: "100.00", cartDiscount: "5.00" }, off)).toBeNull();
  expect([showItemDiscountColumn(off, discounted), showItemDiscountColumn(off, [line()])]).toEqual([
    true,
    false,
  ]);
  expect(["5.00", "0.00"].map((cartDiscount) => showCartDiscount(off, { cartDiscount }))).toEqual([
    true,
    false,
  ]);
});

test.each([
  [{ discountValue: "10" }, null],
  [{ discountValue: "10.02" }, "90.00"],
  [{ discountValue: "30", discountIsFlat: true, quantity: "3" }, null],
  [{ discountValue: "30.03", discountIsFlat: true, quantity: "3" }, "90.00"],
  [{ discountValue: "10", quantity: "0.333" }, null],
  [{ discountValue: "5", unitPrice: "94" }, "90.00"],
])("a discount on the line counts like a lower price: %j", (change, floor) => {
  expect(belowFloorPrice(line(change), policy)).toBe(floor);
});

test("a discount on the whole bill says how much fits, and whoever may go below is only told", () => {
  const lines = [line({ quantity: "2" }), line({ name: "Salt", minSellingPrice: null })];
  const bill = { cartBase: "300.00", pointsDiscount: "0.00" };
  const room = (cartDiscount: string, of = lines, rules = policy) =>
    cartDiscountRoom(of, { ...bill, cartDiscount }, rules);
  const manager = policyWith({}, { canOverrideDiscount: true });
  expect([
    room("30.00"),
    room("30.01"),
    room("200.00", [line({ minSellingPrice: null })]),
    room("30.01", lines, policyWith({ minSellingPriceEnforcement: "allow" })),
    reason({ beyondRoom: "At most" }),
    reason({ beyondRoom: "At most", policy: manager }),
    reason({ lines: [line({ unitPrice: "80" })], policy: manager }),
    blockingCapBreach(
      [line({ discountValue: "40" })],
      { cartBase: "100.00", cartDiscount: "0.00" },
      policyWith({ maxItemDiscountPercent: 10 }, { canOverrideDiscount: true }),
    ),
  ]).toEqual([null, "At most ₹30.00: Rice", null, null, "At most", null, null, null]);
});

test("a right narrows a setting and never widens it", () => {
  const none = { canEditPrice: false, canEditIssued: false };
  const all = { canEditPrice: true, canEditIssued: true };
  const editing = { allowLinePriceEdit: true, allowInvoiceEditing: true };
  const flags = [policyWith(editing, all), policyWith(editing, none), policyWith({}, all)].map(
    ({ canEditLinePrice, allowInvoiceEditing }) => [canEditLinePrice, allowInvoiceEditing],
  );
  expect(flags).toEqual([
    [true, true],
    [false, false],
    [false, false],
  ]);
});
