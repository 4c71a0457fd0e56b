/*
 * Turns a stored item into the response that a viewer gets, with units, stock, prices and custom
 * fields worked out for the viewer's branches. `itemView` puts it together: `unitsOf` gives the
 * units and their factors, and stock is counted in the stock unit and turned into the primary unit
 * by `inPrimary`. Cost fields are added just for viewers who may see them. `unitsOf` also serves
 * the writing of document lines, so a change to its factors changes what a sold quantity takes
 * from stock.
 */
import type { ItemStockStatus, ItemWithCostResponse } from "#shared/commerce/items.ts";
import { isLowStock, isOutOfStock } from "#shared/commerce/stock.ts";
import {
  factorToStockBasis,
  type ItemUnitResponse,
  resolveUnitBasis,
  type SellableUnit,
  type UnitBasis,
  type UnitResponse,
  unitChoices,
} from "#shared/commerce/units.ts";
import type { InventorySettings } from "#shared/settings/inventory.ts";
import type { ItemPack, ItemRow, Practice, Shop } from "../store.ts";
import { formulaValues, typedValues } from "./custom-values.ts";
import { tagsOf } from "./customers.ts";
import { branchPriceOf } from "./prices.ts";
import { factorText, inPrimary } from "./quantities.ts";
import { bookCost, layersAt, stockOf } from "./stock.ts";

interface ItemUnits {
  basis: UnitBasis;
  packs: ItemUnitResponse[];
  /**
   * Plain units come first, with a null `packId`; packs follow with their own id.
   */
  sellable: SellableUnit[];
  /** The price unit's size in the stock unit. */
  priceFactor: string;
}

export function unitsOf(shop: Shop, item: ItemRow, allowLooseSale: boolean): ItemUnits {
  const units = shop.units.all();
  const basis = resolveUnitBasis(units, item.unitId, item.contentQty, item.contentUnitId);
  const packs = item.packs.map((pack) => packView(units, basis, item.packs, pack));
  // Loose sale needs both the shop's setting and an item that isn't limited to packs. Without it
  // the item's own unit is the one plain unit left, so the list still has a primary entry.
  const loose = allowLooseSale && !item.packsOnly;
  const plain = loose ? unitChoices(units, basis) : units.filter((unit) => unit.id === item.unitId);
  // An item without a price unit is priced in its primary unit. A unit that is unknown or can't be
  // converted gets the factor 1.
  const priceUnit = units.find((unit) => unit.id === (item.priceUnitId ?? item.unitId));
  return {
    basis,
    packs,
    priceFactor: factorText((priceUnit && factorToStockBasis(priceUnit, basis)) ?? 1),
    sellable: [
      ...plain.map((unit) => ({
        unitId: unit.id,
        packId: null,
        code: unit.code,
        name: unit.name,
        label: unit.code,
        ...factors(factorToStockBasis(unit, basis) ?? 1, basis),
        isPrimary: unit.id === item.unitId,
        priceOverride: null,
      })),
      ...packs.map((pack) => ({
        unitId: pack.unitId,
        packId: pack.id,
        code: pack.code,
        name: pack.name,
        label: `${pack.code} · ${pack.containsQty} ${pack.containsCode}`,
        factorToPrimary: pack.factorToPrimary,
        factorToStock: pack.factorToStock,
        isPrimary: false,
        priceOverride: pack.priceOverride,
      })),
    ],
  };
}

/**
 * `stockFactor` is the size of the primary unit in stock units. With a stock factor of 10, a pack
 * of 50 stock units gets the factors 5 to primary and 50 to stock.
 */
const factors = (toStock: number, basis: UnitBasis) => ({
  factorToPrimary: factorText(toStock / basis.stockFactor),
  factorToStock: factorText(toStock),
});

function packView(
  units: UnitResponse[],
  basis: UnitBasis,
  packs: ItemPack[],
  pack: ItemPack,
): ItemUnitResponse {
  const unit = units.find((known) => known.id === pack.unitId);
  const contained = units.find((known) => known.id === pack.containsUnitId);
  // The codes and names are looked up at each call, so a renamed unit shows at once; a unit that
  // is not found leaves them empty.
  return {
    ...pack,
    code: unit?.code ?? "",
    name: unit?.name ?? "",
    containsCode: contained?.code ?? "",
    ...factors(packSize(units, basis, packs, pack), basis),
  };
}

/** A pack may hold another pack of the item: a box of packets. */
function packSize(units: UnitResponse[], basis: UnitBasis, packs: ItemPack[], pack: ItemPack): number {
  const contained = units.find((unit) => unit.id === pack.containsUnitId);
  const inner = packs.find((other) => other !== pack && other.unitId === pack.containsUnitId);
  // The pack itself is taken out before the recursion, so the list shrinks with each step and the
  // search ends even where two packs name each other as content.
  const others = packs.filter((other) => other !== pack);
  // A content unit that converts to the stock basis wins over an inner pack; with neither, the
  // content counts as 1. If a packet holds 10 pieces and a box 12 packets, the packet is 10 × 1 =
  // 10 and the box 12 × 10 = 120.
  const size =
    (contained && factorToStockBasis(contained, basis)) ??
    (inner ? packSize(units, basis, others, inner) : 1);
  return Number(pack.containsQty) * size;
}

