/*
 * Lists a registration's settlements in a compact table, one row for each, with month, number,
 * payment date and total paid. The rows come from a paged query, and their order is the one the
 * query returns. Voided settlements stay in the list, faded and with a badge, so their numbers
 * remain traceable.
 */
import { gstPeriodLabel } from "#shared/accounting/gst-periods.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { useGstSettlements } from "./queries.ts";

/** The months of a registration that were settled last. */
export function GstSettlementHistory({ registrationId }: { registrationId: string }) {
  // Only the first page is read, so the table stays short however many settlements there are. The
  // optional steps and the fallback turn data that has not arrived into an empty list.
  const settlements = useGstSettlements(registrationId).data?.pages[0]?.items ?? [];
  // Loading, a failed first read and a registration without settlements all end here: the whole
  // section, heading included, stays away, and no error is shown in its place.
  if (settlements.length === 0) return null;
  return (
    <section className="flex-none border-t border-line" {...guideId("accounting.gst-settle.history")}>
      <h2 className="px-4 py-2 text-read font-semibold">{translate("accounting.gstSettle.historyTitle")}</h2>
      <Table rows="compact" className="table-fixed border-t border-line">
        <TableHead>
          <tr>
            <TableHeadCell>{translate("accounting.gstSettle.colMonth")}</TableHeadCell>
            <TableHeadCell>{translate("accounting.gstSettle.colNumber")}</TableHeadCell>
            <TableHeadCell>{translate("accounting.gstSettle.paymentDate")}</TableHeadCell>
            <TableHeadCell align="right">{translate("accounting.gstSettle.totalPaid")}</TableHeadCell>
            <TableHeadCell className="w-24" />
          </tr>
        </TableHead>
        <TableBody>
          {settlements.map(({ id, period, number, paymentDate, totalPaid, status }) => (
            <TableRow
              key={id}
              className={status === "void" ? "opacity-60" : undefined}
              {...guideId("accounting.gst-settle.history-row")}
            >
              <TableCell className="font-medium">{gstPeriodLabel(period)}</TableCell>
              <TableCell className="input-mono">{number}</TableCell>
              <TableCell>{formatDayMonthYear(paymentDate)}</TableCell>
              <TableCell align="right" className="font-medium">
                {formatRupees(totalPaid)}
              </TableCell>
              <TableCell align="right">
                {status === "void" && <ToneBadge>{translate("accounting.voucher.void")}</ToneBadge>}
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </section>
  );
}
