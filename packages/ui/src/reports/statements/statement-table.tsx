/*
 * Puts a head and fixed column widths around a statement's rows. The account column has no width
 * of its own and takes what the amounts leave. The props pass on to StatementRows, and only the
 * span is worked out here.
 */
import type { ComponentProps, ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Table, TableBody, TableHead, TableHeadCell } from "#ui/kit/list/table.tsx";
import { rem } from "#ui/kit/theme/rem.ts";
import { StatementRows } from "./rows.tsx";

/**
 * In a fixed table the head cells set the widths, so long amounts do not widen a column.
 */
const WIDTHS = { current: 156, previous: 156, change: 90 };

interface StatementTableProps<Figures> extends Omit<ComponentProps<typeof StatementRows<Figures>>, "span"> {
  /** What the amounts are of, where there are several. */
  columns?: readonly { id: keyof typeof WIDTHS; label: string }[];
  /** Below the rows. */
  children?: ReactNode;
}

/** Accounts with their amounts. */
export const StatementTable = <Figures,>(props: StatementTableProps<Figures>) => {
  // The default of one amount column gives a span of 2. The caller's cells must match these
  // columns in number and order.
  const { columns = [{ id: "current", label: translate("reports.statement.colAmount") }], children } = props;
  return (
    <Table rows="compact" className="table-fixed">
      <TableHead>
        <tr>
          <TableHeadCell>{translate("reports.statement.colAccount")}</TableHeadCell>
          {columns.map(({ id, label }) => (
            <TableHeadCell key={id} align="right" style={{ width: rem(WIDTHS[id]) }}>
              {label}
            </TableHeadCell>
          ))}
        </tr>
      </TableHead>
      <TableBody>
        <StatementRows {...props} span={columns.length + 1} />
        {children}
      </TableBody>
    </Table>
  );
};
