import { type RefObject, useState } from "react";
import { countFilters, type FilterRecord, filterSaveState, type SavedFilters } from "./saved-filters.ts";

/** What the bar of a list hands to its filter panel. */
export interface ListFilterProps<Filters extends FilterRecord> {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  onClose: () => void;
  filters: Filters;
  onApply: (filters: Filters) => void;
  saved: SavedFilters<Filters>;
}

interface FilterDraftOptions<Filters extends FilterRecord> {
  applied: Filters;
  /** What "Clear all" leaves. */
  empty: Filters;
  onApply: (filters: Filters) => void;
  onClose: () => void;
  /** Keeps what was chosen when the panel is closed from outside, for the next time. */
  keepsOnClose?: boolean;
}

interface FilterDraft<Filters extends FilterRecord> {
  draft: Filters;
  /** Changes some of the chosen filters. */
  choose: (change: Partial<Filters>) => void;
  /** For the `FilterPanel`. */
  panel: { onClose: () => void; onCancel: () => void; onApply: () => void; onClearAll: () => void };
}

/** What is chosen in an open filter panel, until it is applied. */
export function useFilterDraft<Filters extends FilterRecord>({
  applied,
  empty,
  onApply,
  onClose,
  keepsOnClose = false,
}: FilterDraftOptions<Filters>): FilterDraft<Filters> {
  const base = JSON.stringify(applied);
  const [state, setState] = useState({ base, draft: applied });
  // Filters that were changed from elsewhere, such as by "Clear filters" in an empty list, show in the panel.
  const draft = state.base === base ? state.draft : applied;
  const drop = () => setState({ base, draft: applied });
  return {
    draft,
    choose: (change) => setState({ base, draft: { ...draft, ...change } }),
    panel: {
      onClose: () => {
        if (!keepsOnClose) drop();
        onClose();
      },
      onCancel: () => {
        drop();
        onClose();
      },
      onApply: () => {
        onApply(draft);
        onClose();
      },
      onClearAll: () => setState({ base, draft: empty }),
    },
  };
}

/** The draft of a list's filters, with all that its `FilterPanel` has in common with those of other lists. */
export function useListFilterDraft<Filters extends FilterRecord>(
  { anchorRef, open, filters, saved, ...on }: ListFilterProps<Filters>,
  options: Pick<FilterDraftOptions<Filters>, "empty" | "keepsOnClose">,
) {
  const { draft, choose, panel } = useFilterDraft({ applied: filters, ...on, ...options });
  const save = filterSaveState(saved, draft);
  return { draft, choose, panel: { ...panel, anchorRef, open, activeCount: countFilters(draft), save } };
}
