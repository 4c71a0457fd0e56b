import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { serverTime } from "#ui/data/device-state.ts";
import { isUnreadable } from "#ui/goods/quantity-box.ts";
import { isStockUnknown } from "#ui/goods/stock-on-hand.ts";
import type { GoodsLine } from "#ui/goods/use-goods-entry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type AdjustMode, stockAdjustment, stockChange } from "#ui/items/stock-change.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { PRIMARY_UNIT_KEY, unitFactorOf } from "#ui/lib/unit-options.ts";

export const BULK_STOCK_MODES = ["in", "out", "recount"] as const satisfies readonly AdjustMode[];

export const BULK_STOCK_MODE_LABELS: Readonly<Record<AdjustMode, TextKey>> = {
  in: "inventory.bulkStock.mode_add",
  out: "inventory.bulkStock.mode_remove",
  recount: "inventory.bulkStock.mode_set",
};

/** The one that a select names. */
export const modeOf = (text: string): AdjustMode => BULK_STOCK_MODES.find((mode) => mode === text) ?? "in";

/** Of a thousand items the list is written down again and again: it holds no more of them than it needs. */
type CountedItem = Pick<
  ItemWithCostResponse,
  | "id"
  | "name"
  | "displayName"
  | "model"
  | "itemCode"
  | "currentStock"
  | "uom"
  | "trackInventory"
  | "sellableUnits"
>;

const countedItem = (item: CountedItem): CountedItem => {
  const { id, name, displayName, model, itemCode, currentStock, uom, trackInventory, sellableUnits } = item;
  return { id, name, displayName, model, itemCode, currentStock, uom, trackInventory, sellableUnits };
};

/** What becomes of one item's stock. */
export interface BulkStockLine extends GoodsLine {
  item: CountedItem;
  /** The item's stock is that of the moment in which the quantity was typed. */
  isStockRead: boolean;
  /** In the server's time. */
  stockReadAt?: number;
  /** The scanner has brought one, and nobody has said how many there are. */
  isScannedOnce: boolean;
  mode: AdjustMode;
  /** Chosen in the list, so that it holds whatever is chosen for the goods that are scanned. */
  hasOwnMode?: boolean;
  /** As typed, in the chosen unit. */
  quantity: string;
  unitKey: string;
  state: "open" | "saving" | "done" | "failed";
  /** Why it failed. */
  message?: string;
}

export type LineEdit = Partial<Pick<BulkStockLine, "mode" | "hasOwnMode" | "quantity" | "unitKey">>;

export const newLine = (item: CountedItem, start?: LineEdit): BulkStockLine => ({
  uid: item.id,
  itemId: item.id,
  name: item.displayName || item.name,
  mode: "in",
  quantity: "",
  unitKey: PRIMARY_UNIT_KEY,
  isStockRead: false,
  isScannedOnce: false,
  ...start,
  item: countedItem(item),
  state: "open",
});

/** What a line knows of its quantity. */
export const countOf = ({ quantity, unitKey, isStockRead, isScannedOnce }: BulkStockLine) => ({
  quantity,
  unitKey,
  isStockRead,
  isScannedOnce,
});

export const isSameCount = (one: BulkStockLine, other: BulkStockLine) =>
  one.quantity === other.quantity && one.unitKey === other.unitKey;

export const edited = (line: BulkStockLine, edit: LineEdit): BulkStockLine => ({
  ...line,
  ...(edit.mode && { hasOwnMode: true }),
  ...((edit.quantity ?? edit.unitKey) !== undefined && { isStockRead: false, isScannedOnce: false }),
  ...edit,
  // What changes while it is being saved is left for the next time.
  state: line.state === "saving" ? "saving" : "open",
  message: undefined,
});

const isCounted = ({ quantity }: BulkStockLine) => quantity.trim() !== "" && Number(quantity) >= 0;

/** A count belongs to the moment in which it was typed, whatever it is said to do later on: the stock of that moment is read. */
export const isToRead = (line: BulkStockLine) =>
  !line.isStockRead && isCounted(line) && (line.state === "open" || line.state === "failed");

