import type { ReactNode } from "react";
import { rateTagLabel } from "#shared/accounting/rate-ledgers.ts";
import type { StatementRatePart } from "#shared/reports/party-statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableScroll,
} from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatLedgerDate } from "#ui/lib/date-format.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { type BalanceSide, LedgerBalance, MovementCell } from "./amounts.tsx";
import { rateLedgerLabels } from "./statement.ts";

interface LedgerRow {
  id: string;
  type: string;
  date: string;
  debit: string;
  credit: string;
  balance: string;
}

interface LedgerStatement<Row> {
  openingBalance: string;
  rows: readonly Row[];
  totalDebit: string;
  totalCredit: string;
  closingBalance: string;
}

/** A column between the date and the amounts. */
export interface LedgerColumn<Row> {
  id: string;
  label: string;
  /** Takes the room that the others leave when it has none. */
  width?: string;
  cell: (row: Row) => ReactNode;
}

interface StatementTableProps<Row> {
  statement: LedgerStatement<Row>;
  columns: readonly LedgerColumn<Row>[];
  /** Stands beside the date. */
  timeOf?: (row: Row) => string;
  side: BalanceSide;
  /** The latest rows come first, and what was owed before all of them last. */
  newestFirst?: boolean;
  /** Without a row of the chosen kind it says so. */
  isFiltered: boolean;
}

// Shares of the table, so that a wide window spreads the columns.
const DATE_WIDTH = "18%";
const AMOUNT_WIDTHS = { debit: "11%", credit: "11%", balance: "15%" };
const AMOUNTS = ["debit", "credit", "balance"] as const;
// What was owed stays in sight while a narrow window moves the rest past it.
const STAYS = "sticky right-0 bg-[linear-gradient(var(--back),var(--back))]! bg-surface!";
const FOOT_CELL = "list-cell overflow-visible! h-(--strip)! border-t border-b-0! border-line bg-sunken";

/** The movements of a party's account with the balance after each; the last line stays in view. */
export function StatementTable<Row extends LedgerRow>(props: StatementTableProps<Row>) {
  const { statement, columns, timeOf, side, newestFirst = false, isFiltered } = props;
  const { rows, openingBalance, totalDebit, totalCredit, closingBalance } = statement;
  if (isFiltered && rows.length === 0) {
    return <p className="px-4 py-6 text-ink-3">{translate("ledger.filter.empty")}</p>;
  }
  const opening = (
    <TableRow group>
      <TableCell colSpan={columns.length + 3}>{translate("ledger.opening")}</TableCell>
      <TableCell align="right" className={STAYS}>
        <LedgerBalance balance={openingBalance} side={side} />
      </TableCell>
    </TableRow>
  );
  return (
    <TableScroll className="flex-1">
      <Table rows="compact" className="h-full min-w-205 table-fixed">
        <TableHead>
          <tr>
            <TableHeadCell style={{ width: DATE_WIDTH }}>{translate("reports.stmt.col.date")}</TableHeadCell>
            {columns.map(({ id, label, width }) => (
              <TableHeadCell key={id} style={{ width }}>
                {label}
              </TableHeadCell>
            ))}
            {AMOUNTS.map((amount) => (
              <TableHeadCell
                key={amount}
                align="right"
                style={{ width: AMOUNT_WIDTHS[amount] }}
                className={amount === "balance" ? "sticky right-0 pr-9!" : undefined}
              >
                {translate(`reports.stmt.col.${amount}`)}
              </TableHeadCell>
            ))}
          </tr>
        </TableHead>
        <TableBody>
          {!newestFirst && opening}
          {rows.map((row, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a return and what cancelled it have one type and id.
            <MovementRow key={index} row={row} columns={columns} timeOf={timeOf} side={side} />
          ))}
          {newestFirst && opening}
          {/* Takes the height that the rows leave, so that the last line stands at the lower edge. */}
          <tr className="h-full">
            <td colSpan={columns.length + 4} />
          </tr>
        </TableBody>
        <tfoot className="sticky bottom-0 z-(--z-sticky) font-semibold">
          <tr>
            <td colSpan={columns.length + 1} className={FOOT_CELL}>
              {translate("ledger.closingBalance")}
            </td>
            <td className={`${FOOT_CELL} text-right`}>{formatRupeesTrim(totalDebit)}</td>
            <td className={`${FOOT_CELL} text-right`}>{formatRupeesTrim(totalCredit)}</td>
            <td className={`${FOOT_CELL} sticky right-0 text-right`}>
              <LedgerBalance balance={closingBalance} side={side} />
            </td>
          </tr>
        </tfoot>
      </Table>
    </TableScroll>
  );
}

