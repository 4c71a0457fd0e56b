/*
 * Puts the item list screen together: tabs, toolbar, table, footer, bulk bar, and the drawer and
 * dialog that open over them. useItemRows supplies the rows along with search, filters, sorting
 * and the offline flag, and the same list object is handed to most parts, so they agree on one
 * state. Ticks are held apart from the rows and are shared by the table, the bulk bar and the
 * actions that remove an item. Column preferences are narrowed by rights, hidden fields and the
 * connection before they reach the table.
 */
import { useCallback, useMemo, useState } from "react";
import { useNavigate } from "react-router";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { isForbiddenError } from "#ui/api/errors.ts";
import { useBranchLabeler } from "#ui/data/branches.ts";
import { useItemFieldConfig } from "#ui/data/field-config.ts";
import { OFFLINE_LIST_LIMIT } from "#ui/data/offline-read.ts";
import { branchColumn } from "#ui/frame/branch-column.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListPane } from "#ui/kit/list/bars.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { LoadMoreFooter, shownText } from "#ui/kit/list/load-more-footer.tsx";
import { CenteredNotice, ListNotice } from "#ui/kit/list/notices.tsx";
import { untick, useTicks } from "#ui/kit/list/ticks.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { NeedsConnection, OfflineBanner } from "#ui/kit/theme/connection.tsx";
import { useSteadyList } from "#ui/lib/steady-list.ts";
import { RecordTable } from "#ui/lists/record-table.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { putAway } from "../put-away.tsx";
import { StockAdjustDialog } from "../stock-adjust-dialog.tsx";
import { useCategoryName } from "../use-category-name.ts";
import { ItemViewDrawer } from "../view/item-view-drawer.tsx";
import { ITEM_LIST_COLUMN_DEFAULTS, ITEM_TABLE, itemColumns, NAME_COLUMN } from "./columns.tsx";
import { ITEM_LIST_ID } from "./filters.ts";
import { ItemBulkBar } from "./item-bulk-bar.tsx";
import { itemCount } from "./item-count.ts";
import { ItemTabs, ItemToolbar } from "./item-list-toolbar.tsx";
import { type ItemActionKind, ItemRowActions } from "./item-row-actions.tsx";
import { ITEM_COLUMNS, offeredColumns } from "./offered-columns.ts";
import { type ItemRows, useItemRows } from "./use-item-rows.ts";
import { useOpenedItem } from "./use-opened-item.ts";

/** The shop's catalogue. */
export function ItemListScreen() {
  const canView = usePermission("inventory.view");
  // ItemList is a separate component so that its hooks, the one that supplies the rows among them,
  // run only with the right to view. Hooks could not be skipped by a condition within one
  // component.
  return canView ? <ItemList /> : <CenteredNotice message="inventory.list.noPermission" />;
}

