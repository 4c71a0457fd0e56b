import {
  type InfiniteData,
  keepPreviousData,
  type QueryClient,
  queryOptions,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { SellableUnit } from "#shared/commerce/units.ts";
import type { Page } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { branchViewStore, writesToAnotherBranch } from "#ui/data/branch-view.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import type { OfflineRead } from "#ui/data/offline-read.ts";
import { readForWork } from "#ui/data/query-client.ts";
import { useSaveOnce } from "#ui/data/writes.ts";
import { type AdjustMode, stockAdjustment } from "./stock-change.ts";

const KEPT_MS = 300_000;

interface TypedAdjustment {
  mode: AdjustMode;
  quantity: string;
  unitKey: string;
  note: string | null;
  /** Another one whenever something else was counted. */
  count: string;
}

interface AdjustedStock {
  currentStock: string | null;
}

/**
 * The stock that a change would change: that of the counter's own branch, as it is now. The screen behind may show another
 * branch's, or have been read hours ago. A count belongs to the moment in which it was typed, and keeps the stock of that moment:
 * what is sold until it is saved stays sold.
 */
const stockToChange = (id: string, count: string | null) =>
  queryOptions({
    queryKey: [...ITEM_QUERY_KEYS.toChange(id), count],
    queryFn: async () => (await api.items.getToChange(id)).currentStock ?? "0",
    // Of a count it is asked for once more when that is saved again.
    gcTime: count === null ? 0 : KEPT_MS,
    staleTime: ({ state }) => (count !== null && state.data !== undefined ? "static" : 0),
  });

/** Null while it isn't known; `count` while something is counted. */
export function useStockToChange(id: string, count: string | null) {
  const { data, isPlaceholderData } = useQuery({
    ...stockToChange(id, count),
    placeholderData: keepPreviousData,
  });
  return { currentStock: data ?? null, isRead: data !== undefined && !isPlaceholderData };
}

export function useAdjustStock(id: string, units: readonly SellableUnit[]) {
  const queryClient = useQueryClient();
  return useSaveOnce<TypedAdjustment, AdjustedStock>(
    {
      async send({ note, count, ...typed }, idempotencyKey) {
        const currentStock =
          typed.mode === "recount" ? await readForWork(queryClient, stockToChange(id, count)) : "0";
        const adjustment = stockAdjustment({ ...typed, units, currentStock });
        if (Number(adjustment.qtyDelta) === 0) return { currentStock };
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
