/*
 * Draws the frame of the bill list: a header row with a tick-all cell, one header per column and,
 * where asked for, an empty cell over the row actions. The rows come ready-made as children and
 * must have the same cells in the same order, since nothing here compares them. Sort, order and
 * ticks come in as props, and a change of sort goes back out through onSort.
 */
import type { ReactNode } from "react";
import type { BillSort } from "#shared/commerce/bills.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import { Table, TableBody, TableHead, TableHeadCell, TableSkeletonRows } from "#ui/kit/list/table.tsx";
import { TickAllHead, type Ticks } from "#ui/kit/list/ticks.tsx";
import { rem } from "#ui/kit/theme/rem.ts";
import { BILL_COLUMN_LABELS, BILL_COLUMN_WIDTHS, BILL_SORTABLE_COLUMNS, type BillColumn } from "./columns.ts";

interface BillsTableProps {
  columns: readonly BillColumn[];
  sort: BillSort;
  order: SortOrder;
  onSort: (field: BillSort) => void;
  /** The order cannot be changed then. */
  isOffline: boolean;
  ticks: Ticks;
  /**
   * Only the ids are needed, to tell the tick-all cell which rows it covers.
   */
  bills: readonly { id: string }[];
  isLoading: boolean;
  hasActions: boolean;
  /** The bills, as `BillListRow`s. */
  children: ReactNode;
}

/**
 * Their headers are aligned right. The wide element type lets `includes` take any column; a
 * narrower tuple type would refuse the others.
 */
const AMOUNTS: readonly BillColumn[] = ["amount", "gst"];

export function BillsTable(props: BillsTableProps) {
  const { columns, sort, order, onSort, isOffline, ticks, bills, isLoading, hasActions, children } = props;
  // The columns share what the two fixed ones leave, so that a wide window spreads them all.
  const widthOfAll = columns.reduce((sum, column) => sum + BILL_COLUMN_WIDTHS[column], 0);
  // With the five default columns widthOfAll is 112 + 100 + 132 + 100 + 100 = 544, so the least
  // width of the table is 544 + 36 + 110 = 690 with actions and 580 without. The number column
  // then gets 112 / 544, about 20.6 %.
  const actionsWidth = hasActions ? BILL_COLUMN_WIDTHS.actions : 0;
  // Placeholder rows must count the tick cell and the actions cell too: five columns with actions
  // make 5 + 1 + 1 = 7.
  return (
    <Table
      rows="tall"
      className="table-fixed [--row-height:2.75rem]"
      style={{ minWidth: rem(widthOfAll + BILL_COLUMN_WIDTHS.selection + actionsWidth) }}
      {...guideId("billing.bills.list")}
    >
      <TableHead>
        <tr>
          <TickAllHead
            style={{ width: rem(BILL_COLUMN_WIDTHS.selection) }}
            className="pr-0"
            ticks={ticks}
            rows={bills}
            label={translate("billing.bills.selectAll")}
            guide="billing.bills.select-all"
          />
          {columns.map((column) => (
            <SortableHeader
              key={column}
              label={BILL_COLUMN_LABELS[column]}
              field={isOffline ? undefined : BILL_SORTABLE_COLUMNS[column]}
              sort={sort}
              order={order}
              onSort={onSort}
              align={AMOUNTS.includes(column) ? "right" : "left"}
              width={`${(BILL_COLUMN_WIDTHS[column] / widthOfAll) * 100}%`}
            />
          ))}
          {hasActions && <TableHeadCell style={{ width: rem(actionsWidth) }} />}
        </tr>
      </TableHead>
      <TableBody whole>
        {isLoading ? <TableSkeletonRows cols={columns.length + 1 + Number(hasActions)} /> : children}
      </TableBody>
    </Table>
  );
}
