import type { ReactNode } from "react";
import type { PurchaseOrderResponse, PurchaseOrderSort } from "#shared/commerce/purchase-orders.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FirstRecordButton } from "#ui/kit/list/first-record-button.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import {
  Table,
  TableBody,
  TableHead,
  TableHeadCell,
  TableScroll,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { TickAllHead, type Ticks } from "#ui/kit/list/ticks.tsx";
import {
  PURCHASE_ORDER_COLUMN_LABELS,
  PURCHASE_ORDER_COLUMN_SORTS,
  type PurchaseOrderColumn,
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

interface Sorting {
  sort: PurchaseOrderSort;
  order: SortOrder;
  turn: (field: PurchaseOrderSort) => void;
}

interface PurchaseOrdersTableProps {
  list: { isPending: boolean; error: unknown; refetch: () => unknown };
  columns: readonly PurchaseOrderColumn[];
  sorting: Sorting;
  orders: readonly PurchaseOrderResponse[];
  ticks: Ticks;
  hasActions: boolean;
  isNarrowed: boolean;
  /** The rows. */
  children: ReactNode;
}

export function PurchaseOrdersTable(props: PurchaseOrdersTableProps) {
  const { list, columns, sorting, orders, ticks, hasActions, isNarrowed } = props;
  if (list.error && orders.length === 0) {
    return (
      <TableScroll>
        <LoadFailed
          error={list.error}
          refetch={list.refetch}
          title={translate("purchasing.list.loadError")}
        />
      </TableScroll>
    );
  }
  return (
    <TableScroll>
      <Table className="min-w-152 table-fixed [--row-height:2.75rem]" {...guideId(`${GUIDE}.table`)}>
        <TableHead>
          <tr>
            <TickAllHead
              ticks={ticks}
              rows={orders}
              label={translate("purchasing.list.selectAll")}
              guide={`${GUIDE}.select-all`}
            />
            <SortableHeader
              label={translate("purchasing.list.colPoNumber")}
              field="poNumber"
              sort={sorting.sort}
              order={sorting.order}
              onSort={sorting.turn}
              width={hasActions ? "16%" : "23%"}
            />
            {columns.map((column) => (
              <PurchaseOrderHeaderCell key={column} column={column} sorting={sorting} />
            ))}
            {hasActions && <TableHeadCell className="w-34" />}
          </tr>
        </TableHead>
        <TableBody whole>
          {list.isPending && orders.length === 0 ? (
            <TableSkeletonRows cols={columns.length + (hasActions ? 3 : 2)} />
          ) : (
            props.children
          )}
        </TableBody>
      </Table>
      {!list.isPending && orders.length === 0 && (
        <ListNotice
          icon={isNarrowed ? "search" : "purchase"}
          title={translate(isNarrowed ? "purchasing.list.noMatch" : "purchasing.list.empty")}
          hint={translate(isNarrowed ? "purchasing.list.noMatchHint" : "purchasing.list.emptyHint")}
        >
          {!isNarrowed && <FirstRecordButton />}
        </ListNotice>
      )}
    </TableScroll>
  );
}

function PurchaseOrderHeaderCell({ column, sorting }: { column: PurchaseOrderColumn; sorting: Sorting }) {
  const field = PURCHASE_ORDER_COLUMN_SORTS[column];
  const label = PURCHASE_ORDER_COLUMN_LABELS[column];
  const look = { align: NUMBERS.includes(column) ? "right" : "left" } as const;
  return field ? (
    <SortableHeader
      {...look}
      label={label}
      field={field}
      sort={sorting.sort}
      order={sorting.order}
      onSort={sorting.turn}
      width={WIDTHS[column]}
    />
  ) : (
    <TableHeadCell {...look} style={{ width: WIDTHS[column] }}>
      {label}
    </TableHeadCell>
  );
}
