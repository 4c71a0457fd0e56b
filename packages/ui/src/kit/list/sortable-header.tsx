/*
 * Draws one column heading: plain text without a `field`, otherwise a button that reports its
 * field when clicked. It keeps no state of its own: the arrow and `aria-sort` are worked out from
 * the caller's `sort` and `order` at each drawing.
 */
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { headerTitleFor, truncateLabel } from "./head-label.ts";
import type { SortOrder } from "./sort-control.tsx";
import { TABLE_HEAD_CELL_CLASS, TableHeadCell } from "./table.tsx";

interface SortableHeaderProps<Field extends string> {
  label: string;
  /** Without one it is a plain heading. */
  field: Field | undefined;
  sort: string;
  order: SortOrder;
  /** The screen decides about the direction. */
  onSort: (field: Field) => void;
  inert?: boolean;
  align?: "left" | "right";
  className?: string;
  /** In pixels at 100 % interface scale, or a share of the table. */
  width?: number | string;
}

export function SortableHeader<Field extends string>(props: SortableHeaderProps<Field>) {
  const { label, field, sort, order, onSort, inert = false, align = "left", className, width } = props;
  // A number goes through `rem`; a string such as "20%" is used as it stands.
  const style = { width: typeof width === "number" ? rem(width) : width };
  if (!field) {
    return (
      <TableHeadCell align={align} className={className} style={style}>
        {label}
      </TableHeadCell>
    );
  }
  const sorted = !inert && sort === field;
  // Only the sorted column can point down. With `sort` "name" and `order` "desc", "name" gets
  // "descending" and `sortDesc`, while "date" gets "none" and `sortAsc`.
  const descending = sorted && order === "desc";
  return (
    <th
      scope="col"
      aria-sort={sorted ? (descending ? "descending" : "ascending") : "none"}
      title={headerTitleFor(label)}
      className={classList(TABLE_HEAD_CELL_CLASS, align === "right" && "text-right", className)}
      style={style}
    >
      <PlainButton
        aria-disabled={inert || undefined}
        className={classList("sort-head", align === "right" && "sort-head-right")}
        onClick={() => {
          // The button is only marked as disabled for assistive technology, so the click has to be
          // dropped here.
          if (!inert) onSort(field);
        }}
      >
        {truncateLabel(label)}
        {!inert && <Icon name={descending ? "sortDesc" : "sortAsc"} size={12} />}
      </PlainButton>
    </th>
  );
}
