import type { ReactNode } from "react";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import {
  Table,
  TableBody,
  TableHead,
  TableHeadCell,
  TableScroll,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";

interface PurchasingListTableProps<Column extends string> {
  list: { error: unknown; refetch: () => unknown };
  loadError: string;
  isLoading: boolean;
  isEmpty: boolean;
  /** In place of the rows, when there are none. */
  emptyNotice: ReactNode;
  /** The document's number, which is always there. */
  numberHead: { label: string; width: string };
  columns: readonly Column[];
  labels: Readonly<Record<Column, string>>;
  widths: Partial<Record<Column, string>>;
  amounts: readonly Column[];
  hasActions?: boolean;
  /** The rows. */
  children: ReactNode;
}

/** Deliveries or returns, one a row. */
export function PurchasingListTable<Column extends string>(props: PurchasingListTableProps<Column>) {
  const { list, isLoading, isEmpty, numberHead, columns, labels, widths, amounts, hasActions } = props;
  if (list.error && isEmpty) {
    return (
      <TableScroll>
        <LoadFailed error={list.error} refetch={list.refetch} title={props.loadError} />
      </TableScroll>
    );
  }
  return (
    <TableScroll>
      <Table className="min-w-192 table-fixed">
        <TableHead>
          <tr>
            <TableHeadCell style={{ width: numberHead.width }}>{numberHead.label}</TableHeadCell>
            {columns.map((column) => (
              <TableHeadCell
                key={column}
                align={amounts.includes(column) ? "right" : "left"}
                style={{ width: widths[column] }}
              >
                {labels[column]}
              </TableHeadCell>
            ))}
            {hasActions && <TableHeadCell className="w-20" />}
          </tr>
        </TableHead>
        <TableBody whole>
          {isLoading ? <TableSkeletonRows cols={columns.length + (hasActions ? 2 : 1)} /> : props.children}
        </TableBody>
      </Table>
      {!isLoading && isEmpty && props.emptyNotice}
    </TableScroll>
  );
}
