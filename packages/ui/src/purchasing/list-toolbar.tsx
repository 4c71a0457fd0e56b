import { type ReactNode, type RefObject, useRef, useState } from "react";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import { ListFilterBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { ExportButton, type ExportedList, type ExportRight } from "#ui/kit/list/export-button.tsx";
import type { ExportFormat } from "#ui/kit/list/export-formats.ts";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { SortControl, type SortOption } from "#ui/kit/list/sort-control.tsx";
import type { PurchasingListControls } from "./list-controls.ts";

/** Where a filter panel opens. */
export interface FilterPanelPlace {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  onClose: () => void;
}

interface PurchasingListToolbarProps<Filters extends object, Sort extends string> {
  controls: PurchasingListControls<Filters, Sort>;
  searchLabel: string;
  isFiltered: boolean;
  filterPanel: (place: FilterPanelPlace) => ReactNode;
  sorts: readonly SortOption<Sort>[];
  /** What it is sorted by, where only a column's head offers that. */
  sortHeadKey?: TextKey;
  sortPanelWidth?: number;
  onExport: (format: ExportFormat) => void;
  exportRight: ExportRight;
  isEmpty: boolean;
  list: ExportedList;
  /** Of all rows, loaded or not. */
  total?: number | undefined;
  /** The screen's guide ids, and the names of those that differ from list to list. */
  guide: string;
  guides: Readonly<Record<"search" | "filter" | "sort" | "export", string>>;
  /** The choice of columns. */
  children: ReactNode;
}

/** Search, period, filters, sort and export of a list of orders, deliveries or returns. */
export function PurchasingListToolbar<Filters extends object, Sort extends string>(
  props: PurchasingListToolbarProps<Filters, Sort>,
) {
  const { controls, searchLabel, isFiltered, filterPanel, sorts, onExport, isEmpty, guide, guides } = props;
  const filterRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState<"filter" | "sort" | null>(null);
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
      <PeriodButton
        value={controls.range}
        onChange={controls.setRange}
        isMarked={controls.range.preset !== "all"}
        guide={`${guide}.date-range`}
      />
      <FilterChip
        ref={filterRef}
        icon="filter"
        label={translate("common.filterLabel")}
        active={open === "filter" || isFiltered}
        dot={isFiltered}
        onClick={() => setOpen(open === "filter" ? null : "filter")}
        guide={`${guide}.${guides.filter}`}
      />
      <SortControl
        options={sorts}
        sort={controls.sort}
        order={controls.order}
        onChange={(sort, order) => {
          controls.sortBy(sort, order);
          close();
        }}
        open={open === "sort"}
        onOpenChange={(opens) => setOpen(opens ? "sort" : null)}
        guide={`${guide}.${guides.sort}`}
        panelGuide={`${guide}.sort-panel`}
        panelWidth={props.sortPanelWidth}
        fallbackLabelKey={props.sortHeadKey}
      />
      <span className="flex-1" />
      <ExportButton
        right={props.exportRight}
        onExport={onExport}
        disabled={isEmpty}
        list={props.list}
        total={props.total}
        guide={`${guide}.${guides.export}`}
      />
      {props.children}
      {filterPanel({ anchorRef: filterRef, open: open === "filter", onClose: close })}
    </ListFilterBar>
  );
}
