import { expect, test } from "vitest";
import { BillLineInputSchema } from "#shared/commerce/bill-lines.ts";
import { BUYER_COPIES, byCopy, SHIPPING_COPIES } from "#shared/commerce/buyer-copies.ts";
import { NO_PAPER_DETAILS } from "#shared/commerce/document-fields.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { rice } from "../lines/cart.fixture.ts";
import { blankCartLine, type CartLine, cartLineFromItem } from "../lines/line.ts";
import {
  documentFieldsWithFormulas,
  documentFormulaAmounts,
  lineFormulaValue,
} from "../reckoning/formulas.ts";
import { cartTotals } from "../reckoning/totals.ts";
import {
  blankBillParty,
  buyerAsIssued,
  buyerPayload,
  changesBySavedAddress,
  customerAsNamed,
  hasPartyDetails,
  leftOutOf,
  partyOf,
  pickedBuyer,
  typedBuyer,
  withParty,
} from "../sale/buyer.ts";
import { billExtrasForm, billExtrasPayload, blankBillExtras } from "../sale/extras.ts";
import { documentField, missingRequiredFields } from "../sale/field-values.ts";
import { toBillLinePayload } from "./line-payload.ts";

const NO_PARTY = {
  ...{ customerName: null, customerPhone: null, shippingSameAsBilling: true },
  ...byCopy(BUYER_COPIES, () => null),
  ...byCopy(SHIPPING_COPIES, () => null),
};

test("a catalogue line names its item and nothing that the item says itself", () => {
  const id = "018f3b6e-0000-7000-8000-000000000001";
  const line = { ...cartLineFromItem({ ...rice, id, unitId: id }), discountValue: "10", description: " " };
  const sent = toBillLinePayload({ ...line, customFields: { size: "", fragile: false } });
  expect(sent).toEqual({
    itemId: id,
    unitId: id,
    quantity: "1",
    unitPrice: "100.00",
    discountAmount: "10.00",
    customFields: { fragile: false },
  });
  expect(BillLineInputSchema.safeParse(sent).success).toBe(true);
});

test("a custom line says everything itself", () => {
  const sent = toBillLinePayload({
    ...blankCartLine({ gstRate: "18.00" }),
    name: " Gift wrap ",
    unitPrice: "25",
    taxCategory: "exempt",
  });
  expect(sent).toEqual({
    itemId: null,
    itemName: "Gift wrap",
    uom: "pcs",
    gstRate: "18",
    gstType: "exclusive",
    taxCategory: "exempt",
    quantity: "1",
    unitPrice: "25",
    discountAmount: "0.00",
  });
  expect(BillLineInputSchema.safeParse(sent).success).toBe(true);
});

test("goods that go to the billing address carry no other one", () => {
  const shipping = { ...blankBillParty.shipping, city: "Salem" };
  const party = { ...blankBillParty, name: "  ", gstin: "33abc", state: "TN", shipping };
  expect(buyerPayload(typedBuyer(party))).toMatchObject({
    customerName: null,
    customerGstin: "33abc",
    billingState: "Tamil Nadu",
    shippingSameAsBilling: true,
    shippingCity: null,
  });
  const away = { ...party, shipSameAsBilling: false };
  expect(buyerPayload(typedBuyer(away))).toMatchObject({ shippingCity: "Salem" });
  expect(hasPartyDetails({ ...party, gstin: "", state: "" })).toBe(false);
  expect(hasPartyDetails({ ...away, gstin: "", state: "" })).toBe(true);
});

test("an issued invoice keeps its buyer as it names him, until somebody types there or picks him anew", () => {
  const invoice = {
    ...NO_PARTY,
    customerName: "Asha",
    customerGstin: "33AAPFU0939F1ZV",
    billingCity: "Salem",
  };
  const registered = {
    kind: "on file",
    record: customerAsNamed("c1", blankBillParty),
    shipping: null,
  } as const;
  const buyer = buyerAsIssued(registered, invoice);
  expect(partyOf(buyer)).toMatchObject({ customerId: "c1", gstin: "33AAPFU0939F1ZV", city: "Salem" });
  expect(buyerPayload(buyer)).not.toHaveProperty("customerId");

  // His record by now, whom somebody has picked.
  const record = { ...registered.record, gstin: "27AAPFU0939F1ZV" };
  expect(partyOf(buyerAsIssued({ ...registered, record }, invoice)).gstin).toBe("33AAPFU0939F1ZV");
  expect(buyerPayload({ ...registered, record })).toHaveProperty("customerId", "c1");

  const stranger = buyerAsIssued(typedBuyer({ name: "Asha" }), invoice);
  expect(buyerPayload(stranger)).toEqual({});
  expect(buyerPayload(withParty(stranger, { city: "Erode" }))).toMatchObject({ customerName: "Asha" });
});

