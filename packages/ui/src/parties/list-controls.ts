import { useListState } from "#ui/kit/list/list-state.ts";
import { useTicks } from "#ui/kit/list/ticks.tsx";
import type { PartySection } from "./sections.ts";

/** What the server can sort parties by. */
export type PartySort = "name" | "recent";

export type PartyListState<Filters extends object> = ReturnType<typeof usePartyListControls<Filters>>;
export type PartyListControls = Omit<PartyListState<object>, "filters" | "setFilters" | "saved">;

/** What a list of customers or suppliers shows, and which of its rows are ticked. */
export function usePartyListControls<Filters extends object>(section: PartySection, filters: Filters) {
  const state = useListState<Filters, PartySort>(section, { sort: "name", order: "asc", filters });
  return { ...state, ticks: useTicks() };
}
