/*
 * Lays out an account's ledger: the opening balance on top, one row per movement with the balance
 * after it, and the closing totals in a foot that stays in view. Rows that mergeRateSplitRows has
 * combined can unfold into smaller lines, one per rate. Totals come from the head and not from the
 * loaded rows, so they hold for the whole period even while further pages are waiting. Clicking a
 * movement or one of its rate lines passes the entry id to the caller.
 */
import { Fragment } from "react";
import type { AccountLedgerResponse, LedgerRow } from "#shared/accounting/account-ledgers.ts";
import { rateTagLabel } from "#shared/accounting/rate-ledgers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { LoadMoreButton, type PagedList } from "#ui/kit/list/load-more-footer.tsx";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableScroll,
} from "#ui/kit/list/table.tsx";
import { formatLedgerDate } from "#ui/lib/date-format.ts";
import { formatAmount, isZeroAmount } from "#ui/lib/money-format.ts";
import { rateLedgerLabels } from "#ui/party-ledgers/statement.ts";
import { LEDGER_COLUMN_LABELS, type LedgerColumnId } from "./constants.ts";
import { balanceSide, mergeRateSplitRows } from "./rows.ts";

interface LedgerTableProps {
  /** The page read last: its totals are those of the whole period, with what came in since the first. */
  head: AccountLedgerResponse;
  /**
   * The rows of all pages read so far, in order and not yet merged.
   */
  rows: readonly LedgerRow[];
  /**
   * Only the columns that can be switched; date, debit, credit and balance are always drawn.
   */
  columns: readonly LedgerColumnId[];
  /**
   * Governs both the rate note in the account cell and the lines of the rate parts.
   */
  showRates: boolean;
  onOpenEntry: (entryId: string) => void;
  list: PagedList;
}

// Shares of the table, so that a wide window spreads the columns; a narrow one must not cut dates and numbers.
const WIDTHS = {
  date: "w-21 @5xl:w-[8%]",
  particulars: undefined,
  party: "w-[12.5%]",
  account: "w-[12.5%]",
  voucher: "w-29 @5xl:w-[13%]",
  amount: "w-25 @5xl:w-[9.5%]",
  balance: "w-33 @5xl:w-[13%]",
};
/**
 * In rupees, as are the sums it is compared with.
 */
const CRORE = 10_000_000;
/**
 * Replaces only the two money widths, and with fixed sizes at every window width, since shares
 * could become too narrow for eight digits before the decimal point.
 */
const WIDTHS_FROM_A_CRORE = { ...WIDTHS, amount: "w-31", balance: "w-39" };
/**
 * Set on each cell of the foot, because the cells carry the background that hides the rows
 * scrolling beneath.
 */
const FOOT_CELL = "list-cell h-(--strip)! border-t border-b-0! border-line bg-sunken";

