/*
 * Draws the lines of a journal entry as a table of account, memo, debit and credit, closed by a
 * total row. The totals are those the entry carries; they are not summed from the lines here.
 * Party names are looked up line by line, so they can appear after the rest of the table. The memo
 * column is wide when at least one line has a memo and narrow when it would hold just dashes.
 */
import type { JournalLineResponse } from "#shared/accounting/journal-lines.ts";
import type { JournalEntryResponse } from "#shared/accounting/journals.ts";
import { useCustomer } from "#ui/data/customers.ts";
import { useSupplier } from "#ui/data/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

/**
 * Compares as a number but formats the original string. Zero gives an empty cell instead of a zero
 * amount, so "0.00" in the credit of a debit line stays blank.
 */
const side = (amount: string) => (Number(amount) > 0 ? formatRupees(amount) : "");

/** The customer or supplier of a line after its account's name. */
function AccountAndParty({ line }: { line: JournalLineResponse }) {
  // Both hooks run for every line, whichever party it has, and get the line's id as it is, even
  // when it is null. With neither name at hand the filter leaves just the account name, with no
  // trailing dot.
  const customer = useCustomer(line.customerId).data;
  const supplier = useSupplier(line.supplierId).data;
  return [line.accountName, customer?.name ?? supplier?.name].filter(Boolean).join(" · ");
}

/** Debits and credits of an entry, side by side. */
export const EntryLines = ({ entry }: { entry: JournalEntryResponse }) => (
  <Table rows="compact" className="table-fixed border-t border-line">
    <TableHead>
      <tr>
        <TableHeadCell>{translate("accounting.entries.colAccount")}</TableHeadCell>
        <TableHeadCell className={entry.lines.some(({ memo }) => memo) ? "w-1/4" : "w-18"}>
          {translate("accounting.entries.colMemo")}
        </TableHeadCell>
        <TableHeadCell align="right" className="w-1/5">
          {translate("accounting.entries.colDebit")}
        </TableHeadCell>
        <TableHeadCell align="right" className="w-1/5">
          {translate("accounting.entries.colCredit")}
        </TableHeadCell>
      </tr>
    </TableHead>
    <TableBody>
      {entry.lines.map((line) => (
        <TableRow key={line.id}>
          <TableCell title={line.accountName}>
            <span className="input-mono mr-2 text-label text-ink-3">{line.accountCode}</span>
            <AccountAndParty line={line} />
          </TableCell>
          <TableCell title={line.memo ?? undefined} className="text-ink-2">
            {line.memo || "-"}
          </TableCell>
          <TableCell align="right">{side(line.debit)}</TableCell>
          <TableCell align="right">{side(line.credit)}</TableCell>
        </TableRow>
      ))}
      <TableRow group {...guideId("accounting.entries.view-total")}>
        <TableCell colSpan={2}>{translate("accounting.entries.total")}</TableCell>
        <TableCell align="right">{formatRupees(entry.totalDebit)}</TableCell>
        <TableCell align="right">{formatRupees(entry.totalCredit)}</TableCell>
      </TableRow>
    </TableBody>
  </Table>
);
