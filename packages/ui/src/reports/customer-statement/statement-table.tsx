/*
 * Draws a customer's statement as a table: a row with the opening balance, the movements that the
 * filters leave, and the totals with the closing balance. Both balances and the totals are taken
 * from `answer` as they stand and never summed here, so narrowing `rows` does not change them.
 * Each movement becomes a `MovementRow`, and the balances all end in `BalanceCell`, which shows an
 * amount without its sign beside the side it is on.
 */
import type { CustomerStatementResponse, StatementRow } from "#shared/reports/party-statements.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { StatementTypeBadge } from "#ui/party-ledgers/customer-statement-table.tsx";
import { SpareRow, TableTotals } from "../frame/table-card.tsx";
import { withoutSign } from "../statements/amounts.ts";
import { PlainAmountCell, SidedAmount } from "../statements/cells.tsx";
import { type BalanceSense, balanceSense, statementRowDescription } from "./statement.ts";

interface CustomerStatementTableProps {
  answer: CustomerStatementResponse;
  /** Those that the filters leave; the balances around them are of the whole period. */
  rows: readonly StatementRow[];
}

/**
 * Together with `AMOUNTS` these make seven columns, and the spans below count on that: 1 + 5 + 1
 * in the opening row, 1 + 3 + 1 + 1 + 1 in the totals, 7 for the message and the spare row. A new
 * column has to be added to those spans and, in the same place, to the cells of `MovementRow`.
 */
const TEXTS = ["date", "reference", "type", "description"] as const;
const AMOUNTS = ["debit", "credit", "balance"] as const;
/**
 * The description has no width of its own: in a table of fixed layout it takes what the other
 * columns leave.
 */
const WIDTHS = { date: "w-28", reference: "w-36", type: "w-26", description: undefined };

/**
 * "No matches" appears only when the period has movements and the filters hide them all; a period
 * without movements shows just its balances. The closing balance brings its own side, while the
 * opening one leaves it to the sign.
 */
export const CustomerStatementTable = ({ answer, rows }: CustomerStatementTableProps) => (
  <Table rows="compact" className="h-full min-w-205 table-fixed">
    <TableHead>
      <tr>
        {TEXTS.map((column) => (
          <TableHeadCell key={column} className={WIDTHS[column]}>
            {translate(`reports.stmt.col.${column}`)}
          </TableHeadCell>
        ))}
        {AMOUNTS.map((column) => (
          <TableHeadCell key={column} align="right" className="w-[13%]">
            {translate(`reports.stmt.col.${column}`)}
          </TableHeadCell>
        ))}
      </tr>
    </TableHead>
    <TableBody>
      <TableRow group>
        <TableCell>{answer.period.from ? formatDayMonthYear(answer.period.from) : "-"}</TableCell>
        <TableCell colSpan={5}>{translate("reports.stmt.openingBalance")}</TableCell>
        <BalanceCell amount={answer.openingBalance} />
      </TableRow>
      {rows.map((row, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a return and what cancelled it have one type and id.
        <MovementRow key={index} row={row} />
      ))}
      {rows.length === 0 && answer.rows.length > 0 && (
        <TableRow>
          <TableCell colSpan={7} className="text-ink-3">
            {translate("common.noMatches")}
          </TableCell>
        </TableRow>
      )}
      <SpareRow span={7} />
    </TableBody>
    <TableTotals>
      <tr>
        <TableCell>{formatDayMonthYear(answer.period.to)}</TableCell>
        <TableCell colSpan={3}>{translate("reports.stmt.closingBalance")}</TableCell>
        <TableCell align="right">{formatRupees(answer.totalDebit)}</TableCell>
        <TableCell align="right">{formatRupees(answer.totalCredit)}</TableCell>
        <BalanceCell amount={answer.closingBalance} sense={answer.closingSense} />
      </tr>
    </TableTotals>
  </Table>
);

/**
 * Its cells follow the order of the headings. A row without a reference gets an empty cell, not a
 * lone "#".
 */
function MovementRow({ row }: { row: StatementRow }) {
  const description = statementRowDescription(row);
  return (
    <TableRow>
      <TableCell className="text-ink-2">{formatDayMonthYear(row.date)}</TableCell>
      <TableCell className="font-medium">{row.reference && `#${row.reference}`}</TableCell>
      <TableCell>
        <StatementTypeBadge row={row} />
      </TableCell>
      <TableCell title={description}>{description}</TableCell>
      <PlainAmountCell amount={row.debit} />
      <PlainAmountCell amount={row.credit} />
      <BalanceCell amount={row.balance} />
    </TableRow>
  );
}

/**
 * A balance of "-250.00" without a `sense` shows as 250.00 on the "cr" side; a zero balance has no
 * side.
 */
function BalanceCell({ amount, sense }: { amount: string; sense?: BalanceSense }) {
  // The side has to be read from the signed amount: once the sign is gone, a credit could not be
  // told from a debit.
  const side = balanceSense(amount, sense);
  return (
    <TableCell align="right" className="overflow-visible! font-medium">
      <SidedAmount amount={withoutSign(amount)} side={side} />
    </TableCell>
  );
}
