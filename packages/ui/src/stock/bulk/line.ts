import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { isStockUnknown } from "#ui/goods/stock-on-hand.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { type AdjustMode, stockAdjustment, stockChange } from "#ui/items/stock-change.ts";
import { PRIMARY_UNIT_KEY } from "#ui/lib/unit-options.ts";

export const BULK_STOCK_MODES: readonly { mode: AdjustMode; labelKey: TextKey }[] = [
  { mode: "in", labelKey: "inventory.bulkStock.mode_add" },
  { mode: "out", labelKey: "inventory.bulkStock.mode_remove" },
  { mode: "recount", labelKey: "inventory.bulkStock.mode_set" },
];

/** What becomes of one item's stock. */
export interface BulkStockLine {
  item: ItemWithCostResponse;
  mode: AdjustMode;
  /** As typed, in the chosen unit. */
  entered: string;
  unitKey: string;
  state: "open" | "saving" | "done" | "failed";
  /** Why it failed. */
  message?: string;
}

export const newLine = (
  item: ItemWithCostResponse,
  start?: Partial<Pick<BulkStockLine, "mode" | "entered" | "unitKey">>,
): BulkStockLine => ({ mode: "in", entered: "", unitKey: PRIMARY_UNIT_KEY, ...start, item, state: "open" });

const stockOf = ({ item }: BulkStockLine) => Number(item.currentStock ?? 0);

const typedIn = ({ item, mode, entered, unitKey }: BulkStockLine) => ({
  mode,
  quantity: entered,
  unitKey,
  units: item.sellableUnits ?? [],
  currentStock: item.currentStock ?? "0",
});

/** In the primary unit, which is counted in thousandths at the finest; 0 when nothing changes. */
export const lineChange = (line: BulkStockLine) => Math.round(stockChange(typedIn(line)) * 1000) / 1000;

/** Null while the line changes nothing, and when nobody can tell. */
export function newStockOf(line: BulkStockLine): number | null {
  const change = lineChange(line);
  if (change === 0 || (isStockUnknown(line.item) && line.mode !== "recount")) return null;
  return Math.round((stockOf(line) + change) * 1000) / 1000;
}

/** Whatever was counted may differ from a stock that is not known yet. */
const isCountOfUnknown = ({ item, mode, entered }: BulkStockLine) =>
  mode === "recount" && isStockUnknown(item) && entered !== "" && Number(entered) >= 0;

export const isPending = (line: BulkStockLine) =>
  line.state !== "done" && (lineChange(line) !== 0 || isCountOfUnknown(line));

/** More decimals than stock is counted in are sent as typed, for the server to refuse. */
export function lineAdjustment(line: BulkStockLine): ReturnType<typeof stockAdjustment> {
  const { mode, entered, unitKey } = line;
  const adjustment = stockAdjustment(typedIn(line));
  if (mode === "recount" || unitKey === PRIMARY_UNIT_KEY) return adjustment;
  return { ...adjustment, qtyDelta: `${mode === "in" ? "" : "-"}${Number(entered)}` };
}
