/*
 * Holds the columns of the cash book, the wording of its voucher and particulars cells, and the
 * table that is exported. The export places its cells by position, so a row has seven values in
 * the order of CASH_BOOK_COLUMNS.
 */
import type { CashBookResponse, CashBookRow } from "#shared/reports/cash-statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportTable } from "#ui/lib/export-table.ts";
import { isZeroAmount } from "#ui/lib/money-format.ts";

/**
 * The ids end the translation keys, as in `reports.cb.colDate`, and `as const` keeps them literal
 * so that the table's widths can be keyed by them.
 */
export const CASH_BOOK_COLUMNS = [
  { id: "Date", type: "date" },
  { id: "Voucher", type: "text" },
  { id: "Particulars", type: "text" },
  { id: "Narration", type: "text" },
  { id: "Receipt", type: "money" },
  { id: "Payment", type: "money" },
  { id: "Balance", type: "money" },
] as const;

/**
 * The number stands in when the label is null or undefined; an empty label would still win.
 */
export const voucherText = ({ sourceLabel, entryNumber }: CashBookRow) => sourceLabel ?? entryNumber;

/** "Sales, CGST Output, SGST Output, +2" */
export const particularsText = ({ particulars, moreParticulars }: CashBookRow) =>
  [...particulars, ...(moreParticulars > 0 ? [`+${moreParticulars}`] : [])].join(", ");

/** The given book with all its rows. */
export function cashBookExport(book: CashBookResponse): ExportTable {
  // A side without movement becomes an empty cell. The balance doesn't pass through here, so a
  // zero balance is still written out.
  const moved = (amount: string) => (isZeroAmount(amount) ? null : amount);
  // The label goes in the third place, under Particulars, and the balance in the seventh.
  const balanceRow = (label: string, balance: string) => [null, null, label, null, null, null, balance];
  return {
    columns: CASH_BOOK_COLUMNS.map(({ id, type }) => ({ header: translate(`reports.cb.col${id}`), type })),
    rows: [
      balanceRow(translate("reports.cb.opening"), book.opening),
      ...book.rows.map((row) => [
        row.entryDate,
        voucherText(row),
        particularsText(row),
        row.narration,
        moved(row.receipt),
        moved(row.payment),
        row.balance,
      ]),
      balanceRow(translate("reports.cb.closing"), book.closing),
    ],
    totals: [null, null, null, null, book.totalReceipts, book.totalPayments, null],
    totalLabel: translate("words.total"),
  };
}