/** Low and out of stock mean the same in every list, count and alert. */
export function stockStatusOf(
  stock: string | null,
  alertQty: string | null,
  { globalLowStockQty }: InventorySettings,
): ItemStockStatus | null {
  // Null means that stock isn't tracked, which is not the same as having none.
  if (stock === null) return null;
  // This comes before the low check, so an item that has run out isn't reported as low.
  if (isOutOfStock(stock)) return "out";
  return isLowStock(stock, alertQty ?? globalLowStockQty) ? "low" : "in";
}

/** The item's stock in its primary unit at the given branches together. */
export function currentStock(shop: Shop, item: ItemRow, branchIds: string[]): string | null {
  if (!item.trackInventory) return null;
  return inPrimary(item, stockOf(shop, item.id, branchIds));
}

/** A new price is printed on what comes in, not on what lies there. */
function stockByMrp(shop: Shop, item: ItemRow, branchIds: string[]) {
  const marked = new Map<string, number>();
  for (const { mrp, remaining } of layersAt(shop, item.id, branchIds)) {
    // A layer without a price of its own counts under the item's present MRP. Where neither has
    // one, the layer is left out, so these quantities can add up to less than the current stock.
    const printed = mrp ?? item.mrp;
    if (printed && remaining > 0) marked.set(printed, (marked.get(printed) ?? 0) + remaining);
  }
  return [...marked].map(([mrp, quantity]) => ({ mrp, quantity: inPrimary(item, quantity) }));
}

export interface ItemViewer {
  practice: Practice;
  shop: Shop;
  inventory: InventorySettings;
  branchIds: string[];
  seesCost: boolean;
}

export function itemView(viewer: ItemViewer, item: ItemRow): ItemWithCostResponse {
  const { shop, inventory, branchIds } = viewer;
  // The fields named here are kept out of `plain`, which is spread into the response for every
  // viewer. A new cost field on the item must be named here too, or it would reach viewers without
  // `seesCost`.
  const {
    packs,
    tagIds,
    tierPrices,
    branchPrices,
    purchasePrice,
    lastPurchasePrice,
    costPriceType,
    defaultSupplierId,
    ...plain
  } = item;
  const units = unitsOf(shop, item, inventory.allowLooseSale ?? true);
  // A branch price makes sense for one branch only; with several branches or none it stays null.
  const onlyBranch = branchIds.length === 1 ? branchIds[0] : undefined;
  const branchSellingPrice = branchPriceOf(item, onlyBranch) ?? null;
  const priceUnit = shop.units.get(item.priceUnitId ?? item.unitId);
  const stock = currentStock(shop, item, branchIds);
  const typed = typedValues(shop, "item", item.customFields);
  // Formulas run after the typed values because they read them, together with the current stock.
  // In the response a formula's result replaces a typed value with the same key.
  const formulas = formulaValues(shop, "item", { ...plain, currentStock: stock }, typed);
  return {
    ...plain,
    customFields: {
      ...typed,
      ...Object.fromEntries(formulas.map(({ key, value }) => [key, value])),
    },
    categoryName: shop.categories.get(item.categoryId)?.name ?? null,
    branchSellingPrice,
    branchPrices,
    tierPrices: shop.priceTiers
      .all()
      .filter((tier) => tier.isActive)
      .map((tier) => {
        // `price` stays null where the tier has none of its own, so a reader can tell that from a
        // tier price equal to the selling price, which `effectivePrice` falls back to.
        const price = tierPrices.find((own) => own.tierId === tier.id)?.price ?? null;
        return { tierId: tier.id, tierName: tier.name, price, effectivePrice: price ?? item.sellingPrice };
      }),
    uom: shop.units.get(item.unitId)?.code ?? "",
    stockFactor: factorText(units.basis.stockFactor),
    priceUom: priceUnit?.code ?? "",
    sellableUnits: units.sellable,
    priceFactorToStock: units.priceFactor,
    itemUnits: units.packs,
    currentStock: stock,
    ...(item.trackInventory && { stockByMrp: stockByMrp(shop, item, branchIds) }),
    stockStatus: stockStatusOf(stock, item.lowStockAlertQty, inventory),
    brand: shop.brands.get(item.brandId)?.name ?? null,
    imageUrl: viewer.practice.uploads.get(item.imageKey ?? "") ?? null,
    tags: tagsOf(shop, tagIds),
    ...(viewer.seesCost && {
      purchasePrice,
      lastPurchasePrice: lastPurchasePrice ?? null,
      costPriceType,
      costBasis: bookCost(shop, item),
      defaultSupplierId,
    }),
  };
}
