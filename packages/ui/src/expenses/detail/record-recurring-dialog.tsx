/*
 * Turns a due schedule into an expense, with the amount, day and status open to change before it
 * is booked. The outer component first reads the schedule again and shows a pending modal until it
 * has a row. Only then is the form mounted, so its starting values come from the fresh row and not
 * from the list. On submit, the due date goes along with the entries, and a success is reported to
 * the parent.
 */
import { useState } from "react";
import type { ExpenseWritableStatus, RecurringExpenseResponse } from "#shared/accounting/expenses.ts";
import { api } from "#ui/api/endpoints.ts";
import { useDay } from "#ui/data/day.ts";
import { useRecordRecurringExpense } from "#ui/data/expenses.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { readOf } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateField } from "#ui/kit/dates/date-field.tsx";
import { amountFault, missingFault, useFaults } from "#ui/kit/fields/faults.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { RupeeInput } from "#ui/kit/fields/prefixed-input.tsx";
import { SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { BookingDialog, ReferenceField } from "#ui/kit/payment/booking-dialog.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { CategoryDot } from "../category-mark.tsx";
import { RECURRENCE_FREQUENCY_LABELS } from "../labels.ts";

const GUIDE = "expenses.expense-list.record-modal";
/** In px at 100 % scale: two lines. */
const NOTES_MIN_HEIGHT = 50;

interface RecordRecurringDialogProps {
  schedule: RecurringExpenseResponse;
  onClose: () => void;
  /**
   * Called in place of `onClose` after a success, so closing the dialog is then up to the parent.
   */
  onRecorded: () => void;
}

/** The step between a schedule that is due and a real expense: bills rarely come for exactly what was expected. */
export function RecordRecurringDialog(props: RecordRecurringDialogProps) {
  // Only the id of the schedule passed in is used for the read; the fresh row then replaces that
  // schedule in the form's props.
  const { id } = props.schedule;
  // Read anew: once recorded at another counter, it is due on another day.
  const { row, error, retry } = useFresh(readOf(api.expenses.recurring.get, id));
  // The row has to be there before the form mounts, because `useState` takes its initial value
  // only once: mounting earlier with the list's schedule would keep its old amount and due date.
  if (row) return <RecordDialog {...props} schedule={row} />;
  return (
    <Modal size="form" title={translate("expenses.recordModal.title")} onClose={props.onClose}>
      <DetailPending error={error} refetch={retry} />
    </Modal>
  );
}

/**
 * Expects a schedule that has just been read, and copies its due date and amount into state on
 * mounting.
 */
function RecordDialog({ schedule, onClose, onRecorded }: RecordRecurringDialogProps) {
  // `chosen` is the day the user picked, if any, and wins over the status. Say the schedule was
  // due on 3 May and today is 10 May: "paid" gives 10 May and "pending" gives 3 May, but once 7
  // May is picked it stays 7 May for both.
  const { shown: today, chosen, choose: setDate } = useDay();
  // State without a setter, to hold the due date as it was when the form opened. Should the
  // schedule be read again meanwhile and have moved on, the request still names the occurrence the
  // user was looking at.
  const [dueDate] = useState(schedule.nextDueDate);
  // Starts at the expected amount and is edited as text; the header goes on showing the schedule's
  // own amount for comparison.
  const [amount, setAmount] = useState(schedule.amount);
  const [status, setStatus] = useState<ExpenseWritableStatus>("paid");
  const [reference, setReference] = useState("");
  const [notes, setNotes] = useState("");
  // Paid now, it leaves the till today; what is still owed is a cost of the day on which it was due.
  const date = chosen ?? (status === "pending" ? (dueDate ?? today) : today);
  const record = useRecordRecurringExpense();
  const toast = useToast();
  const frequency = translate(RECURRENCE_FREQUENCY_LABELS[schedule.frequency]);

  // `date` is the derived day and not just the picked one, so an untouched date field passes as
  // long as there is a day to fall back on.
  const faults = useFaults({ date: missingFault(date), amount: amountFault(amount) });
  // The due date travels beside `input`, not in it: it tells which occurrence is meant, while
  // `expenseDate` is the day of the expense and may differ.
  const submit = () =>
    faults.canSave() &&
    record.mutate(
      {
        id: schedule.id,
        dueDate,
        input: {
          expenseDate: date,
          totalAmount: amount.trim(),
          status,
          referenceNumber: reference.trim() || null,
          notes: notes.trim() || null,
        },
      },
      {
        // The reference in the message is that of the new expense, which is known only from the
        // answer.
        onSuccess: (expense) => {
          const done = translate("expenses.recordModal.done", { ref: expense.reference });
          toast({ tone: "success", message: done });
          onRecorded();
        },
      },
    );

  return (
    <BookingDialog
      title={translate("expenses.recordModal.title")}
      header={
        <header className="border-b border-line pb-3">
          <p className="text-label text-ink-3">{translate("expenses.recordModal.recordingLabel")}</p>
          <p className="flex items-center gap-1.5 text-read font-semibold">
            <CategoryDot color={schedule.categoryColor} />
            <span className="truncate">{schedule.name}</span>
          </p>
          <p className="text-ink-2">
            {[schedule.categoryName, frequency, formatRupees(schedule.amount)].join(" · ")}
          </p>
        </header>
      }
      posting={translate("expenses.recordModal.posting", { next: frequency.toLowerCase() })}
      submitLabel={translate("expenses.recordModal.submit")}
      booking={record}
      errorKey="expenses.recordModal.error"
      guide={GUIDE}
      onSubmit={submit}
      onClose={onClose}
    >
      <div ref={faults.fieldsRef} className="grid grid-cols-2 items-start gap-3">
        <DateField
          required
          label={translate("expenses.recordModal.date")}
          error={faults.shown.date}
          books
          value={date}
          onChange={setDate}
          guide={`${GUIDE}-date`}
        />
        <FormField required label={translate("words.amount")} error={faults.shown.amount}>
          {(field) => (
            <RupeeInput
              {...field}
              className="text-right"
              value={amount}
              onChange={(event) => setAmount(event.target.value)}
              guide={`${GUIDE}-amount`}
            />
          )}
        </FormField>
        <SelectField
          required
          label={translate("words.status")}
          value={status}
          onChange={(picked) => setStatus(picked === "pending" ? "pending" : "paid")}
          guide={`${GUIDE}-status`}
        >
          <option value="paid">{translate("expenses.status.paid")}</option>
          <option value="pending">{translate("expenses.status.pending")}</option>
        </SelectField>
      </div>
      <ReferenceField value={reference} onChange={setReference} guide={GUIDE} />
      <FormField label={translate("expenses.form.notes")} optionalNote={translate("common.optionalNote")}>
        {(field) => (
          <TextArea
            {...field}
            rows={2}
            maxLength={1000}
            minHeight={NOTES_MIN_HEIGHT}
            value={notes}
            onChange={(event) => setNotes(event.target.value)}
            guide={`${GUIDE}-notes`}
          />
        )}
      </FormField>
    </BookingDialog>
  );
}
