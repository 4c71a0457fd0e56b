/*
 * Lists the commission entries of one salesperson, newest first, with date, bill number, customer,
 * amount and commission. The read passes through four states: a failed first load shows the error
 * with a way to try again, a load under way shows the header over skeleton rows, an empty answer
 * shows a notice, and otherwise the rows are drawn. Reversed entries stay in the list but are
 * dimmed, and a bill number or customer that is null shows as "-".
 */
import { useCommissionEntries } from "#ui/data/commission.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { formatCellDate } from "#ui/lib/date-format.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";

/** The latest bills that earned commission. */
export function SalespersonBillsTab({ salespersonId }: { salespersonId: string }) {
  const read = useCommissionEntries({ salespersonId, sort: "date", order: "desc" });
  const { isPending } = read;
  // Takes the first page alone, which the descending sort makes the newest entries. While there is
  // no data the list is empty, so the mapping below is harmless.
  const entries = read.data?.pages[0]?.items ?? [];
  // Holds for a failed first load. When a later refresh fails, the rows already read stay on show.
  if (read.isLoadingError) return <LoadFailed error={read.error} refetch={read.refetch} />;
  // An empty list means "no bills" only after loading has ended; without the check on `isPending`
  // the notice would flash up at first.
  if (!isPending && entries.length === 0) {
    return (
      <ListNotice
        icon="commission"
        title={translate("salespersons.viewModal.billsEmpty")}
        hint={translate("salespersons.viewModal.billsEmptyHint")}
      />
    );
  }
  return (
    <Table rows="compact">
      <TableHead>
        <tr>
          <TableHeadCell>{translate("salespersons.viewModal.billsDate")}</TableHeadCell>
          <TableHeadCell>{translate("salespersons.viewModal.billsNumber")}</TableHeadCell>
          <TableHeadCell>{translate("salespersons.viewModal.billsCustomer")}</TableHeadCell>
          <TableHeadCell align="right">{translate("salespersons.viewModal.billsAmount")}</TableHeadCell>
          <TableHeadCell align="right">{translate("salespersons.viewModal.billsCommission")}</TableHeadCell>
        </tr>
      </TableHead>
      <TableBody>
        {isPending && <TableSkeletonRows cols={5} />}
        {entries.map((entry) => (
          <TableRow key={entry.id} className={entry.status === "reversed" ? "opacity-65" : undefined}>
            <TableCell>{formatCellDate(entry.earnedAt)}</TableCell>
            <TableCell className="input-mono">{entry.billNumber ?? "-"}</TableCell>
            <TableCell>{entry.customerName ?? "-"}</TableCell>
            <TableCell align="right">{formatRupeesTrim(entry.basisAmount)}</TableCell>
            <TableCell align="right" className="font-medium">
              {formatRupeesTrim(entry.commissionAmount)}
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}
