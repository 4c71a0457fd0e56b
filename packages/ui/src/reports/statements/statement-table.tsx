import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Table, TableBody, TableHead, TableHeadCell } from "#ui/kit/list/table.tsx";
import { rem } from "#ui/kit/theme/rem.ts";

const WIDTHS = { current: 156, previous: 156, change: 90 };
type StatementColumn = keyof typeof WIDTHS;

interface StatementTableProps {
  columns: readonly { id: StatementColumn; label: string }[];
  children: ReactNode;
}

/** Accounts with their amounts. */
export const StatementTable = ({ columns, children }: StatementTableProps) => (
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
    <TableBody>{children}</TableBody>
  </Table>
);
