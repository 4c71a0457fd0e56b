import type { ComponentProps } from "react";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListPane } from "#ui/kit/list/bars.tsx";
import { LoadMoreFooter, type PagedList } from "#ui/kit/list/load-more-footer.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";

export const PAGE_SIZE = 50;
/** The periods that the lists of the books offer. */
export const LIST_PERIODS = ["all", "today", "week", "month", "lastmonth", "fy"] as const;

/** "50+ entries" while there are more to load; nothing for an empty list. */
export const loadedCountText = (count: number, hasMore: boolean, noun: string) =>
  count > 0 ? `${count}${hasMore ? "+" : ""} ${noun}` : undefined;

interface PagedTableProps extends Omit<ComponentProps<typeof TableFrame>, "list" | "isEmpty" | "empty"> {
  list: ComponentProps<typeof TableFrame>["list"] &
    PagedList & { rows: readonly unknown[]; isCurrent: boolean };
  /** Says why there is nothing. */
  empty: string;
  /** What the header shows, for those who cannot see it: told when a search has an answer. */
  found: string | undefined;
  moreGuide: string;
}

/** A list that is read page by page, in whatever state it is. */
export const PagedTable = ({ list, empty, found, moreGuide, ...frame }: PagedTableProps) => (
  <ListPane>
    <p role="status" className="sr-only">
      {list.isCurrent && !list.isPending && !list.isError && (found ?? empty)}
    </p>
    <Answered isCurrent={list.isCurrent}>
      <TableFrame
        {...frame}
        list={list}
        rows="list"
        whole={false}
        isEmpty={list.rows.length === 0}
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
