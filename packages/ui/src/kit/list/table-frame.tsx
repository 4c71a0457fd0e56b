import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { Table, TableBody, TableHead, TableScroll, TableSkeletonRows } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { LoadFailed } from "./load-failed.tsx";

interface TableFrameProps {
  list: { isPending: boolean; isError: boolean; error: unknown; refetch: () => unknown };
  heads: ReactNode;
  columns: number;
  isEmpty: boolean;
  loadError?: string | undefined;
  /** In place of rows that do not exist. */
  empty: ReactNode;
  guide?: string;
  /** Two lines a row, unless the list is long and plain. */
  rows?: "tall" | "list";
  /** Off for thousands of rows at once: they are drawn as one scrolls. */
  whole?: boolean;
  /** Then the rows up to this place are there from the start. */
  upTo?: number;
  /** Of the table: the least width that its columns need. */
  className?: string;
  minWidth?: string;
  children: ReactNode;
}

/** A table in whatever state its rows are. */
export function TableFrame(props: TableFrameProps) {
  const {
    list,
    heads,
    columns,
    isEmpty,
    loadError,
    empty,
    guide,
    rows = "tall",
    whole = true,
    upTo,
    className,
    minWidth,
    children,
  } = props;
  return (
    <TableScroll className="@container">
      <Table
        rows={rows}
        className={classList("table-fixed", className)}
        style={{ minWidth }}
        {...guideId(guide)}
      >
        <TableHead>
          <tr>{heads}</tr>
        </TableHead>
        <TableBody whole={whole} upTo={upTo}>
          {list.isPending && <TableSkeletonRows cols={columns} />}
          {children}
        </TableBody>
      </Table>
      {isEmpty && list.isError && <LoadFailed error={list.error} refetch={list.refetch} title={loadError} />}
      {isEmpty && !list.isError && !list.isPending && empty}
    </TableScroll>
  );
}
