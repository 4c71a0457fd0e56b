/*
 * Draws the payments made under a schedule from a query that the caller has already started. It
 * passes through loading, failure and an empty list before it gets to the table. The same
 * component serves as a short preview and as the full list, and the note under the table differs
 * between the two.
 */
import type { UseQueryResult } from "@tanstack/react-query";
import type { RecurringExpenseHistory, RecurringPayment } from "#shared/accounting/expenses.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { ExpenseStatusPill } from "../status-pill.tsx";
import { TabNotice } from "./record-modal.tsx";

/**
 * The most rows a preview shows; the full list isn't cut by it.
 */
const PREVIEWED = 5;

const RecurringPaymentsTable = ({ payments }: { payments: readonly RecurringPayment[] }) => (
  <Table rows="compact">
    <TableHead>
      <tr>
        <TableHeadCell>{translate("expenses.modal.reference")}</TableHeadCell>
        <TableHeadCell>{translate("words.date")}</TableHeadCell>
        <TableHeadCell>{translate("words.payment")}</TableHeadCell>
        <TableHeadCell>{translate("words.status")}</TableHeadCell>
        <TableHeadCell align="right">{translate("words.amount")}</TableHeadCell>
      </tr>
    </TableHead>
    <TableBody>
      {payments.map((payment) => (
        <TableRow key={payment.id}>
          <TableCell className="input-mono font-medium">{payment.reference}</TableCell>
          <TableCell>{formatDayMonthYear(payment.expenseDate)}</TableCell>
          <TableCell>{translate(`expenses.payment.${payment.paymentMethod}`)}</TableCell>
          <TableCell>
            <ExpenseStatusPill status={payment.status} />
          </TableCell>
          <TableCell align="right" className="font-medium">
            {formatRupees(payment.totalAmount)}
          </TableCell>
        </TableRow>
      ))}
    </TableBody>
  </Table>
);

interface RecurringPaymentsProps {
  history: UseQueryResult<RecurringExpenseHistory>;
  /** Only the last few, under a heading. */
  isPreview?: boolean;
}

/** What was paid for a schedule, as far as the server lists it. */
export function RecurringPayments({ history, isPreview = false }: RecurringPaymentsProps) {
  const { data, isPending, error, refetch } = history;
  if (isPending) return <Spinner />;
  // Tests for data and not for an error, so a history that was read earlier stays on screen even
  // if a later refetch fails.
  if (!data) {
    return (
      <LoadFailed title={translate("expenses.modal.historyLoadError")} error={error} refetch={refetch} />
    );
  }
  const { payments, truncated } = data;
  if (payments.length === 0) {
    return (
      <TabNotice
        icon="repeat"
        title={translate("expenses.modal.noPaymentsTitle")}
        hint={translate("expenses.modal.noPaymentsBody")}
      />
    );
  }
  // Takes the rows from the front and sorts nothing, so the preview shows the latest payments only
  // as long as the history comes newest first.
  const shown = isPreview ? payments.slice(0, PREVIEWED) : payments;
  // Zero in the full list, where nothing is cut away, and in a preview of five payments or fewer.
  const more = payments.length - shown.length;
  // Holds the end of a translation key, or false for no note. A preview of 8 payments shows 5 and
  // gives "morePayments" with n = 3. A full list that was truncated at 200 has `more` at 0, so n
  // falls back to the 200 listed.
  const note = isPreview ? more > 0 && "morePayments" : truncated && "historyTruncated";
  return (
    <section>
      {isPreview && <h3 className="mb-1 font-semibold">{translate("expenses.modal.recentPayments")}</h3>}
      <RecurringPaymentsTable payments={shown} />
      {note && (
        <p className="mt-2 text-label text-ink-3">
          {translate(`expenses.modal.${note}`, { n: more || payments.length })}
        </p>
      )}
    </section>
  );
}
