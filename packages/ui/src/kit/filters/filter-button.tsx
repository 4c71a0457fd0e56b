import { type ReactNode, useRef, useState } from "react";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { FilterPanel } from "./filter-panel.tsx";
import { countFilters, filterSaveState } from "./saved-filters.ts";
import { useFilterDraft } from "./use-filter-draft.ts";
import type { useSavedFilters } from "./use-saved-filters.ts";

interface FilterButtonProps<Filters extends object> {
  label: string;
  controls: ReturnType<typeof useSavedFilters<Filters>>;
  firstRow?: string;
  /** How many of them are set, where some say nothing. */
  countOf?: (filters: Filters) => number;
  /** "reports.table.filter" */
  guide: string;
  /** The filters, as `FilterRow`s. */
  rows: (draft: Filters, choose: (change: Partial<Filters>) => void) => ReactNode;
}

/** Opens the filters of a report or a book; each user can keep some as the ones that it opens with. */
export function FilterButton<Filters extends object>(props: FilterButtonProps<Filters>) {
  const { label, controls, firstRow, countOf = countFilters, guide, rows } = props;
  const { filters, setFilters, saved } = controls;
  const chipRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: saved.resting,
    onApply: setFilters,
    onClose: () => setOpen(false),
  });
  return (
    <>
      <FilterChip
        ref={chipRef}
        icon="filter"
        label={label}
        active={open}
        dot={countOf(filters) > 0}
        onClick={() => setOpen(!open)}
        guide={`${guide}-btn`}
      />
      <FilterPanel
        {...panel}
        anchorRef={chipRef}
        open={open}
        save={filterSaveState(saved, draft)}
        initialOpenRow={firstRow}
        activeCount={countOf(draft)}
        guide={`${guide}-panel`}
      >
        {rows(draft, choose)}
      </FilterPanel>
    </>
  );
}
