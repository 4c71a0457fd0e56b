import { useState } from "react";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import type { PartySection } from "./sections.ts";

/** What the server can sort parties by. */
export type PartySort = "name" | "recent";

const SEARCH_DEBOUNCE_MS = 250;

export type PartyListControls = ReturnType<typeof usePartyListControls>;

/** What a list of customers or suppliers is searched and sorted by, and which of its rows are ticked. */
export function usePartyListControls(section: PartySection) {
  const [search, setSearch] = useLeftState(`${section}.search`, "");
  const [sorting, setSorting] = useLeftState<{ sort: PartySort; order: SortOrder }>(`${section}.sorting`, {
    sort: "name",
    order: "asc",
  });
  const [selected, setSelected] = useState<readonly string[]>([]);
  const withoutId = (id: string) => selected.filter((other) => other !== id);

  return {
    search,
    setSearch,
    sought: useDebouncedValue(search.trim(), SEARCH_DEBOUNCE_MS),
    ...sorting,
    sortBy: (sort: PartySort, order: SortOrder) => setSorting({ sort, order }),
    /** Of the name's header: once more, and it turns. */
    sortByName: () =>
      setSorting(({ sort, order }) => ({
        sort: "name",
        order: sort === "name" && order === "asc" ? "desc" : "asc",
      })),
    selected,
    toggle: (id: string) => setSelected(selected.includes(id) ? withoutId(id) : [...selected, id]),
    /** Of the head's box: all the rows that are loaded, or none. */
    toggleAll: (ids: readonly string[]) => setSelected(areAllIn(selected, ids) ? [] : ids),
    clearSelection: () => setSelected([]),
    /** A party that is gone cannot be edited with the others. */
    forget: (id: string) => setSelected(withoutId(id)),
  };
}

export const areAllIn = (selected: readonly string[], ids: readonly string[]) =>
  ids.length > 0 && ids.every((id) => selected.includes(id));
