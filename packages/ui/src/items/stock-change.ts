import type { StockAdjustment } from "#shared/commerce/stock.ts";
import type { SellableUnit } from "#shared/commerce/units.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { PRIMARY_UNIT_KEY, unitFactorOf, unitRefOf } from "#ui/lib/unit-options.ts";

export type AdjustMode = "in" | "out" | "recount";

interface TypedChange {
  mode: AdjustMode;
  /** As typed, in the chosen unit. */
  quantity: string;
  unitKey: string;
  units: readonly SellableUnit[];
  /** In primary units. */
  currentStock: string;
}

/** By how much the stock changes, in primary units; 0 while no quantity is typed. */
export function stockChange({ mode, quantity, unitKey, units, currentStock }: TypedChange): number {
  const typed = quantity.trim() === "" ? Number.NaN : Number(quantity);
  if (!Number.isFinite(typed) || typed < 0) return 0;
  const counted = typed * unitFactorOf(units, unitKey);
  // Loose goods out of a bag leave less than the thousandths in which the stock is told: such a count confirms it.
  if (mode === "recount" && Number(formatQty(counted)) === Number(currentStock)) return 0;
  if (mode === "recount") return counted - Number(currentStock);
  return mode === "in" ? counted : -counted;
}

/** Pieces out of a box: its stock is told in thousandths of the box, of which the plainest number that fits is meant. */
function stockInUnit(currentStock: string, size: number): number {
  const told = Number(currentStock);
  for (const parts of [1, 10, 100]) {
    const plain = Math.round((told / size) * parts) / parts;
    if (Number(formatQty(plain * size)) === told) return plain;
  }
  return told / size;
}

/**
 * The server converts what was typed in a unit. A recount is a difference: of kilograms out of a bag in kilograms, since
 * thousandths of a bag would round it, and of whole boxes in pieces.
 */
export function stockAdjustment(typed: TypedChange): Pick<StockAdjustment, "qtyDelta" | "unitId" | "packId"> {
  const { mode, quantity, unitKey, units, currentStock } = typed;
  const size = unitFactorOf(units, unitKey);
  if (unitKey === PRIMARY_UNIT_KEY || (mode === "recount" && size >= 1))
    return { qtyDelta: formatQty(stockChange(typed)) };
  const unit = unitRefOf(units, unitKey);
  const amount = Number(quantity);
  if (mode === "recount") {
    const change = stockChange(typed) && amount - stockInUnit(currentStock, size);
    return { qtyDelta: formatQty(change), ...unit };
  }
  return { qtyDelta: formatQty(mode === "in" ? amount : -amount), ...unit };
}
