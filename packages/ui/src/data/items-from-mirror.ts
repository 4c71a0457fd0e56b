/*
 * Turns items from the counter's copy into the shape the server answers with, so that screens need
 * not tell them apart. The items and the tier names are read first, then joined item by item.
 */
import type { ItemResponse } from "#shared/commerce/items.ts";
import { TaxCategorySchema } from "#shared/money/gst.ts";
import type { SyncItem } from "#shared/sync/tables.ts";
import type { Platform } from "#ui/platform/platform.ts";

/** The item as screens know it, made from the counter's copy; what the copy does not hold stays empty. */
export function localItemToApiItem(item: SyncItem, tierNames: ReadonlyMap<string, string>): ItemResponse {
  // Null stock means not known here, not sold out. An unreadable tax category counts as taxable,
  // and a tier without a known name gets an empty one. The copy gives one time alone, so
  // `createdAt` repeats `updatedAt`.
  return {
    id: item.id,
    name: item.name,
    aliasCode: item.aliasCode,
    barcode: item.barcode,
    hsnCode: item.hsnCode,
    categoryId: item.categoryId,
    sellingPrice: item.sellingPrice,
    mrp: item.mrp,
    minSellingPrice: item.minSellingPrice,
    gstRate: item.gstRate,
    gstType: item.gstType,
    uom: item.uom,
    status: item.status,
    itemType: item.itemType,
    itemCode: item.aliasCode ?? "",
    displayName: item.displayName ?? null,
    printNote: item.printNote ?? null,
    categoryName: null,
    lowStockAlertQty: null,
    currentStock: null,
    stockStatus: null,
    saleAccountId: null,
    cogsAccountId: null,
    brandId: null,
    brand: null,
    model: null,
    rackLocation: null,
    internalNotes: null,
    imageKey: null,
    imageUrl: null,
    tierPrices: item.tierPrices.map(({ tierId, price }) => ({
      tierId,
      tierName: tierNames.get(tierId) ?? "",
      price,
      effectivePrice: price,
    })),
    taxCategory: TaxCategorySchema.catch("taxable").parse(item.taxCategory),
    unitId: "",
    sellableUnits: [],
    itemUnits: [],
    tags: [],
    trackInventory: item.itemType !== "service",
    packsOnly: false,
    customFields: {},
    createdAt: item.updatedAt,
    updatedAt: item.updatedAt,
  };
}

/** Reads items from the counter's copy together with the names of its price tiers. */
export async function readLocalItems(
  db: Platform["db"],
  read: (db: Platform["db"]) => Promise<SyncItem[]>,
): Promise<ItemResponse[]> {
  // The two readings do not depend on each other and run side by side; if either fails, no items
  // are returned.
  const [items, tiers] = await Promise.all([read(db), db.priceTiers()]);
  // A map spares searching the tiers again for each price of each item.
  const tierNames = new Map(tiers.map((tier) => [tier.id, tier.name]));
  return items.map((item) => localItemToApiItem(item, tierNames));
}