test("a saved address replaces what it has, and takes along what the one picked by mistake had brought", () => {
  const part = (key: string, value: string) => ({ key, value });
  const mistaken = { parts: [part("line1", "1 Mill Road"), part("gstin", "27aapfu0939f1zv")] };
  const address = { parts: [part("line1", "4 Car Street"), part("phone", "9876543210")] };
  const party = { ...blankBillParty, addressLine1: "old", city: "Salem" };
  const first = changesBySavedAddress(mistaken, party);
  expect(first).toEqual({ addressLine1: "1 Mill Road", gstin: "27AAPFU0939F1ZV" });
  const second = changesBySavedAddress(address, { ...party, ...first }, mistaken);
  expect(second).toEqual({ addressLine1: "4 Car Street", gstin: "" });
});

test("a GSTIN names the state, and erased it gives back the one that was typed", () => {
  const typed = withParty(typedBuyer({ state: "Kerala" }), { gstin: "27AAPFU0939F1ZV" });
  const states = [typed, withParty(typed, { gstin: "" })].map((buyer) => partyOf(buyer).state);
  expect(states).toEqual(["Maharashtra", "Kerala"]);
});

test("a GSTIN that was typed for somebody stays in sight when he is picked, as long as his record has none", () => {
  const typed = typedBuyer({ phone: "98", gstin: "27AAPFU0939F1ZV", city: "Pune" });
  const record = { ...customerAsNamed("c1", blankBillParty), balanceDue: "0.00" };
  const picked = pickedBuyer(typed, record);
  expect(leftOutOf(picked)).toEqual({ gstin: "27AAPFU0939F1ZV", city: "Pune", state: "Maharashtra" });
  expect(leftOutOf(pickedBuyer(picked, { ...record, gstin: "27AAPFU0939F1ZV" }))).toBeNull();
});

const field = (change: Partial<CustomFieldDefResponse>): CustomFieldDefResponse => ({
  id: "f",
  entity: "bill",
  key: "site",
  label: "Site",
  fieldType: "text",
  options: null,
  isRequired: true,
  sortOrder: 0,
  isActive: true,
  ...change,
});
const siteAddress = field({ fieldType: "address", options: ["city", "pincode"] });

test("the shop's own fields go as a whole, without the empty ones", () => {
  const custom = { site: { city: " ", pincode: "" }, gift: false, note: " ", size: " 4 " };
  expect(billExtrasPayload({ ...blankBillExtras, custom }).customFields).toEqual({ gift: false, size: "4" });
  expect(missingRequiredFields([siteAddress, field({ key: "size" })], custom)).toEqual([siteAddress]);
  expect(documentField(siteAddress, custom.site)).toBeNull();

  const value = { city: "", pincode: "636001" };
  const kept = documentField(siteAddress, value);
  expect(kept?.value).toEqual([
    { key: "city", label: "City", value: "" },
    { key: "pincode", label: "PIN code", value: "636001" },
  ]);
  const saved = { ...NO_PAPER_DETAILS, vehicleNumber: "TN 1", customFields: kept ? [kept] : [] };
  const form = billExtrasForm(saved);
  expect(form).toEqual({
    dispatch: { ...blankBillExtras.dispatch, vehicleNumber: "TN 1" },
    custom: { site: value },
  });
  expect(documentField(field({ fieldType: "number" }), "12.5")?.value).toBe(12.5);
});

test("formulas of lines and bills follow the cart", () => {
  const weight = field({ key: "weight", fieldType: "number" });
  const perKilo = field({ key: "per_kilo", fieldType: "formula", formula: "{amount} / {custom.weight}" });
  const line = { ...cartLineFromItem(rice), quantity: "3", customFields: { weight: "4" } };
  // A bill says what a line comes to with its share of the discount on all of them, and under a composition without tax.
  const perKiloOf = (of: CartLine, rules: Partial<Parameters<typeof cartTotals>[1]> = {}) => {
    const totals = cartTotals([of], { roundOff: false, ...rules });
    const [priced] = totals.priced;
    return priced && lineFormulaValue(perKilo, [weight, perKilo], of, { ...totals, priced });
  };
  expect(perKiloOf(line)).toBe("75.00");
  expect(perKiloOf(line, { cartDiscount: "10", discountType: "pct" })).toBe("67.50");
  expect(perKiloOf({ ...line, gstType: "exclusive" }, { taxPolicy: "composition" })).toBe("75.00");
  expect(perKiloOf(cartLineFromItem(rice))).toBeNull();

  const fee = field({
    key: "fee",
    label: "Fee",
    fieldType: "formula",
    formula: "{total} * 0.1 + {custom.weight}",
  });
  const saved = [
    { key: "fee", label: "Fee", fieldType: "formula", value: "1.00" },
    { key: "weight", label: "Weight", fieldType: "number", value: 2 },
  ] as const;
  const amounts = documentFormulaAmounts(cartTotals([line], { roundOff: false }), [line]);
  expect(
    documentFieldsWithFormulas(saved, [fee, weight], amounts).map(({ key, value }) => [key, value]),
  ).toEqual([
    ["fee", "32.00"],
    ["weight", 2],
  ]);
});
