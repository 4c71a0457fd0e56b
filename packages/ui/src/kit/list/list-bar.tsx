/*
 * Draws the toolbar of a list and turns what is done in it into calls on the `state` that the
 * caller passes in. Search, period, filters and sort are read from that state and written back
 * through its setters, so the bar itself keeps nothing but which of its two panels is open. The
 * filter panel comes from the caller as a render function, which gets the chip to anchor to, the
 * open flag and the way to apply filters.
 */
import { type ReactNode, useRef, useState } from "react";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import { sameJson } from "#ui/kit/filters/saved-filters.ts";
import type { ListFilterProps } from "#ui/kit/filters/use-filter-draft.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ListFilterBar, ToolbarDivider } from "./bars.tsx";
import { FilterChip } from "./filter-chip.tsx";
import { ListSearchBox } from "./list-search-box.tsx";
import type { ListState } from "./list-state.ts";
import { SortControl, type SortOption, type SortOrder } from "./sort-control.tsx";

/**
 * The last part of each guide id. With `guide` "sales", the sort button becomes "sales.sort-btn".
 * The period's button and panel share one id unless `guides` gives them different names.
 */
const GUIDES = {
  search: "search-input",
  range: "date-range",
  rangePanel: "date-range",
  filter: "filter-btn",
  sort: "sort-btn",
  sortPanel: "sort-panel",
};

interface ListBarProps<Filters extends object, Sort extends string> {
  state: ListState<Filters, Sort>;
  searchLabel: string;
  hasPeriod?: boolean;
  /**
   * Called at each render, also while the panel is closed, so it has to go by `open` in deciding
   * what to show.
   */
  filterPanel: (panel: ListFilterProps<Filters>) => ReactNode;
  sorts: readonly SortOption<Sort>[];
  /** In place of the choice that closes the panel. */
  onSort?: (field: Sort, order: SortOrder) => void;
  /** What it is sorted by, where only a column's head offers that. */
  sortHeadKey?: TextKey;
  sortPanelWidth?: number;
  hasSortDirection?: boolean;
  /** The screen's guide ids, and the names of those that differ from list to list. */
  guide: string;
  guides?: Partial<typeof GUIDES>;
  /** The counter's own copy can only be searched. */
  isOffline?: boolean;
  /** Further buttons, at the right end. */
  children?: ReactNode;
}

/** Search, period, filters and sort of a list. */
export function ListBar<Filters extends object, Sort extends string>(props: ListBarProps<Filters, Sort>) {
  const { state, searchLabel, guide, isOffline = false } = props;
  const filterRef = useRef<HTMLButtonElement>(null);
  // One value for both panels, so opening one closes the other and they can't stand open together.
  const [open, setOpen] = useState<"filter" | "sort" | null>(null);
  const close = () => setOpen(null);
  const names = { ...GUIDES, ...props.guides };
  const idOf = (name: keyof typeof GUIDES) => `${guide}.${names[name]}`;
  // Runs only where no `onSort` is given. With `onSort`, neither the sort in `state` nor the open
  // panel is changed by this function.
  const choose = (field: Sort, order: SortOrder) => {
    state.sortBy(field, order);
    close();
  };

  // The chip's two marks differ: it is active while its panel is open or the filters are not the
  // resting ones, while the dot follows `isFiltered`. Resting filters that narrow the list thus
  // show a dot on an inactive chip.
  return (
    <ListFilterBar>
      <ListSearchBox
        value={state.search}
        onChange={state.setSearch}
        label={searchLabel}
        guide={idOf("search")}
      />
      <ToolbarDivider />
      <NeedsConnection active={isOffline} className="gap-2">
        {props.hasPeriod && (
          <PeriodButton
            value={state.range}
            onChange={state.setRange}
            isMarked={state.isRangeChosen}
            guide={idOf("range")}
            panelGuide={idOf("rangePanel")}
          />
        )}
        <FilterChip
          ref={filterRef}
          icon="filter"
          label={translate("common.filterLabel")}
          active={open === "filter" || !sameJson(state.filters, state.saved.resting)}
          dot={state.isFiltered}
          onClick={() => setOpen(open === "filter" ? null : "filter")}
          guide={idOf("filter")}
        />
        <SortControl
          options={props.sorts}
          sort={state.sort}
          order={state.order}
          onChange={props.onSort ?? choose}
          showDirection={props.hasSortDirection}
          open={open === "sort"}
          onOpenChange={(opens) => setOpen(opens ? "sort" : null)}
          guide={idOf("sort")}
          panelGuide={idOf("sortPanel")}
          panelWidth={props.sortPanelWidth}
          fallbackLabelKey={props.sortHeadKey}
        />
      </NeedsConnection>
      <span className="flex-1" />
      {props.children}
      {props.filterPanel({
        anchorRef: filterRef,
        open: open === "filter",
        onClose: close,
        filters: state.filters,
        onApply: state.setFilters,
        saved: state.saved,
      })}
    </ListFilterBar>
  );
}
