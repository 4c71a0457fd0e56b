/*
 * Describes an item at each point where it crosses between client and server: the requests that
 * create or change it, the answers with and without costs, the list query, the tab counts and the
 * accounts. Creating and updating spread the same field table, so a limit changed there changes
 * both, while the update replaces some entries with stricter ones. Static types are inferred from
 * the schemas and cannot drift from them. Requests check amounts, ids and lengths closely; answers
 * are looser and carry prices and quantities as plain text.
 */
import { z } from "zod";
import { GstRateSchema, GstTypeSchema, TaxCategorySchema } from "#shared/money/gst.ts";
import { MoneyString, QtyString } from "#shared/money/text-forms.ts";
import { CustomFieldFiltersParamSchema, fieldsSettingSchema } from "#shared/rules/custom-fields.ts";
import { ItemTypeSchema } from "#shared/settings/inventory.ts";
import { ListFromText, listQueryFields, optionalText, Uuid } from "./fields.ts";
import {
  ItemBranchPriceInputSchema,
  ItemBranchPriceSchema,
  ItemTierPriceResponseSchema,
  ItemTierPriceSchema,
  ItemUnitResponseSchema,
  ItemUnitSchema,
  SellableUnitSchema,
} from "./units.ts";

/**
 * One tuple feeds the enum and the type, so a status added here is at once accepted by create,
 * update and the list filter.
 */
export const ITEM_STATUSES = ["active", "inactive", "archived"] as const;
export const ItemStatusSchema = z.enum(ITEM_STATUSES);
export type ItemStatus = z.infer<typeof ItemStatusSchema>;

/**
 * An item in an answer may have null in place of these three, so a reader has a fourth case to
 * handle.
 */
export const ITEM_STOCK_STATUSES = ["in", "low", "out"] as const;
export const ItemStockStatusSchema = z.enum(ITEM_STOCK_STATUSES);
export type ItemStockStatus = z.infer<typeof ItemStockStatusSchema>;

export const ITEM_SORT_FIELDS = ["recent", "name", "price", "category", "updated", "stock"] as const;
export const ItemSortSchema = z.enum(ITEM_SORT_FIELDS);
export type ItemSort = z.infer<typeof ItemSortSchema>;

/**
 * A shop can make these required or hide them, but not both for one field: `itemCode` in both
 * lists is refused. The names are those of the setting and need not be request keys; `brand` here
 * stands beside `brandId` in the item fields.
 */
export const REQUIRABLE_ITEM_FIELDS = [
  "itemCode",
  "categoryId",
  "brand",
  "itemType",
  "model",
  "hsnCode",
  "barcode",
  "aliasCode",
  "displayName",
  "mrp",
  "minSellingPrice",
  "purchasePrice",
  "rackLocation",
  "internalNotes",
  "lowStockAlertQty",
  "imageKey",
] as const;
/**
 * These can be hidden but never required, so `taxCategory` passes under `hidden` and is refused at
 * `fields.0` when sent under `fields`.
 */
export const HIDE_ONLY_ITEM_FIELDS = ["packPrice", "packBarcode", "taxCategory"] as const;
/**
 * `as const` keeps the literal names through the spread; without it the union type below would
 * widen to plain string.
 */
export const CONFIGURABLE_ITEM_FIELDS = [...REQUIRABLE_ITEM_FIELDS, ...HIDE_ONLY_ITEM_FIELDS] as const;
export type ConfigurableItemField = (typeof CONFIGURABLE_ITEM_FIELDS)[number];
/**
 * The two lists go in separately because `fields` takes names from the first only, while `hidden`
 * takes names from both.
 */
export const ItemFieldsSettingSchema = fieldsSettingSchema(REQUIRABLE_ITEM_FIELDS, [], HIDE_ONLY_ITEM_FIELDS);

/**
 * Shared by create and update, so it holds the looser rule wherever the two differ. Creation needs
 * just `name`, `sellingPrice`, `gstRate`, `gstType` and `unitId`. A nullish field may be left out
 * or sent as null, whereas `taxCategory` may only be left out. Where a minimum of 1 stands, as for
 * `barcode`, an empty text is refused and null is the way to say there is none; `displayName` and
 * `model` have no minimum and accept an empty text.
 */
