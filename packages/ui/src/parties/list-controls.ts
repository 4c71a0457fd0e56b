import { useState } from "react";
import { useListState } from "#ui/kit/list/list-state.ts";
import type { PartySection } from "./sections.ts";

/** What the server can sort parties by. */
export type PartySort = "name" | "recent";

export type PartyListState<Filters extends object> = ReturnType<typeof usePartyListControls<Filters>>;
export type PartyListControls = Omit<PartyListState<object>, "filters" | "setFilters" | "saved">;

/** What a list of customers or suppliers shows, and which of its rows are ticked. */
export function usePartyListControls<Filters extends object>(section: PartySection, filters: Filters) {
  const state = useListState<Filters, PartySort>(section, { sort: "name", order: "asc", filters });
  const [selected, setSelected] = useState<readonly string[]>([]);
  const withoutId = (id: string) => selected.filter((other) => other !== id);

  return {
    ...state,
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
