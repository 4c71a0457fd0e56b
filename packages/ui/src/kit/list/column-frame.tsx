/*
 * Draws rows in a `TableFrame`, with the heads, the least width and the cells all taken from one
 * `columns` array, so they cannot get out of step.
 */
import type { ComponentProps } from "react";
import { rem } from "#ui/kit/theme/rem.ts";
import { type Column, ColumnCells, ColumnHeads, leastWidth } from "./columns.tsx";
import { TableRow } from "./table.tsx";
import { TableFrame } from "./table-frame.tsx";

/**
 * The omitted props are worked out from `columns` and `data`, so a caller cannot pass values that
 * contradict them.
 */
interface ColumnFrameProps<Row>
  extends Omit<ComponentProps<typeof TableFrame>, "heads" | "columns" | "isEmpty" | "children"> {
  columns: readonly Column<Row>[];
  data: readonly Row[];
  /**
   * Becomes the React key, so it must differ between rows.
   */
  keyOf: (row: Row) => string;
  rowProps: (row: Row) => ComponentProps<typeof TableRow>;
}

/** A table that nobody sorts or lays out, in whatever state its rows are. */
export const ColumnFrame = <Row,>({ columns, data, keyOf, rowProps, ...frame }: ColumnFrameProps<Row>) => (
  <TableFrame
    {...frame}
    heads={<ColumnHeads columns={columns} />}
    minWidth={rem(leastWidth(columns))}
    columns={columns.length}
    isEmpty={data.length === 0}
  >
    {data.map((row) => (
      <TableRow key={keyOf(row)} {...rowProps(row)}>
        <ColumnCells columns={columns} row={row} />
      </TableRow>
    ))}
  </TableFrame>
);
