/*
 * Defines the shapes of units, packs and prices, and converts prices between the units of an item.
 * Conversion goes through the stock unit: each unit is first expressed as a number of stock units,
 * and a price is multiplied by the size wanted and divided by the size it is quoted for. Item
 * forms build a UnitBasis with resolveUnitBasis and pass it on to the functions that take one.
 * Items returned by the server carry their factors as strings and go through priceForUnit,
 * packPrices and listPrice instead.
 */
import { z } from "zod";
import { FactorString, MoneyString, QtyString, twoDecimals } from "#shared/money/text-forms.ts";
import { Uuid } from "./fields.ts";
import { sizeInStock } from "./listed-price.ts";

export const UOMS = ["pcs", "kg", "gram", "litre", "ml", "box", "packet", "dozen", "metre"] as const;
export const UomSchema = z.enum(UOMS);

export const UNIT_FAMILIES = ["weight", "volume", "length", "count"] as const;
export const UnitFamilySchema = z.enum(UNIT_FAMILIES);
export type UnitFamily = z.infer<typeof UnitFamilySchema>;
/**
 * "count" is left out on purpose: isCountableUnit treats units of that family, and units without a
 * family, as things that can hold a content.
 */
export const DIMENSIONAL_UNIT_FAMILIES: readonly UnitFamily[] = ["weight", "volume", "length"];

export const CreateUnitSchema = z.object({
  code: z.string().min(1).max(12),
  name: z.string().min(1).max(60),
  family: UnitFamilySchema.nullish(),
  baseFactor: FactorString.nullish(),
});

/**
 * The code cannot be changed through an update, since it is omitted here.
 */
export const UpdateUnitSchema = CreateUnitSchema.omit({ code: true })
  .partial()
  .extend({ isActive: z.boolean().optional() });

export const UnitResponseSchema = z.object({
  id: Uuid,
  code: z.string(),
  name: z.string(),
  family: UnitFamilySchema.nullable(),
  baseFactor: z.string().nullable(),
  isSystem: z.boolean(),
  isActive: z.boolean(),
  itemCount: z.int().min(0),
});
export type UnitResponse = z.infer<typeof UnitResponseSchema>;

export const ItemUnitSchema = z
  .object({
    id: Uuid.nullish(),
    unitId: Uuid,
    containsQty: QtyString.refine((quantity) => Number(quantity) > 0, "must be more than zero").nullish(),
    containsUnitId: Uuid.nullish(),
    factorToPrimary: FactorString.nullish(),
    priceOverride: MoneyString.nullish(),
    barcode: z.string().max(60).nullish(),
  })
  .refine((pack) => (pack.containsQty && pack.containsUnitId) || pack.factorToPrimary, {
    error: "Say how much the pack holds",
    path: ["containsQty"],
    // Runs only when the fields themselves have passed, so a quantity of "0" without a unit is
    // reported once, as "must be more than zero".
    when: ({ issues }) => issues.length === 0,
  });
export type ItemUnit = z.infer<typeof ItemUnitSchema>;

export const ItemUnitResponseSchema = z.object({
  id: Uuid,
  unitId: Uuid,
  code: z.string(),
  name: z.string(),
  containsQty: z.string(),
  containsUnitId: Uuid,
  containsCode: z.string(),
  factorToPrimary: z.string(),
  factorToStock: z.string(),
  priceOverride: z.string().nullable(),
  barcode: z.string().nullable(),
});
export type ItemUnitResponse = z.infer<typeof ItemUnitResponseSchema>;

export const SellableUnitSchema = z.object({
  unitId: Uuid,
  packId: Uuid.nullish(),
  code: z.string(),
  name: z.string(),
  label: z.string().optional(),
  factorToPrimary: z.string(),
  factorToStock: z.string().optional(),
  isPrimary: z.boolean(),
  priceOverride: MoneyString.nullable(),
});
export type SellableUnit = z.infer<typeof SellableUnitSchema>;

export const ItemTierPriceSchema = z.object({ tierId: Uuid, price: MoneyString.nullable() });

export const ItemTierPriceResponseSchema = z.object({
  tierId: Uuid,
  tierName: z.string(),
  price: z.string().nullable(),
  effectivePrice: z.string(),
});

export const ItemBranchPriceInputSchema = z.object({
  branchId: Uuid,
  sellingPrice: MoneyString.nullable(),
});

export const ItemBranchPriceSchema = z.object({ branchId: Uuid, sellingPrice: z.string() });
export type ItemBranchPrice = z.infer<typeof ItemBranchPriceSchema>;

