/*
 * Keeps the search text, sort and filters of one tab under the tab's list id and returns them with
 * their setters as one object.
 */
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";

const EXPENSE_SEARCH_DEBOUNCE_MS = 250;

export type TabControls<Sort extends string, Filters extends object> = ReturnType<
  typeof useTabControls<Sort, Filters>
>;

/** What one tab is searched, sorted and narrowed by. */
export function useTabControls<Sort extends string, Filters extends object>(
  listId: string,
  first: { sort: Sort; order: SortOrder },
  filterDefaults: Filters,
) {
  const [search, setSearch] = useLeftState(`${listId}.search`, "");
  // Field and direction share one state, so they change together.
  const [sorting, setSorting] = useLeftState(`${listId}.sorting`, first);
  // The search value is the text as typed; sought is trimmed and lags behind it by 250 ms.
  return {
    search,
    setSearch,
    sought: useDebouncedValue(search.trim(), EXPENSE_SEARCH_DEBOUNCE_MS),
    ...sorting,
    sortBy: (sort: Sort, order: SortOrder) => setSorting({ sort, order }),
    ...useSavedFilters(listId, filterDefaults),
  };
}