/** The stock as it was when this was counted; one that was counted anew meanwhile still waits for its own. */
export const withStock = (
  line: BulkStockLine,
  counted: BulkStockLine,
  currentStock: string,
): BulkStockLine =>
  isSameCount(line, counted)
    ? { ...line, item: { ...line.item, currentStock }, isStockRead: true, stockReadAt: serverTime() }
    : line;

const factorOf = ({ item }: BulkStockLine, unitKey: string) =>
  unitFactorOf(item.sellableUnits ?? [], unitKey);

const inPrimary = (line: BulkStockLine) => Number(line.quantity) * factorOf(line, line.unitKey);

/**
 * What is found again is counted to what was there: two shelves, or six pieces and a box. A line that waited for its
 * quantity does what was chosen for scanned goods.
 */
export function counted(
  line: BulkStockLine,
  {
    mode,
    quantity,
    unitKey,
    isTyped,
  }: Pick<BulkStockLine, "mode" | "quantity" | "unitKey"> & { isTyped?: boolean },
): BulkStockLine {
  const more = { ...line, quantity, unitKey };
  // What cannot be read stays until somebody has corrected it.
  if (isUnreadable(line.quantity)) return { ...line };
  if (line.quantity.trim() === "") {
    const first = edited(line, { quantity, unitKey, ...(!line.hasOwnMode && { mode, hasOwnMode: false }) });
    return { ...first, isScannedOnce: quantity === "1" && !isTyped };
  }
  if (line.unitKey === unitKey)
    return edited(line, { quantity: formatQty(Number(line.quantity) + Number(quantity)) });
  return edited(line, { quantity: formatQty(inPrimary(line) + inPrimary(more)), unitKey: PRIMARY_UNIT_KEY });
}

/** How much of the line's unit one of these is. */
export const sizeInLine = (line: BulkStockLine, unitKey: string) =>
  factorOf(line, unitKey) / factorOf(line, line.unitKey);

/**
 * What a line that was changed while it was being saved still wants: what came on top, or a word about what was booked too
 * much. A count is always the whole of it.
 */
export function leftOf(now: BulkStockLine, sent: BulkStockLine): Partial<BulkStockLine> | null {
  const { quantity, unitKey } = now;
  if (isSameCount(now, sent)) return null;
  if (sent.mode === "recount") return { quantity, unitKey };
  const [wanted, booked] = [inPrimary(now), inPrimary(sent)];
  if (wanted >= booked) return { quantity: formatQty(wanted - booked), unitKey: PRIMARY_UNIT_KEY };
  const message = translate("inventory.bulkStock.bookedMore", {
    booked: `${formatQty(booked)} ${unitShortLabel(sent.item.uom)}`,
    type: translate(BULK_STOCK_MODE_LABELS[sent.mode === "in" ? "out" : "in"]),
  });
  return { message };
}

const stockOf = ({ item }: BulkStockLine) => Number(item.currentStock ?? 0);

const typedIn = ({ item, mode, quantity, unitKey }: BulkStockLine) => ({
  mode,
  quantity,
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
const isCountOfUnknown = (line: BulkStockLine) =>
  line.mode === "recount" && !line.isStockRead && isCounted(line);

export const isPending = (line: BulkStockLine) =>
  line.state !== "done" && (lineChange(line) !== 0 || isCountOfUnknown(line));

/**
 * Whoever scans each packet to count them does it rightly; whoever has forgotten to count writes off the others, of which
 * nobody knows while the stock can't be read.
 */
export const isPerhapsUncounted = (line: BulkStockLine) =>
  line.mode === "recount" && line.isScannedOnce && (!line.isStockRead || lineChange(line) < 0);

/** More decimals than stock is counted in are sent as typed, for the server to refuse. */
export function lineAdjustment(line: BulkStockLine): ReturnType<typeof stockAdjustment> {
  const { mode, quantity, unitKey } = line;
  const adjustment = stockAdjustment(typedIn(line));
  if (mode === "recount" || unitKey === PRIMARY_UNIT_KEY) return adjustment;
  return { ...adjustment, qtyDelta: `${mode === "in" ? "" : "-"}${Number(quantity)}` };
}