const itemFields = {
  name: z.string().min(1).max(200),
  displayName: z.string().max(200).nullish(),
  itemCode: z.string().min(1).max(64).nullish(),
  aliasCode: z.string().min(1).max(200).nullish(),
  barcode: z.string().min(1).max(64).nullish(),
  printNote: optionalText(200),
  hsnCode: z.string().max(16).nullish(),
  categoryId: Uuid.nullish(),
  sellingPrice: MoneyString,
  mrp: MoneyString.nullish(),
  minSellingPrice: MoneyString.nullish(),
  purchasePrice: MoneyString.nullish(),
  costPriceType: GstTypeSchema.nullish(),
  tierPrices: z.array(ItemTierPriceSchema).max(50).nullish(),
  gstRate: GstRateSchema,
  gstType: GstTypeSchema,
  taxCategory: TaxCategorySchema.optional(),
  unitId: Uuid,
  contentQty: QtyString.nullish(),
  contentUnitId: Uuid.nullish(),
  priceUnitId: Uuid.nullish(),
  itemUnits: z.array(ItemUnitSchema).max(40).nullish(),
  lowStockAlertQty: QtyString.nullish(),
  trackInventory: z.boolean().nullish(),
  packsOnly: z.boolean().nullish(),
  status: ItemStatusSchema.nullish(),
  brandId: Uuid.nullish(),
  itemType: ItemTypeSchema.nullish(),
  model: z.string().max(120).nullish(),
  rackLocation: z.string().max(120).nullish(),
  internalNotes: z.string().max(2000).nullish(),
  imageKey: z.string().max(400).nullish(),
  tagIds: z.array(Uuid).max(50).nullish(),
  customFields: z.record(z.string(), z.unknown()).nullish(),
  defaultSupplierId: Uuid.nullish(),
  saleAccountId: Uuid.nullish(),
  cogsAccountId: Uuid.nullish(),
  branchPrices: z.array(ItemBranchPriceInputSchema).max(64).nullish(),
};

export const CreateItemSchema = z.object({
  ...itemFields,
  /** Recorded once as a stock movement; later changes are stock adjustments. */
  openingStock: QtyString.nullish(),
});
export type CreateItem = z.infer<typeof CreateItemSchema>;

/**
 * The five fields after the spread replace their nullish versions, so their order matters: put
 * before it, they would be overwritten. `partial()` then allows each field to be missing but adds
 * no null. Hence `{}` passes, `{ mrp: null }` passes and keeps its null, and `{ trackInventory:
 * null }` is refused.
 */
export const UpdateItemSchema = z
  .object({
    ...itemFields,
    itemCode: z.string().min(1).max(64),
    trackInventory: z.boolean(),
    packsOnly: z.boolean(),
    status: ItemStatusSchema,
    itemType: ItemTypeSchema,
  })
  .partial();
export type UpdateItem = z.infer<typeof UpdateItemSchema>;

