import type { ItemResponse } from "#shared/commerce/items.ts";
import type { SellableUnit } from "#shared/commerce/units.ts";
import { type MilliUnits, toRateString, toRateUnits } from "#shared/money/paise.ts";
import { parseMilli } from "./decimals.ts";
import type { CartLine } from "./line.ts";

const MILLION = 1_000_000n;

function readFactor(text: string): bigint | null {
  const match = /^(\d{1,12})(?:\.(\d{1,6}))?$/.exec(text.trim());
  return match ? BigInt(`${match[1]}${(match[2] ?? "").padEnd(6, "0")}`) : null;
}

/** A price restated for another unit; one that cannot be read stays as it is. */
export function convertUnitPrice(price: string, unitFactor: string, priceUnitFactor: string): string {
  const unit = readFactor(unitFactor);
  const priceUnit = readFactor(priceUnitFactor);
  const plain = price.trim().replaceAll(",", "");
  if (unit === null || !priceUnit || !/^\d{1,10}(\.\d{1,4})?$/.test(plain)) return price;
  return toRateString((toRateUnits(plain) * unit + priceUnit / 2n) / priceUnit);
}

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

const sizeInStock = (unit: SellableUnit) => unit.factorToStock ?? unit.factorToPrimary;

type Priced = Pick<CartLine, "primaryUnitPrice" | "priceUnitFactor">;

export function sellableUnitPrice(line: Priced, unit: SellableUnit): string {
  return (
    unit.priceOverride ?? convertUnitPrice(line.primaryUnitPrice, sizeInStock(unit), line.priceUnitFactor)
  );
}

/** What the shop lists for the line's unit; a line at another price was priced by hand. */
export function unitListPrice(line: CartLine): string {
  const unit = lineUnit(line);
  return unit ? sellableUnitPrice(line, unit) : line.primaryUnitPrice;
}

/** A price that the item names per price unit (its MRP, its floor) restated for the unit that the line sells. */
export function priceInLineUnit(line: CartLine, price: string): string {
  const unit = lineUnit(line);
  return unit ? convertUnitPrice(price, sizeInStock(unit), line.priceUnitFactor) : price;
}

export function setLineUnit(line: CartLine, value: string): CartLine {
  const unit = findSellableUnit(line.sellableUnits, value);
  if (!unit) return line;
  return {
    ...line,
    unitId: unit.unitId,
    packId: unit.packId ?? null,
    uom: unit.code,
    unitPrice: sellableUnitPrice(line, unit),
  };
}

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
export function primaryQuantity(line: CartLine): MilliUnits {
  const factor = readFactor(lineUnit(line)?.factorToPrimary ?? "1") ?? MILLION;
  return (parseMilli(line.quantity) * factor) / MILLION;
}

/** How much of an item the cart holds, in its primary unit. */
export function quantityInCart(lines: readonly CartLine[], itemId: string): MilliUnits {
  return lines.reduce((sum, line) => (line.itemId === itemId ? sum + primaryQuantity(line) : sum), 0n);
}
