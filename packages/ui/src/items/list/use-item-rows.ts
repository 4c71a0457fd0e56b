/*
 * Gathers the state of the item list: tab, search, sorting and filters go into one request, and
 * its rows come back merged with that state. Being offline changes what is reported, so callers
 * should read the returned values and not the raw state.
 */
import type { ItemSort } from "#shared/commerce/items.ts";
import { useItemFieldConfig } from "#ui/data/field-config.ts";
import { useItemList, useItemTabCounts } from "#ui/data/items.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { useBrands, useCategories } from "#ui/data/properties.ts";
import { countFilters } from "#ui/kit/filters/saved-filters.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { useListState } from "#ui/kit/list/list-state.ts";
import {
  ITEM_LIST_FILTER_DEFAULTS,
  ITEM_LIST_ID,
  type ItemListFilter,
  type ItemTab,
  itemListRequest,
  withKnownFilters,
} from "./filters.ts";

/** Which items the list shows, and by what they were chosen. */
export function useItemRows() {
  const [tab, setTab] = useLeftState<ItemTab>(`${ITEM_LIST_ID}.tab`, "all");
  const state = useListState<ItemListFilter, ItemSort>(ITEM_LIST_ID, {
    sort: "name",
    order: "asc",
    filters: ITEM_LIST_FILTER_DEFAULTS,
  });
  const { sought, sort, order } = state;
  // A list that has not loaded yet is passed as undefined, not as empty, which keeps "not known"
  // apart from "none exist".
  const filters = withKnownFilters(state.filters, {
    fields: useItemFieldConfig()
      .data?.customFields.filter(({ isActive }) => isActive)
      .map(({ key }) => key),
    categories: useCategories().data?.map(({ id }) => id),
    brands: useBrands().data?.map(({ id }) => id),
  });
  const isFiltered = countFilters(filters) > 0;
  const hasNoNetwork = useOfflineMode();
  const counts = useItemTabCounts().data;

  const list = useRows(
    useItemList(itemListRequest({ tab, search: sought, filters, sort, order, isOffline: hasNoNetwork })),
  );
  // The network may be there and the shop's server away: then the rows are the counter's own too.
  const isOffline = hasNoNetwork || list.isStale;
  // Offline, a tab other than "archived" is shown as "all". The chosen tab itself is kept, so it
  // shows again once the connection is back.
  const shownTab = isOffline && tab !== "archived" ? "all" : tab;
  // The order matters: the keys below the two spreads replace those of the same name in them. An
  // error is passed on only while there is no data at all.
  return {
    ...state,
    ...list,
    filters,
    isFiltered,
    tab: shownTab,
    setTab,
    isOffline,
    counts: isOffline ? undefined : counts,
    error: list.data === undefined ? list.error : null,
    /** Something other than the whole catalogue was asked for. */
    isNarrowed: sought !== "" || shownTab !== "all" || (!isOffline && isFiltered),
    // Sorting is left as it was.
    showAll: () => {
      setTab("all");
      state.setSearch("");
      state.setFilters(ITEM_LIST_FILTER_DEFAULTS);
    },
  };
}

export type ItemRows = ReturnType<typeof useItemRows>;
