import { useQuery } from "@tanstack/react-query";
import type { StockMovementBatch, StockReason } from "#shared/commerce/stock.ts";
import { api } from "#ui/api/endpoints.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { branchViewStore, writesToAnotherBranch } from "./branch-view.ts";
import { ITEM_LOOKUP_LIMIT } from "./items.ts";
import { type MaybeId, useById, usePages } from "./reads.ts";
import { useRowUpdater, useWrite } from "./writes.ts";

const STOCK_HISTORY_PAGE_SIZE = 50;

export const STOCK_QUERY_KEYS = {
  alerts: ["items", "stock-alerts"],
  branches: (id: MaybeId) => ["items", "branch-stock", id ?? "missing"],
  movements: (id: MaybeId) => ["items", "stock-movements", id ?? "missing"],
  priceHistory: (id: MaybeId) => ["items", "price-history", id ?? "missing"],
  layers: (id: string) => ["items", "stock-layers", id],
} as const;

export const useStockAlerts = () =>
  useQuery({ queryKey: STOCK_QUERY_KEYS.alerts, queryFn: api.stock.alerts });

export const useBranchStock = (id: MaybeId, enabled: boolean) =>
  useById(STOCK_QUERY_KEYS.branches(id), enabled ? id : null, api.stock.atBranches);

export const useStockLayers = (id: string) => useById(STOCK_QUERY_KEYS.layers(id), id, api.stock.stockLayers);

export const useStockMovements = (id: MaybeId) =>
  usePages(
    STOCK_QUERY_KEYS.movements(id),
    (cursor) => api.stock.movements(id ?? "", { limit: STOCK_HISTORY_PAGE_SIZE, cursor }),
    { enabled: Boolean(id) },
  );

export const usePriceHistory = (id: MaybeId) =>
  usePages(
    STOCK_QUERY_KEYS.priceHistory(id),
    (cursor) => api.stock.priceHistory(id ?? "", { limit: STOCK_HISTORY_PAGE_SIZE, cursor }),
    { enabled: Boolean(id) },
  );

/** What there is of these items right now, in the branch in which a change would land. */
export async function readStock(ids: readonly string[]): Promise<ReadonlyMap<string, string>> {
  const read = new Map<string, string>();
  const [id = ""] = ids;
  // Alone, an item says that it is gone.
  if (ids.length === 1) return read.set(id, (await api.items.getToChange(id)).currentStock ?? "0");
  for (let start = 0; start < ids.length; start += ITEM_LOOKUP_LIMIT) {
    const part = ids.slice(start, start + ITEM_LOOKUP_LIMIT);
    const { items } = await api.items.listToSell({ ids: part, limit: ITEM_LOOKUP_LIMIT });
    for (const item of items) read.set(item.id, item.currentStock ?? "0");
  }
  return read;
}

export const useStockRowAdjuster = () => useRowUpdater(api.stock.adjust);

/** Gives one lot of the item its own selling price; null returns it to the item's. */
export const useSetLayerPrice = (id: string) =>
  useWrite(
    ({ batchId, sellingPrice }: { batchId: string; sellingPrice: string | null }) =>
      api.stock.setLayerPrice(batchId, { sellingPrice }),
    "trade",
    (cache, layers) => {
      // The answer has the lots of the counter's own branch.
      if (!writesToAnotherBranch(branchViewStore.getState()))
        cache.setQueryData(STOCK_QUERY_KEYS.layers(id), layers);
    },
  );

type ReasonTone = "error" | "success" | "warning" | "neutral" | "accent";

const reason = (labelKey: TextKey, tone: ReasonTone) => ({ labelKey, tone });

export const STOCK_MOVEMENT_REASONS: Readonly<Record<StockReason, ReturnType<typeof reason>>> = {
  sale: reason("inventory.ledger.reason_sale", "error"),
  sales_return: reason("inventory.ledger.reason_sales_return", "accent"),
  purchase_receipt: reason("inventory.ledger.reason_purchase_receipt", "success"),
  purchase_return: reason("inventory.ledger.reason_purchase_return", "accent"),
  adjustment: reason("inventory.ledger.reason_adjustment", "warning"),
  opening_balance: reason("inventory.ledger.reason_opening_balance", "success"),
  transfer: reason("inventory.ledger.reason_transfer", "neutral"),
  bill_void: reason("inventory.ledger.reason_bill_void", "success"),
  bill_restore: reason("inventory.ledger.reason_bill_restore", "error"),
  bill_edit: reason("inventory.ledger.reason_bill_edit", "warning"),
};

/** "#3 · LOT-7", or why the quantity belongs to no lot. */
export function movementBatchLabel(entry: StockMovementBatch): string {
  if (entry.unbatched || entry.batchSeq === null) {
    return translate(
      entry.qtyDelta.startsWith("-") ? "inventory.ledger.unbatched" : "inventory.ledger.overdraftFilled",
    );
  }
  return [`#${entry.batchSeq}`, entry.supplierBatchNo].filter(Boolean).join(" · ");
}
