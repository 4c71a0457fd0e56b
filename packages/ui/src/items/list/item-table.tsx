import type { ReactNode } from "react";
import { useNavigate } from "react-router";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { BranchHeadCell } from "#ui/frame/branch-column.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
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
import { ITEM_COLUMN_LABELS, ITEM_LIST_COLUMNS, type ItemColumn } from "./columns.ts";
import type { ItemRows } from "./use-item-rows.ts";

const SELECTION_WIDTH = 36;
const PICTURE_WIDTH = 52;
const NAME_WIDTH = 200;
const BRANCH_WIDTH = 120;
const ACTIONS_WIDTH = 128;

/** A wide window spreads the columns in place of one gap after the name. */
const columnWidth = (pixels: number) => `max(${rem(pixels)}, ${pixels / 10}cqw)`;

interface ItemTableProps {
  list: ItemRows;
  columns: readonly ItemColumn[];
  hasBranches: boolean;
  selected: readonly ItemWithCostResponse[];
  onSelect: (items: readonly ItemWithCostResponse[]) => void;
  /** The item that was opened last. */
  currentId: string | null;
  row: (item: ItemWithCostResponse) => ReactNode;
}

export function ItemTable(props: ItemTableProps) {
  const { list, columns, hasBranches, selected, onSelect, currentId, row } = props;
  const { rows, sort, order, isLoading } = list;
  const sorting = { sort, order, onSort: list.turn, inert: list.isOffline };
  const selectedIds = new Set(selected.map(({ id }) => id));
  const isAllSelected = rows.length > 0 && rows.every(({ id }) => selectedIds.has(id));
  const width =
    SELECTION_WIDTH +
    PICTURE_WIDTH +
    NAME_WIDTH +
    ACTIONS_WIDTH +
    (hasBranches ? BRANCH_WIDTH : 0) +
    columns.reduce((sum, column) => sum + ITEM_LIST_COLUMNS[column].width, 0);

  return (
    <TableScroll className="@container relative">
      <Table
        rows="tall"
        className="table-fixed"
        style={{ minWidth: rem(width) }}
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
            <SortableHeader label={translate("inventory.list.colItem")} field="name" {...sorting} />
            {hasBranches && <BranchHeadCell />}
            {columns.map((column) => {
              const { width, isNumber, sort: field } = ITEM_LIST_COLUMNS[column];
              return (
                <SortableHeader
                  key={column}
                  label={ITEM_COLUMN_LABELS[column]}
                  field={field}
                  align={isNumber ? "right" : "left"}
                  width={columnWidth(width)}
                  {...sorting}
                />
              );
            })}
            <TableHeadCell style={{ width: rem(ACTIONS_WIDTH) }} />
          </tr>
        </TableHead>
        <TableBody upTo={rows.findIndex(({ id }) => id === currentId)}>
          {isLoading && <TableSkeletonRows cols={columns.length + 4 + Number(hasBranches)} />}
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
  if (list.isNarrowed) {
    return (
      <ListNotice
        title={translate("inventory.list.noMatch")}
        hint={list.search.trim() && `“${list.search.trim()}”`}
      >
        <Button type="button" variant="ghost" onClick={list.showAll}>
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
            type="button"
            onClick={() => void navigate(ITEM_ROUTES.new)}
            {...guideId("inventory.item-list.empty-add-btn")}
          >
            {translate("inventory.list.emptyAdd")}
          </Button>
        </NeedsConnection>
      )}
    </ListNotice>
  );
}
