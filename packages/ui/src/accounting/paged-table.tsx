import type { ComponentProps } from "react";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListPane } from "#ui/kit/list/bars.tsx";
import { ColumnFrame } from "#ui/kit/list/column-frame.tsx";
import { LoadMoreFooter, type PagedList } from "#ui/kit/list/load-more-footer.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";

export const PAGE_SIZE = 50;
/** The periods that the lists of the books offer. */
export const LIST_PERIODS = ["all", "today", "week", "month", "lastmonth", "fy"] as const;

/** "50+ entries" while there are more to load; nothing for an empty list. */
export const loadedCountText = (count: number, hasMore: boolean, noun: string) =>
  count > 0 ? `${count}${hasMore ? "+" : ""} ${noun}` : undefined;

interface PagedTableProps<Row>
  extends Pick<
    ComponentProps<typeof ColumnFrame<Row>>,
    "columns" | "keyOf" | "rowProps" | "loadError" | "list"
  > {
  list: ComponentProps<typeof ColumnFrame<Row>>["list"] &
    PagedList & { rows: readonly Row[]; isCurrent: boolean };
  /** Says why there is nothing. */
  empty: string;
  /** What the header shows, for those who cannot see it: told when a search has an answer. */
  found: string | undefined;
  moreGuide: string;
}

/** A list that is read page by page, in whatever state it is. */
export const PagedTable = <Row,>(props: PagedTableProps<Row>) => {
  const { list, empty, found, moreGuide, ...table } = props;
  return (
    <ListPane>
      <p role="status" className="sr-only">
        {list.isCurrent && !list.isPending && !list.isError && (found ?? empty)}
      </p>
      <Answered isCurrent={list.isCurrent}>
        <ColumnFrame
          {...table}
          list={list}
          data={list.rows}
          rows="list"
          whole={false}
          empty={<ListNotice title={empty} />}
        />
      </Answered>
      {list.hasNextPage && (
        <LoadMoreFooter list={list} loadMoreGuide={moreGuide}>
          {null}
        </LoadMoreFooter>
      )}
    </ListPane>
  );
};
