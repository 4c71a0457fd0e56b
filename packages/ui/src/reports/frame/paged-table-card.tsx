import { type ReactNode, useEffect, useEffectEvent } from "react";
import type { Answer } from "#ui/data/last-answer.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListFooter } from "#ui/kit/list/bars.tsx";
import { pageRange, type useCursorPager } from "./report-pages.ts";
import { ReportBody, ReportEmptyMessage, TableCaption, TableCard } from "./table-card.tsx";

interface PagedTableCardProps<Page> {
  pager: ReturnType<typeof useCursorPager>;
  /** One page. */
  read: Answer<unknown, Page>;
  /** Of the whole report. */
  total: number;
  /** What the rows are. */
  noun: string;
  /** In place of rows that do not exist. */
  empty: string;
  /** "reports.sales" */
  guide: string;
  children: (answer: Page) => ReactNode;
}

/** A report's table of which one page is shown: "Showing 51–100 of 847 transactions". */
export function PagedTableCard<Page extends { rows: readonly unknown[]; nextCursor: string | null }>(
  props: PagedTableCardProps<Page>,
) {
  const { pager, read, total, noun, empty, guide, children } = props;
  const rowCount = read.data?.rows.length ?? 0;
  const nextCursor = read.data?.nextCursor;
  const { first, last, pageCount } = pageRange(pager.page, rowCount, total);
  // A page that is found again as it was left lies behind the end where the report has fewer rows than then.
  const isBehindEnd = pager.page > 0 && read.isCurrent && read.data !== undefined && rowCount === 0;
  const beginAnew = useEffectEvent(pager.reset);
  useEffect(() => {
    if (isBehindEnd) beginAnew();
  }, [isBehindEnd]);
  return (
    <TableCard
      page={pager.page}
      caption={
        rowCount > 0 && (
          <TableCaption>
            {translate("reports.showing")}{" "}
            <b className="font-medium text-ink-2">
              {first}–{last}
            </b>{" "}
            {translate("reports.of")} <b className="font-medium text-ink-2">{total}</b> {noun}
          </TableCaption>
        )
      }
      footer={
        rowCount > 0 && (
          <ListFooter>
            <span className="flex-1">
              {translate("reports.page")} {pager.page + 1} {translate("reports.of")} {pageCount}
            </span>
            <Button
              variant="ghost"
              size="sm"
              disabled={pager.page === 0}
              onClick={pager.prev}
              guide={`${guide}.prev`}
            >
              ← {translate("reports.prev")}
            </Button>
            <Button
              variant="ghost"
              size="sm"
              disabled={!nextCursor}
              onClick={() => {
                // The last page stays in sight while another is on its way: its cursor would lead astray.
                if (nextCursor && read.isCurrent) pager.next(nextCursor);
              }}
              guide={`${guide}.next`}
            >
              {translate("reports.next")} →
            </Button>
          </ListFooter>
        )
      }
      guide={`${guide}.table`}
    >
      <ReportBody read={read}>
        {(answer) => (answer.rows.length === 0 ? <ReportEmptyMessage message={empty} /> : children(answer))}
      </ReportBody>
    </TableCard>
  );
}