/** The price that billing charges: the branch's own, where it has one. */
export function effectiveSellingPrice(item: {
  sellingPrice: string;
  branchSellingPrice?: string | null;
}): string {
  // Only null or undefined falls back to the item's price; a branch price of "0" is still the
  // branch's own.
  return item.branchSellingPrice ?? item.sellingPrice;
}

type Unit = Pick<UnitResponse, "id" | "family" | "baseFactor" | "isActive">;

/** The units that an item form works with; `stockFactor` is how many stock units make one primary unit. */
export interface UnitBasis<U extends Unit = UnitResponse> {
  primary: U | undefined;
  stock: U | undefined;
  stockFactor: number;
}

export function isCountableUnit(unit: Pick<Unit, "family"> | undefined): boolean {
  // An unknown unit is not countable, so it can never take on a content.
  return unit !== undefined && !(unit.family && DIMENSIONAL_UNIT_FAMILIES.includes(unit.family));
}

export function resolveUnitBasis<U extends Unit>(
  units: readonly U[],
  primaryId: string | null | undefined,
  contentQty: string | null | undefined,
  contentUnitId: string | null | undefined,
): UnitBasis<U> {
  const primary = units.find((unit) => unit.id === primaryId);
  const content = units.find((unit) => unit.id === contentUnitId);
  // A missing or empty quantity becomes 0 and fails the test below, as does text that is not a
  // number.
  const quantity = Number(contentQty ?? "");
  // A bag with "50" and kg gives stock in kg and a factor of 50. If any condition fails, stock is
  // counted in the primary unit itself, with a factor of 1.
  if (isCountableUnit(primary) && content && content !== primary && quantity > 0) {
    return { primary, stock: content, stockFactor: quantity };
  }
  return { primary, stock: primary, stockFactor: 1 };
}

/** The unit's size in another of its family. */
export function familyFactor(
  unit: Pick<Unit, "family" | "baseFactor">,
  other: Pick<Unit, "family" | "baseFactor">,
): number | null {
  // Two units without a family do not match each other, so a bag is never converted into a box by
  // size.
  if (!unit.family || unit.family !== other.family) return null;
  const size = Number(unit.baseFactor ?? "");
  const otherSize = Number(other.baseFactor ?? "");
  // Both sizes must be above zero, which also rules out a missing baseFactor and a division by
  // zero. A gram against a kg is 1 / 1000 = 0.001.
  return size > 0 && otherSize > 0 ? size / otherSize : null;
}

/**
 * Gives how many stock units make one of this unit, or null when the two cannot be related. For a
 * bag of 50 kg, the kg gives 1, the bag 50 and the gram 0.001.
 */
export function factorToStockBasis(unit: Unit, basis: UnitBasis<Unit>): number | null {
  if (!basis.stock || !basis.primary) return null;
  if (unit.id === basis.stock.id) return 1;
  // Has to come before the family lookup, because a bag shares no family with the kg it holds.
  if (unit.id === basis.primary.id) return basis.stockFactor;
  return familyFactor(unit, basis.stock);
}

export function isWholeThousandth(value: number): boolean {
  // The tolerance absorbs floating-point error in the product. 0.011 passes, while 0.000001
  // becomes 0.001, too far from a whole number.
  return value > 0 && Math.abs(value * 1000 - Math.round(value * 1000)) < 1e-9;
}

/** The units an item may be priced or sold in: its primary unit, then by size. */
export function unitChoices<U extends Unit>(units: readonly U[], basis: UnitBasis<U>): U[] {
  const isPrimary = (unit: U) => unit.id === basis.primary?.id;
  // A unit that cannot be converted gets a factor of 0, which isWholeThousandth rejects. That
  // holds for the primary unit too; being primary only excuses it from being active.
  return units
    .map((unit) => ({ unit, factor: factorToStockBasis(unit, basis) ?? 0 }))
    .filter(({ unit, factor }) => (unit.isActive || isPrimary(unit)) && isWholeThousandth(factor))
    .sort((a, b) => Number(isPrimary(b.unit)) - Number(isPrimary(a.unit)) || a.factor - b.factor)
    .map(({ unit }) => unit);
}

