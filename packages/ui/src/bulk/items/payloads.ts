/*
 * Translates between items and the text cells of a grid row, in both directions. A new row becomes
 * a complete item, with gaps filled from a standard that depends on its category; an edited row
 * becomes only the fields that were changed. The other way, an item becomes cell texts, with an
 * empty text for what it lacks. Both directions must agree on keys and on what an empty cell
 * means, or an untouched field would look changed or an emptied one would be kept.
 */
import { type CategoryResponse, gstRateOfCategory } from "#shared/commerce/categories.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { listPrice, type UnitResponse } from "#shared/commerce/units.ts";
import { findGstSlab, GST_TYPES, type GstType } from "#shared/money/gst.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import type { SettingsBundle } from "#shared/settings/registry.ts";
import type { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { newItemFormValues } from "#ui/items/form/values.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { formatQty, tidyAmountText } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { customFieldColumnKey } from "../columns.ts";
import { type BulkGridRow, type CellValues, cellOrNull, cellText, ROW_NOTE } from "../rows.ts";

/**
 * Taken from the API functions themselves, so a change to what an endpoint accepts shows up here
 * as a type error.
 */
type NewItem = Parameters<typeof api.items.create>[0];
type ItemChanges = Parameters<typeof api.items.update>[1];

/** The shop's own fields of an item. */
type OwnFields = readonly CustomFieldDefResponse[];

/**
 * Text that is no known type gives undefined, and each caller chooses what that means: the
 * standard for a new item, null for an emptied cost type.
 */
const gstTypeOf = (text: string): GstType | undefined => GST_TYPES.find((type) => type === text);

/** Services are not counted. */
const typeOf = (text: string) =>
  text === "service"
    ? ({ itemType: "service", trackInventory: false } as const)
    : ({ itemType: "product", trackInventory: true } as const);

/** A yes-or-no field always has an answer; others are left out while they are empty. */
function customFieldValuesOf(row: BulkGridRow, fields: OwnFields): Record<string, string | boolean> {
  const values: Record<string, string | boolean> = {};
  for (const { key, fieldType } of fields) {
    const text = cellText(row, customFieldColumnKey(key));
    // An empty cell thus becomes false, not a gap.
    if (fieldType === "boolean") values[key] = text === "true";
    else if (text !== "") values[key] = text;
  }
  return values;
}

/** What a new item gets where its row doesn't say: the same as in the form of a new item. */
export function newItemStandard(
  settings: SettingsBundle["inventory"],
  units: readonly UnitResponse[],
  categories: readonly Pick<CategoryResponse, "id" | "parentId" | "defaultGstRate">[],
) {
  // Settings and units are read once here; the function returned below does no more than a lookup,
  // so it can be called for any row.
  const { gstRate, gstType, itemType = "product", unitId } = newItemFormValues(settings, units);
  // Worked out for all categories beforehand, from the whole list, since the rate of one is asked
  // with the others at hand.
  const rates = new Map(categories.map(({ id }) => [id, gstRateOfCategory(categories, id)]));
  // A row without a category looks up the empty text, finds nothing and gets the general rate.
  // With 18 as the general rate and 5 for its category, a row gets 5; a category that has no rate
  // gives 18 again.
  return ({ categoryId = "" }: CellValues) => ({
    gstRate: rates.get(categoryId) ?? gstRate,
    gstType,
    itemType,
    uom: unitId,
  });
}
/**
 * Fields that have the same key in row and item and may be emptied, which is sent as null. Brand
 * is missing because its key differs, and costPriceType because its text has to be checked first.
 * As const keeps the keys literal, so that they can index the changes.
 */
const NULLABLE_KEYS = [
  "displayName",
  "categoryId",
  "purchasePrice",
  "mrp",
  "minSellingPrice",
  "model",
  "hsnCode",
  "barcode",
  "aliasCode",
  "rackLocation",
  "internalNotes",
  "lowStockAlertQty",
] as const;

type StandardOfItem = ReturnType<typeof newItemStandard>;

export function itemCreatePayload(row: BulkGridRow, standardOf: StandardOfItem, fields: OwnFields): NewItem {
  // Computed from this row's values, since the category in it decides the rate.
  const standard = standardOf(row.values);
  const text = (key: string) => cellText(row, key);
  const costPriceType = gstTypeOf(text("costPriceType"));
  const openingStock = text("openingStock");
  const customFields = customFieldValuesOf(row, fields);
  // An empty cell falls through || to the standard, and a text that names no slab or type falls
  // through ?? to it as well. The last three fields are spread in only when they have something to
  // say: an empty openingStock leaves the key out altogether instead of sending an empty text.
  return {
    name: text("name"),
    sellingPrice: text("sellingPrice"),
    gstRate: findGstSlab(text("gstRate") || standard.gstRate) ?? standard.gstRate,
    gstType: gstTypeOf(text("gstType")) ?? standard.gstType,
    unitId: text("uom") || standard.uom,
    ...typeOf(text("itemType") || standard.itemType),
    brandId: cellOrNull(row, "brand"),
    ...Object.fromEntries(NULLABLE_KEYS.map((key) => [key, cellOrNull(row, key)])),
    ...(costPriceType && { costPriceType }),
    ...(openingStock && { openingStock }),
    ...(Object.keys(customFields).length > 0 && { customFields }),
  };
}

function customFieldCellValue(stored: unknown, { fieldType }: CustomFieldDefResponse): string {
  // False and never answered look alike, as an empty cell; customFieldValuesOf turns both into
  // false when the field is sent.
  if (fieldType === "boolean") return stored === true ? "true" : "";
  // Only null and undefined become empty, so a stored 0 stays visible as 0.
  return stored === null || stored === undefined ? "" : String(stored);
}

/**
 * The counterpart of itemUpdatePayload: unitId goes into uom and brandId into brand, under the
 * keys the columns use. The note on the row is added only if the price has a unit of its own that
 * differs from the item's; otherwise its key is absent, which noteOnPrice relies on when it
 * compares rows.
 */
export function itemRowValues(item: ItemWithCostResponse, fields: OwnFields): CellValues {
  const own = fields.map((field) => [
    customFieldColumnKey(field.key),
    customFieldCellValue(item.customFields[field.key], field),
  ]);
  return {
    name: item.name,
    displayName: item.displayName ?? "",
    categoryId: item.categoryId ?? "",
    costPriceType: item.costPriceType ?? "",
    model: item.model ?? "",
    hsnCode: item.hsnCode ?? "",
    barcode: item.barcode ?? "",
    aliasCode: item.aliasCode ?? "",
    rackLocation: item.rackLocation ?? "",
    internalNotes: item.internalNotes ?? "",
    sellingPrice: tidyAmountText(item.sellingPrice),
    purchasePrice: tidyAmountText(item.purchasePrice),
    mrp: tidyAmountText(item.mrp),
    minSellingPrice: tidyAmountText(item.minSellingPrice),
    gstRate: stripTrailingZeros(item.gstRate),
    gstType: item.gstType,
    itemType: item.itemType || "product",
    uom: item.unitId,
    brand: item.brandId ?? "",
    lowStockAlertQty: item.lowStockAlertQty === null ? "" : formatQty(item.lowStockAlertQty),
    ...Object.fromEntries(own),
    ...(item.priceUom && item.priceUom !== item.uom && { [ROW_NOTE]: priceUnitsNote(item) }),
  };
}

/** As lists have it: with the prices that billing charges, and with what is in stock. */
export const listedItemValues = (item: ItemWithCostResponse, fields: OwnFields): CellValues => ({
  ...itemRowValues(item, fields),
  sellingPrice: listPrice(item, "sellingPrice") ?? "",
  mrp: listPrice(item, "mrp") ?? "",
  minSellingPrice: listPrice(item, "minSellingPrice") ?? "",
  openingStock: item.currentStock ?? "",
});

/** The cost stands beside the price: that of a bag beside that of a kilogram. */
const priceUnitsNote = ({ uom, priceUom }: ItemWithCostResponse) =>
  translate("inventory.bulkEdit.priceUnits", { price: unitShortLabel(priceUom), cost: unitShortLabel(uom) });

/** The changed fields alone; one of the shop's own fields that was emptied is there without a value. */
export function itemUpdatePayload(
  row: BulkGridRow,
  changed: readonly string[],
  fields: OwnFields,
): ItemChanges {
  const text = (key: string) => cellText(row, key);
  const is = (key: string) => changed.includes(key);
  // Starts empty, and each line adds its field only if its column was changed, so fields the user
  // left alone are not overwritten with what the grid happened to show.
  const changes: ItemChanges = {};
  // An emptied cell is sent as null, which is not the same as a key that is absent: the one clears
  // the field, the other leaves it alone.
  for (const key of NULLABLE_KEYS) if (is(key)) changes[key] = cellOrNull(row, key);
  if (is("name")) changes.name = text("name");
  if (is("sellingPrice")) changes.sellingPrice = text("sellingPrice");
  // A text that matches no slab becomes undefined. The check on the rate below then leaves
  // taxCategory alone, as it does for a rate of 0 or one that wasn't changed, because
  // Number(undefined) is NaN and not above zero.
  if (is("gstRate")) changes.gstRate = findGstSlab(text("gstRate")) ?? undefined;
  // Exempt goods would go on without it.
  if (Number(changes.gstRate) > 0) changes.taxCategory = "taxable";
  if (is("gstType")) changes.gstType = gstTypeOf(text("gstType"));
  // Unlike the type of the price, this one can be cleared, hence null.
  if (is("costPriceType")) changes.costPriceType = gstTypeOf(text("costPriceType")) ?? null;
  if (is("brand")) changes.brandId = cellOrNull(row, "brand");
  if (is("uom")) changes.unitId = text("uom") || undefined;
  // Sets trackInventory along with the type; any text other than service counts as product.
  if (is("itemType")) Object.assign(changes, typeOf(text("itemType")));
  const own = fields.filter(({ key }) => is(customFieldColumnKey(key)));
  if (own.length > 0) {
    // Every changed field starts out as undefined and is then overwritten where the row has a
    // value. If size and colour were changed and colour was emptied, size carries its text while
    // colour stays as a key with undefined. Without this step an emptied field would be missing,
    // just like one that wasn't touched.
    const emptied = Object.fromEntries(own.map(({ key }) => [key, undefined]));
    changes.customFields = { ...emptied, ...customFieldValuesOf(row, own) };
  }
  return changes;
}
