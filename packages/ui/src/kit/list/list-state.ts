import { useQueryClient } from "@tanstack/react-query";
import { useDateRange } from "#ui/data/day.ts";
import { LEFT_STATE } from "#ui/data/query-client.ts";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { countFilters } from "#ui/kit/filters/saved-filters.ts";
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { useLeftState } from "./left-state.ts";
import type { SortOrder } from "./sort-control.tsx";

export const SEARCH_DEBOUNCE_MS = 250;
/** What a list is asked for, once the typing pauses. */
export const useSought = (search: string) => useDebouncedValue(soughtText(search), SEARCH_DEBOUNCE_MS);

const EVERY_DAY: DateRangeValue = { preset: "all" };

interface FirstState<Filters, Sort> {
  sort: Sort;
  order: SortOrder;
  filters: Filters;
  range?: DateRangeValue;
}

export type ListState<Filters extends object, Sort extends string> = ReturnType<
  typeof useListState<Filters, Sort>
>;

/** What a list is searched, narrowed and sorted by. It is found again as it was left. */
export function useListState<Filters extends object, Sort extends string>(
  listId: string,
  first: FirstState<Filters, Sort>,
) {
  const [search, setSearch] = useLeftState(`${listId}.search`, "");
  const { range: firstRange = EVERY_DAY } = first;
  const [range, setRange] = useLeftState(`${listId}.range`, firstRange);
  const [sorting, setSorting] = useLeftState(`${listId}.sorting`, { sort: first.sort, order: first.order });
  const filtering = useSavedFilters(listId, first.filters);
  const sought = useSought(search);
  const isFiltered = countFilters(filtering.filters) > 0;
  return {
    search,
    setSearch,
    sought,
    range,
    setRange,
    isRangeChosen: range.preset !== firstRange.preset,
    dates: useDateRange(range),
    ...filtering,
    isFiltered,
    isNarrowed: sought !== "" || isFiltered || range.preset !== "all",
    ...sorting,
    sortBy: (sort: Sort, order: SortOrder) => setSorting({ sort, order }),
    /** Of a column's head: once more, and it turns. Another field begins as the list does. */
    turn: (field: Sort) =>
      setSorting(({ sort, order }) => {
        const turned = order === "asc" ? "desc" : "asc";
        return { sort: field, order: field === sort ? turned : first.order };
      }),
  };
}

/**
 * For a form that leads back to its list: a search that found nothing has often led to the new record, which is shown all the
 * same. `words` are those that the record is found by.
 */
export function useShownInList(listId: string) {
  const queryClient = useQueryClient();
  return (...words: readonly (string | null | undefined)[]) => {
    const key = [LEFT_STATE, `${listId}.search`];
    const sought = soughtText(queryClient.getQueryData<string>(key) ?? "").toLowerCase();
    if (!words.join(" ").toLowerCase().includes(sought)) queryClient.setQueryData(key, "");
  };
}
