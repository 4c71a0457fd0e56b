/*
 * Turns a stored item into the text that a form edits, and that text back into the records sent
 * for creating or updating. What is absent is "" in the form but null or a missing key in a
 * record, and the difference matters: null clears a value, a missing key leaves it alone. An edit
 * involves three sets of values: those the form began with, those typed and those stored by now.
 * One function merges the three and gives up when units and prices were changed apart; another
 * narrows a request to what differs.
 */
import { itemCodeText } from "#shared/commerce/item-codes.ts";
import { ITEM_STATUSES, type ItemStatus, type ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { UnitResponse } from "#shared/commerce/units.ts";
import { FIRST_GST_RATE, type GstType, gstSlabOf, type TaxCategory } from "#shared/money/gst.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import type { InventorySettings } from "#shared/settings/inventory.ts";
import type { SettingsBundle } from "#shared/settings/registry.ts";
import { withoutBlanks } from "#ui/kit/fields/text-readers.ts";
import { changedFields } from "#ui/kit/record/changes.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { mergeEdits } from "#ui/lib/merged-edits.ts";
import { formatQty, tidyAmountText } from "#ui/lib/money-format.ts";
import { isSameValue } from "#ui/lib/same-value.ts";

/** One pack as it is typed; "" where nothing is. */
export const BLANK_PACK = {
  id: "",
  unitId: "",
  containsQty: "",
  containsUnitId: "",
  priceOverride: "",
  barcode: "",
};
export type PackValues = typeof BLANK_PACK;

/** An item as it is typed: amounts and quantities as text, "" where there is none. */
export const ITEM_FORM_DEFAULTS = {
  name: "",
  displayName: "",
  itemCode: "",
  aliasCode: "",
  barcode: "",
  printNote: "",
  hsnCode: "",
  categoryId: "",
  /** This and the other selling prices are per price unit. */
  sellingPrice: "",
  mrp: "",
  minSellingPrice: "",
  tierPrices: {} as Record<string, string>,
  branchPrices: {} as Record<string, string>,
  purchasePrice: "",
  gstRate: FIRST_GST_RATE,
  gstType: "exclusive" as GstType,
  taxCategory: "taxable" as TaxCategory,
  costPriceType: "" as GstType | "",
  unitId: "",
  unitCode: "",
  contentQty: "",
  contentUnitId: "",
  priceUnitId: "",
  itemUnits: [] as PackValues[],
  lowStockAlertQty: "",
  openingStock: "",
  trackInventory: true,
  packsOnly: false,
  status: "active" as ItemStatus,
  brandId: "",
  itemType: "product" as InventorySettings["defaultItemType"],
  model: "",
  rackLocation: "",
  internalNotes: "",
  imageKey: "",
  tagIds: [] as string[],
  customFields: {} as Record<string, unknown>,
};
export type ItemFormValues = typeof ITEM_FORM_DEFAULTS;

/** How the shop wants a new item to begin. */
export function newItemFormValues(
  settings: SettingsBundle["inventory"],
  units: readonly UnitResponse[],
  name = "",
  barcode = "",
): ItemFormValues {
  const active = units.filter((unit) => unit.isActive);
  // With a default of "quintal" and no such unit the first active one is taken; with no active
  // unit both unit fields end up "".
  const unit = active.find(({ code }) => code === settings.defaultUom) ?? active[0];
  // The spread is shallow, so new forms share the empty maps and lists of the defaults: replace
  // them, never change them in place. A service starts without stock tracking.
  return {
    ...ITEM_FORM_DEFAULTS,
    name,
    barcode,
    gstType: settings.defaultPriceType,
    costPriceType: settings.defaultCostPriceType,
    itemType: settings.defaultItemType,
    trackInventory: settings.defaultItemType !== "service",
    unitId: unit?.id ?? "",
    unitCode: unit?.code ?? "",
  };
}

const quantityText = (quantity: string | null | undefined) => (quantity ? formatQty(quantity) : "");

export function itemToFormValues(item: ItemWithCostResponse): ItemFormValues {
  // A tax type other than "exclusive" reads as inclusive, and an unknown status as active. Opening
  // stock starts blank because the update record does not carry it. The custom fields are the
  // item's own object, not a copy, so an edit has to build a new one.
  return {
    name: item.name,
    displayName: item.displayName ?? "",
    itemCode: item.itemCode,
    aliasCode: item.aliasCode ?? "",
    barcode: item.barcode ?? "",
    printNote: item.printNote ?? "",
    hsnCode: item.hsnCode ?? "",
    categoryId: item.categoryId ?? "",
    sellingPrice: tidyAmountText(item.sellingPrice),
    mrp: tidyAmountText(item.mrp),
    minSellingPrice: tidyAmountText(item.minSellingPrice),
    tierPrices: Object.fromEntries(
      item.tierPrices.map(({ tierId, price }) => [tierId, tidyAmountText(price)]),
    ),
    branchPrices: Object.fromEntries(
      (item.branchPrices ?? []).map(({ branchId, sellingPrice }) => [branchId, tidyAmountText(sellingPrice)]),
    ),
    purchasePrice: tidyAmountText(item.purchasePrice),
    gstRate: gstSlabOf(item.gstRate),
    gstType: item.gstType === "exclusive" ? "exclusive" : "inclusive",
    taxCategory: item.taxCategory ?? "taxable",
    costPriceType: item.costPriceType ?? "",
    unitId: item.unitId,
    unitCode: item.uom,
    contentQty: quantityText(item.contentQty),
    contentUnitId: item.contentUnitId ?? "",
    priceUnitId: item.priceUnitId ?? "",
    itemUnits: item.itemUnits.map((pack) => ({
      id: pack.id,
      unitId: pack.unitId,
      containsQty: quantityText(pack.containsQty),
      containsUnitId: pack.containsUnitId,
      priceOverride: tidyAmountText(pack.priceOverride),
      barcode: pack.barcode ?? "",
    })),
    lowStockAlertQty: quantityText(item.lowStockAlertQty),
    openingStock: "",
    trackInventory: item.trackInventory,
    packsOnly: item.packsOnly,
    status: ITEM_STATUSES.find((status) => status === item.status) ?? "active",
    brandId: item.brandId ?? "",
    itemType: item.itemType === "service" ? "service" : "product",
    model: item.model ?? "",
    rackLocation: item.rackLocation ?? "",
    internalNotes: item.internalNotes ?? "",
    imageKey: item.imageKey ?? "",
    tagIds: item.tags.map(({ id }) => id),
    customFields: item.customFields ?? {},
  };
}

/** A copy keeps everything but what names one single article. */
export function duplicateItemFormValues(item: ItemWithCostResponse): ItemFormValues {
  const values = itemToFormValues(item);
  // Pack ids mark packs that are stored already; emptied, they are left out of the request. The
  // units, quantities and prices of the packs stay.
  return {
    ...values,
    name: "",
    displayName: "",
    itemCode: "",
    aliasCode: "",
    barcode: "",
    openingStock: "",
    status: "active",
    itemUnits: values.itemUnits.map((pack) => ({ ...pack, id: "", barcode: "" })),
  };
}

/**
 * " 45 " gives "45" and "  " gives null, while "0" survives because it is a non-empty string.
 */
const blankToNull = (text: string | null | undefined): string | null => text?.trim() || null;

/** Who may not see costs has none in the form: to send them would clear what is stored. */
export function itemUpdateFromForm(values: ItemFormValues, { seesCost }: { seesCost: boolean }) {
  // A blank code adds no key, unlike the alias code, which is sent as null.
  const itemCode = values.itemCode.trim();
  // A branch whose price was cleared stays in the list with null; with no branches at all the key
  // is left out.
  const branchPrices = Object.entries(values.branchPrices).map(([branchId, price]) => ({
    branchId,
    sellingPrice: blankToNull(price),
  }));
  // Some fields depend on others. A content unit is sent only with a content quantity, and a price
  // unit equal to the base unit becomes null. Packs lacking a unit, a quantity or a contained unit
  // are dropped without a message. For someone who sees costs, a blank purchase price is sent as
  // null, but an empty cost type adds no key.
  return {
    name: values.name.trim(),
    displayName: blankToNull(values.displayName),
    ...(itemCode && { itemCode }),
    aliasCode: blankToNull(values.aliasCode),
    barcode: itemCodeText(values.barcode) || null,
    printNote: blankToNull(values.printNote),
    hsnCode: withoutBlanks(values.hsnCode) || null,
    categoryId: blankToNull(values.categoryId),
    sellingPrice: values.sellingPrice.trim(),
    mrp: blankToNull(values.mrp),
    minSellingPrice: blankToNull(values.minSellingPrice),
    tierPrices: Object.entries(values.tierPrices).map(([tierId, price]) => ({
      tierId,
      price: blankToNull(price),
    })),
    ...(branchPrices.length > 0 && { branchPrices }),
    ...(seesCost && { purchasePrice: blankToNull(values.purchasePrice) }),
    ...(seesCost && values.costPriceType && { costPriceType: values.costPriceType }),
    gstRate: values.gstRate,
    gstType: values.gstType,
    taxCategory: values.taxCategory,
    unitId: values.unitId,
    contentQty: blankToNull(stripTrailingZeros(values.contentQty)),
    contentUnitId: (values.contentQty.trim() && values.contentUnitId) || null,
    priceUnitId: values.priceUnitId === values.unitId ? null : values.priceUnitId || null,
    itemUnits: values.itemUnits.filter(isWholePack).map((pack) => ({
      ...(pack.id && { id: pack.id }),
      unitId: pack.unitId,
      containsQty: stripTrailingZeros(pack.containsQty.trim()),
      containsUnitId: pack.containsUnitId,
      priceOverride: blankToNull(pack.priceOverride),
      barcode: itemCodeText(pack.barcode) || null,
    })),
    lowStockAlertQty: blankToNull(values.lowStockAlertQty),
    trackInventory: values.trackInventory,
    packsOnly: values.packsOnly,
    status: values.status,
    brandId: values.brandId || null,
    itemType: values.itemType,
    model: blankToNull(values.model),
    rackLocation: blankToNull(values.rackLocation),
    internalNotes: blankToNull(values.internalNotes),
    imageKey: blankToNull(values.imageKey),
    tagIds: values.tagIds,
    customFields: values.customFields,
  };
}

/**
 * What was typed since the form began, laid over the item as it is by now. Null where that would put a price on another
 * unit than it was meant for.
 */
export function overItemAsItIs(
  typed: ItemFormValues,
  begun: ItemFormValues,
  stored: ItemFormValues,
): ItemFormValues | null {
  // Checked before merging, as a merge field by field could put a price per kilogram next to a
  // price unit of gram.
  if (isPricedInOtherUnit(typed, begun, stored)) return null;
  const packOf = (values: ItemFormValues, id: string) => values.itemUnits.find((pack) => pack.id === id);
  // Packs added by somebody else since the form began are kept, and those removed in the form are
  // dropped. Begun with p1 and p2, typed p1, stored p1, p2 and p3: p1 and p3 remain.
  const isKept = ({ id }: PackValues) => !packOf(begun, id) || packOf(typed, id);
  const packs = stored.itemUnits.filter(isKept).map((pack) => {
    const [before, now] = [packOf(begun, pack.id), packOf(typed, pack.id)];
    return before && now ? mergeEdits(now, before, pack) : pack;
  });
  // The pack list stands after the spread so that it replaces the one the merge yields. Packs
  // typed anew have no id yet and go last.
  return {
    ...mergeEdits(typed, begun, stored),
    itemUnits: [...packs, ...typed.itemUnits.filter(({ id }) => !id)],
  };
}

/** A yes-or-no field that the shop requires and nobody has touched says "No" on the screen, which is an answer. */
export function withAnswers(
  values: ItemFormValues,
  fields: readonly CustomFieldDefResponse[],
): ItemFormValues {
  // A stored true or false is left alone; a missing or null value counts as open.
  const open = fields.filter(
    ({ key, fieldType, isActive, isRequired }) =>
      fieldType === "boolean" && isActive && isRequired && typeof values.customFields[key] !== "boolean",
  );
  if (open.length === 0) return values;
  const answers = Object.fromEntries(open.map(({ key }) => [key, false]));
  return { ...values, customFields: { ...values.customFields, ...answers } };
}

/** What formulas come to is worked out anew for whoever reads the item: kept, it would outlive its value. */
export function withoutFormulas(
  values: ItemFormValues,
  fields: readonly CustomFieldDefResponse[],
): ItemFormValues {
  // Inactive formula fields are included, so their leftover values go too.
  const computed = new Set(fields.filter(({ fieldType }) => fieldType === "formula").map(({ key }) => key));
  const typed = Object.entries(values.customFields).filter(([key]) => !computed.has(key));
  return { ...values, customFields: Object.fromEntries(typed) };
}

type ItemRequest = ReturnType<typeof itemUpdateFromForm>;

const UNITS = ["unitId", "contentQty", "contentUnitId", "priceUnitId"] as const;
const PRICES = [
  "sellingPrice",
  "mrp",
  "minSellingPrice",
  "purchasePrice",
  "tierPrices",
  "branchPrices",
] as const;
/**
 * These go together once the base unit changes, because prices and pack contents are read in that
 * unit: 45 per kilogram must not silently turn into 45 per gram.
 */
const QUOTED_IN_UNIT: (keyof ItemRequest)[] = [...UNITS, "itemUnits", ...PRICES];

/** Somebody has changed in which unit the item is priced, and somebody else a price of the unit before. */
function isPricedInOtherUnit(typed: ItemFormValues, begun: ItemFormValues, stored: ItemFormValues): boolean {
  // An edit counts only if it differs from the begun value and the two sides disagree by now. With
  // 45 begun, 46 typed and 0.05 stored, the typed price has changed; with 0.05 on both sides it
  // has not.
  const hasChanged = (values: ItemFormValues, fields: readonly (keyof ItemFormValues)[]) =>
    fields.some(
      (field) => !isSameValue(stored[field], typed[field]) && !isSameValue(values[field], begun[field]),
    );
  // Both directions matter: a stored unit change spoils a typed price, and a typed unit change
  // spoils a stored one.
  return (
    (hasChanged(stored, UNITS) && hasChanged(typed, PRICES)) ||
    (hasChanged(typed, UNITS) && hasChanged(stored, PRICES))
  );
}

/** The fields that differ, with those that mean nothing without them. */
export function itemChanges(before: ItemFormValues, now: ItemFormValues, rights: { seesCost: boolean }) {
  // Compares the records rather than the raw text, so "45 " and "45" are no change. Both are built
  // with the same rights, which keeps costs out of both for whoever may not see them. The last
  // group joins only when the base unit differs.
  return changedFields<ItemRequest>(itemUpdateFromForm(before, rights), itemUpdateFromForm(now, rights), [
    ["contentQty", "contentUnitId"],
    ["purchasePrice", "costPriceType"],
    ["taxCategory", "gstRate"],
    ...(before.unitId === now.unitId ? [] : [QUOTED_IN_UNIT]),
  ]);
}

const isWholePack = ({ unitId, containsQty, containsUnitId }: PackValues) =>
  Boolean(unitId && containsQty.trim() && containsUnitId);

export function itemCreateFromForm(values: ItemFormValues, rights: { seesCost: boolean }) {
  // An untracked item loses a typed opening stock; "0" is still sent, being non-empty text.
  const openingStock = values.trackInventory ? values.openingStock.trim() : "";
  return { ...itemUpdateFromForm(values, rights), ...(openingStock && { openingStock }) };
}
