/*
 * A chip that opens a panel in which the filters of a report are chosen. Choices gather in a draft
 * that `rows` draws and changes through `choose`; they reach the report only when the panel
 * applies them, through `setFilters`.
 */
import { type ReactNode, useRef, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { countFilters, filterSaveState } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import type { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";

/**
 * `controls` and `rows` share one `Filters`, so a row can only change fields that the report's own
 * filters have.
 */
interface ReportFilterButtonProps<Filters extends object> {
  controls: ReturnType<typeof useSavedFilters<Filters>>;
  /**
   * Runs after the filters were handed over, and not while the draft is still changing.
   */
  onApplied?: () => void;
  firstRow?: string;
  /** "reports.table.filter" */
  guide: string;
  /** The filters, as `FilterRow`s. */
  rows: (draft: Filters, choose: (change: Partial<Filters>) => void) => ReactNode;
}

/** Opens the filters of a report; each user can keep some as the ones that it opens with. */
export function ReportFilterButton<Filters extends object>(props: ReportFilterButtonProps<Filters>) {
  const { controls, onApplied, firstRow, guide, rows } = props;
  const { filters, setFilters, saved } = controls;
  const chipRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  // The draft is measured against two states: `applied` is what the report shows now, `empty` the
  // resting filters that come with the saved ones.
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: saved.resting,
    onApply: (chosen) => {
      setFilters(chosen);
      onApplied?.();
    },
    onClose: () => setOpen(false),
  });
  // The dot on the chip tells of the applied filters, the panel's count of the draft: with one
  // applied and three chosen, the panel already says 3.
  return (
    <>
      <FilterChip
        ref={chipRef}
        icon="filter"
        label={translate("reports.filter.button")}
        active={open}
        dot={countFilters(filters) > 0}
        onClick={() => setOpen(!open)}
        guide={`${guide}-btn`}
      />
      <FilterPanel
        {...panel}
        anchorRef={chipRef}
        open={open}
        save={filterSaveState(saved, draft)}
        initialOpenRow={firstRow}
        activeCount={countFilters(draft)}
        guide={`${guide}-panel`}
      >
        {rows(draft, choose)}
      </FilterPanel>
    </>
  );
}
