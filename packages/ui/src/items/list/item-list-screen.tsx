import { useCallback, useMemo, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { isForbiddenError } from "#ui/api/errors.ts";
import { useBranchLabeler } from "#ui/data/branches.ts";
import { useItemFieldConfig } from "#ui/data/field-config.ts";
import { narrowedDetails } from "#ui/export/heading.ts";
import { useExport } from "#ui/export/use-export.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListPane } from "#ui/kit/list/bars.tsx";
import type { ExportFormat } from "#ui/kit/list/export-formats.ts";
import { buildExportTable } from "#ui/kit/list/list-export.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { OfflineBanner } from "#ui/kit/theme/connection.tsx";
import { useSteadyList } from "#ui/lib/steady-list.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { putAway } from "../put-away.tsx";
import { StockAdjustDialog } from "../stock-adjust-dialog.tsx";
import { useCategoryName } from "../use-category-name.ts";
import { ItemViewDrawer } from "../view/item-view-drawer.tsx";
import { BRANCH_COLUMN, ITEM_LIST_COLUMN_DEFAULTS, ITEM_LIST_COLUMNS, NAME_COLUMN } from "./columns.tsx";
import { itemExportColumns } from "./export-columns.ts";
import { ITEM_LIST_ID } from "./filters.ts";
import { ItemBulkBar } from "./item-bulk-bar.tsx";
import { itemCount } from "./item-count.ts";
import { useItemFilterNames } from "./item-filter-panel.tsx";
import { ItemFooter } from "./item-footer.tsx";
import { type ItemActionKind, ItemListRow } from "./item-list-row.tsx";
import { ItemTabs, ItemToolbar, itemTabName } from "./item-list-toolbar.tsx";
import { ItemTable } from "./item-table.tsx";
import { ITEM_COLUMNS, offeredColumns } from "./offered-columns.ts";
import { useItemRows } from "./use-item-rows.ts";
import { useOpenedItem } from "./use-opened-item.ts";

/** The shop's catalogue. */
export function ItemListScreen() {
  const canView = usePermission("inventory.view");
  return canView ? <ItemList /> : <CenteredNotice message="inventory.list.noPermission" />;
}

function ItemList() {
  const list = useItemRows();
  const { rows, isOffline, counts } = list;
  const canManage = usePermission("inventory.item.manage");
  const seesCost = usePermission("billing.margin.view");
  const branchLabel = useBranchLabeler("items");
  const { hiddenFields = [], customFields = [] } = useItemFieldConfig().data ?? {};
  const filterNames = useItemFilterNames(list.filters, customFields);
  const categoryName = useCategoryName();
  const exportTable = useExport();
  const [selected, setSelected] = useState<readonly ItemWithCostResponse[]>([]);
  const [adjusted, setAdjusted] = useState<{ mode: "in" | "out"; item: ItemWithCostResponse } | null>(null);
  const opened = useOpenedItem(rows, list.search);
  usePageHeader({ title: translate("inventory.list.title"), meta: counts && itemCount(counts.all) });

  const prefs = useColumnPrefs(ITEM_LIST_ID, ITEM_COLUMNS, ITEM_LIST_COLUMN_DEFAULTS);
  const offered = offeredColumns(prefs.order, { seesCost, hiddenFields });
  const placeOf = (index: number) => prefs.order.indexOf(offered[index] ?? "price");
  const columns = {
    ...prefs,
    order: offered,
    // The picker counts among the offered columns, the saved order among all.
    move: (from: number, to: number) => prefs.move(placeOf(from), placeOf(to)),
  };
  const visible = useSteadyList(
    offered.filter((key) => prefs.visible.includes(key) && (!isOffline || key === "price")),
  );
  const hasBranches = branchLabel !== null;
  // The same while nobody changes them, so that no row is drawn again.
  const drawn = useMemo(
    () => [
      NAME_COLUMN,
      ...(hasBranches ? [BRANCH_COLUMN] : []),
      ...visible.map((column) => ITEM_LIST_COLUMNS[column]),
    ],
    [hasBranches, visible],
  );

  const deselect = useCallback(
    (id: string) => setSelected((items) => items.filter((item) => item.id !== id)),
    [],
  );
  const toggle = useCallback(
    (item: ItemWithCostResponse) =>
      setSelected((items) => {
        const others = items.filter(({ id }) => id !== item.id);
        return others.length < items.length ? others : [...items, item];
      }),
    [],
  );
  const act = useCallback(
    (kind: ItemActionKind, item: ItemWithCostResponse) => {
      if (kind === "in" || kind === "out") setAdjusted({ mode: kind, item });
      else {
        const guide = "inventory.item-list.row-confirm-btn";
        void putAway({ way: kind, item, guide, onGone: () => deselect(item.id) });
      }
    },
    [deselect],
  );
  if (isForbiddenError(list.error)) return <CenteredNotice message="inventory.list.noPermission" />;

  const selectedIds = new Set(selected.map(({ id }) => id));
  const exportRows = (format: ExportFormat) => {
    const exported = itemExportColumns({ categoryName, customFields, seesCost });
    void exportTable(format, {
      fileBase: "items",
      title: translate("inventory.list.title"),
      details: narrowedDetails(list, itemTabName(list.tab), filterNames),
      table: buildExportTable(exported, rows, { hiddenFields }),
    });
  };

  return (
    <div className="flex min-h-0 flex-1 flex-col bg-surface">
      <ItemTabs list={list} />
      <ItemToolbar
        list={list}
        onFilters={(filters) => {
          list.setFilters(filters);
          setSelected([]);
        }}
        customFields={customFields}
        columns={columns}
        onExport={exportRows}
      />
      {isOffline && <OfflineBanner message={translate("common.offlineMode.listLimited")} />}
      {list.error ? (
        <LoadFailed error={list.error} title={translate("inventory.list.loadError")} refetch={list.retry} />
      ) : (
        <ListPane ref={opened.paneRef}>
          <Answered isCurrent={list.isCurrent}>
            <ItemTable
              list={list}
              columns={drawn}
              selected={selected}
              onSelect={setSelected}
              currentId={opened.currentId}
              row={(item) => (
                <ItemListRow
                  key={item.id}
                  item={item}
                  columns={drawn}
                  categoryName={categoryName}
                  branch={branchLabel?.(item.ownerBranchId) ?? null}
                  canManage={canManage}
                  isOffline={isOffline}
                  isSelected={selectedIds.has(item.id)}
                  onSelect={toggle}
                  isCurrent={item.id === opened.currentId}
                  onOpen={opened.open}
                  onAction={act}
                />
              )}
            />
          </Answered>
          {rows.length > 0 && <ItemFooter list={list} />}
          {selected.length > 0 && (
            <ItemBulkBar selected={selected} onSelect={setSelected} isOffline={isOffline} />
          )}
        </ListPane>
      )}
      {opened.id && (
        <ItemViewDrawer
          itemId={opened.id}
          onClose={opened.close}
          onStep={opened.step}
          onDeleted={() => opened.id && deselect(opened.id)}
          canManage={canManage}
          canSeeCost={seesCost}
        />
      )}
      {adjusted && (
        <StockAdjustDialog
          key={`${adjusted.item.id} ${adjusted.mode}`}
          item={adjusted.item}
          initialMode={adjusted.mode}
          onClose={() => setAdjusted(null)}
        />
      )}
    </div>
  );
}
