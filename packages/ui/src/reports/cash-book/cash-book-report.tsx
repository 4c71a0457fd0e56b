/*
 * Shows the entries of one cash or bank account over a period, with opening and closing balances,
 * totals and a file to export. The account and the period go into a paged read; the rows of all
 * loaded pages are joined, while balances and totals come from the page read last. The last book
 * is also kept in state, so the account picker has something to show while another book is being
 * read. A row opens its voucher over the report, if the user may view accounting.
 */
import { useState } from "react";
import type { CashBookAccount, CashBookResponse, CashBookRow } from "#shared/reports/cash-statements.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { VoucherViewModal } from "#ui/accounting/entries/voucher-view-modal.tsx";
import { fetchWholeCashBook, useCashBookPages } from "#ui/data/reports.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ListFooter } from "#ui/kit/list/bars.tsx";
import { focusKeyboardRow, walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { LoadMoreButton } from "#ui/kit/list/load-more-footer.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { BOOK_PERIOD_PRESETS, DateRangeButton, useReportPeriod } from "../frame/controls.tsx";
import { ReportFigures } from "../frame/kpi-card.tsx";
import { ReportFrame } from "../frame/report-frame.tsx";
import { ReportBody, SpareRow, TableCard, TableTotals } from "../frame/table-card.tsx";
import { formatSignedRupees } from "../statements/amounts.ts";
import { AmountCell, PlainAmountCell } from "../statements/cells.tsx";
import { BranchScopeNote } from "../statements/notices.tsx";
import { CASH_BOOK_COLUMNS, cashBookExport, particularsText, voucherText } from "./cash-book.ts";

/** The day book of one cash or bank account. */
export function CashBankBook() {
  // Null until the user picks an account; the answer then tells which account it is for.
  const [accountId, setAccountId] = useLeftState<string | null>("cash-book.account", null);
  const { range, button } = useReportPeriod("cash-book", "month");
  // The entry whose voucher is open over the report, or null.
  const [openEntry, setOpenEntry] = useState<string | null>(null);
  // Without this right the table gets no onOpen, and its rows lose the click, the pointer and the
  // tab stop together.
  const canOpen = usePermission("accounting.view");
  const { from, to } = range;
  const read = useCashBookPages({ accountId, from, to });
  // The page read last: its figures hold what came in since the first.
  const book = read.data?.pages.at(-1);
  // Still holds the former book when the current read has no pages yet.
  const [lastBook, setLastBook] = useState<CashBookResponse>();
  // Setting state while rendering is allowed for a component's own state: React renders again at
  // once, before the children. The comparison is what ends this, as the second pass finds both
  // equal; without it the component would render forever.
  if (book && book !== lastBook) setLastBook(book);

  // While another book is on the way, the picker stays and keeps the focus.
  const accounts = lastBook?.accounts ?? [];
  // Three sources in turn. The answer's account wins. With no answer yet, the picked account is
  // looked up in the last known list, and failing that the former book's account stays. If Cash is
  // on screen and Bank is picked, the picker and the title turn to Bank before its book has
  // arrived.
  const account = book?.account ?? accounts.find(({ id }) => id === accountId) ?? lastBook?.account;
  // Every kind but "cash" counts as a bank. Before the first answer there is no account, so the
  // title is that of a cash book and the subtitle is empty.
  const isBank = account !== undefined && account.kind !== "cash";
  const subtitle = account ? `${account.name} · ${formatCompactDateSpan(from, to)}` : "";
  // The file does not use the loaded rows, which may be only the first pages: it fetches the whole
  // book when asked for. It goes by the account of the answer, because accountId can still be
  // null. On screen, the rows of all pages are put together in the order they were read.
  return (
    <ReportFrame
      title={translate(isBank ? "reports.cb.bankTitle" : "reports.cb.title")}
      subtitle={subtitle}
      file={
        book &&
        (async () => ({
          fileBase: isBank ? "bank-book" : "cash-book",
          table: cashBookExport(await fetchWholeCashBook({ accountId: book.account.id, from, to })),
        }))
      }
      controls={
        <>
          {account && <MoneyAccountSelect account={account} accounts={accounts} onChange={setAccountId} />}
          <DateRangeButton {...button} presets={BOOK_PERIOD_PRESETS} guide="reports.cb.date-range" />
        </>
      }
      summary={
        <>
          <BranchScopeNote guide="reports.cb.branch-scope" />
          {book && <CashBookFigures book={book} />}
        </>
      }
      guide="reports.cb"
    >
      <ReportBody read={read} keepsLast>
        {({ pages }) => (
          <TableCard
            footer={
              read.hasNextPage && (
                <ListFooter className="justify-center">
                  <LoadMoreButton list={read} />
                </ListFooter>
              )
            }
            guide="reports.cb.table"
          >
            {book && (
              <CashBookTable
                book={book}
                rows={pages.flatMap(({ rows }) => rows)}
                onOpen={canOpen ? setOpenEntry : undefined}
              />
            )}
          </TableCard>
        )}
      </ReportBody>
      {openEntry && <VoucherViewModal entryId={openEntry} onClose={() => setOpenEntry(null)} />}
    </ReportFrame>
  );
}

interface MoneyAccountSelectProps {
  account: CashBookAccount;
  accounts: readonly CashBookAccount[];
  onChange: (accountId: string) => void;
}

/**
 * Shows the account in use and not the raw choice, so it has a value even when the user has not
 * picked one. Picking only reports the id; the shown account changes when the parent renders
 * again.
 */
const MoneyAccountSelect = ({ account, accounts, onChange }: MoneyAccountSelectProps) => (
  <SelectDropdown
    ariaLabel={translate("reports.cb.account")}
    value={account.id}
    onChange={onChange}
    options={accounts.map(({ id, name, kind }) => ({
      value: id,
      label: name,
      hint: translate(kind === "cash" ? "reports.cb.kindCash" : "reports.cb.kindBank"),
    }))}
    className="h-7! w-55!"
    guide="reports.cb.account"
  />
);

/**
 * The two balances are shown with their sign, because an account can be overdrawn. Receipts and
 * payments are separate sums, each with its own card.
 */
const CashBookFigures = ({ book }: { book: CashBookResponse }) => (
  <ReportFigures
    figures={{
      "metric-opening": [translate("reports.cb.opening"), formatSignedRupees(book.opening)],
      "metric-receipts": [translate("reports.cb.receipts"), formatRupees(book.totalReceipts)],
      "metric-payments": [translate("words.payments"), formatRupees(book.totalPayments)],
      "metric-closing": [translate("reports.cb.closing"), formatSignedRupees(book.closing)],
    }}
    main="metric-closing"
    guide="reports.cb"
  />
);

/**
 * Undefined for users who may not open entries.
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
 * The table has a fixed layout, so columns without a width here share whatever room is left.
 */
const WIDTHS: Partial<Record<(typeof CASH_BOOK_COLUMNS)[number]["id"], string>> = {
  Date: "w-26",
  Voucher: "w-37.5",
  Receipt: "w-32.5",
  Payment: "w-32.5",
  Balance: "w-35",
};

/**
 * The spans are written by hand for seven columns: 6 + 1 for the opening and closing balances, 4 +
 * 1 + 1 + 1 for the totals, and 7 for the empty and the spare row. A change to CASH_BOOK_COLUMNS
 * must be followed here, in EntryRow and in BalanceRow. The position in the key keeps two rows of
 * one entry apart, as in "e7 3" and "e7 4". An empty period still shows its opening and closing
 * balances.
 */
const CashBookTable = ({ book, rows, onOpen }: CashBookTableProps) => (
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
        <TableCell colSpan={4}>{translate("words.total")}</TableCell>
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
  /**
   * Decides whether the row can be used at all, not just what a click does.
   */
  onOpen: OpenEntry;
}

/**
 * Only the first row has tabIndex 0; the others have -1, so they can take focus but are skipped by
 * Tab, and a long book is one stop and not hundreds. Without onOpen the tabIndex is undefined and
 * the row cannot be focused.
 */
function EntryRow({ row, isFirst, onOpen }: EntryRowProps) {
  // Serves as both the cell's text and its tooltip, since a column of fixed layout does not grow
  // with a long text.
  const particulars = particularsText(row);
  return (
    <TableRow
      tabIndex={onOpen && (isFirst ? 0 : -1)}
      className={classList(onOpen && "cursor-pointer")}
      onClick={() => onOpen?.(row.entryId)}
      onFocus={({ currentTarget }) => focusKeyboardRow(currentTarget)}
      onKeyDown={walkFromRow}
      guide="reports.cb.row"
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
 * The label covers six columns so that the amount falls in the seventh, under the running
 * balances. There is no entry behind this row, hence no click and no tab stop.
 */
const BalanceRow = ({ label, amount }: { label: string; amount: string }) => (
  <TableRow group>
    <TableCell colSpan={6}>{label}</TableCell>
    <AmountCell amount={amount} />
  </TableRow>
);