/** Fields that older servers and the counter's own copy of the catalogue leave out are optional here. */
export const ItemResponseSchema = z.object({
  id: Uuid,
  name: z.string(),
  ownerBranchId: Uuid.nullish(),
  displayName: z.string().nullable(),
  itemCode: z.string(),
  aliasCode: z.string().nullable(),
  barcode: z.string().nullable(),
  printNote: z.string().nullable(),
  hsnCode: z.string().nullable(),
  categoryId: Uuid.nullable(),
  categoryName: z.string().nullable(),
  sellingPrice: z.string(),
  branchSellingPrice: z.string().nullish(),
  branchPrices: z.array(ItemBranchPriceSchema).optional(),
  mrp: z.string().nullable(),
  minSellingPrice: z.string().nullable(),
  tierPrices: z.array(ItemTierPriceResponseSchema),
  gstRate: z.string(),
  gstType: z.string(),
  taxCategory: TaxCategorySchema,
  unitId: Uuid,
  uom: z.string(),
  contentQty: z.string().nullish(),
  contentUnitId: Uuid.nullish(),
  stockFactor: z.string().optional(),
  priceUnitId: Uuid.nullish(),
  priceUom: z.string().optional(),
  sellableUnits: z.array(SellableUnitSchema),
  priceFactorToStock: z.string().optional(),
  itemUnits: z.array(ItemUnitResponseSchema),
  lowStockAlertQty: z.string().nullable(),
  trackInventory: z.boolean(),
  packsOnly: z.boolean(),
  currentStock: z.string().nullable(),
  /** How many of those in stock have which price printed on them. */
  stockByMrp: z.array(z.object({ mrp: z.string(), quantity: z.string() })).optional(),
  stockStatus: ItemStockStatusSchema.nullable(),
  status: z.string(),
  saleAccountId: Uuid.nullable(),
  cogsAccountId: Uuid.nullable(),
  brandId: Uuid.nullable(),
  brand: z.string().nullable(),
  itemType: z.string(),
  model: z.string().nullable(),
  rackLocation: z.string().nullable(),
  internalNotes: z.string().nullable(),
  imageKey: z.string().nullable(),
  imageUrl: z.string().nullable(),
  tags: z.array(z.object({ id: Uuid, name: z.string(), color: z.string() })),
  customFields: z.record(z.string(), z.unknown()),
  createdAt: z.iso.datetime({ offset: true }),
  updatedAt: z.iso.datetime({ offset: true }),
});
/**
 * Parsing with this schema drops the cost fields, as it does not list them. `status`, `itemType`
 * and `gstType` are plain strings here, so an answer may carry a value that the request enums
 * would refuse.
 */
export type ItemResponse = z.infer<typeof ItemResponseSchema>;

/** What a caller who may see costs receives. */
export const ItemWithCostResponseSchema = z.object({
  ...ItemResponseSchema.shape,
  purchasePrice: z.string().nullish(),
  lastPurchasePrice: z.string().nullish(),
  costPriceType: GstTypeSchema.nullish(),
  costBasis: z.string().nullish(),
  defaultSupplierId: Uuid.nullish(),
});
export type ItemWithCostResponse = z.infer<typeof ItemWithCostResponseSchema>;

/**
 * Empty pieces go before the UUID check, since a single one would otherwise refuse the whole
 * query; the maximum therefore counts only the pieces that are left. A text of nothing but empty
 * pieces becomes an empty list, which is not the same as a missing parameter.
 */
const idsFromText = (max: number) =>
  ListFromText.transform((pieces) => pieces.filter((piece) => piece !== ""))
    .pipe(z.array(Uuid).max(max))
    .nullish();

/**
 * One category and a list of categories can both be sent, and the schema does not rule on the
 * pair. `barcode` takes `with` or `without`, not the digits of a code.
 */
export const ItemListQuerySchema = z.object({
  ...listQueryFields,
  ids: idsFromText(100),
  categoryId: Uuid.nullish(),
  categoryIds: idsFromText(50),
  tagIds: idsFromText(50),
  brandIds: idsFromText(50),
  gstRate: GstRateSchema.nullish(),
  status: ItemStatusSchema.nullish(),
  stockStatus: ItemStockStatusSchema.nullish(),
  customFilters: CustomFieldFiltersParamSchema.nullish(),
  barcode: z.enum(["with", "without"]).nullish(),
  sort: ItemSortSchema.nullish(),
});
export type ItemListQuery = z.infer<typeof ItemListQuerySchema>;

/**
 * `low` and `out` are stock statuses but `archived` is an item status, and neither `in` nor
 * `inactive` has a count of its own.
 */
export const ItemTabCountsSchema = z.object({
  all: z.number().int().min(0),
  low: z.number().int().min(0),
  out: z.number().int().min(0),
  archived: z.number().int().min(0),
});
export type ItemTabCounts = z.infer<typeof ItemTabCountsSchema>;

const accountSource = z.enum(["item", "category", "default", "none"]);

/**
 * Each account has its own source because the two can be found in different places: `sale` from
 * the item together with `cogs` from the default is a valid answer.
 */
export const ItemAccountsSchema = z.object({
  saleAccountId: Uuid.nullable(),
  cogsAccountId: Uuid.nullable(),
  source: z.object({ sale: accountSource, cogs: accountSource }),
});
export type ItemAccounts = z.infer<typeof ItemAccountsSchema>;
