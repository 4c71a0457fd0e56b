import { type ReactNode, useRef, useState } from "react";
import type { BillSort } from "#shared/commerce/bills.ts";
import { useNewBill } from "#ui/billing/handoff/new-bill.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import type { SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { ListFilterBar, ListTabBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { ColumnPicker } from "#ui/kit/list/column-picker.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { SortControl, type SortOrder } from "#ui/kit/list/sort-control.tsx";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";
import { type MenuEntry, MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import {
  BILL_COLUMN_LABELS,
  BILL_INERT_COLUMNS,
  BILL_SORT_OPTIONS,
  type BillColumn,
  NEW_BILL_TYPES,
} from "./columns.ts";
import { activeBillFilterCount, type BillFilter } from "./filters.ts";
import { BillFilters } from "./list-filters.tsx";

interface BillsListToolbarProps {
  summary: ReactNode;
  search: string;
  onSearch: (text: string) => void;
  range: DateRangeValue;
  onRange: (range: DateRangeValue) => void;
  filters: BillFilter;
  onFilters: (filters: BillFilter) => void;
  saved: SavedFilters<BillFilter>;
  sort: BillSort;
  order: SortOrder;
  onSort: (field: BillSort) => void;
  columns: ColumnPrefsControl<BillColumn>;
  isOffline: boolean;
}

export function BillsListToolbar(props: BillsListToolbarProps) {
  const { summary, search, onSearch, range, onRange, filters, onFilters, saved } = props;
  const { sort, order, onSort, columns, isOffline } = props;
  const filterRef = useRef<HTMLButtonElement>(null);
  const columnsRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState<"filter" | "sort" | "columns" | null>(null);
  const toggle = (panel: typeof open) => () => setOpen(open === panel ? null : panel);
  const close = () => setOpen(null);

  return (
    <>
      <ListTabBar>
        {summary}
        <NewBillButton />
      </ListTabBar>
      <ListFilterBar>
        <ListSearchBox
          value={search}
          onChange={onSearch}
          label={translate("billing.bills.searchPlaceholder")}
          placeholder={translate("billing.bills.searchPlaceholder")}
          guide="billing.bills.search-input"
        />
        <ToolbarDivider />
        <NeedsConnection active={isOffline}>
          <PeriodButton
            value={range}
            onChange={onRange}
            guide="billing.bills.date-range-btn"
            panelGuide="billing.bills.date-range-panel"
          />
          <FilterChip
            ref={filterRef}
            icon="filter"
            label={translate("billing.bills.filter")}
            active={open === "filter"}
            dot={activeBillFilterCount(filters) > 0}
            onClick={toggle("filter")}
            guide="billing.bills.filter-btn"
          />
          <SortControl
            options={BILL_SORT_OPTIONS}
            sort={sort}
            order={order}
            onChange={onSort}
            open={open === "sort"}
            onOpenChange={(opens) => setOpen(opens ? "sort" : null)}
            guide="billing.bills.sort-btn"
            panelGuide="billing.bills.sort-panel"
          />
        </NeedsConnection>
        <span className="flex-1" />
        <FilterChip
          ref={columnsRef}
          icon="columns"
          label={translate("billing.bills.columns")}
          active={open === "columns"}
          onClick={toggle("columns")}
          guide="billing.bills.columns-btn"
        />
      </ListFilterBar>
      {open === "filter" && (
        <BillFilters
          anchorRef={filterRef}
          onClose={close}
          filters={filters}
          onApply={onFilters}
          saved={saved}
        />
      )}
      <ColumnPicker
        anchorRef={columnsRef}
        open={open === "columns"}
        onClose={close}
        guide="billing.bills.columns-panel"
        title={translate("billing.bills.columnsTitle")}
        subtitle={translate("billing.bills.columnsSub")}
        items={columns.order.map((key) => ({
          key,
          label: translate(BILL_COLUMN_LABELS[key]),
          inert: BILL_INERT_COLUMNS.includes(key),
        }))}
        visible={columns.visible}
        onToggle={columns.toggle}
        onMove={columns.move}
        onReset={columns.reset}
        resetGuide="billing.bills.columns-reset"
      />
    </>
  );
}

/** Bills on the shop's own screen; its caret offers the others. */
function NewBillButton() {
  const { canBill, defaultScreen, newBill, newBillOn } = useNewBill();
  const groupRef = useRef<HTMLDivElement>(null);
  const [open, setOpen] = useState(false);
  if (!canBill) return null;
  const types: MenuEntry[] = NEW_BILL_TYPES.map(({ screen, labelKey }) => ({
    label: translate(labelKey),
    icon: screen === defaultScreen ? "check" : undefined,
    onSelect: () => void newBillOn(screen),
  }));
  return (
    <>
      <ListCreateButton
        ref={groupRef}
        label={translate("billing.bills.newBill")}
        onClick={newBill}
        guide="billing.bills.new-bill-btn"
        caret={{
          label: translate("billing.bills.newBillTypePick"),
          expanded: open,
          onClick: () => setOpen(!open),
          guide: "billing.bills.new-bill-type-btn",
        }}
      />
      <MenuPopover
        anchorRef={groupRef}
        open={open}
        onClose={() => setOpen(false)}
        label={translate("billing.bills.newBillTypePick")}
        guide="billing.bills.new-bill-type-menu"
        items={types}
      />
    </>
  );
}
