/*
 * Checks validateItemForm through a table of cases, and givenAway in a test of its own. Both start
 * from the values of one fixture item and a plain situation, and a case states only what differs
 * from them. The errors are compared as a whole, so a case also fails when a field reports an
 * error that it does not list.
 */
import { expect, test } from "vitest";
import { itemFieldRules } from "./field-rules.ts";
import { givenAway } from "./given-away.ts";
import { PLAIN_FORM, SUGAR, UNITS } from "./item.fixture.ts";
import { type ItemFormSituation, validateItemForm } from "./validate.ts";
import { itemToFormValues } from "./values.ts";

/**
 * Quantities share this text with money: an opening stock of 1.2345 is refused with it too.
 */
const AMOUNT = "Enter an amount like 100 or 99.50";
const sugar = itemToFormValues(SUGAR);
/**
 * A pack row in which nobody has entered anything. Its containsUnitId is filled all the same,
 * which is why that field alone must not make a row count as begun.
 */
const emptyPack = {
  id: "",
  unitId: "",
  containsQty: "",
  containsUnitId: "kg",
  priceOverride: "",
  barcode: "",
};

/**
 * Field rules that differ from the plain form only in the three lists given. The order of the
 * arguments matters: required, hidden, then core required.
 */
const shop = (
  requiredFields: string[] = [],
  hiddenFields: string[] = [],
  coreRequiredFields: string[] = [],
) => itemFieldRules({ ...PLAIN_FORM, requiredFields, hiddenFields, coreRequiredFields });

/**
 * The tier t1 and the branch b1 are the only ones with a price field here, so a price under any
 * other id, such as "gone" in the table, must be ignored.
 */
const plain: ItemFormSituation = {
  isNew: true,
  seesCost: true,
  typesItemCode: false,
  fields: shop(),
  tiers: [{ id: "t1", name: "Wholesale" }],
  branches: [{ id: "b1", name: "Market Road" }],
  units: UNITS,
};

// A row holds its title, the changed values, the changed situation and the expected errors. For
// the price with GST, 100 at 18% exclusive comes to 118, which is above the MRP of 110, although
// 100 itself is not; the space in "110 " must not reach the message.
test.each<[string, Partial<typeof sugar>, Partial<ItemFormSituation>, Record<string, string>]>([
  ["a whole item", {}, {}, {}],
  [
    "another unit than its price and packs are in",
    { unitId: "pcs", priceUnitId: "gram" },
    {},
    {
      sellingPrice: "Does not convert to Pcs: choose the unit again",
      "itemUnits.0.containsUnitId": "Does not convert to Pcs: choose the unit again",
    },
  ],
  [
    "a box that holds kilograms, and not how many",
    { unitId: "box", contentUnitId: "kg", contentQty: "", priceUnitId: "", itemUnits: [] },
    {},
    { contentQty: "Enter how much it holds" },
  ],
  ["a text that no record takes", { model: "x".repeat(121) }, {}, { model: "At most 120 characters" }],
  ["no name and no price", { name: " ", sellingPrice: "" }, {}, { name: "Required", sellingPrice: AMOUNT }],
  [
    "fields that the shop asks for",
    { categoryId: "", brandId: "", barcode: "", mrp: "" },
    { fields: shop(["categoryId", "brand"], [], ["barcode", "mrp"]) },
    { categoryId: "Required", brandId: "Required", barcode: "Required", mrp: AMOUNT },
  ],
  [
    "a field that is hidden",
    { model: "", minSellingPrice: "x" },
    { fields: shop(["model"], ["model", "minSellingPrice"]) },
    {},
  ],
  ["a cost that the person does not see", { purchasePrice: "x" }, { seesCost: false }, {}],
  ["a code that comes by itself", { itemCode: "" }, { fields: shop(["itemCode"]) }, {}],
  [
    "a code that has to be typed",
    { itemCode: "" },
    { fields: shop(["itemCode"]), typesItemCode: true },
    { itemCode: "Required" },
  ],
  [
    "prices above the MRP",
    { sellingPrice: "50.01", tierPrices: { t1: "51", gone: "99" }, branchPrices: { b1: "52" } },
    {},
    {
      sellingPrice: "Cannot be more than the MRP of ₹50",
      "tierPrices.t1": "Cannot be more than the MRP of ₹50",
      "branchPrices.b1": "Cannot be more than the MRP of ₹50",
    },
  ],
  [
    "a price above the MRP with its GST",
    { sellingPrice: "100", mrp: "110 ", gstRate: "18", gstType: "exclusive" },
    {},
    { sellingPrice: "Cannot be more than the MRP of ₹110 once GST is added" },
  ],
  ["blank prices of tiers and branches", { tierPrices: { t1: "" }, branchPrices: {} }, {}, {}],
  ["too fine a quantity", { openingStock: "1.2345" }, {}, { openingStock: AMOUNT }],
  [
    "an opening stock typed before tracking was switched off",
    { openingStock: "x", trackInventory: false },
    {},
    {},
  ],
  [
    "a low-stock limit that the shop asks for",
    { lowStockAlertQty: "" },
    { fields: shop(["lowStockAlertQty"]) },
    { lowStockAlertQty: "Required" },
  ],
  [
    "a low-stock limit that is only core",
    { lowStockAlertQty: "" },
    { fields: shop([], [], ["lowStockAlertQty"]) },
    {},
  ],
  ["a pack that was only added", { itemUnits: [emptyPack] }, {}, {}],
  [
    "packs in which something is missing",
    {
      itemUnits: [
        { ...emptyPack, unitId: "box" },
        { ...emptyPack, barcode: "8903", containsQty: "5", containsUnitId: "" },
      ],
    },
    {},
    {
      "itemUnits.0.containsQty": "Enter how much it holds",
      "itemUnits.1.unitId": "Choose the pack",
      "itemUnits.1.containsUnitId": "Choose what it holds",
    },
  ],
  [
    "a pack that holds nothing, priced below the paisa",
    { itemUnits: [{ ...emptyPack, unitId: "bag", containsQty: "0", priceOverride: "9.999" }] },
    {},
    {
      "itemUnits.0.containsQty": "Must be more than zero",
      "itemUnits.0.priceOverride": "Must be a rupee amount like 100 or 99.50",
    },
  ],
])("%s", (_, changes, situation, errors) => {
  // The spread is shallow: a case that gives tierPrices or itemUnits replaces the fixture's whole
  // object or list, and a case that gives fields replaces all the rules.
  expect(validateItemForm({ ...sugar, ...changes }, { ...plain, ...situation })).toEqual(errors);
});

test("a price of 0 for an item, a tier, a branch or a pack gives goods away, once it is typed", () => {
  // "0.00" stands beside "0" to show that the amount counts and not its spelling.
  const prices = { sellingPrice: "0", tierPrices: { t1: "0" }, branchPrices: { b1: "0.00" } };
  const packs = sugar.itemUnits.map((pack) => ({ ...pack, priceOverride: "0" }));
  const typed = { ...sugar, ...prices, itemUnits: packs };
  // The names are expected in this order, after the item's own: tier, branch, pack. Packs are
  // numbered from 1, unlike the error keys, which count from 0.
  const names = ["Wholesale", "Market Road", "Pack 1"].map((name) => `${sugar.name} (${name})`);
  expect(givenAway(typed, sugar, plain)).toEqual([sugar.name, ...names]);
  // With the same zeros already in the baseline nothing is reported, since only a price that
  // became 0 in this form is meant.
  expect(givenAway(typed, typed, plain)).toEqual([]);
});
