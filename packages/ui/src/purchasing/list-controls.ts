import { type DateRangeValue, resolveDateRange } from "#ui/kit/dates/range.ts";
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";

export const SEARCH_DEBOUNCE_MS = 250;

export type PurchasingListControls<Filters extends object, Sort extends string> = ReturnType<
  typeof usePurchasingListControls<Filters, Sort>
>;

/** What a list of orders, deliveries or returns is searched, narrowed and sorted by. */
export function usePurchasingListControls<Filters extends object, Sort extends string>(
  listId: string,
  restingFilters: Filters,
  firstSort: Sort,
) {
  const [search, setSearch] = useLeftState(`${listId}.search`, "");
  const [range, setRange] = useLeftState<DateRangeValue>(`${listId}.range`, { preset: "all" });
  const [sorting, setSorting] = useLeftState<{ sort: Sort; order: SortOrder }>(`${listId}.sorting`, {
    sort: firstSort,
    order: "desc",
  });
  const { filters, setFilters, saved } = useSavedFilters(listId, restingFilters);
  const sought = useDebouncedValue(search.trim(), SEARCH_DEBOUNCE_MS);
  return {
    search,
    setSearch,
    sought,
    range,
    setRange,
    dates: resolveDateRange(range),
    filters,
    setFilters,
    saved,
    ...sorting,
    sortBy: (sort: Sort, order: SortOrder) => setSorting({ sort, order }),
    /** Of a column's head: once more, and it turns. */
    turn: (field: Sort) =>
      setSorting(({ sort, order }) => ({
        sort: field,
        order: field === sort && order === "desc" ? "asc" : "desc",
      })),
  };
}
