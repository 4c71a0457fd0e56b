import type { ItemResponse } from "#shared/commerce/items.ts";
import { convertUnitPrice, readFactor, sizeInStock, timesFactor } from "#shared/commerce/listed-price.ts";
import type { SellableUnit } from "#shared/commerce/units.ts";
import type { MilliUnits } from "#shared/money/paise.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { parseMilli } from "./decimals.ts";
import type { CartLine } from "./line.ts";
import { oncePerLine } from "./once-per-line.ts";

export const unitOptionValue = (unit: Pick<SellableUnit, "unitId" | "packId">) => unit.packId ?? unit.unitId;

export const lineUnitValue = (line: Pick<CartLine, "unitId" | "packId">) => line.packId ?? line.unitId ?? "";

/** Two packs may share a unit, so a pack is found by its own id first. */
export function findSellableUnit(units: readonly SellableUnit[], value: string): SellableUnit | undefined {
  return (
    units.find((unit) => unit.packId === value) ??
    units.find((unit) => unit.unitId === value && !unit.packId) ??
    units.find((unit) => unit.unitId === value)
  );
}

/** Stands for a pack that a draft names and that is no longer sold in this size. */
const GONE_PACK = "gone";

/** A unit that the goods were sold in, beside those that they are sold in today. */
export function asGone(unit: SellableUnit, units: readonly SellableUnit[]): SellableUnit {
  const primary = units.find(({ isPrimary }) => isPrimary);
  const size = Number(sizeInStock(unit)) / Number((primary && sizeInStock(primary)) ?? 1);
  return { ...unit, factorToPrimary: String(+size.toFixed(6)), isPrimary: false, packId: GONE_PACK };
}

export const withoutGoneUnit = (units: readonly SellableUnit[]) =>
  units.filter(({ packId }) => packId !== GONE_PACK);

export const goneUnitOf = (line: Parameters<typeof lineUnit>[0]): SellableUnit | undefined =>
  line.packId === GONE_PACK ? lineUnit(line) : undefined;

/** Why somebody has to choose another unit before the line can be sold. */
export function goneUnitMessage(line: Parameters<typeof lineUnit>[0]): string | null {
  const gone = goneUnitOf(line);
  if (!gone) return null;
  const unit = unitShortLabel(gone.code).toLowerCase();
  return Number(gone.factorToPrimary) > 1
    ? translate("billing.pos.packGone", { unit, size: formatQty(gone.factorToPrimary) })
    : translate("billing.pos.looseGone", { unit });
}

export const lineUnit = (line: Pick<CartLine, "unitId" | "packId" | "sellableUnits">) =>
  findSellableUnit(line.sellableUnits, lineUnitValue(line));

/** Whether the line counts in what the item is kept in, as a scan of it does: one more kilogram is not one more gram. */
export const isInOwnUnit = (line: Parameters<typeof lineUnit>[0]) =>
  Number(lineUnit(line)?.factorToPrimary ?? "1") === 1;

/** A price that the item names per price unit (its MRP, its floor) restated for the unit that the line sells. */
export function priceInLineUnit(line: CartLine, price: string): string {
  const unit = lineUnit(line);
  return unit ? convertUnitPrice(price, sizeInStock(unit), line.priceUnitFactor) : price;
}

/** What is printed on one of what the line sells: on a carton, that of all that is in it. */
export const lineMrp = oncePerLine((line) => {
  const mrp = line.batchMrp ?? line.mrp;
  return mrp && priceInLineUnit(line, mrp);
});

/** How many stock units the item's price is for. */
export function itemPriceUnitFactor(
  item: Pick<ItemResponse, "unitId" | "priceUnitId" | "priceFactorToStock" | "sellableUnits">,
): string {
  if (item.priceFactorToStock) return item.priceFactorToStock;
  const priceUnitId = item.priceUnitId || item.unitId;
  const unit =
    item.sellableUnits.find((sold) => sold.unitId === priceUnitId && !sold.packId) ??
    item.sellableUnits.find((sold) => sold.isPrimary);
  return unit ? sizeInStock(unit) : "1";
}

/** The line's quantity in the item's primary unit, in which stock is counted. */
export const primaryQuantity = oncePerLine(
  (line): MilliUnits => timesFactor(parseMilli(line.quantity), lineUnit(line)?.factorToPrimary ?? "1"),
);

/**
 * How much of the line's unit so much of the item's primary one gives. A pack is given whole, and so is a unit that the rest
 * is no exact part of.
 */
export function fromPrimary(line: CartLine, quantity: MilliUnits): MilliUnits {
  const { factorToPrimary = "1", packId = null } = lineUnit(line) ?? {};
  const size = readFactor(factorToPrimary);
  if (!size || quantity <= 0n) return 0n;
  const exact = (quantity * 1_000_000n) / size;
  const isPart = !packId && timesFactor(exact, factorToPrimary) === quantity;
  return isPart ? exact : exact - (exact % 1000n);
}

/** How much of an item the cart still takes off the shelf, in its primary unit: what was issued has left it. */
export function quantityInCart(lines: readonly CartLine[], itemId: string): MilliUnits {
  const taking = lines.filter((line) => line.itemId === itemId && !line.isIssued);
  return taking.reduce((sum, line) => sum + primaryQuantity(line), 0n);
}
