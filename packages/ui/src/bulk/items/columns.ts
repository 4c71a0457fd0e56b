/*
 * Describes the columns of an item for the bulk grids and for the import. One list of columns
 * feeds the main descriptor, which marks those that always have a value, and a second descriptor
 * is derived from it without photos. The lists of keys beside them choose which columns the adding
 * and editing pages show at first, insist on or leave out. All of these, and the payloads, refer
 * to a column by its key, so a key can't be renamed in one place alone.
 */
import { COMMON_GST_SLABS, GST_TYPES, MORE_GST_SLABS } from "#shared/money/gst.ts";
import { ITEM_TYPES } from "#shared/settings/inventory.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import type { BulkGridColumn, BulkGridDescriptor } from "../columns.ts";

export const ITEM_IDENTITY_KEY = "name";
const ITEM_FIELD_CELL_GUIDE = "inventory.bulk-add.field-cell";

/**
 * Spread into columns that have no guide of their own; text adds the kind, and as const keeps that
 * kind a literal type instead of any string.
 */
const cell = { guide: ITEM_FIELD_CELL_GUIDE };
const text = { ...cell, kind: "text" } as const;
/** Answers to "Inclusive of tax?" among them. */
const GST_TYPE_NAMES = {
  inclusive: [
    "yes",
    "y",
    "true",
    "incl",
    "incl.",
    "with tax",
    "with gst",
    "tax inclusive",
    "inclusive of tax",
  ],
  exclusive: [
    "no",
    "n",
    "false",
    "excl",
    "excl.",
    "extra",
    "without tax",
    "without gst",
    "tax exclusive",
    "exclusive of tax",
  ],
};
/**
 * Further words for a type, handed to its option as otherNames: goods stands for product, services
 * for service.
 */
const ITEM_TYPE_NAMES = { product: ["goods", "inventory"], service: ["services"] };
/**
 * Shared by the tax type of the price and that of the cost. It has no key, label or width, which
 * each of the two columns adds after spreading it. The other names are looked up by value, so
 * every entry of GST_TYPES needs its list above.
 */
const gstTypes = {
  ...cell,
  kind: "select",
  options: GST_TYPES.map((value) => ({
    value,
    labelKey: `inventory.form.gstTypes.${value}` as const,
    otherNames: GST_TYPE_NAMES[value],
  })),
} as const;

/** What every item has: it can be changed, but not taken away. */
const ALWAYS_FILLED = ["gstRate", "gstType", "itemType", "uom"];

/**
 * Cells of kind reference hold ids, not names. Two keys differ from those of the item itself: uom
 * is sent as unitId and brand as brandId, which the payload functions translate. For GST rates,
 * the common slabs come first and the others follow, marked with more.
 */
const ITEM_BULK_COLUMNS: readonly BulkGridColumn[] = [
  {
    key: ITEM_IDENTITY_KEY,
    labelKey: "inventory.form.name",
    kind: "text",
    width: 220,
    maxLength: 200,
    guide: "inventory.bulk-add.name-input",
  },
  {
    key: "categoryId",
    labelKey: "words.category",
    kind: "reference",
    width: 136,
    guide: "inventory.bulk-add.category-select",
  },
  {
    key: "sellingPrice",
    labelKey: "inventory.export.sellingPrice",
    kind: "money",
    width: 108,
    guide: "inventory.bulk-add.sell-price-input",
  },
  {
    key: "purchasePrice",
    labelKey: "inventory.export.purchasePrice",
    kind: "money",
    width: 96,
    guide: "inventory.bulk-add.cost-price-input",
  },
  { ...gstTypes, key: "costPriceType", labelKey: "inventory.bulk.colCostType", width: 104 },
  {
    key: "gstRate",
    labelKey: "inventory.export.gstRate",
    kind: "select",
    width: 80,
    guide: "inventory.bulk-add.gst-select",
    options: [
      ...COMMON_GST_SLABS.map((value) => ({ value, suffix: "%" })),
      ...MORE_GST_SLABS.map((value) => ({ value, suffix: "%", more: true })),
    ],
  },
  {
    key: "openingStock",
    labelKey: "inventory.form.openingStock",
    kind: "qty",
    width: 124,
    guide: "inventory.bulk-add.opening-stock-input",
  },
  { ...cell, key: "mrp", labelKey: "words.mrp", kind: "money", width: 96 },
  {
    ...cell,
    key: "minSellingPrice",
    labelKey: "inventory.export.minSellingPrice",
    kind: "money",
    width: 104,
  },
  { ...cell, key: "uom", labelKey: "words.unit", kind: "reference", width: 96 },
  { ...gstTypes, key: "gstType", labelKey: "inventory.export.gstType", width: 104 },
  {
    ...cell,
    key: "itemType",
    labelKey: "words.type",
    kind: "select",
    width: 104,
    options: ITEM_TYPES.map((value) => ({
      value,
      labelKey: `inventory.form.itemTypes.${value}` as const,
      otherNames: ITEM_TYPE_NAMES[value],
    })),
  },
  { ...cell, key: "brand", labelKey: "words.brand", kind: "reference", width: 120 },
  { ...text, key: "model", labelKey: "inventory.export.model", width: 120, maxLength: 120 },
  { ...text, key: "hsnCode", labelKey: "inventory.export.hsnCode", width: 96, maxLength: 16 },
  { ...text, key: "barcode", labelKey: "words.barcode", width: 148, maxLength: 64 },
  { ...text, key: "aliasCode", labelKey: "inventory.form.aliasCode", width: 110, maxLength: 200 },
  { ...text, key: "displayName", labelKey: "inventory.form.displayName", width: 150, maxLength: 200 },
  { ...text, key: "rackLocation", labelKey: "inventory.export.rackLocation", width: 120, maxLength: 120 },
  { ...cell, key: "lowStockAlertQty", labelKey: "inventory.bulk.colLowStock", kind: "qty", width: 104 },
  { ...text, key: "internalNotes", labelKey: "words.notes", width: 160, maxLength: 2000 },
  { ...cell, key: "imageFile", labelKey: "inventory.bulk.colImageFile", kind: "image", width: 92 },
];

