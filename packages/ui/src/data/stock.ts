import { useInfiniteQuery, useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import type { StockMovementBatch, StockReason } from "#shared/commerce/stock.ts";
import { api } from "#ui/api/endpoints.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { readAgain } from "./read-again.ts";
import { useWrite } from "./writes.ts";

export const STOCK_HISTORY_PAGE_SIZE = 50;

type ItemId = string | null | undefined;

export const STOCK_QUERY_KEYS = {
  alerts: ["items", "stock-alerts"],
  branches: (id: ItemId) => ["items", "branch-stock", id ?? "missing"],
  movements: (id: ItemId) => ["items", "stock-movements", id ?? "missing"],
  priceHistory: (id: ItemId) => ["items", "price-history", id ?? "missing"],
  layers: (id: string) => ["items", "stock-layers", id],
  batches: (id: string) => ["items", "batches", id],
} as const;

export const useStockAlerts = () =>
  useQuery({ queryKey: STOCK_QUERY_KEYS.alerts, queryFn: api.stock.alerts });

export const useBranchStock = (id: ItemId, enabled: boolean) =>
  useQuery({
    queryKey: STOCK_QUERY_KEYS.branches(id),
    enabled: enabled && Boolean(id),
    queryFn: () => api.stock.atBranches(id ?? ""),
  });

export const useStockLayers = (id: string) =>
  useQuery({
    queryKey: STOCK_QUERY_KEYS.layers(id),
    enabled: id !== "",
    queryFn: () => api.stock.stockLayers(id),
  });

const historyPages = {
  initialPageParam: null as string | null,
  getNextPageParam: (page: { nextCursor: string | null }) => page.nextCursor,
};

export const useStockMovements = (id: ItemId) =>
  useInfiniteQuery({
    ...historyPages,
    queryKey: STOCK_QUERY_KEYS.movements(id),
    enabled: Boolean(id),
    queryFn: ({ pageParam: cursor }) =>
      api.stock.movements(id ?? "", { limit: STOCK_HISTORY_PAGE_SIZE, cursor }),
  });

export const usePriceHistory = (id: ItemId) =>
  useInfiniteQuery({
    ...historyPages,
    queryKey: STOCK_QUERY_KEYS.priceHistory(id),
    enabled: Boolean(id),
    queryFn: ({ pageParam: cursor }) =>
      api.stock.priceHistory(id ?? "", { limit: STOCK_HISTORY_PAGE_SIZE, cursor }),
  });

/** For bulk adjustments: `adjustRow` for each item, then `settle` once. */
export function useStockRowAdjuster() {
  const queryClient = useQueryClient();
  return useMemo(
    () => ({ adjustRow: api.stock.adjust, settle: () => readAgain(queryClient) }),
    [queryClient],
  );
}

/** Gives one lot of the item its own selling price; null returns it to the item's. */
export const useSetLayerPrice = (id: string) =>
  useWrite(
    ({ batchId, sellingPrice }: { batchId: string; sellingPrice: string | null }) =>
      api.stock.setLayerPrice(batchId, { sellingPrice }),
    "trade",
    (cache, layers) => cache.setQueryData(STOCK_QUERY_KEYS.layers(id), layers),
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