interface MovementRowProps<Row> extends Pick<StatementTableProps<Row>, "columns" | "side"> {
  row: Row;
  timeOf: StatementTableProps<Row>["timeOf"] | undefined;
}

const MovementRow = <Row extends LedgerRow>({ row, columns, timeOf, side }: MovementRowProps<Row>) => (
  <TableRow>
    <TableCell className="text-ink-2">
      {formatLedgerDate(row.date)}
      {timeOf && <span className="ml-2 text-label text-ink-3">{timeOf(row)}</span>}
    </TableCell>
    {columns.map(({ id, cell }) => (
      <TableCell key={id}>{cell(row)}</TableCell>
    ))}
    <MovementCell amount={row.debit} />
    <MovementCell amount={row.credit} />
    <TableCell align="right" className={`overflow-visible! font-medium ${STAYS}`}>
      <LedgerBalance balance={row.balance} side={side} />
    </TableCell>
  </TableRow>
);

/** What a cell says, with a quieter note after it, or below it where that has no room. */
export function NotedCell({ note, children }: { note?: string; children: ReactNode }) {
  return (
    <div className="flex min-w-0 flex-wrap items-center gap-x-2 py-0.5" title={note || undefined}>
      {children}
      {note && <span className="truncate text-label text-ink-3">{note}</span>}
    </div>
  );
}

interface ReferenceColumnOptions<Row, Target> {
  label: string;
  /** Nothing for a row without a document. */
  targetOf: (row: Row) => Target | null;
  onOpen: (target: Target) => void;
  guide: string;
}

/** The number of each row's document, which opens it. */
export function referenceColumn<Row extends { reference: string | null }, Target>(
  options: ReferenceColumnOptions<Row, Target>,
): Omit<LedgerColumn<Row>, "id"> {
  const { label, targetOf, onOpen, guide } = options;
  return {
    label,
    width: "14%",
    cell: (row) => {
      const { reference } = row;
      const target = targetOf(row);
      if (!reference || !target) return reference ?? "-";
      return (
        <PlainButton
          title={reference}
          className="block max-w-full truncate font-medium hover:text-accent-ink hover:underline"
          onClick={() => onOpen(target)}
          guide={guide}
        >
          {reference}
        </PlainButton>
      );
    },
  };
}

/** The account on the other side of a row's entry. */
export function accountColumn<
  Row extends { account: string | null; rates?: StatementRatePart[] | undefined },
>(showRates: boolean): Omit<LedgerColumn<Row>, "id"> {
  return {
    label: translate("ledger.col.account"),
    width: showRates ? "22%" : "14%",
    cell: ({ account, rates }) => (
      <div className={classList(showRates && "py-1")}>
        <div className={account ? "truncate" : "text-ink-3"} title={account ?? undefined}>
          {account ?? "-"}
        </div>
        {showRates && <RatePartsCell parts={rates} />}
      </div>
    ),
  };
}

/** The GST rates of a voucher; with several, also what was taxed at each. */
function RatePartsCell({ parts = [] }: { parts?: readonly StatementRatePart[] | undefined }) {
  const words = rateLedgerLabels();
  return parts.map(({ rate, amount }, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a voucher never change their order.
    <div key={index} className="flex gap-2 text-label text-ink-3">
      <span className="min-w-0 flex-1 truncate">
        {parts.length > 1 && "↳ "}
        {rateTagLabel(rate, words)}
      </span>
      {parts.length > 1 && formatRupeesTrim(amount)}
    </div>
  ));
}
