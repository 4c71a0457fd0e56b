import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { Table, TableBody, TableHeadCell, TableScroll, TableSkeletonRows } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface TableCardProps {
  caption?: ReactNode;
  footer?: ReactNode;
  /** As high as its rows, in place of the rest of the window. */
  fitsRows?: boolean;
  /** Another page begins at its top. */
  page?: number;
  guide: string;
  children: ReactNode;
}

/** The room of a report's table. */
export const TableCard = ({ caption, footer, fitsRows = false, page, guide, children }: TableCardProps) => (
  <section
    className={classList("flex flex-col border-t border-line", fitsRows ? "flex-none" : "min-h-70 flex-1")}
    {...guideId(guide)}
  >
    {caption}
    <TableScroll key={page} className="flex-1">
      {children}
    </TableScroll>
    {footer}
  </section>
);

export const TableCaption = ({ children }: { children: ReactNode }) => (
  <p className="h-7 flex-none truncate px-4 text-label leading-7 text-ink-3">{children}</p>
);

interface SortableHeaderCellProps {
  align?: "left" | "center" | "right";
  /** "none": it can be sorted by. */
  sort?: "asc" | "desc" | "none" | undefined;
  onSort?: (() => void) | undefined;
  guide?: string;
  children: string;
}

const ARIA_SORT = { asc: "ascending", desc: "descending", none: "none" } as const;

export function SortableHeaderCell({
  align = "left",
  sort,
  onSort,
  guide,
  children,
}: SortableHeaderCellProps) {
  const arrow = sort && <Icon name={sort === "asc" ? "sortAsc" : "sortDesc"} size={12} />;
  const look = classList("sort-head", align === "right" && "sort-head-right");
  return (
    <TableHeadCell align={align} aria-sort={sort && ARIA_SORT[sort]}>
      {onSort ? (
        <PlainButton className={look} onClick={onSort} guide={guide}>
          {children}
          {arrow}
        </PlainButton>
      ) : (
        <span className={look}>
          {children}
          {arrow}
        </span>
      )}
    </TableHeadCell>
  );
}

/** Fills its card. Text after a figure stands apart from it. */
export const FigureTable = ({ children }: { children: ReactNode }) => (
  <Table rows="compact" className="h-full [&_.text-right+:not(.text-right)]:pl-8">
    {children}
  </Table>
);

/** Keeps the totals in sight below the rows that scroll. */
export const TableTotals = ({ children }: { children: ReactNode }) => (
  <tfoot className="sticky bottom-0 z-(--z-sticky) font-semibold [&_td]:border-t [&_td]:border-b-0 [&_td]:border-line [&_td]:bg-sunken">
    {children}
  </tfoot>
);

/** Takes the height that the rows leave, in a table of full height: its totals then stand at the lower edge. */
export const SpareRow = ({ span }: { span: number }) => (
  <tr className="h-full">
    <td colSpan={span} />
  </tr>
);

interface ReportBodyProps<Report> {
  read: {
    data: Report | undefined;
    isPending: boolean;
    isError: boolean;
    error: unknown;
    refetch: () => unknown;
    isCurrent?: boolean;
  };
  /** Shows the last answer when it could not be read again. */
  keepsLast?: boolean;
  children: (answer: Report) => ReactNode;
}

/** A report in whatever state its answer is. */
export function ReportBody<Report>({ read, keepsLast = false, children }: ReportBodyProps<Report>) {
  const { data, isPending, isError, error, refetch, isCurrent = true } = read;
  if (data !== undefined && (keepsLast || !isError)) {
    return <Answered isCurrent={isCurrent}>{children(data)}</Answered>;
  }
  if (isPending) return <ReportLoading />;
  return <LoadFailed title={translate("reports.loadError")} error={error} refetch={refetch} />;
}

const ReportLoading = () => (
  <Table rows="compact" aria-busy>
    <TableBody>
      <TableSkeletonRows cols={6} />
    </TableBody>
  </Table>
);

export const ReportEmptyMessage = ({ message, children }: { message: string; children?: ReactNode }) => (
  <ListNotice title={message}>{children}</ListNotice>
);