/**
 * Used twice: as the required keys of the descriptor, and as the first of the columns that the
 * editing page always shows.
 */
export const ITEM_ALWAYS_ON_COLUMNS = ["sellingPrice"];
export const ITEM_BULK_ADD_LIST_ID = "bulk-add";
/**
 * The adding page passes this list whether or not the shop has photos; without them, imageFile
 * names a column that the descriptor doesn't have.
 */
export const ITEM_BULK_ADD_DEFAULT_COLUMNS = [
  "categoryId",
  "sellingPrice",
  "purchasePrice",
  "gstRate",
  "openingStock",
  "imageFile",
];
export const ITEM_BULK_EDIT_LIST_ID = "bulk-edit";
/**
 * The defaults for adding, less openingStock and imageFile: just the two that editing excludes
 * below.
 */
export const ITEM_BULK_EDIT_DEFAULT_COLUMNS = ["categoryId", "sellingPrice", "purchasePrice", "gstRate"];
/**
 * The update payload has no place for either of these, so a change to them would not be sent.
 */
export const ITEM_BULK_EDIT_EXCLUDED_COLUMNS = ["openingStock", "imageFile"];
/** Only for those who may see what the shop pays. */
export const ITEM_COST_COLUMNS = ["purchasePrice", "costPriceType"];

/**
 * Columns that are always filled are copied with the mark instead of being changed, so the shared
 * list stays as it is: gstRate gains alwaysFilled, while mrp passes through untouched. Categories
 * and brands may be created by an import without further choice; units are not in that set.
 */
export const itemBulkDescriptor: BulkGridDescriptor = {
  entity: "items",
  columns: ITEM_BULK_COLUMNS.map((column) =>
    ALWAYS_FILLED.includes(column.key) ? { ...column, alwaysFilled: true } : column,
  ),
  identityKey: ITEM_IDENTITY_KEY,
  requiredKeys: ITEM_ALWAYS_ON_COLUMNS,
  guidePrefix: "inventory.csv-import",
  autoCreatableReferences: new Set(["categoryId", "brand"]),
  templateFileName: "tobrenk-items-template.xlsx",
  importTitleKey: "inventory.csv.title",
  identityPlaceholderKey: "inventory.bulk.namePlaceholder",
  imageColumnKey: "imageFile",
  rowNounOneKey: "words.itemOne",
  rowNounManyKey: "words.itemMany",
  backKey: "inventory.bulk.back",
  backRoute: ITEM_ROUTES.list,
  bulkEdit: { route: ITEM_ROUTES.bulkEdit, handedAs: "itemIds", excluded: ITEM_BULK_EDIT_EXCLUDED_COLUMNS },
};

/**
 * The rest pattern is there to leave imageColumnKey out. Both the key and the column have to go:
 * the import hook decides by the key alone whether to ask for photos, while the grid is given the
 * columns.
 */
const { imageColumnKey: _, ...withoutPhotos } = itemBulkDescriptor;
/** For a shop that keeps no photos of its items. */
export const itemBulkWithoutPhotos: BulkGridDescriptor = {
  ...withoutPhotos,
  columns: withoutPhotos.columns.filter(({ kind }) => kind !== "image"),
};
