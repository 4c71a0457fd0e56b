import type { ComponentProps } from "react";
import { TableHeadCell } from "#ui/kit/list/table.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";

interface PurchasingListTableProps<Column extends string>
  extends Omit<ComponentProps<typeof TableFrame>, "heads" | "columns"> {
  /** The document's number, which is always there. */
  numberHead: { label: string; width: string };
  columns: readonly Column[];
  labels: Readonly<Record<Column, string>>;
  widths: Partial<Record<Column, string>>;
  amounts: readonly Column[];
  hasActions?: boolean;
}

/** Deliveries or returns, one a row. */
export function PurchasingListTable<Column extends string>(props: PurchasingListTableProps<Column>) {
  const { numberHead, columns, labels, widths, amounts, hasActions = false, ...frame } = props;
  return (
    <TableFrame
      {...frame}
      rows="list"
      className="min-w-192"
      columns={columns.length + (hasActions ? 2 : 1)}
      heads={
        <>
          <TableHeadCell style={{ width: numberHead.width }}>{numberHead.label}</TableHeadCell>
          {columns.map((column) => (
            <TableHeadCell
              key={column}
              align={amounts.includes(column) ? "right" : "left"}
              style={{ width: widths[column] }}
            >
              {labels[column]}
            </TableHeadCell>
          ))}
          {hasActions && <TableHeadCell className="w-20" />}
        </>
      }
    />
  );
}
