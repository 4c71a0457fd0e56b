import { type ReactNode, type RefObject, useRef, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListFilterBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { ColumnPicker } from "#ui/kit/list/column-picker.tsx";
import { ExportButton, type ExportedList, type ExportRight } from "#ui/kit/list/export-button.tsx";
import type { ExportFormat } from "#ui/kit/list/export-formats.ts";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { SortControl, type SortOption } from "#ui/kit/list/sort-control.tsx";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import type { PartyListControls, PartySort } from "./list-controls.ts";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

export interface PartyFilterPanelPlace {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  onClose: () => void;
}

interface PartyListToolbarProps<Column extends string> {
  controls: PartyListControls;
  section: PartySection;
  isFiltered: boolean;
  filterPanel: (place: PartyFilterPanelPlace) => ReactNode;
  sorts: readonly SortOption<PartySort>[];
  /** Without it nothing can be imported. */
  onImport?: (() => void) | undefined;
  onExport: (format: ExportFormat) => void;
  exportRight: ExportRight;
  isEmpty: boolean;
  list: ExportedList;
  /** Of all rows, loaded or not. */
  total: number | undefined;
  columns: ColumnPrefsControl<Column>;
  columnLabels: Readonly<Record<Column, TextKey>>;
  inertColumns?: readonly string[];
  isOffline?: boolean;
}

/** Search, filters, sort, import, export and columns of a list of customers or suppliers. */
export function PartyListToolbar<Column extends string>(props: PartyListToolbarProps<Column>) {
  const { controls, section, isFiltered, filterPanel, sorts, onImport, onExport, isEmpty } = props;
  const { columns, columnLabels, inertColumns = [], isOffline = false } = props;
  const { guide, nameLabel } = PARTY_LISTS[section];
  const search = translate(`${section}.list.searchPlaceholder`);
  const filterRef = useRef<HTMLButtonElement>(null);
  const columnsRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState<"filter" | "sort" | "columns" | null>(null);
  const toggle = (panel: typeof open) => () => setOpen(open === panel ? null : panel);
  const close = () => setOpen(null);
  const labelKey = (column: Column): string => columnLabels[column];
  const columnsTitle = translate("common.columnsTitle");

  return (
    <ListFilterBar>
      <ListSearchBox
        value={controls.search}
        onChange={controls.setSearch}
        label={search}
        placeholder={search}
        guide={`${guide}.search-input`}
      />
      <ToolbarDivider />
      <NeedsConnection active={isOffline}>
        <FilterChip
          ref={filterRef}
          icon="filter"
          label={translate("common.filterLabel")}
          active={open === "filter"}
          dot={isFiltered}
          onClick={toggle("filter")}
          guide={`${guide}.filter-btn`}
        />
      </NeedsConnection>
      <NeedsConnection active={isOffline}>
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
          guide={`${guide}.sort-btn`}
          panelGuide={`${guide}.sort-panel`}
        />
      </NeedsConnection>
      <span className="flex-1" />
      {onImport && (
        <NeedsConnection active={isOffline}>
          <Button
            type="button"
            variant="subtle"
            leftIcon={<Icon name="importTray" />}
            onClick={onImport}
            {...guideId(`${guide}.import-btn`)}
          >
            {translate(`${section}.list.import`)}
          </Button>
        </NeedsConnection>
      )}
      <NeedsConnection active={isOffline}>
        <ExportButton
          right={props.exportRight}
          onExport={onExport}
          disabled={isEmpty}
          list={props.list}
          total={props.total}
          guide={`${guide}.export-btn`}
        />
      </NeedsConnection>
      <FilterChip
        ref={columnsRef}
        icon="columns"
        iconOnly
        label={columnsTitle}
        active={open === "columns"}
        onClick={toggle("columns")}
        guide={`${guide}.columns-btn`}
      />
      <ColumnPicker
        anchorRef={columnsRef}
        open={open === "columns"}
        onClose={close}
        guide={`${guide}.columns-panel`}
        title={columnsTitle}
        subtitle={translate(`${section}.list.columnsSub`)}
        fixedItems={[{ key: "name", label: translate(nameLabel) }]}
        items={columns.order.map((key) => ({
          key,
          label: translate(labelKey(key)),
          inert: inertColumns.includes(key),
        }))}
        visible={columns.visible}
        onToggle={columns.toggle}
        onMove={columns.move}
        onReset={columns.reset}
        resetGuide={`${guide}.columns-reset`}
      />
      {filterPanel({ anchorRef: filterRef, open: open === "filter", onClose: close })}
    </ListFilterBar>
  );
}
