/*
 * Pins down how an item travels from its stored record to form text and back to the records that
 * are sent. The fixture is turned into form values once, and the tests spread their changes over
 * that shared copy, so none of them may alter it in place. Besides that round trip they cover
 * laying edits over an item that has changed meanwhile, copying an item and the starting values of
 * a new one.
 */
import { expect, test } from "vitest";
import { CreateItemSchema, UpdateItemSchema } from "#shared/commerce/items.ts";
import { INVENTORY_SETTINGS_DEFAULTS } from "#shared/settings/inventory.ts";
import { SUGAR, UNITS } from "./item.fixture.ts";
import {
  duplicateItemFormValues,
  ITEM_FORM_DEFAULTS,
  type ItemFormValues,
  itemCreateFromForm,
  itemToFormValues,
  itemUpdateFromForm,
  newItemFormValues,
  overItemAsItIs,
} from "./values.ts";

const seesAll = { seesCost: true };
const sugar = itemToFormValues(SUGAR);

test("an item that is saved unchanged stays what it was", () => {
  expect(itemUpdateFromForm(sugar, seesAll)).toMatchObject({
    name: "Sugar",
    itemCode: "ITM-0007",
    displayName: null,
    sellingPrice: "45",
    mrp: "50",
    purchasePrice: "40",
    costPriceType: "exclusive",
    gstRate: "5",
    priceUnitId: null,
    tierPrices: [{ tierId: "t1", price: "42.5" }],
    itemUnits: [
      {
        id: "p1",
        unitId: "box",
        containsQty: "10",
        containsUnitId: "kg",
        priceOverride: "440",
        barcode: "8902",
      },
    ],
    lowStockAlertQty: "5",
    status: "inactive",
    imageKey: "items/sugar/1",
    tagIds: ["g1"],
    customFields: { shelf_life: "12" },
  });
});

/**
 * Goes through the create path, which spreads the update record, so the rules of both are
 * exercised.
 */
const sent = (changes: Partial<ItemFormValues>, rights = seesAll) =>
  itemCreateFromForm({ ...sugar, ...changes }, rights);

test("what is blank, hidden or of no use is sent as none or left out", () => {
  // The fixture's own unit is kg: a price unit equal to it says nothing new and is sent as null.
  expect(sent({ mrp: " ", priceUnitId: "kg" })).toMatchObject({ mrp: null, priceUnitId: null });
  expect(sent({ itemCode: " " })).not.toHaveProperty("itemCode");
  expect(sent({ costPriceType: "" })).not.toHaveProperty("costPriceType");
  expect(sent({})).not.toHaveProperty("branchPrices");
  // An empty tier map still sends an empty list, while branch prices are sent only once a branch
  // has an entry, here with null for a cleared price.
  expect(sent({ tierPrices: {}, branchPrices: { b1: "" } })).toMatchObject({
    tierPrices: [],
    branchPrices: [{ branchId: "b1", sellingPrice: null }],
  });
  expect(sent({ openingStock: "4" })).toMatchObject({ openingStock: "4" });
  expect(sent({ openingStock: "4", trackInventory: false })).not.toHaveProperty("openingStock");
  // Opening stock belongs to creation alone, so the same value is missing from an update.
  expect(itemUpdateFromForm({ ...sugar, openingStock: "4" }, seesAll)).not.toHaveProperty("openingStock");
});

test("codes are sent as the scanner and the tax return have them, however they were copied", () => {
  expect(sent({ barcode: " 8 901063 014459", hsnCode: "1905 90 20" })).toMatchObject({
    barcode: "8901063014459",
    hsnCode: "19059020",
  });
  // Spaces between digits go, but this code with letters keeps its own.
  expect(sent({ barcode: "SHELF 12" })).toMatchObject({ barcode: "SHELF 12" });
});

test("a person who may not see costs leaves them as they are", () => {
  const { purchasePrice: _, costPriceType: __, ...item } = SUGAR;
  const update = itemUpdateFromForm(itemToFormValues(item), { seesCost: false });
  expect(Object.keys(update)).not.toEqual(expect.arrayContaining(["purchasePrice"]));
  expect(update).not.toHaveProperty("costPriceType");
});

test("the records are what the server takes", () => {
  const ids = { unitId: "6f9619ff-8b86-d011-b42d-00cf4fc964ff", categoryId: "", itemUnits: [], tagIds: [] };
  const values = { ...sugar, ...ids, tierPrices: {} };
  expect(CreateItemSchema.safeParse(itemCreateFromForm(values, seesAll)).error).toBeUndefined();
  expect(UpdateItemSchema.safeParse(itemUpdateFromForm(values, seesAll)).error).toBeUndefined();
});

const perGram = { priceUnitId: "gram", sellingPrice: "0.05" };
// Each row gives what is stored by now, what was typed, and whether the two must be refused; both
// start from the same fixture. In the last row both sides hold the same values, so nothing counts
// as a conflict.
test.each<[string, Partial<ItemFormValues>, Partial<ItemFormValues>, boolean]>([
  ["a price per kilogram, where the item is priced per gram by now,", perGram, { sellingPrice: "46" }, true],
  ["another unit, where a price per kilogram has changed,", { mrp: "52" }, perGram, true],
  ["a rack", perGram, { rackLocation: "R7" }, false],
  ["what a save without an answer had stored already", perGram, perGram, false],
])("%s is not laid over it: %j, %j", (_, stored, typed, isMixed) => {
  expect(overItemAsItIs({ ...sugar, ...typed }, sugar, { ...sugar, ...stored }) === null).toBe(isMixed);
});

test("a copy keeps everything but its names, codes and status", () => {
  expect(duplicateItemFormValues(SUGAR)).toEqual({
    ...sugar,
    name: "",
    itemCode: "",
    aliasCode: "",
    barcode: "",
    status: "active",
    itemUnits: [{ ...sugar.itemUnits[0], id: "", barcode: "" }],
  });
});

test("a new item begins as the shop says", () => {
  const shop = { defaultItemType: "service", defaultPriceType: "inclusive", defaultUom: "kg" } as const;
  // Only the price type is set above; the inclusive cost type comes from the shared defaults.
  expect(newItemFormValues({ ...INVENTORY_SETTINGS_DEFAULTS, ...shop }, UNITS, "Delivery")).toEqual({
    ...ITEM_FORM_DEFAULTS,
    name: "Delivery",
    gstType: "inclusive",
    costPriceType: "inclusive",
    itemType: "service",
    trackInventory: false,
    unitId: "kg",
    unitCode: "kg",
  });
  // A unit code that the list lacks falls back to the first active unit, and an empty list to no
  // unit.
  expect(newItemFormValues({ ...INVENTORY_SETTINGS_DEFAULTS, defaultUom: "quintal" }, UNITS).unitId).toBe(
    "pcs",
  );
  expect(newItemFormValues(INVENTORY_SETTINGS_DEFAULTS, []).unitId).toBe("");
});