/** What a pack costs when it has no price of its own. */
export function derivedPackPrice(
  units: readonly Unit[],
  basis: UnitBasis<Unit>,
  pack: { containsQty?: string | null; containsUnitId?: string | null },
  sellingPrice: string,
  priceUnitId: string | null | undefined,
): number | null {
  const price = Number(sellingPrice);
  const quantity = Number(pack.containsQty ?? "");
  const contained = units.find((unit) => unit.id === pack.containsUnitId);
  // Without a price unit the price is taken per primary unit, but an id that matches no unit gives
  // null rather than a guess.
  const priceUnit = priceUnitId ? units.find((unit) => unit.id === priceUnitId) : basis.primary;
  if (!(price > 0 && quantity > 0) || !contained || !priceUnit) return null;
  const containedFactor = factorToStockBasis(contained, basis);
  const priceFactor = factorToStockBasis(priceUnit, basis);
  if (!containedFactor || !priceFactor) return null;
  // At 40 a kg, a packet of 500 gram is 40 × 500 × 0.001 / 1 = 20. The result is rounded to two
  // decimals.
  return Math.round(((price * quantity * containedFactor) / priceFactor) * 100) / 100;
}

/** A price restated per primary unit, in which the cost is kept. */
export function toPrimaryUnitPrice(
  units: readonly Unit[],
  basis: UnitBasis<Unit>,
  price: string,
  priceUnitId: string | null | undefined,
): string {
  const priceUnit = units.find((unit) => unit.id === priceUnitId);
  // These cases return the text untouched, so an empty or half-typed price is not rewritten as a
  // number.
  if (!priceUnit || !basis.primary || priceUnit.id === basis.primary.id || !(Number(price) > 0)) return price;
  const factor = factorToStockBasis(priceUnit, basis);
  // 0.04 a gram in a bag of 50 kg is 0.04 × 50 / 0.001 = "2000.00". A unit that cannot be related
  // to stock leaves the price unchanged.
  return factor ? twoDecimals((Number(price) * basis.stockFactor) / factor) : price;
}

/** What an item, as the server returns it, tells about its units and price. */
export interface ItemPriceUnits {
  unitId: string;
  sellingPrice: string;
  priceUnitId?: string | null;
  stockFactor?: string;
  priceFactorToStock?: string;
  sellableUnits: readonly SellableUnit[];
}

export interface PackPrice {
  key: string;
  label: string;
  price: string;
  derived: boolean;
}

export function packPrices(item: ItemPriceUnits): PackPrice[] {
  // When the size of the price unit is unknown, the price is taken as per stock unit; priceForUnit
  // leaves it unconverted instead.
  const priceFactor = Number(priceUnitSize(item) ?? 1);
  return item.sellableUnits.flatMap((unit): PackPrice[] => {
    if (!unit.packId) return [];
    const row = { key: unit.packId, label: unit.label || unit.code };
    // The test is on the string, so an override of "0.00" still counts as the pack's own price.
    if (unit.priceOverride) return [{ ...row, price: unit.priceOverride, derived: false }];
    const price = priceFactor > 0 ? (Number(item.sellingPrice) * Number(sizeInStock(unit))) / priceFactor : 0;
    return [{ ...row, price: twoDecimals(price), derived: true }];
  });
}

/** The item's selling price restated per primary unit. */
export function priceForUnit(item: ItemPriceUnits): string {
  if (!item.priceUnitId || item.priceUnitId === item.unitId) return item.sellingPrice;
  const priceFactor = Number(priceUnitSize(item) ?? 0);
  const primary = item.sellableUnits.find((unit) => unit.isPrimary);
  // The item's own stockFactor goes first, then the factor of its primary sellable unit, then 1
  // for an item whose stock is counted in its primary unit.
  const primaryFactor = Number(item.stockFactor ?? primary?.factorToStock ?? 1);
  return priceFactor > 0
    ? twoDecimals((Number(item.sellingPrice) * primaryFactor) / priceFactor)
    : item.sellingPrice;
}

/** A price as lists give it: what billing charges, for the unit that the item is counted in. */
export function listPrice(
  item: ItemPriceUnits & {
    branchSellingPrice?: string | null;
    mrp?: string | null;
    minSellingPrice?: string | null;
  },
  field: "sellingPrice" | "mrp" | "minSellingPrice",
): string | null | undefined {
  const amount = field === "sellingPrice" ? effectiveSellingPrice(item) : item[field];
  // Putting the amount in place of sellingPrice converts every kind of price alike: an MRP of "45"
  // a kg becomes "2250.00" for a bag of 50 kg. An empty or missing amount is returned as it is.
  return amount && priceForUnit({ ...item, sellingPrice: amount });
}

// An item sold only in packs need not list its price unit among its sellable units.
function priceUnitSize(item: ItemPriceUnits): string | undefined {
  if (item.priceFactorToStock !== undefined) return item.priceFactorToStock;
  const priceUnitId = item.priceUnitId || item.unitId;
  // Packs are skipped because several can share a unitId and differ in size, such as packets of 5
  // kg and 10 kg.
  const plain = item.sellableUnits.find((unit) => unit.unitId === priceUnitId && !unit.packId);
  return plain && sizeInStock(plain);
}
