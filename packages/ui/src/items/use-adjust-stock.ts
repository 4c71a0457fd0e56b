import type { InfiniteData, QueryClient } from "@tanstack/react-query";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { SellableUnit } from "#shared/commerce/units.ts";
import type { Page } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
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

/** `showsOtherBranch`: the answer is the stock of the counter's own branch, and no figure on the screen. */
export function useAdjustStock(id: string, units: readonly SellableUnit[], showsOtherBranch: boolean) {
  return useSaveOnce<TypedAdjustment, AdjustedStock>(
    {
      async send({ note, ...typed }, idempotencyKey) {
        // Others sell while someone counts: the difference is taken from what is there now.
        const currentStock = typed.mode === "recount" ? ((await api.items.get(id)).currentStock ?? "0") : "0";
        const adjustment = stockAdjustment({ ...typed, units, currentStock });
        if (Number(adjustment.qtyDelta) === 0) return { currentStock };
        return api.stock.adjust(id, { ...adjustment, note, idempotencyKey });
      },
      about: () => `stock of ${id}`,
      answersBlindly: true,
    },
    "trade",
    (cache, answer) => {
      if (!showsOtherBranch) showStock(cache, id, answer);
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
