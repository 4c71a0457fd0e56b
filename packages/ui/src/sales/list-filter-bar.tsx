import { type ReactNode, useRef, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { DateRangePicker } from "#ui/kit/dates/date-range-picker.tsx";
import { ListFilterBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { SortControl, type SortOption } from "#ui/kit/list/sort-control.tsx";
import type { ListControls } from "./list-controls.ts";
import { activeFilterCount, type StatusOptions } from "./list-filter.ts";
import { ListFilterPanel } from "./list-filter-panel.tsx";

interface DocumentFilterBarProps<Status extends string, Sort extends string> {
  controls: ListControls<Status, Sort>;
  searchLabel: string;
  filterLabel: string;
  filterTitle?: string;
  statuses: StatusOptions<Status>;
  sorts: readonly SortOption<Sort>[];
  /** The screen's guide ids, and the names of those that differ from list to list. */
  guide: string;
  guides: Readonly<Record<"search" | "range" | "rangePanel" | "filter" | "sort", string>>;
  /** The choice of columns. */
  children: ReactNode;
}

/** Search, period, filters and sort of a list of estimates or returns. */
export function DocumentFilterBar<Status extends string, Sort extends string>(
  props: DocumentFilterBarProps<Status, Sort>,
) {
  const { controls, searchLabel, filterLabel, filterTitle, statuses, sorts, guide, guides, children } = props;
  const { preset } = controls.range;
  const rangeRef = useRef<HTMLButtonElement>(null);
  const filterRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState<"range" | "filter" | "sort" | null>(null);
  const toggle = (panel: typeof open) => () => setOpen(open === panel ? null : panel);
  const close = () => setOpen(null);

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
      <FilterChip
        ref={rangeRef}
        icon="calendar"
        label={translate(preset === "custom" ? "common.dateRange.customRange" : `common.dateRange.${preset}`)}
        active={open === "range"}
        onClick={toggle("range")}
        guide={`${guide}.${guides.range}`}
      />
      <FilterChip
        ref={filterRef}
        icon="filter"
        label={filterLabel}
        active={open === "filter"}
        dot={activeFilterCount(controls.filters) > 0}
        onClick={toggle("filter")}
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
      <DateRangePicker
        anchorRef={rangeRef}
        open={open === "range"}
        value={controls.range}
        onChange={controls.setRange}
        onClose={close}
        guide={`${guide}.${guides.rangePanel}`}
      />
      <ListFilterPanel
        anchorRef={filterRef}
        open={open === "filter"}
        onClose={close}
        controls={controls}
        statuses={statuses}
        title={filterTitle}
        guide={guide}
      />
    </ListFilterBar>
  );
}