/** The movements of an account with the balance after each. Its last line stays in view. */
export function LedgerTable(props: LedgerTableProps) {
  const { head, rows, columns, showRates, onOpenEntry, list } = props;
  const { type } = head.account;
  // Amounts arrive as strings and are turned into numbers only to choose the widths. Their size
  // counts, not their sign: an opening balance of -12000000.00 is past 10000000 and takes the
  // wider columns.
  const sums = [head.openingBalance, head.totalDebit, head.totalCredit];
  const widths = sums.some((sum) => Math.abs(Number(sum)) >= CRORE) ? WIDTHS_FROM_A_CRORE : WIDTHS;
  // Merging can leave fewer items than rows. The load-more text therefore counts rows, which it
  // sets against movementCount.
  const items = mergeRateSplitRows(rows);
  const words = rateLedgerLabels();
  // Shared by the opening, running and closing balances. The side is worked out from the amount
  // together with the account type, so the same amount can be marked differently on another type
  // of account.
  const balance = (amount: string) => (
    <>
      {formatAmount(amount)}{" "}
      <span className="inline-block w-5 text-label font-normal text-ink-3">{balanceSide(amount, type)}</span>
    </>
  );

  // Draws one rate's share of a merged row. Date and balance stay blank, because the merged row
  // above already shows them.
  const part = (row: LedgerRow, index: number) => {
    const label = `↳ ${row.rate ? rateTagLabel(row.rate, words) : translate("accounting.rateLedger.none")}`;
    // The label belongs under the account column. If that column is hidden, one cell spans all the
    // switchable columns instead, so the money still lines up on the right.
    const labelCells = columns.includes("account") ? (
      columns.map((column) => <TableCell key={column}>{column === "account" && label}</TableCell>)
    ) : (
      <TableCell colSpan={columns.length}>{label}</TableCell>
    );
    // Gives false for zero, which React renders as nothing, so a part leaves its unused side blank
    // where a full row shows a dash.
    const side = (amount: string) => !isZeroAmount(amount) && formatAmount(amount);
    // The label cells are left out when no switchable column is shown, since there is then nothing
    // for them to span.
    return (
      <TableRow
        key={index}
        className="cursor-default text-label text-ink-3"
        onClick={() => onOpenEntry(row.entryId)}
        guide="accounting.ledger.rate-part"
      >
        <TableCell />
        {columns.length > 0 && labelCells}
        <TableCell align="right">{side(row.debit)}</TableCell>
        <TableCell align="right">{side(row.credit)}</TableCell>
        <TableCell />
      </TableRow>
    );
  };

  // Each line must fill columns.length + 4 cells: the date, the chosen columns, debit, credit and
  // balance. With all four columns that makes 8, so the opening label spans 7 and the foot label
  // 5. A further fixed column means changing every colSpan here.
  return (
    <TableScroll className="@container flex-1">
      <Table rows="compact" className="h-full min-w-205 table-fixed">
        <TableHead>
          <tr>
            <TableHeadCell className={widths.date}>{translate("accounting.ledger.colDate")}</TableHeadCell>
            {columns.map((column) => (
              <TableHeadCell key={column} className={widths[column]}>
                {translate(LEDGER_COLUMN_LABELS[column])}
              </TableHeadCell>
            ))}
            <TableHeadCell align="right" className={widths.amount}>
              {translate("accounting.ledger.colDebit")}
            </TableHeadCell>
            <TableHeadCell align="right" className={widths.amount}>
              {translate("accounting.ledger.colCredit")}
            </TableHeadCell>
            <TableHeadCell align="right" className={`${widths.balance} pr-10!`}>
              {translate("accounting.ledger.colBalance")}
            </TableHeadCell>
          </tr>
        </TableHead>
        <TableBody>
          <TableRow group>
            <TableCell colSpan={columns.length + 3}>
              {translate("accounting.ledger.openingBalance")}
            </TableCell>
            <TableCell align="right">{balance(head.openingBalance)}</TableCell>
          </TableRow>
          {items.length === 0 && (
            <tr>
              <TableCell colSpan={columns.length + 4} className="text-ink-3">
                {translate("accounting.ledger.noMovements")}
              </TableCell>
            </tr>
          )}
          {items.map(({ row, parts }, index) => (
            // A posting may touch the account on both sides.
            // biome-ignore lint/suspicious/noArrayIndexKey: rows are only added at the end.
            <Fragment key={`${row.entryId} ${index}`}>
              <TableRow
                tabIndex={-1}
                className="cursor-default"
                onKeyDown={walkFromRow}
                onClick={() => onOpenEntry(row.entryId)}
                guide="accounting.ledger.row"
              >
                <TableCell className="text-ink-2">{formatLedgerDate(row.entryDate)}</TableCell>
                {columns.map((column) => (
                  <LedgerColumnCell
                    key={column}
                    column={column}
                    row={row}
                    rate={showRates && row.rate ? rateTagLabel(row.rate, words) : null}
                  />
                ))}
                <LedgerAmount value={row.debit} />
                <LedgerAmount value={row.credit} />
                <TableCell align="right" className="font-medium">
                  {balance(row.runningBalance)}
                </TableCell>
              </TableRow>
              {showRates && parts.map(part)}
            </Fragment>
          ))}
          {/* Takes the height that the rows leave, so that the last line stands at the lower edge. */}
          <tr className="h-full">
            <td colSpan={columns.length + 4} />
          </tr>
        </TableBody>
        {/* A body of its own: among rows that grow, the button would go with the focus. */}
        {list.hasNextPage && (
          <tbody>
            <tr>
              <TableCell colSpan={columns.length + 4}>
                <LoadMoreButton list={list} guide="accounting.ledger.load-more">
                  {translate("accounting.ledger.loadMore", { shown: rows.length, total: head.movementCount })}
                </LoadMoreButton>
              </TableCell>
            </tr>
          </tbody>
        )}
        <tfoot className="sticky bottom-0 z-(--z-sticky) font-semibold">
          <tr>
            <td colSpan={columns.length + 1} className={FOOT_CELL}>
              {translate("accounting.ledger.closingBalance")}
            </td>
            <td className={`${FOOT_CELL} text-right`}>{formatAmount(head.totalDebit)}</td>
            <td className={`${FOOT_CELL} text-right`}>{formatAmount(head.totalCredit)}</td>
            <td className={`${FOOT_CELL} text-right`}>{balance(head.closingBalance)}</td>
          </tr>
        </tfoot>
      </Table>
    </TableScroll>
  );
}

/**
 * A movement usually touches one side, so the zero side becomes a muted dash and the real amount
 * stands out.
 */
const LedgerAmount = ({ value }: { value: string }) => (
  <TableCell align="right" className={isZeroAmount(value) ? "text-ink-3" : undefined}>
    {isZeroAmount(value) ? "-" : formatAmount(value)}
  </TableCell>
);

/**
 * One cell per switchable column, repeated for every movement.
 */
interface LedgerColumnCellProps {
  column: LedgerColumnId;
  row: LedgerRow;
  /** The GST rate of the row, under its account. */
  rate: string | null;
}

/**
 * Must return exactly one TableCell for any column id, or the row falls out of step with the
 * headings.
 */
function LedgerColumnCell({ column, row, rate }: LedgerColumnCellProps) {
  const { narration, sourceLabel, entryNumber, partyName, contraAccount, contraParty } = row;
  if (column === "account") {
    // A known party comes before the account it was booked on. This text is also the tooltip, as
    // the visible line may be cut short.
    const name = contraParty ?? contraAccount ?? "-";
    // With a party, the contra account follows as the first note, or a dash if there is none; the
    // rate comes last. Null entries are filtered out, so a row without party and rate has no notes
    // at all.
    const notes = [contraParty && (contraAccount ?? "-"), rate].filter(Boolean);
    return (
      <TableCell title={name}>
        <span className="block truncate">{name}</span>
        {notes.map((note) => (
          <span key={note} className="block truncate text-label leading-4 text-ink-3">
            {note}
          </span>
        ))}
      </TableCell>
    );
  }
  // Narration and source label fall through when empty as well as when null, whereas a missing
  // party becomes a dash.
  const text = {
    particulars: narration || sourceLabel || entryNumber,
    party: partyName ?? "-",
    voucher: sourceLabel || entryNumber,
  }[column];
  return (
    <TableCell title={text} className={column === "voucher" ? "input-mono font-medium" : undefined}>
      {text}
    </TableCell>
  );
}
