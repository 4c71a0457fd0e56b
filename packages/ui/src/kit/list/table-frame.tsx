import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { Table, TableBody, TableHead, TableScroll, TableSkeletonRows } from "#ui/kit/list/table.tsx";

interface TableFrameProps {
  list: { isPending: boolean; isError: boolean; refetch: () => unknown };
  /** The head cells. */
  heads: ReactNode;
  columns: number;
  isEmpty: boolean;
  loadError: string;
  /** In place of rows that do not exist. */
  empty: ReactNode;
  guide?: string;
  /** Two lines a row, unless the list is long and plain. */
  rows?: "tall" | "list";
  children: ReactNode;
}

/** A table in whatever state its rows are. */
export function TableFrame(props: TableFrameProps) {
  const { list, heads, columns, isEmpty, loadError, empty, guide, rows = "tall", children } = props;
  return (
    <TableScroll>
      <Table rows={rows} className="table-fixed" {...(guide && guideId(guide))}>
        <TableHead>
          <tr>{heads}</tr>
        </TableHead>
        <TableBody>
          {list.isPending && <TableSkeletonRows cols={columns} />}
          {children}
        </TableBody>
      </Table>
      {isEmpty && list.isError && (
        <ListNotice failed title={loadError}>
          <Button type="button" variant="ghost" onClick={() => void list.refetch()}>
            {translate("common.retry")}
          </Button>
        </ListNotice>
      )}
      {isEmpty && !list.isError && !list.isPending && empty}
    </TableScroll>
  );
}
