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
  if (mode === "recount") return counted - Number(currentStock);
  return mode === "in" ? counted : -counted;
}

/** The server converts what was typed in a unit; a recount is a difference, and always in primary units. */
export function stockAdjustment(typed: TypedChange): Pick<StockAdjustment, "qtyDelta" | "unitId" | "packId"> {
  const { mode, quantity, unitKey, units } = typed;
  if (mode === "recount" || unitKey === PRIMARY_UNIT_KEY) return { qtyDelta: formatQty(stockChange(typed)) };
  const amount = Number(quantity);
  return { qtyDelta: formatQty(mode === "in" ? amount : -amount), ...unitRefOf(units, unitKey) };
}
