/*
 * Draws the item list as a table: heads with sorting and a select-all box, skeleton rows while
 * loading, then the rows, or a notice once loading is over and there are none. Rows, sorting and
 * the offline state come from the one list object, while the selection belongs to the parent and
 * is replaced through onSelect. The row prop draws the single rows, so this code settles the frame
 * and the widths but not what a row holds.
 */
import type { ReactNode } from "react";
import { useNavigate } from "react-router";
import type { ItemSort, ItemWithCostResponse } from "#shared/commerce/items.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { type Column, ColumnHeads, leastWidth } from "#ui/kit/list/columns.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import {
  Table,
  TableBody,
  TableHead,
  TableHeadCell,
  TableScroll,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { rem } from "#ui/kit/theme/rem.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import type { ListedItem } from "./columns.tsx";
import type { ItemRows } from "./use-item-rows.ts";

/**
 * Widths of the three columns that are not in the columns prop; the skeleton rows count them as
 * columns.length + 3, so a fourth one here must be added there too.
 */
const SELECTION_WIDTH = 36;
const PICTURE_WIDTH = 52;
const ACTIONS_WIDTH = 132;
/**
 * 36 + 52 + 132 = 220. The table's least width and ColumnHeads both use this sum: columns that
 * need 600 make a table of at least 820.
 */
const WIDTH_BESIDE = SELECTION_WIDTH + PICTURE_WIDTH + ACTIONS_WIDTH;

interface ItemTableProps {
  list: ItemRows;
  columns: readonly Column<ListedItem, ItemSort>[];
  selected: readonly ItemWithCostResponse[];
  onSelect: (items: readonly ItemWithCostResponse[]) => void;
  /** The item that was opened last. */
  currentId: string | null;
  /**
   * Handed straight to rows.map, so the element it returns must carry its own key.
   */
  row: (item: ItemWithCostResponse) => ReactNode;
}

export function ItemTable(props: ItemTableProps) {
  const { list, columns, selected, onSelect, currentId, row } = props;
  const { rows, sort, order, isLoading } = list;
  const sorting = { sort, order, onSort: list.turn, inert: list.isOffline };
  // Compared by id, so a selected item still counts after its row was loaded again as a new
  // object.
  const selectedIds = new Set(selected.map(({ id }) => id));
  // The length is tested first because every() is true for an empty list, which would tick the box
  // over no rows. With rows a and b, a selection of a, b and c counts as all, a alone does not.
  const isAllSelected = rows.length > 0 && rows.every(({ id }) => selectedIds.has(id));

  // Ticking the head box replaces the selection by the rows shown, and unticking empties it;
  // selected items outside these rows are dropped either way. TableBody gets -1 when currentId is
  // null or not among the rows.
  return (
    <TableScroll className="@container relative">
      <Table
        rows="tall"
        className="table-fixed"
        style={{ minWidth: rem(leastWidth(columns) + WIDTH_BESIDE) }}
        {...guideId("inventory.item-list.table")}
      >
        <TableHead>
          <tr>
            <TableHeadCell className="pr-0!" style={{ width: rem(SELECTION_WIDTH) }}>
              <CheckboxInput
                aria-label={translate("inventory.list.selectAll")}
                className="align-middle"
                disabled={rows.length === 0}
                checked={isAllSelected}
                onChange={() => onSelect(isAllSelected ? [] : rows)}
              />
            </TableHeadCell>
            <TableHeadCell style={{ width: rem(PICTURE_WIDTH) }} />
            <ColumnHeads columns={columns} sorting={sorting} beside={WIDTH_BESIDE} isFollowed />
            <TableHeadCell />
          </tr>
        </TableHead>
        <TableBody upTo={rows.findIndex(({ id }) => id === currentId)}>
          {isLoading && <TableSkeletonRows cols={columns.length + 3} />}
          {rows.map(row)}
        </TableBody>
      </Table>
      {!isLoading && rows.length === 0 && <NoItems list={list} />}
    </TableScroll>
  );
}

function NoItems({ list }: { list: ItemRows }) {
  const navigate = useNavigate();
  const canManage = usePermission("inventory.item.manage");
  // Asked first, since an empty result says nothing about the catalogue while something narrows
  // it. A blank search gives an empty hint instead of empty quotation marks.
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
