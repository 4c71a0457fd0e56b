import { useState } from "react";
import type { ItemSort } from "#shared/commerce/items.ts";
import { useItemList, useItemTabCounts } from "#ui/data/items.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { useLastKnown } from "../use-last-known.ts";
import { ITEM_LIST_ID } from "./columns.ts";
import {
  activeItemFilterCount,
  ITEM_LIST_FILTER_DEFAULTS,
  type ItemTab,
  itemListRequest,
} from "./filters.ts";

const SEARCH_DEBOUNCE_MS = 250;

/** Which items the list shows, and by what they were chosen. */
export function useItemRows() {
  const [tab, setTab] = useState<ItemTab>("all");
  const [search, setSearch] = useState("");
  const [sorting, setSorting] = useState<{ sort: ItemSort; order: SortOrder }>({
    sort: "name",
    order: "asc",
  });
  const { filters, setFilters, saved } = useSavedFilters(ITEM_LIST_ID, ITEM_LIST_FILTER_DEFAULTS);
  const settledSearch = useDebouncedValue(search, SEARCH_DEBOUNCE_MS);
  const hasNoNetwork = useOfflineMode();
  const counts = useItemTabCounts().data;

  const query = useItemList(
    itemListRequest({ tab, search: settledSearch, filters, ...sorting, isOffline: hasNoNetwork }),
  );
  const data = useLastKnown(query.data, query.isPending);
  const pages = data?.pages ?? [];
  // The network may be there and the shop's server away: then the rows are the counter's own too.
  const isStale = pages.some((page) => page.stale);
  const isOffline = hasNoNetwork || isStale;
  const shownTab = isOffline && tab !== "archived" ? "all" : tab;
  return {
    tab: shownTab,
    setTab,
    search,
    setSearch,
    filters,
    setFilters,
    saved,
    ...sorting,
    setSort: (sort: ItemSort, order: SortOrder) => setSorting({ sort, order }),
    isOffline,
    counts: isOffline ? undefined : counts,
    rows: pages.flatMap((page) => page.items),
    isLoading: data === undefined && query.isPending,
    error: data === undefined ? query.error : null,
    retry: () => void query.refetch(),
    /** Something other than the whole catalogue was asked for. */
    isNarrowed:
      settledSearch.trim() !== "" || shownTab !== "all" || (!isOffline && activeItemFilterCount(filters) > 0),
    showAll: () => {
      setTab("all");
      setSearch("");
      setFilters(ITEM_LIST_FILTER_DEFAULTS);
    },
    more: query.hasNextPage
      ? {
          isLoading: query.isFetchingNextPage,
          hasFailed: query.isFetchNextPageError,
          load: () => void query.fetchNextPage(),
        }
      : null,
  };
}

export type ItemRows = ReturnType<typeof useItemRows>;
