import type { ReactNode } from "react";
import type { PurchaseOrderSort } from "#shared/commerce/purchase-orders.ts";
import type { Rows } from "#ui/data/answer.ts";
import type { usePurchaseOrders } from "#ui/data/purchasing.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FirstRecordButton } from "#ui/kit/list/first-record-button.tsx";
import type { ListState } from "#ui/kit/list/list-state.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import { TableHeadCell } from "#ui/kit/list/table.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";
import { TickAllHead, type Ticks } from "#ui/kit/list/ticks.tsx";
import {
  PURCHASE_ORDER_COLUMN_LABELS,
  PURCHASE_ORDER_COLUMN_SORTS,
  type PurchaseOrderColumn,
  type PurchaseOrderListFilters,
} from "./columns.ts";

const GUIDE = "purchasing.purchase-orders";

/** Shares of the table; the supplier takes the rest. */
const WIDTHS: Partial<Record<PurchaseOrderColumn, string>> = {
  items: "8%",
  total: "11%",
  status: "17%",
  expectedDate: "15%",
};
const NUMBERS: readonly PurchaseOrderColumn[] = ["items", "total"];

interface PurchaseOrdersTableProps {
  list: Rows<typeof usePurchaseOrders>;
  state: ListState<PurchaseOrderListFilters, PurchaseOrderSort>;
  columns: readonly PurchaseOrderColumn[];
  ticks: Ticks;
  hasActions: boolean;
  /** The rows. */
  children: ReactNode;
}

export function PurchaseOrdersTable(props: PurchaseOrdersTableProps) {
  const { list, state, columns, ticks, hasActions, children } = props;
  const { sort, order, turn, isNarrowed } = state;
  return (
    <TableFrame
      list={list}
      rows="list"
      className="min-w-152 [--row-height:2.75rem]"
      columns={columns.length + (hasActions ? 3 : 2)}
      isEmpty={list.rows.length === 0}
      loadError={translate("purchasing.list.loadError")}
      empty={
        <ListNotice
          icon={isNarrowed ? "search" : "purchase"}
          title={translate(isNarrowed ? "purchasing.list.noMatch" : "purchasing.list.empty")}
          hint={translate(isNarrowed ? "purchasing.list.noMatchHint" : "purchasing.list.emptyHint")}
        >
          {!isNarrowed && <FirstRecordButton />}
        </ListNotice>
      }
      guide={`${GUIDE}.table`}
      heads={
        <>
          <TickAllHead
            ticks={ticks}
            rows={list.rows}
            label={translate("purchasing.list.selectAll")}
            guide={`${GUIDE}.select-all`}
          />
          <SortableHeader
            label={translate("purchasing.list.colPoNumber")}
            field="poNumber"
            sort={sort}
            order={order}
            onSort={turn}
            width={hasActions ? "16%" : "23%"}
          />
          {columns.map((column) => (
            <SortableHeader
              key={column}
              label={PURCHASE_ORDER_COLUMN_LABELS[column]}
              field={PURCHASE_ORDER_COLUMN_SORTS[column]}
              sort={sort}
              order={order}
              onSort={turn}
              align={NUMBERS.includes(column) ? "right" : "left"}
              width={WIDTHS[column]}
            />
          ))}
          {hasActions && <TableHeadCell className="w-34" />}
        </>
      }
    >
      {children}
    </TableFrame>
  );
}
