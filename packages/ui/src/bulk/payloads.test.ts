/*
 * Checks how rows, whose cells are all texts, become what is sent for items, customers and
 * suppliers. For a new record the row alone is enough, with the standard values for an item; for
 * an edited one the keys of the changed columns are handed over too, and decide what the payload
 * holds. Numbers, booleans, lists and null appear only in the payload.
 */
import { expect, test } from "vitest";
import { INVENTORY_SETTINGS_DEFAULTS } from "#shared/settings/inventory.ts";
import { ownField, SUGAR, UNITS } from "#ui/items/form/item.fixture.ts";
import { MILL } from "#ui/suppliers/supplier.fixture.ts";
import { customerCreatePayload, customerUpdatePayload } from "./customers/payloads.ts";
import { itemCreatePayload, itemRowValues, itemUpdatePayload, newItemStandard } from "./items/payloads.ts";
import { changedKeys } from "./rows.ts";
import { supplierRowValues, supplierUpdatePayload } from "./suppliers/payloads.ts";

const ownFields = [ownField("organic", { fieldType: "boolean" }), ownField("origin")];

test("a new item of a name and a price gets what every item has", () => {
  // `whole` has no rate of its own, so an item in it gets the 5.00 of its parent `spices`, sent as
  // "5".
  const standardOf = newItemStandard(INVENTORY_SETTINGS_DEFAULTS, UNITS, [
    { id: "spices", parentId: null, defaultGstRate: "5.00" },
    { id: "whole", parentId: "spices", defaultGstRate: null },
  ]);
  const create = (values: Record<string, string>) => itemCreatePayload({ id: "r0", values }, standardOf, []);
  const payload = create({ name: " Salt ", sellingPrice: "20" });
  expect(create({ name: "Jeera", sellingPrice: "20", categoryId: "whole" }).gstRate).toBe("5");
  // Empty fields are null in the payload and are dropped before comparing. What is left is the
  // trimmed name, the price and five values that no cell gave.
  expect(Object.fromEntries(Object.entries(payload).filter(([, value]) => value !== null))).toEqual({
    name: "Salt",
    sellingPrice: "20",
    gstRate: "18",
    gstType: "inclusive",
    unitId: "pcs",
    itemType: "product",
    trackInventory: true,
  });
});

test("an edited item sends what changed", () => {
  const before = itemRowValues({ ...SUGAR, customFields: { organic: true, origin: "Kolhapur" } }, ownFields);
  const changes = (values: Record<string, string>) => {
    const row = { id: "sugar", values: { ...before, ...values } };
    return itemUpdatePayload(row, changedKeys(row, before), ownFields);
  };
  expect(changes({ sellingPrice: "46" })).toEqual({ sellingPrice: "46" });
  // The sugar has a rate of 5 already, so only the emptied MRP counts as changed, and goes out as
  // null.
  expect(changes({ mrp: "", gstRate: "5" })).toEqual({ mrp: null });
  // Some changes bring a second field along: a new rate its tax category, and a service the end of
  // stock tracking.
  expect(changes({ gstRate: "18" })).toEqual({ gstRate: "18", taxCategory: "taxable" });
  expect(changes({ itemType: "service" })).toEqual({ itemType: "service", trackInventory: false });
  // Strict, since `toEqual` takes a key with undefined for a missing one: the emptied text field
  // has to stay in the payload as a key.
  expect(changes({ "cf:organic": "" })).toStrictEqual({ customFields: { organic: false } });
  expect(changes({ "cf:origin": " " })).toStrictEqual({ customFields: { origin: undefined } });
});

test("an emptied phone is for the server to refuse, and tags are read one by one", () => {
  const row = { id: "c1", values: { name: "Asha", phone: "", email: "", tags: "VIP, , Wholesale," } };
  // `openingBalance` is named as changed, but the row has no such cell and the payload gets no
  // value for it.
  expect(customerUpdatePayload(row, ["phone", "email", "tags", "openingBalance"])).toEqual({
    phone: "",
    email: null,
    tags: ["VIP", "Wholesale"],
  });
  expect(customerCreatePayload(row)).toMatchObject({ name: "Asha", phone: "", tags: ["VIP", "Wholesale"] });
});

test("an edited supplier sends codes, numbers and answers, not texts", () => {
  const before = supplierRowValues({ ...MILL, minimumOrderValue: "5000.00" });
  expect(before.minimumOrderValue).toBe("5000");
  const values = { ...before, creditDays: "30", tcsApplicable: "", category: "fmcg", website: "" };
  // An emptied flag means false, whereas an emptied website means null.
  expect(
    supplierUpdatePayload({ id: "s1", values }, ["creditDays", "tcsApplicable", "category", "website"]),
  ).toEqual({ creditDays: 30, tcsApplicable: false, category: "fmcg", website: null });
});
