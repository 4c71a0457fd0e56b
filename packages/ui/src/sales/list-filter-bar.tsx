/*
 * Draws the controls above a list: search box, period, filter chip, sort and whatever the caller
 * adds as `children`. Values and setters come from `controls`, so a change goes straight to the
 * state that the list is loaded by. The bar itself remembers only which of its two panels is open.
 */
import { type ReactNode, useRef, useState } from "react";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import { ListFilterBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { SortControl, type SortOption } from "#ui/kit/list/sort-control.tsx";
import type { ListControls } from "./list-controls.ts";
import { activeFilterCount, type StatusOptions } from "./list-filter.ts";
import { ListFilterPanel } from "./list-filter-panel.tsx";

interface DocumentFilterBarProps<Status extends string, Sort extends string> {
  /**
   * The whole result of `useListControls`; the filter panel gets it too.
   */
  controls: ListControls<Status, Sort>;
  /**
   * Serves as the label and as the placeholder of the search box.
   */
  searchLabel: string;
  filterLabel: string;
  filterTitle?: string;
  statuses: StatusOptions<Status>;
  sorts: readonly SortOption<Sort>[];
  /** The screen's guide ids, and the names of those that differ from list to list. */
  guide: string;
  /**
   * Each name is joined to `guide` with a dot: "billing.bills" and "search-box" would give
   * "billing.bills.search-box". The sort panel has no entry here, since its id ends in
   * `sort-panel` on every list.
   */
  guides: Readonly<Record<"search" | "range" | "rangePanel" | "filter" | "sort", string>>;
  /** The choice of columns. */
  children: ReactNode;
}

/** Search, period, filters and sort of a list of estimates or returns. */
export function DocumentFilterBar<Status extends string, Sort extends string>(
  props: DocumentFilterBarProps<Status, Sort>,
) {
  const { controls, searchLabel, filterLabel, filterTitle, statuses, sorts, guide, guides, children } = props;
  // Ties the filter panel to the chip that opens it, as the panel is rendered at the end of the
  // bar and not inside the chip.
  const filterRef = useRef<HTMLButtonElement>(null);
  // One value for both panels, so that opening one closes the other. With the filter open, a click
  // on its chip goes back to null, and opening the sort puts "sort" in its place.
  const [open, setOpen] = useState<"filter" | "sort" | null>(null);

  return (
    <ListFilterBar>
      <ListSearchBox
        value={controls.search}
        onChange={controls.setSearch}
        label={searchLabel}
        placeholder={searchLabel}
        guide={`${guide}.${guides.search}`}
      />
      <ToolbarDivider />
      <PeriodButton
        value={controls.range}
        onChange={controls.setRange}
        guide={`${guide}.${guides.range}`}
        panelGuide={`${guide}.${guides.rangePanel}`}
      />
      <FilterChip
        ref={filterRef}
        icon="filter"
        label={filterLabel}
        active={open === "filter"}
        dot={activeFilterCount(controls.filters) > 0}
        onClick={() => setOpen(open === "filter" ? null : "filter")}
        guide={`${guide}.${guides.filter}`}
      />
      <SortControl
        options={sorts}
        sort={controls.sort}
        order={controls.order}
        onChange={controls.sortBy}
        open={open === "sort"}
        onOpenChange={(opens) => setOpen(opens ? "sort" : null)}
        guide={`${guide}.${guides.sort}`}
        panelGuide={`${guide}.sort-panel`}
      />
      <span className="flex-1" />
      {children}
      <ListFilterPanel
        anchorRef={filterRef}
        open={open === "filter"}
        onClose={() => setOpen(null)}
        controls={controls}
        statuses={statuses}
        title={filterTitle}
        guide={guide}
      />
    </ListFilterBar>
  );
}
