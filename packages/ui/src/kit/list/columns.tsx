import type { ReactNode } from "react";
import { rem } from "#ui/kit/theme/rem.ts";
import type { SortOrder } from "./sort-control.tsx";
import { SortableHeader } from "./sortable-header.tsx";
import { TableCell } from "./table.tsx";

/** One column of a list, wherever it is spoken of: its head, its cells, its sort, the choice of columns. */
export interface Column<Row, Sort extends string = string> {
  label: string;
  /** What its contents need, in pixels at 100 % interface scale. In a wide table each has some more. */
  width: number;
  cell: (row: Row) => ReactNode;
  /** Class names of the cell. */
  look?: string | ((row: Row) => string | undefined);
  /** What it says in full, where there may be no room for that. */
  title?: (row: Row) => string | null | undefined;
  isAmount?: boolean;
  /** Holds whole sentences: all the room that is left is for them, in place of the last column. */
  isLong?: boolean;
  /** What is pressed there does not open the row. */
  hasButtons?: boolean;
  /** Its head sorts by this. */
  sort?: Sort;
  /** Its head will sort some day. */
  isSortPending?: boolean;
}

/** So much more has each column at most beside one that holds whole sentences. */
const ROOM_BESIDE_LONG = 72;
/** `100cqw` counts the scrollbar in, which stands beside the columns. */
const SCROLLBAR = 12;

export const leastWidth = (columns: readonly { width: number }[]) =>
  columns.reduce((sum, { width }) => sum + width, 0);

const UNSORTED = { sort: "", order: "asc", onSort: () => {}, inert: false } as const;

interface ColumnHeadsProps<Row, Sort extends string> {
  columns: readonly Column<Row, Sort>[];
  sorting?: { sort: string; order: SortOrder; onSort: (field: Sort) => void; inert?: boolean };
  /** What the other columns of the table need. */
  beside?: number;
  /** One of them follows, and takes the room that is left. */
  isFollowed?: boolean;
}

export function ColumnHeads<Row, Sort extends string>(props: ColumnHeadsProps<Row, Sort>) {
  const { columns, sorting = UNSORTED, beside = 0, isFollowed = false } = props;
  // Between a text and an amount lies what both have to spare: the amount's is enough.
  const isClose = (place: number) => !columns[place]?.isAmount && columns[place + 1]?.isAmount;
  const spread = columns.filter((_, place) => !isClose(place)).length;
  const spare = `(100cqw - ${rem(leastWidth(columns) + beside + SCROLLBAR)}) / ${spread}`;
  const long = columns.find(({ isLong }) => isLong);
  // A wide window spreads the columns: in one gap between two of them the eye loses the row.
  const most = long ? rem(ROOM_BESIDE_LONG) : "100cqw";
  const widthOf = (width: number) => `calc(${rem(width)} + clamp(0rem, ${spare}, ${most}))`;
  const rest = long ?? (isFollowed ? undefined : columns.at(-1));
  return columns.map((column, place) => {
    const { label, width, isAmount, sort, isSortPending = false } = column;
    return (
      <SortableHeader<string>
        {...sorting}
        key={label}
        label={label}
        field={isSortPending ? "later" : sort}
        inert={isSortPending || sorting.inert}
        onSort={() => sort && sorting.onSort(sort)}
        align={isAmount ? "right" : "left"}
        width={column === rest ? undefined : isClose(place) ? rem(width) : widthOf(width)}
      />
    );
  });
}

interface ColumnCellsProps<Row> {
  columns: readonly Omit<Column<Row>, "sort">[];
  row: Row;
}

export const ColumnCells = <Row,>({ columns, row }: ColumnCellsProps<Row>) =>
  columns.map(({ label, cell, look, title, isAmount, hasButtons }, place) => (
    <TableCell
      // biome-ignore lint/suspicious/noArrayIndexKey: some have no label.
      key={`${label} ${place}`}
      align={isAmount ? "right" : "left"}
      title={title?.(row) ?? undefined}
      onClick={hasButtons ? (event) => event.stopPropagation() : undefined}
      className={typeof look === "function" ? look(row) : look}
    >
      {cell(row)}
    </TableCell>
  ));
