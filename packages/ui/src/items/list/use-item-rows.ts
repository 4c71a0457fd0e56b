import type { ItemSort } from "#shared/commerce/items.ts";
import { useRows } from "#ui/data/answer.ts";
import { useItemList, useItemTabCounts } from "#ui/data/items.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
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
  const [tab, setTab] = useLeftState<ItemTab>(`${ITEM_LIST_ID}.tab`, "all");
  const [search, setSearch] = useLeftState(`${ITEM_LIST_ID}.search`, "");
  const [sorting, setSorting] = useLeftState<{ sort: ItemSort; order: SortOrder }>(
    `${ITEM_LIST_ID}.sorting`,
    {
      sort: "name",
      order: "asc",
    },
  );
  const { filters, setFilters, saved } = useSavedFilters(ITEM_LIST_ID, ITEM_LIST_FILTER_DEFAULTS);
  const settledSearch = useDebouncedValue(search, SEARCH_DEBOUNCE_MS);
  const hasNoNetwork = useOfflineMode();
  const counts = useItemTabCounts().data;

  const list = useRows(
    useItemList(
      itemListRequest({ tab, search: settledSearch, filters, ...sorting, isOffline: hasNoNetwork }),
    ),
  );
  // The network may be there and the shop's server away: then the rows are the counter's own too.
  const isOffline = hasNoNetwork || list.isStale;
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
    rows: list.rows,
    isCurrent: list.isCurrent,
    hasNextPage: list.hasNextPage,
    isLoading: list.isPending,
    error: list.data === undefined ? list.error : null,
    retry: () => void list.refetch(),
    /** Something other than the whole catalogue was asked for. */
    isNarrowed:
      settledSearch.trim() !== "" || shownTab !== "all" || (!isOffline && activeItemFilterCount(filters) > 0),
    showAll: () => {
      setTab("all");
      setSearch("");
      setFilters(ITEM_LIST_FILTER_DEFAULTS);
    },
    more: list.hasNextPage
      ? {
          isLoading: list.isFetchingNextPage,
          hasFailed: list.isFetchNextPageError,
          load: () => void list.fetchNextPage(),
        }
      : null,
  };
}

export type ItemRows = ReturnType<typeof useItemRows>;
