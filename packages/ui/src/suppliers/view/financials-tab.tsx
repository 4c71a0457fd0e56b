/*
 * Draws one loaded summary as headline figures, the receipts still owed for, and the latest
 * payments. It keeps no state and reads nothing itself, so the parent must wait for the summary
 * before mounting it. Amounts go to the formatter as the decimal strings they came as. The payment
 * list is not taken from the summary directly: standingPayments folds the ledger first, so a
 * corrected payment takes one line with its net amount.
 */
import type {
  SupplierOutstandingReceipt,
  SupplierSummaryResponse,
} from "#shared/commerce/supplier-summary.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Table, TableBody, TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { paymentMethodText } from "#ui/party-ledgers/statement.ts";
import { daysText } from "../labels.ts";
import { standingPayments } from "./ledger.ts";

/**
 * Counts payments that still stand, not ledger rows: corrections are folded in and cancelled
 * payments dropped before the cut.
 */
const RECENT_PAYMENTS = 5;

/** What is owed to a supplier, for what, and what was paid last. */
export function SupplierFinancials({ summary }: { summary: SupplierSummaryResponse }) {
  // The sign of payable picks the wording: "-50.00" reads as an advance and has no tone, "0.00"
  // reads as owed now and has no tone, and "50.00" gets the warning tone. Number serves only for
  // that comparison; the amount shown is formatted from the string.
  const { payable, totalPaid, lifetimePurchases, orderCount, outstanding, ledger } = summary;
  // The longest delay among the open receipts: 3 and 12 days give 12. The leading 0 matters for an
  // empty list, where Math.max alone would return -Infinity, and it hides negative day counts.
  // Above zero, it outranks the sign of payable for both the tone and the line below the figure.
  const overdue = Math.max(0, ...outstanding.map(({ daysOverdue }) => daysOverdue));
  // The cut must come after the folding. One payment can span several rows, and slicing the ledger
  // first could part a payment of 500 from its later correction of 100 and lose the true 400. The
  // debit of these rows is that net amount.
  const payments = standingPayments(ledger).slice(0, RECENT_PAYMENTS);
  return (
    <div className="flex min-h-0 flex-1 flex-col gap-6 overflow-y-auto p-4">
      <RecordFigures>
        <RecordFigure
          label={translate("suppliers.list.colPayable")}
          value={formatRupeesTrim(payable)}
          tone={overdue > 0 ? "text-danger-ink" : Number(payable) > 0 ? "text-warning-ink" : undefined}
          sub={
            overdue > 0
              ? `${translate("suppliers.viewModal.overdue")} ${daysText(overdue)}`
              : translate(Number(payable) < 0 ? "ledger.supplier.advance" : "suppliers.viewModal.owedNow")
          }
        />
        <RecordFigure
          label={translate("suppliers.viewModal.totalPaid")}
          value={formatRupeesTrim(totalPaid)}
          sub={translate("suppliers.viewModal.lifetimePayments")}
        />
        <RecordFigure
          label={translate("suppliers.viewModal.lifetimePurchases")}
          value={formatRupeesTrim(lifetimePurchases)}
          sub={pluralize(
            orderCount,
            translate("suppliers.viewModal.orderRaisedOne"),
            translate("suppliers.viewModal.orderRaisedMany"),
          )}
        />
      </RecordFigures>
      <section>
        <h3 className="mb-1 font-semibold">{translate("suppliers.viewModal.outstandingOrders")}</h3>
        {outstanding.length === 0 ? (
          <p className="text-ink-3">{translate("suppliers.viewModal.allSettled")}</p>
        ) : (
          <Table rows="compact">
            <TableBody>
              {outstanding.map((receipt) => (
                <OpenDelivery key={receipt.purchaseReceiptId} receipt={receipt} />
              ))}
            </TableBody>
          </Table>
        )}
      </section>
      <section>
        <h3 className="mb-1 font-semibold">{translate("suppliers.viewModal.recentPayments")}</h3>
        {payments.length === 0 ? (
          <p className="text-ink-3">{translate("suppliers.viewModal.noPayments")}</p>
        ) : (
          <Table rows="compact">
            <TableBody>
              {payments.map(({ id, debit, date, method, settles }) => (
                <TableRow key={id}>
                  <TableCell className="w-1/4 pl-0!">
                    {[formatDayMonthYear(date), paymentMethodText(method)].filter(Boolean).join(" · ")}
                  </TableCell>
                  <TableCell className="text-ink-3">
                    {settles.length > 0 &&
                      `${translate("suppliers.viewModal.against")} ${settles.join(", ")}`}
                  </TableCell>
                  <TableCell align="right" className="pr-0! font-medium">
                    {formatRupeesTrim(debit)}
                  </TableCell>
                </TableRow>
              ))}
            </TableBody>
          </Table>
        )}
      </section>
    </div>
  );
}

/**
 * The receipt's own number stands in where there is no order number. Two receipts with the same
 * order number would read alike here, which is why the list is keyed by purchaseReceiptId. The
 * comparison with 0 yields false for a receipt that is not late, which React leaves blank, whereas
 * a bare 0 would be printed.
 */
const OpenDelivery = ({ receipt }: { receipt: SupplierOutstandingReceipt }) => (
  <TableRow>
    <TableCell className="input-mono w-1/4 pl-0!">{receipt.poNumber ?? receipt.receiptNumber}</TableCell>
    <TableCell className="text-ink-2">{formatDayMonthYear(receipt.receivedAt)}</TableCell>
    <TableCell className="text-danger-ink">
      {receipt.daysOverdue > 0 &&
        `${daysText(receipt.daysOverdue)} ${translate("suppliers.viewModal.overdue")}`}
    </TableCell>
    <TableCell align="right" className="pr-0! font-medium">
      {formatRupeesTrim(receipt.outstanding)}
    </TableCell>
  </TableRow>
);
