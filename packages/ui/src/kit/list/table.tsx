import { type ComponentProps, type ReactNode, useEffect, useRef, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { headerTitleFor, truncateLabel } from "./head-label.ts";
import { nameFocusedRow } from "./keyboard-rows.ts";
import { RowName } from "./row-name.ts";
import "./list.css";

interface TableProps extends ComponentProps<"table"> {
  /** 32 px for lists, 26 px for reports and inside drawers, 52 px for rows with a picture or two lines. */
  rows?: "list" | "compact" | "tall";
}

export function Table({ rows = "list", className, ...rest }: TableProps) {
  return <table {...rest} className={classList("list-table", `list-table-${rows}`, className)} />;
}

/** Scrolls its table; the head stays in view. */
export function TableScroll({ className, ...rest }: ComponentProps<"div">) {
  return <div {...rest} className={classList("table-scroll", className)} />;
}

export function TableHead({ className, ...rest }: ComponentProps<"thead">) {
  return <thead {...rest} className={classList("sticky top-0 z-(--z-sticky)", className)} />;
}

interface TableBodyProps extends ComponentProps<"tbody"> {
  /** Draws every row at once: where a key, a fault or the way back from a form may lead to any of them. */
  whole?: boolean;
  /** Draws at least as far as the row at this place, from 0. */
  upTo?: number;
}

export const TableBody = ({ whole = false, upTo, children, ...rest }: TableBodyProps) => (
  <tbody {...rest}>{whole ? children : <GrowingRows upTo={upTo}>{children}</GrowingRows>}</tbody>
);

interface TableRowProps extends ComponentProps<"tr"> {
  /** Ticked. */
  selected?: boolean;
  /** Open beside the list. */
  current?: boolean;
  /** Heads the rows below it, and carries their subtotals. */
  group?: boolean;
  /** What it is called, by the buttons in it too. */
  named?: string;
  guide?: string | undefined;
}

export function TableRow(props: TableRowProps) {
  const { selected, current, group, named = "", guide, className, onFocus, ...rest } = props;
  return (
    <RowName value={named}>
      <tr
        {...rest}
        onFocus={(event) => {
          nameFocusedRow(event);
          onFocus?.(event);
        }}
        data-selected={selected || undefined}
        aria-current={current || undefined}
        className={classList("list-row", group && "list-row-group", className)}
        {...guideId(guide)}
      />
    </RowName>
  );
}

type Align = "left" | "right" | "center";

const ALIGN = { left: "", right: "text-right", center: "text-center" };

interface TableCellProps extends Omit<ComponentProps<"td">, "align"> {
  align?: Align;
}

export function TableCell({ align = "left", className, ...rest }: TableCellProps) {
  return <td {...rest} className={classList("list-cell", ALIGN[align], className)} />;
}

/** For screens that draw their own header cells. */
export const TABLE_HEAD_CELL_CLASS = "list-head-cell";

/** A table of which nothing is known yet. */
export const TableBones = () => (
  <TableScroll className="flex-1">
    <Table>
      <TableBody>
        <TableSkeletonRows cols={5} />
      </TableBody>
    </Table>
  </TableScroll>
);

interface TableHeadCellProps extends Omit<ComponentProps<"th">, "align"> {
  align?: Align;
}

export function TableHeadCell({ align = "left", title, className, children, ...rest }: TableHeadCellProps) {
  // Above a column of buttons stands nothing that heads it.
  const Cell = children ? "th" : "td";
  return (
    <Cell
      scope={children ? "col" : undefined}
      {...rest}
      title={title ?? headerTitleFor(children)}
      className={classList(TABLE_HEAD_CELL_CLASS, ALIGN[align], className)}
    >
      {typeof children === "string" ? truncateLabel(children) : children}
    </Cell>
  );
}

const SKELETON_ROWS = [0, 1, 2, 3, 4, 5, 6, 7];
const BONE_WIDTHS = ["w-3/5", "w-4/5", "w-1/2", "w-2/3"];

/** Grey bars in the shape of the rows, while the first ones load. */
export function TableSkeletonRows({ cols }: { cols: number }) {
  const columns = Array.from({ length: cols }, (_, column) => column);
  return SKELETON_ROWS.map((row) => (
    // biome-ignore lint/a11y/noAriaHiddenOnFocusable: the row takes no focus.
    <tr key={row} aria-hidden="true">
      {columns.map((column) => (
        <td key={column} className="list-cell">
          <span className={classList("bone", BONE_WIDTHS[(row * 3 + column) % BONE_WIDTHS.length])} />
        </td>
      ))}
    </tr>
  ));
}

/** Drawn at once; as many again each time that the end comes near. */
const STEP = 25;
const NEAR = "1200px";

interface GrowingRowsProps {
  /** The place of a row that must be there, from 0: somebody comes back to it. */
  upTo?: number;
  children: ReactNode;
}

/** The rows of a table that may be thousands: they are drawn as it is scrolled, and the window never stands still. */
function GrowingRows({ upTo = -1, children }: GrowingRowsProps) {
  const [count, setCount] = useState(STEP);
  if (upTo >= count) setCount(upTo + STEP);
  const endRef = useRef<HTMLTableRowElement>(null);
  const room = { rows: count, isFull: false };
  const drawn = takeRows(children, room);
  const hasMore = room.isFull;

  useEffect(() => {
    const end = endRef.current;
    if (!end || !hasMore) return;
    const watcher = new IntersectionObserver(
      (seen) => {
        if (seen.some(({ isIntersecting }) => isIntersecting)) setCount(count + STEP);
      },
      { rootMargin: NEAR, scrollMargin: NEAR },
    );
    watcher.observe(end);
    return () => watcher.disconnect();
  }, [count, hasMore]);

  return (
    <>
      {drawn}
      {hasMore && <tr ref={endRef} />}
    </>
  );
}

/** The first rows, each in its place and the same element as before: those that are drawn already cost nothing. */
function takeRows(children: ReactNode, room: { rows: number; isFull: boolean }): ReactNode {
  if (!Array.isArray(children)) {
    if (children && typeof children === "object") room.rows -= 1;
    return children;
  }
  const taken: ReactNode[] = [];
  for (const child of children) {
    room.isFull ||= room.rows <= 0 && Boolean(child);
    if (room.isFull) break;
    taken.push(takeRows(child, room));
  }
  return taken;
}
