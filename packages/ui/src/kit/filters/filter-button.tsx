import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { FilterPanel } from "./filter-panel.tsx";
import { countFilters, filterSaveState } from "./saved-filters.ts";
import { useFilterDraft } from "./use-filter-draft.ts";
import type { useSavedFilters } from "./use-saved-filters.ts";

interface FilterButtonProps<Filters extends object> {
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
  const { controls, firstRow, countOf = countFilters, guide, rows } = props;
  const { filters, setFilters, saved } = controls;
  const popover = usePopover();
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: saved.resting,
    onApply: setFilters,
    onClose: popover.close,
  });
  return (
    <>
      <FilterChip
        {...popover.chip}
        icon="filter"
        label={translate("common.filterLabel")}
        dot={countOf(filters) > 0}
        guide={`${guide}-btn`}
      />
      <FilterPanel
        {...popover.panel}
        {...panel}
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
