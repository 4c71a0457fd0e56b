import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { Table, TableBody, TableHead, TableScroll, TableSkeletonRows } from "#ui/kit/list/table.tsx";

/** "50+ entries" while there are more to load; nothing for an empty list. */
export const loadedCountText = (count: number, hasMore: boolean, noun: string) =>
  count > 0 ? `${count}${hasMore ? "+" : ""} ${noun}` : undefined;

interface PagedTableProps {
  list: {
    isPending: boolean;
    isError: boolean;
    error: unknown;
    refetch: () => unknown;
    hasNextPage: boolean;
    isFetchingNextPage: boolean;
    fetchNextPage: () => unknown;
  };
  isEmpty: boolean;
  heads: ReactNode;
  columns: number;
  loadError: string;
  /** Says why there is nothing. */
  empty: string;
  moreGuide: string;
  children: ReactNode;
}

/** A list that is read page by page, in whatever state it is. */
export function PagedTable(props: PagedTableProps) {
  const { list, isEmpty, heads, columns, loadError, empty, moreGuide, children } = props;
  return (
    <TableScroll className="flex-1">
      <Table className="table-fixed">
        <TableHead>
          <tr>{heads}</tr>
        </TableHead>
        <TableBody>
          {list.isPending && <TableSkeletonRows cols={columns} />}
          {children}
        </TableBody>
      </Table>
      {isEmpty && list.isError && <LoadFailed title={loadError} error={list.error} refetch={list.refetch} />}
      {isEmpty && !list.isError && !list.isPending && <ListNotice title={empty} />}
      {list.hasNextPage && (
        <div className="px-4 py-2">
          <Button
            type="button"
            variant="ghost"
            disabled={list.isFetchingNextPage}
            onClick={() => void list.fetchNextPage()}
            {...guideId(moreGuide)}
          >
            {translate(list.isFetchingNextPage ? "common.loading" : "common.loadMore")}
          </Button>
        </div>
      )}
    </TableScroll>
  );
}
