import type { ItemResponse } from "#shared/commerce/items.ts";
import { convertUnitPrice, readFactor, sizeInStock, timesFactor } from "#shared/commerce/listed-price.ts";
import type { SellableUnit } from "#shared/commerce/units.ts";
import type { MilliUnits } from "#shared/money/paise.ts";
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
