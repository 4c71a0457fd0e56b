/*
 * Draws the two bars above the item list: the tabs with the button for new items, and the toolbar
 * with search, filters, sorting, import, export and the column picker. Both read and change the
 * list object they are given and hold no state of their own. Filters and column changes go through
 * callbacks of the parent, which has more to do than update the list. Offline, the parts that need
 * the server are made inert or wrapped in NeedsConnection.
 */
import { useNavigate } from "react-router";
import { useItemFieldConfig } from "#ui/data/field-config.ts";
import { ListExportButton } from "#ui/export/list-export-button.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { SplitButton } from "#ui/kit/button/split-button.tsx";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";
import { useCreateShortcut } from "#ui/kit/shortcuts/create.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useCategoryName } from "../use-category-name.ts";
import { ITEM_SORT_OPTIONS, NAME_COLUMN } from "./columns.tsx";
import { itemExportColumns } from "./export-columns.ts";
import type { ItemListFilter } from "./filters.ts";
import { ItemFilterPanel, useItemFilterNames } from "./item-filter-panel.tsx";
import { ITEM_COLUMNS, type ItemColumn } from "./offered-columns.ts";
import type { ItemRows } from "./use-item-rows.ts";

const GUIDE = "inventory.item-list";

/**
 * The tab keys serve three ends: they index the counts, are passed to setTab and are compared with
 * the current tab. They must therefore match the keys that the list uses, and `as const` keeps
 * them as literals so that the types check this.
 */
const TABS = [
  { tab: "all", labelKey: "words.all", guide: `${GUIDE}.tab-all` },
  { tab: "low", labelKey: "inventory.filter.stockLow", guide: `${GUIDE}.tab-low-stock`, tone: "amber" },
  { tab: "out", labelKey: "inventory.filter.stockOut", guide: `${GUIDE}.tab-out-of-stock`, tone: "red" },
  { tab: "archived", labelKey: "inventory.form.statusArchived", guide: `${GUIDE}.tab-archived` },
] as const;

export function ItemTabs({ list }: { list: ItemRows }) {
  const canManage = usePermission("inventory.item.manage");
  // Whatever a tab has beyond key, label and guide is spread onto its pill, which is how the tone
  // reaches only the low and out tabs. Those same two are inert offline, while all and archived
  // can still be chosen.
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
  // Returns a handler and does not navigate by itself, so calling it during render is fine.
  const goTo = (path: string) => () => void navigate(path);
  // Offline the shortcut gets null in place of a handler, so that the key does not lead where the
  // button may not. As this component is mounted only for those who may manage items, the shortcut
  // follows that right too.
  useCreateShortcut(isOffline ? null : goTo(ITEM_ROUTES.new));
  // The button itself and the first menu entry lead to the same form; the menu repeats it beside
  // the two bulk ways with a hint for each.
  return (
    <SplitButton
      label={translate("nav.newItem")}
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
  /**
   * The panel applies its filters through this callback and not through list.setFilters, because
   * the parent also clears the ticks at that moment.
   */
  onFilters: (filters: ItemListFilter) => void;
  /**
   * Its order holds only the offered columns, and positions given to move count among those.
   */
  columns: ColumnPrefsControl<ItemColumn>;
  /** By which they are chosen. */
  known: Readonly<Record<ItemColumn, { label: string }>>;
}

export function ItemToolbar({ list, onFilters, columns, known }: ItemToolbarProps) {
  const navigate = useNavigate();
  const canManage = usePermission("inventory.item.manage");
  const seesCost = usePermission("billing.margin.view");
  const { hiddenFields, customFields = [] } = useItemFieldConfig().data ?? {};
  const categoryName = useCategoryName();
  const filterNames = useItemFilterNames(list.filters, customFields);
  // Needed for the label in the export, which names the tab unless it is "all".
  const tab = TABS.find((each) => each.tab === list.tab);
  // Covers all the item columns, offered or not. Object.fromEntries widens the keys to plain
  // strings, hence the cast where the labels are passed on.
  const labels = Object.fromEntries(ITEM_COLUMNS.map((column) => [column, known[column].label]));

  // The export gets the tab's count as its total only while neither a search nor a filter is on:
  // 240 items in the tab give 240, and undefined as soon as something is searched. Its columns are
  // passed as a function, so they are built when asked for and not on each render. In the picker
  // every column but price is inert offline, matching what the table then shows.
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
        <ListExportButton
          right="inventory.export"
          fileBase="items"
          title={translate("words.items")}
          state={list}
          tab={list.tab !== "all" && tab && translate(tab.labelKey)}
          filters={filterNames}
          columns={() => itemExportColumns({ categoryName, customFields, seesCost })}
          hiddenFields={hiddenFields}
          list={list}
          total={list.sought || list.isFiltered ? undefined : list.counts?.[list.tab]}
          guide={`${GUIDE}.export-btn`}
        />
      </NeedsConnection>
      <ColumnsPopover
        columns={columns}
        labels={labels as Record<ItemColumn, string>}
        subtitle={translate("inventory.list.columnsSubtitle")}
        fixed={[{ key: "item", label: NAME_COLUMN.label }]}
        inert={list.isOffline ? ITEM_COLUMNS.filter((column) => column !== "price") : []}
        guide={GUIDE}
      />
    </ListBar>
  );
}
