import {
  type InfiniteData,
  keepPreviousData,
  type QueryClient,
  queryOptions,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { useState } from "react";
import type { ItemResponse, ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { Page } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { ApiError } from "#ui/api/errors.ts";
import { branchViewStore, writesToAnotherBranch } from "#ui/data/branch-view.ts";
import { correctedSince, correctedText } from "#ui/data/corrected-since.ts";
import { sendSales, serverTime } from "#ui/data/device-state.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import type { OfflineRead } from "#ui/data/offline-read.ts";
import { readForWork } from "#ui/data/query-client.ts";
import { useSaveOnce } from "#ui/data/writes.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { type AdjustMode, stockAdjustment, stockChange } from "./stock-change.ts";

const KEPT_MS = 300_000;

interface TypedAdjustment {
  mode: AdjustMode;
  quantity: string;
  unitKey: string;
  note: string | null;
  /** Another one whenever something else was counted. */
  count: string;
}

type AdjustedItem = Pick<ItemResponse, "id" | "uom" | "sellableUnits">;

interface AdjustedStock {
  currentStock: string | null;
}

/**
 * The stock that a change would change: that of the counter's own branch, as it is now. The screen behind may show another
 * branch's, or have been read hours ago. A count belongs to the moment in which it was typed, and keeps the stock of that moment:
 * what is sold until it is saved stays sold.
 */
const stockToChange = (platform: Platform, id: string, count: string | null) =>
  queryOptions({
    queryKey: [...ITEM_QUERY_KEYS.toChange(id), count],
    async queryFn() {
      if (count !== null) await sendSales(platform);
      return (await api.items.getToChange(id)).currentStock ?? "0";
    },
    // Of a count it is asked for once more when that is saved again.
    gcTime: count === null ? 0 : KEPT_MS,
    staleTime: ({ state }) => (count !== null && state.data !== undefined ? "static" : 0),
  });

/** Null while it isn't known; `count` while something is counted. */
export function useStockToChange(id: string, count: string | null) {
  const { data, isPlaceholderData } = useQuery({
    ...stockToChange(usePlatform(), id, count),
    placeholderData: keepPreviousData,
  });
  return { currentStock: data ?? null, isRead: data !== undefined && !isPlaceholderData };
}

export function useAdjustStock({ id, uom, sellableUnits: units }: AdjustedItem) {
  const platform = usePlatform();
  const queryClient = useQueryClient();
  const [sentBefore] = useState(() => new Set<string>());

  /** Whoever counts the same shelf misses the same packets, which are written off once. Gives the stock when that was done. */
  async function correctedByOthers(count: string, quantity: string, change: number) {
    const { queryKey } = stockToChange(platform, id, count);
    const { data = "0", dataUpdatedAt } = queryClient.getQueryState<string>(queryKey) ?? {};
    const { by, currentStock } = await correctedSince(id, data, serverTime(dataUpdatedAt));
    if (by === 0) return null;
    if (by === Math.round(change * 1000) / 1000) return { currentStock };
    queryClient.setQueryData(queryKey, currentStock);
    throw new ApiError("STOCK_CORRECTED", correctedText({ uom }, quantity, by), 409);
  }

  return useSaveOnce<TypedAdjustment, AdjustedStock>(
    {
      async send({ note, count, ...typed }, idempotencyKey) {
        const currentStock =
          typed.mode === "recount" ? await readForWork(queryClient, stockToChange(platform, id, count)) : "0";
        const change = { ...typed, units, currentStock };
        const adjustment = stockAdjustment(change);
        if (Number(adjustment.qtyDelta) === 0) return { currentStock };
        // What has no answer yet may itself be among the corrections.
        const isFirst = typed.mode === "recount" && !sentBefore.has(idempotencyKey);
        const corrected = isFirst && (await correctedByOthers(count, typed.quantity, stockChange(change)));
        if (corrected) return corrected;
        sentBefore.add(idempotencyKey);
        return api.stock.adjust(id, { ...adjustment, note, idempotencyKey });
      },
      about: () => `stock of ${id}`,
      answersBlindly: true,
    },
    "trade",
    (cache, answer) => {
      // Another branch's figure on the screen has not changed.
      if (!writesToAnotherBranch(branchViewStore.getState())) showStock(cache, id, answer);
    },
  );
}

/** At once, before lists of many pages have been read again. */
function showStock(cache: QueryClient, id: string, { currentStock }: AdjustedStock): void {
  cache.setQueryData<OfflineRead<ItemWithCostResponse>>(
    ITEM_QUERY_KEYS.view(id),
    (read) => read && { ...read, data: { ...read.data, currentStock } },
  );
  cache.setQueriesData<InfiniteData<Page<ItemWithCostResponse>>>(
    { queryKey: ITEM_QUERY_KEYS.lists },
    (list) =>
      list && {
        ...list,
        pages: list.pages.map((page) => ({
          ...page,
          items: page.items.map((item) => (item.id === id ? { ...item, currentStock } : item)),
        })),
      },
  );
}
