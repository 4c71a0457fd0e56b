import type { ItemStockStatus } from "#shared/commerce/items.ts";

/** Colours a stock figure where someone has to act on it. */
export const STOCK_TONE_CLASSES: Readonly<Record<ItemStockStatus, string>> = {
  in: "",
  low: "text-warning-ink",
  out: "text-danger-ink",
};

export const STOCK_BADGES = {
  low: { tone: "warning", labelKey: "inventory.list.stockLow" },
  out: { tone: "error", labelKey: "inventory.list.stockOut" },
} as const;
