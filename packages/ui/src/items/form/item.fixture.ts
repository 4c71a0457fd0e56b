/*
 * Supplies sample records for the item form: a few units, an untouched form configuration, custom
 * fields on demand and one item with stock, a pack and a tag. The records refer to each other by
 * id, so renaming a unit means renaming it in the item too.
 */
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { UnitResponse } from "#shared/commerce/units.ts";
import type { CustomFieldDefResponse, FieldFormConfig } from "#shared/rules/custom-fields.ts";

/**
 * The id doubles as the code, so a unitId and a uom of kg point to the same unit.
 */
const unit = (
  id: string,
  name: string,
  family: UnitResponse["family"],
  baseFactor: string,
): UnitResponse => ({
  id,
  code: id,
  name,
  family,
  baseFactor,
  isSystem: true,
  isActive: true,
  itemCount: 0,
});

/**
 * Within the weight family the factors relate units to each other: 1000 against 1 makes a kilogram
 * 1000 grams. The box belongs to no family, so only the pack of an item can say what it holds.
 */
export const UNITS = [
  unit("pcs", "Pieces", "count", "1"),
  unit("kg", "Kilograms", "weight", "1000"),
  unit("gram", "Grams", "weight", "1"),
  unit("box", "Boxes", null, ""),
];

/** The item form of a shop that has changed nothing in it. */
export const PLAIN_FORM: FieldFormConfig = {
  entity: "item",
  requiredFields: [],
  coreRequiredFields: [],
  hiddenFields: [],
  hiddenSections: [],
  customFields: [],
};

/** A text that the shop keeps of its items besides. */
export const ownField = (
  key: string,
  changes: Partial<CustomFieldDefResponse> = {},
): CustomFieldDefResponse => ({
  id: key,
  entity: "item",
  key,
  label: key,
  fieldType: "text",
  options: null,
  isRequired: false,
  sortOrder: 0,
  isActive: true,
  ...changes,
});

const at = "2026-06-12T05:00:00.000Z";

/**
 * A box holds 10 kg, which at 45.00 a kg would come to 450.00. Its own price of 440.00 differs
 * from that, so a set pack price can be told from a calculated one. The stock of 12.500 lies above
 * the alert at 5.000, in keeping with the status "in".
 */
export const SUGAR: ItemWithCostResponse = {
  id: "sugar",
  name: "Sugar",
  displayName: null,
  itemCode: "ITM-0007",
  aliasCode: "SU",
  barcode: "8901",
  printNote: null,
  hsnCode: "1701",
  categoryId: "c1",
  categoryName: "Grocery",
  sellingPrice: "45.00",
  mrp: "50.00",
  minSellingPrice: null,
  tierPrices: [{ tierId: "t1", tierName: "Wholesale", price: "42.50", effectivePrice: "42.50" }],
  gstRate: "5.00",
  gstType: "inclusive",
  taxCategory: "taxable",
  unitId: "kg",
  uom: "kg",
  contentQty: null,
  contentUnitId: null,
  priceUnitId: null,
  sellableUnits: [],
  itemUnits: [
    {
      id: "p1",
      unitId: "box",
      code: "box",
      name: "Boxes",
      containsQty: "10.000",
      containsUnitId: "kg",
      containsCode: "kg",
      factorToPrimary: "10",
      factorToStock: "10",
      priceOverride: "440.00",
      barcode: "8902",
    },
  ],
  lowStockAlertQty: "5.000",
  trackInventory: true,
  packsOnly: false,
  currentStock: "12.500",
  stockStatus: "in",
  status: "inactive",
  saleAccountId: null,
  cogsAccountId: null,
  brandId: null,
  brand: null,
  itemType: "product",
  model: null,
  rackLocation: null,
  internalNotes: null,
  imageKey: "items/sugar/1",
  imageUrl: null,
  tags: [{ id: "g1", name: "Daily", color: "#10b981" }],
  customFields: { shelf_life: "12" },
  createdAt: at,
  updatedAt: at,
  purchasePrice: "40.00",
  costPriceType: "exclusive",
};
