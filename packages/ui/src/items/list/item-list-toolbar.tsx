import { useNavigate } from "react-router";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { SplitButton } from "#ui/kit/button/split-button.tsx";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { ExportButton } from "#ui/kit/list/export-button.tsx";
import type { ExportFormat } from "#ui/kit/list/export-formats.ts";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";
import { useCreateShortcut } from "#ui/kit/shortcuts/create.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { ITEM_LIST_COLUMNS, ITEM_SORT_OPTIONS, NAME_COLUMN } from "./columns.tsx";
import type { ItemListFilter, ItemTab } from "./filters.ts";
import { ItemFilterPanel } from "./item-filter-panel.tsx";
import { ITEM_COLUMNS, type ItemColumn } from "./offered-columns.ts";
import type { ItemRows } from "./use-item-rows.ts";

const GUIDE = "inventory.item-list";

const ITEM_LABELS = Object.fromEntries(
  ITEM_COLUMNS.map((column) => [column, ITEM_LIST_COLUMNS[column].label]),
) as Record<ItemColumn, string>;

const TABS = [
  { tab: "all", labelKey: "inventory.list.tabAll", guide: `${GUIDE}.tab-all` },
  { tab: "low", labelKey: "inventory.list.tabLow", guide: `${GUIDE}.tab-low-stock`, tone: "amber" },
  { tab: "out", labelKey: "inventory.list.tabOut", guide: `${GUIDE}.tab-out-of-stock`, tone: "red" },
  { tab: "archived", labelKey: "inventory.list.tabArchived", guide: `${GUIDE}.tab-archived` },
] as const;

/** Nothing for the one with everything. */
export const itemTabName = (shown: ItemTab) =>
  TABS.filter(({ tab }) => tab === shown && tab !== "all").map(({ labelKey }) => translate(labelKey))[0];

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

  return (
    <ListBar
      state={list}
      searchLabel={translate("inventory.list.searchPlaceholder")}
      filterPanel={(panel) => <ItemFilterPanel {...panel} onApply={onFilters} customFields={customFields} />}
      sorts={ITEM_SORT_OPTIONS}
      onSort={list.sortBy}
      guide={GUIDE}
      isOffline={list.isOffline}
    >
      <NeedsConnection active={list.isOffline} className="gap-2">
        {canManage && (
          <Button
            variant="subtle"
            icon="importTray"
            onClick={() => void navigate(ITEM_ROUTES.bulkAdd, { state: { openImport: true } })}
            guide={`${GUIDE}.import-btn`}
          >
            {translate("inventory.list.import")}
          </Button>
        )}
        <ExportButton
          right="inventory.export"
          onExport={onExport}
          disabled={list.rows.length === 0}
          list={list}
          total={list.sought || list.isFiltered ? undefined : list.counts?.[list.tab]}
          guide={`${GUIDE}.export-btn`}
        />
      </NeedsConnection>
      <ColumnsPopover
        columns={columns}
        labels={ITEM_LABELS}
        subtitle={translate("inventory.list.columnsSubtitle")}
        fixed={[{ key: "item", label: NAME_COLUMN.label }]}
        inert={list.isOffline ? ITEM_COLUMNS.filter((column) => column !== "price") : []}
        guide={GUIDE}
      />
    </ListBar>
  );
}
