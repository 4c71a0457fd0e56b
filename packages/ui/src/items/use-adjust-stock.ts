import type { InfiniteData, QueryClient } from "@tanstack/react-query";
import { useQuery } from "@tanstack/react-query";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { SellableUnit } from "#shared/commerce/units.ts";
import type { Page } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { branchViewStore, writesToAnotherBranch } from "#ui/data/branch-view.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import type { OfflineRead } from "#ui/data/offline-read.ts";
import { useSaveOnce } from "#ui/data/writes.ts";
import { type AdjustMode, stockAdjustment } from "./stock-change.ts";

interface TypedAdjustment {
  mode: AdjustMode;
  quantity: string;
  unitKey: string;
  note: string | null;
}

interface AdjustedStock {
  currentStock: string | null;
}

/**
 * The stock that a change would change: that of the counter's own branch, as it is now. The screen behind may show another
 * branch's, or have been read hours ago. Null while it isn't known.
 */
export function useStockToChange(id: string): string | null {
  const { data } = useQuery({
    queryKey: ITEM_QUERY_KEYS.toChange(id),
    gcTime: 0,
    queryFn: () => api.items.getToChange(id),
  });
  return data ? (data.currentStock ?? "0") : null;
}

export function useAdjustStock(id: string, units: readonly SellableUnit[]) {
  return useSaveOnce<TypedAdjustment, AdjustedStock>(
    {
      async send({ note, ...typed }, idempotencyKey) {
        // Others sell while someone counts: the difference is taken from what is there now.
        const currentStock =
          typed.mode === "recount" ? ((await api.items.getToChange(id)).currentStock ?? "0") : "0";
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
