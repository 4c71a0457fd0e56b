/*
 * Holds the search, period, filters and sorting of a list, and derives from them what to ask the
 * server for. The raw values and their setters serve the controls on screen; `query`, `dates` and
 * `isNarrowed` serve the code that loads the list.
 */
import { type DateRangeValue, resolveDateRange } from "#ui/kit/dates/range.ts";
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { activeFilterCount, LIST_FILTER_EMPTY, type ListFilter, listFilterQuery } from "./list-filter.ts";

export type ListControls<Status extends string, Sort extends string> = ReturnType<
  typeof useListControls<Status, Sort>
>;

/** What a list of estimates or returns is searched, narrowed and sorted by. */
export function useListControls<Status extends string, Sort extends string>(
  listId: string,
  firstSort: Sort,
  searchDelay: number,
) {
  // The keys start with `listId`, so two lists need different ids to keep their values apart.
  const [search, setSearch] = useLeftState(`${listId}.search`, "");
  const [range, setRange] = useLeftState<DateRangeValue>(`${listId}.range`, { preset: "all" });
  const [sorting, setSorting] = useLeftState<{ sort: Sort; order: SortOrder }>(`${listId}.sorting`, {
    sort: firstSort,
    order: "desc",
  });
  const { filters, setFilters, saved } = useSavedFilters<ListFilter<Status>>(listId, LIST_FILTER_EMPTY);
  // Trimmed after the delay, so that the box keeps the text as typed. Spaces alone come out as an
  // empty search, which does not count as narrowing.
  const sought = useDebouncedValue(search, searchDelay).trim();

  return {
    search,
    setSearch,
    range,
    setRange,
    filters,
    setFilters,
    saved,
    ...sorting,
    /** Asked for once more, a field turns its direction. */
    sortBy: (field: Sort) =>
      setSorting(({ sort, order }) => ({
        sort: field,
        order: field === sort && order === "desc" ? "asc" : "desc",
      })),
    query: { search: sought, ...listFilterQuery(filters), ...sorting },
    dates: resolveDateRange(range),
    isNarrowed: sought !== "" || activeFilterCount(filters) > 0 || range.preset !== "all",
  };
}
