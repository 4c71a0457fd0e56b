import type { ComponentProps, ReactNode } from "react";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import { TableCell } from "#ui/kit/list/table.tsx";

/** One column of a table, wherever it is spoken of: its head, its cells, its sort, the choice of columns. */
export interface Column<Row, Sort extends string = string> {
  label: string;
  /** What its contents need, in pixels at 100 % interface scale. All columns share a wider table in these proportions. */
  width: number;
  cell: (row: Row) => ReactNode;
  /** Class names of the cell. */
  look?: string | ((row: Row) => string | undefined);
  /** Told in full when the cell has no room for it. */
  title?: (row: Row) => string | null | undefined;
  isAmount?: boolean;
  /** Its head sorts by this. */
  sort?: Sort;
}

const widthOf = (columns: readonly { width: number }[]) => columns.reduce((sum, { width }) => sum + width, 0);

/** Of a table with these columns, and more beside them that are always as wide. */
export const leastWidth = (columns: readonly { width: number }[], beside = 0) => widthOf(columns) + beside;

interface ColumnHeadsProps<Row, Sort extends string> {
  columns: readonly Column<Row, Sort>[];
  sorting: { sort: string; order: SortOrder; onSort: (field: Sort) => void; inert?: boolean };
}

export function ColumnHeads<Row, Sort extends string>({ columns, sorting }: ColumnHeadsProps<Row, Sort>) {
  const all = widthOf(columns);
  return columns.map(({ label, sort, isAmount, width }) => (
    <SortableHeader
      {...sorting}
      key={label}
      label={label}
      field={sort}
      align={isAmount ? "right" : "left"}
      width={`${(width / all) * 100}%`}
    />
  ));
}
