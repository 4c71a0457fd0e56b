/*
 * Draws the cash book as a table: an opening balance, the loaded entries, then the totals and the
 * closing balance. The entries come in `rows`, while opening, totals and closing are read from
 * `book`, so the foot stays the same as more rows load. No sum is worked out here. The headings
 * come from CASH_BOOK_COLUMNS, but the cells and spans below follow that order by hand, so a
 * change to the columns must be carried into them as well.
 */
import type { CashBookResponse, CashBookRow } from "#shared/reports/cash-statements.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { focusKeyboardRow, walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { SpareRow, TableTotals } from "../frame/table-card.tsx";
import { formatSignedRupees } from "../statements/amounts.ts";
import { AmountCell, PlainAmountCell } from "../statements/cells.tsx";
import { CASH_BOOK_COLUMNS, particularsText, voucherText } from "./cash-book.ts";

/**
 * Undefined when entries can't be opened; EntryRow then gives its rows no tab stop and no pointer
 * cursor.
 */
type OpenEntry = ((entryId: string) => void) | undefined;

interface CashBookTableProps {
  /** Its totals are those of the whole period. */
  book: CashBookResponse;
  /** As many as are loaded. */
  rows: readonly CashBookRow[];
  onOpen: OpenEntry;
}

/**
 * The table has a fixed layout, so these widths decide the split. At the minimum width of 220
 * units they take 26 + 37.5 + 32.5 + 32.5 + 35 = 163.5, and Particulars and Narration, left out
 * here, share the remaining 56.5.
 */
const WIDTHS: Partial<Record<(typeof CASH_BOOK_COLUMNS)[number]["id"], string>> = {
  Date: "w-26",
  Voucher: "w-37.5",
  Receipt: "w-32.5",
  Payment: "w-32.5",
  Balance: "w-35",
};

/**
 * Spans must add up to seven columns: the totals row is 4 + 1 + 1 + 1 and the closing row 6 + 1.
 * With no rows, a message stands between the opening balance and the totals.
 */
export const CashBookTable = ({ book, rows, onOpen }: CashBookTableProps) => (
  <Table rows="compact" className="h-full min-w-220 table-fixed">
    <TableHead>
      <tr>
        {CASH_BOOK_COLUMNS.map(({ id, type }) => (
          <TableHeadCell key={id} align={type === "money" ? "right" : "left"} className={WIDTHS[id]}>
            {translate(`reports.cb.col${id}`)}
          </TableHeadCell>
        ))}
      </tr>
    </TableHead>
    <TableBody>
      <BalanceRow label={translate("reports.cb.opening")} amount={book.opening} />
      {rows.map((row, position) => (
        // A transfer may touch the account on both sides.
        // biome-ignore lint/suspicious/noArrayIndexKey: rows are only added at the end.
        <EntryRow key={`${row.entryId} ${position}`} row={row} isFirst={position === 0} onOpen={onOpen} />
      ))}
      {rows.length === 0 && (
        <TableRow>
          <TableCell colSpan={7} className="text-ink-3">
            {translate("reports.cb.empty")}
          </TableCell>
        </TableRow>
      )}
      <SpareRow span={7} />
    </TableBody>
    <TableTotals>
      <tr>
        <TableCell colSpan={4}>{translate("reports.cb.total")}</TableCell>
        <TableCell align="right">{formatRupees(book.totalReceipts)}</TableCell>
        <TableCell align="right">{formatRupees(book.totalPayments)}</TableCell>
        <TableCell />
      </tr>
      <tr>
        <TableCell colSpan={6}>{translate("reports.cb.closing")}</TableCell>
        <TableCell align="right">{formatSignedRupees(book.closing)}</TableCell>
      </tr>
    </TableTotals>
  </Table>
);

interface EntryRowProps {
  row: CashBookRow;
  /** Tab stops here; the arrow keys lead on. */
  isFirst: boolean;
  onOpen: OpenEntry;
}

/**
 * With `onOpen`, the first row gets tabIndex 0 and the others -1, which focus set by script can
 * still reach. Without it tabIndex is undefined and Tab passes the rows by. Two rows of one
 * transfer open the same entry, as the entry id is all that is handed over.
 */
function EntryRow({ row, isFirst, onOpen }: EntryRowProps) {
  // Held once because the cell shows it and repeats it as its title, where a text cut short by the
  // fixed width can still be read.
  const particulars = particularsText(row);
  return (
    <TableRow
      tabIndex={onOpen && (isFirst ? 0 : -1)}
      className={classList(onOpen && "cursor-pointer")}
      onClick={() => onOpen?.(row.entryId)}
      onFocus={({ currentTarget }) => focusKeyboardRow(currentTarget)}
      onKeyDown={walkFromRow}
      {...guideId("reports.cb.row")}
    >
      <TableCell className="text-ink-2">{formatDayMonthYear(row.entryDate)}</TableCell>
      <TableCell className="font-medium">{voucherText(row)}</TableCell>
      <TableCell title={particulars}>{particulars}</TableCell>
      <TableCell className="text-ink-2" title={row.narration ?? undefined}>
        {row.narration}
      </TableCell>
      <PlainAmountCell amount={row.receipt} />
      <PlainAmountCell amount={row.payment} />
      <AmountCell amount={row.balance} />
    </TableRow>
  );
}

/**
 * The label runs across six columns so that the amount lands in the seventh, under Balance.
 */
const BalanceRow = ({ label, amount }: { label: string; amount: string }) => (
  <TableRow group>
    <TableCell colSpan={6}>{label}</TableCell>
    <AmountCell amount={amount} />
  </TableRow>
);
