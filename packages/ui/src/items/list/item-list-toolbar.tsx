import { useRef, useState } from "react";
import { useNavigate } from "react-router";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { SplitButton } from "#ui/kit/button/split-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListFilterBar, ListTabBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { ColumnPicker } from "#ui/kit/list/column-picker.tsx";
import { ExportButton } from "#ui/kit/list/export-button.tsx";
import type { ExportFormat } from "#ui/kit/list/export-formats.ts";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { SortControl } from "#ui/kit/list/sort-control.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";
import { useCreateShortcut } from "#ui/kit/shortcuts/create.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { ITEM_LIST_COLUMNS, ITEM_SORT_OPTIONS, type ItemColumn } from "./columns.ts";
import { activeItemFilterCount, type ItemListFilter } from "./filters.ts";
import { ItemFilterPanel } from "./item-filter-panel.tsx";
import type { ItemRows } from "./use-item-rows.ts";

const GUIDE = "inventory.item-list";

const TABS = [
  { tab: "all", labelKey: "inventory.list.tabAll", guide: `${GUIDE}.tab-all` },
  { tab: "low", labelKey: "inventory.list.tabLow", guide: `${GUIDE}.tab-low-stock`, tone: "amber" },
  { tab: "out", labelKey: "inventory.list.tabOut", guide: `${GUIDE}.tab-out-of-stock`, tone: "red" },
  { tab: "archived", labelKey: "inventory.list.tabArchived", guide: `${GUIDE}.tab-archived` },
] as const;

export function ItemTabs({ list }: { list: ItemRows }) {
  const canManage = usePermission("inventory.item.manage");
  return (
    <ListTabBar>
      {TABS.map(({ tab, labelKey, guide, ...look }) => (
        <TabPill
          key={tab}
          label={translate(labelKey)}
          count={list.counts?.[tab]}
          active={tab === list.tab}
          inert={list.isOffline && (tab === "low" || tab === "out")}
          onClick={() => list.setTab(tab)}
          guide={guide}
          {...look}
        />
      ))}
      {canManage && (
        <NeedsConnection active={list.isOffline}>
          <NewItemButton isOffline={list.isOffline} />
        </NeedsConnection>
      )}
    </ListTabBar>
  );
}

function NewItemButton({ isOffline }: { isOffline: boolean }) {
  const navigate = useNavigate();
  const goTo = (path: string) => () => void navigate(path);
  useCreateShortcut(isOffline ? null : goTo(ITEM_ROUTES.new));
  return (
    <SplitButton
      label={translate("inventory.list.newItem")}
      onClick={goTo(ITEM_ROUTES.new)}
      guide={`${GUIDE}.new-item-btn`}
      caretGuide={`${GUIDE}.new-item-caret`}
      caretLabel={translate("inventory.list.newItemMore")}
      menuGuide={`${GUIDE}.new-item-menu`}
      actions={[
        {
          label: translate("inventory.list.addSingle"),
          hint: translate("inventory.list.addSingleHint"),
          icon: "plus",
          onSelect: goTo(ITEM_ROUTES.new),
        },
        {
          label: translate("inventory.list.bulkAdd"),
          hint: translate("inventory.list.bulkAddHint"),
          icon: "clipboard",
          onSelect: goTo(ITEM_ROUTES.bulkAdd),
          guide: `${GUIDE}.bulk-add-btn`,
        },
        {
          label: translate("inventory.list.bulkStock"),
          hint: translate("inventory.list.bulkStockHint"),
          icon: "item",
          onSelect: goTo(ITEM_ROUTES.bulkStock),
          guide: `${GUIDE}.bulk-stock-btn`,
        },
      ]}
    />
  );
}

interface ItemToolbarProps {
  list: ItemRows;
  onFilters: (filters: ItemListFilter) => void;
  customFields: readonly CustomFieldDefResponse[];
  columns: ColumnPrefsControl<ItemColumn>;
  onExport: (format: ExportFormat) => void;
}

export function ItemToolbar({ list, onFilters, customFields, columns, onExport }: ItemToolbarProps) {
  const navigate = useNavigate();
  const canManage = usePermission("inventory.item.manage");
  const filterRef = useRef<HTMLButtonElement>(null);
  const columnsRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState<"filter" | "sort" | "columns" | null>(null);
  const toggle = (panel: typeof open) => () => setOpen(open === panel ? null : panel);
  const close = () => setOpen(null);
  const searchLabel = translate("inventory.list.searchPlaceholder");

  return (
    <ListFilterBar>
      <ListSearchBox
        value={list.search}
        onChange={list.setSearch}
        label={searchLabel}
        placeholder={searchLabel}
        guide={`${GUIDE}.search-input`}
      />
      <ToolbarDivider />
      <NeedsConnection active={list.isOffline}>
        <FilterChip
          ref={filterRef}
          icon="filter"
          label={translate("common.filterLabel")}
          active={open === "filter"}
          dot={activeItemFilterCount(list.filters) > 0}
          onClick={toggle("filter")}
          guide={`${GUIDE}.filter-btn`}
        />
        <SortControl
          options={ITEM_SORT_OPTIONS}
          sort={list.sort}
          order={list.order}
          onChange={list.setSort}
          open={open === "sort"}
          onOpenChange={(opens) => setOpen(opens ? "sort" : null)}
          guide={`${GUIDE}.sort-btn`}
          panelGuide={`${GUIDE}.sort-panel`}
        />
      </NeedsConnection>
      <span className="flex-1" />
      <NeedsConnection active={list.isOffline}>
        {canManage && (
          <Button
            type="button"
            variant="subtle"
            leftIcon={<Icon name="importTray" />}
            onClick={() => void navigate(ITEM_ROUTES.bulkAdd, { state: { openImport: true } })}
            {...guideId(`${GUIDE}.import-btn`)}
          >
            {translate("inventory.list.import")}
          </Button>
        )}
        <ExportButton
          right="inventory.export"
          onExport={onExport}
          disabled={list.rows.length === 0}
          list={list}
          total={list.counts?.[list.tab]}
          guide={`${GUIDE}.export-btn`}
        />
      </NeedsConnection>
      <FilterChip
        ref={columnsRef}
        icon="columns"
        iconOnly
        label={translate("common.columnsTitle")}
        active={open === "columns"}
        onClick={toggle("columns")}
        guide={`${GUIDE}.columns-btn`}
      />
      <ItemFilterPanel
        anchorRef={filterRef}
        open={open === "filter"}
        onClose={close}
        applied={list.filters}
        onApply={onFilters}
        saved={list.saved}
        customFields={customFields}
      />
      <ColumnPicker
        anchorRef={columnsRef}
        open={open === "columns"}
        onClose={close}
        guide={`${GUIDE}.columns-panel`}
        title={translate("common.columnsTitle")}
        subtitle={translate("inventory.list.columnsSubtitle")}
        fixedItems={[{ key: "item", label: translate("inventory.list.colItem") }]}
        items={columns.order.map((key) => ({
          key,
          label: translate(ITEM_LIST_COLUMNS[key].labelKey),
          inert: list.isOffline && key !== "price",
        }))}
        visible={columns.visible}
        onToggle={columns.toggle}
        onMove={columns.move}
        onReset={columns.reset}
      />
    </ListFilterBar>
  );
}
