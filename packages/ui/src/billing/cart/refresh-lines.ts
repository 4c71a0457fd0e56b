import { type CartItem, type CartLine, cartLineFromItem } from "./line.ts";
import { lineUnitValue, setLineUnit, unitListPrice } from "./units.ts";

/** The cart after an item of it was edited in the catalogue. A price typed by hand stays, and so does a batch. */
export function refreshLinesFromItem(lines: readonly CartLine[], item: CartItem): readonly CartLine[] {
  const isOfItem = (line: CartLine) => line.itemId === item.id && line.batchId === null;
  return lines.some(isOfItem) ? lines.map((line) => (isOfItem(line) ? refreshed(line, item) : line)) : lines;
}

function refreshed(line: CartLine, item: CartItem): CartLine {
  const fresh = cartLineFromItem(item);
  const current: CartLine = {
    ...line,
    name: fresh.name,
    itemCode: fresh.itemCode,
    categoryName: fresh.categoryName,
    hsnCode: fresh.hsnCode,
    sellableUnits: fresh.sellableUnits,
    primaryUnitPrice: fresh.primaryUnitPrice,
    priceUnitFactor: fresh.priceUnitFactor,
    gstRate: fresh.gstRate,
    gstType: fresh.gstType,
    purchasePrice: fresh.purchasePrice,
    mrp: fresh.mrp,
    minSellingPrice: fresh.minSellingPrice,
  };
  if (Number(line.unitPrice) !== Number(unitListPrice(line))) return current;
  const isStillSold = item.sellableUnits.some((unit) =>
    line.packId ? unit.packId === line.packId : unit.unitId === line.unitId,
  );
  if (isStillSold) return setLineUnit(current, lineUnitValue(line));
  return { ...current, unitId: fresh.unitId, packId: null, uom: fresh.uom, unitPrice: fresh.unitPrice };
}