function ItemList() {
  const list = useItemRows();
  const { rows, isOffline, counts } = list;
  const canManage = usePermission("inventory.item.manage");
  const seesCost = usePermission("billing.margin.view");
  const branchLabel = useBranchLabeler("items");
  // Until the field configuration has arrived the list of hidden fields is empty, so no column is
  // held back on its account.
  const { hiddenFields = [] } = useItemFieldConfig().data ?? {};
  const categoryName = useCategoryName();
  const ticks = useTicks();
  // Collects the items that have been in the rows since the screen was mounted. An item that was
  // ticked and then dropped out of the rows, through a new search for instance, can still be
  // looked up by its id in the bulk bar.
  const [seen] = useState(() => new Map<string, ItemWithCostResponse>());
  // Filled during render without setting state, so it causes no further render. An item that is
  // loaded again replaces its older copy.
  for (const item of rows) seen.set(item.id, item);
  // Null means that the dialog is closed. The dialog's key joins item id and mode, so a change of
  // either mounts a new dialog and no typed quantity is carried over.
  const [adjusted, setAdjusted] = useState<{ mode: "in" | "out"; item: ItemWithCostResponse } | null>(null);
  const opened = useOpenedItem(rows, list.search);
  // The count in the header stays away until the counts are there. It is the count of the whole
  // catalogue, whichever tab is open.
  usePageHeader({ title: translate("words.items"), meta: counts && itemCount(counts.all) });

  const prefs = useColumnPrefs(ITEM_LIST_ID, ITEM_COLUMNS, ITEM_LIST_COLUMN_DEFAULTS);
  // The saved order keeps columns that this person may not see, so a change of rights or of hidden
  // fields does not lose their place.
  const offered = offeredColumns(prefs.order, { seesCost, hiddenFields });
  // Translates a position among the offered columns into one in the saved order. With price,
  // margin, stock saved and margin not offered, the picker's position 1 is stock, which is
  // position 2 in the saved order. A position outside the offered columns falls back to the place
  // of price.
  const placeOf = (index: number) => prefs.order.indexOf(offered[index] ?? "price");
  // Offline only the price column is left, and only if it is offered and switched on. The filter
  // builds a new array on every render, while the memo below compares by identity, so the array
  // must be kept steady for that memo to hold.
  const visible = useSteadyList(
    offered.filter((key) => prefs.visible.includes(key) && (!isOffline || key === "price")),
  );
  // Serves twice: the table takes the visible columns from it and the toolbar the labels for its
  // column picker.
  const columns = useMemo(() => itemColumns(categoryName), [categoryName]);
  // The same while nobody changes them, so that no row is drawn again.
  const drawn = useMemo(
    () => [
      NAME_COLUMN,
      ...(branchLabel
        ? [branchColumn(({ ownerBranchId }: ItemWithCostResponse) => branchLabel(ownerBranchId))]
        : []),
      ...visible.map((key) => columns[key]),
    ],
    [branchLabel, visible, columns],
  );

  // The stock actions only open the dialog; archive and delete go to putAway.
  const act = useCallback(
    (kind: ItemActionKind, item: ItemWithCostResponse) => {
      if (kind === "in" || kind === "out") setAdjusted({ mode: kind, item });
      else {
        const guide = "inventory.item-list.row-confirm-btn";
        // The untick is handed over as onGone and not called on the next line, because putAway is
        // not awaited and may be refused. A refused archive has to leave the selection as it was.
        void putAway({ way: kind, item, guide, onGone: () => untick(ticks, item.id) });
      }
    },
    [ticks],
  );
  // Kept between renders for the same reason as the columns: a new function would reach the table
  // as a changed prop. It is rebuilt when the right, the connection or the handler changes.
  const actions = useCallback(
    (item: ItemWithCostResponse) => (
      <ItemRowActions item={item} canManage={canManage} isOffline={isOffline} onAction={act} />
    ),
    [canManage, isOffline, act],
  );
  // Stands after all the hooks, since returning earlier would change their order between renders.
  // A refusal by the server replaces the whole screen, while other errors replace just the table
  // and leave the tabs and the toolbar in use.
  if (isForbiddenError(list.error)) return <CenteredNotice message="inventory.list.noPermission" />;

  return (
    <div className="flex min-h-0 flex-1 flex-col bg-surface">
      <ItemTabs list={list} />
      <ItemToolbar
        list={list}
        onFilters={(filters) => {
          list.setFilters(filters);
          // The selection is emptied together with the change of filters; otherwise items ticked
          // under the earlier filters would stay selected for the next bulk action.
          ticks.setState([], true);
        }}
        columns={{
          ...prefs,
          order: offered,
          // The picker counts among the offered columns, the saved order among all.
          move: (from, to) => prefs.move(placeOf(from), placeOf(to)),
        }}
        known={columns}
      />
      {isOffline && <OfflineBanner message={translate("common.offlineMode.listLimited")} />}
      {list.error ? (
        <LoadFailed error={list.error} title={translate("inventory.list.loadError")} refetch={list.refetch} />
      ) : (
        <ListPane ref={opened.listRef}>
          <RecordTable
            kind={ITEM_TABLE}
            list={list}
            columns={drawn}
            sorting={{ sort: list.sort, order: list.order, onSort: list.turn, inert: isOffline }}
            opening={opened}
            ticks={ticks}
            actions={actions}
            notice={<NoItems list={list} />}
          />
          {rows.length > 0 && <ItemFooter list={list} />}
          <ItemBulkBar ticks={ticks} seen={seen} isOffline={isOffline} />
        </ListPane>
      )}
      {opened.id && (
        <ItemViewDrawer
          itemId={opened.id}
          onClose={opened.close}
          onStep={opened.step}
          onDeleted={() => opened.id && untick(ticks, opened.id)}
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

/** How much of the catalogue is in view, and the way to more. */
function ItemFooter({ list }: { list: ItemRows }) {
  const { rows, counts, tab, isOffline } = list;
  const total = counts?.[tab];
  // While the counts are not there the loaded rows decide between singular and plural.
  const noun = (total ?? rows.length) === 1 ? "words.itemOne" : "words.itemMany";
  return (
    <LoadMoreFooter list={list} loadMoreGuide="inventory.item-list.load-more-btn">
      {shownText(rows.length, total, translate(noun))}
      {isOffline && rows.length >= OFFLINE_LIST_LIMIT && (
        <span className="text-warning-ink">{translate("common.offlineMode.capped")}</span>
      )}
    </LoadMoreFooter>
  );
}

/** No items: none at all, or none that the search and the filters let through. */
function NoItems({ list }: { list: ItemRows }) {
  const navigate = useNavigate();
  const canManage = usePermission("inventory.item.manage");
  // A narrowed list offers to clear what narrows it instead of adding an item. A search of blanks
  // alone is trimmed away and gives no quoted hint.
  if (list.isNarrowed) {
    return (
      <ListNotice
        title={translate("inventory.list.noMatch")}
        hint={list.search.trim() && `“${list.search.trim()}”`}
      >
        <Button variant="ghost" onClick={list.showAll}>
          {translate("common.filters.clearAll")}
        </Button>
      </ListNotice>
    );
  }
  // The way to add the first item is drawn only for those who may manage items, and it is wrapped
  // so that it depends on the connection.
  return (
    <ListNotice
      icon="itemBox"
      title={translate("inventory.list.empty")}
      hint={translate("inventory.list.emptyHint")}
    >
      {canManage && (
        <NeedsConnection active={list.isOffline}>
          <Button
            variant="ghost"
            icon="plus"
            onClick={() => void navigate(ITEM_ROUTES.new)}
            guide="inventory.item-list.empty-add-btn"
          >
            {translate("inventory.list.emptyAdd")}
          </Button>
        </NeedsConnection>
      )}
    </ListNotice>
  );
}
