/*
 * Shows one recurring schedule in a modal: its amount, status and actions at the head, and below
 * them the body that belongs to the current tab. The schedule and the tab come from the caller,
 * while the component itself keeps just two flags for the dialogs that edit and record. One read
 * of the payment history, keyed by the schedule's id, feeds the figures, the short list on the
 * overview and the full list on the history tab. What comes from the schedule itself can be shown
 * before that read has answered.
 */
import { useState } from "react";
import type { RecurringExpenseResponse } from "#shared/accounting/expenses.ts";
import { businessDate, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { dueText } from "../dates.ts";
import { RECURRENCE_FREQUENCY_LABELS } from "../labels.ts";
import { RecurringStatusPill } from "../status-pill.tsx";
import { EditRecurringDialog } from "./edit-recurring-dialog.tsx";
import { RecurringPayments } from "./payments.tsx";
import { RecordModal, ToComeNotice, toComeTabs } from "./record-modal.tsx";
import { RecordRecurringDialog } from "./record-recurring-dialog.tsx";

/**
 * Names the modal as a whole and is also the prefix for the button that records, so a change here
 * renames both guide targets.
 */
const GUIDE = "expenses.recurring-modal";

/**
 * A new member needs an entry in the tab list and a branch in the body; without a branch the modal
 * opens with an empty body. The last two share one branch, which shows a notice in place of
 * content.
 */
export type RecurringTab = "overview" | "history" | "details" | "attachments" | "activity";

interface RecurringDetailModalProps {
  schedule: RecurringExpenseResponse;
  tab: RecurringTab;
  /**
   * The tab is not kept here, so a press changes nothing until the caller passes the new value
   * back in.
   */
  onTab: (tab: RecurringTab) => void;
  onClose: () => void;
  /**
   * The modal does not know which list its schedule came from, so it hands the direction on and
   * leaves the choice of neighbour to the caller.
   */
  onStep: (by: 1 | -1) => void;
}

export function RecurringDetailModal(props: RecurringDetailModalProps) {
  const { schedule, tab, onTab, onClose, onStep } = props;
  const canEdit = usePermission("expenses.edit");
  // Recording makes an expense, so it hangs on the right to create and not on the right to edit;
  // somebody may have one of the two without the other.
  const canRecord = usePermission("expenses.create");
  // Each flag mounts its dialog while it is true and unmounts it afterwards, so a dialog that is
  // opened again starts from the schedule and not from what was typed before.
  const [isRecording, setRecording] = useState(false);
  const [isEdited, setEdited] = useState(false);
  // The whole read goes to the payment lists, not just its data, while the figures take the data
  // alone.
  const read = useRead(api.expenses.recurring.history, schedule.id);
  // May be undefined, so the figures reach into it with optional chaining. The line below the
  // first figure then stays away, and "no payments yet" appears for a count of 0 but not for a
  // history that is still missing.
  const history = read.data;
  const frequency = translate(RECURRENCE_FREQUENCY_LABELS[schedule.frequency]);
  // Recording is offered for an active schedule alone, editing in any status. Below the due date,
  // daysUntilDue is compared with null and not tested for truth: 0 is a real answer and must reach
  // dueText, while null falls back to the word for the status. A count of 1 takes the singular
  // text; 0 and 2 take the plural one.
  return (
    <RecordModal
      title={schedule.name}
      subtitle={schedule.description}
      categoryColor={schedule.categoryColor}
      actions={
        <>
          <span className="text-title font-semibold">{formatRupees(schedule.amount)}</span>
          <RecurringStatusPill status={schedule.status} />
          {canEdit && (
            <Button variant="ghost" icon="edit" onClick={() => setEdited(true)}>
              {translate("common.edit")}
            </Button>
          )}
          {schedule.status === "active" && canRecord && (
            <Button icon="recordPayment" onClick={() => setRecording(true)} guide={`${GUIDE}.record-now`}>
              {translate("expenses.recurring.recordNow")}
            </Button>
          )}
        </>
      }
      tabs={[
        { id: "overview", label: translate("expenses.modal.overview") },
        { id: "history", label: translate("expenses.modal.history") },
        { id: "details", label: translate("expenses.modal.details") },
        ...toComeTabs(),
      ]}
      tab={tab}
      onTab={onTab}
      onClose={onClose}
      onStep={onStep}
      guide={GUIDE}
    >
      {tab === "overview" && (
        <>
          <RecordFigures>
            <RecordFigure
              label={translate("expenses.modal.spentThisYear")}
              value={formatRupees(history?.spentThisYear)}
              sub={
                history &&
                translate(`expenses.modal.${history.count === 1 ? "paymentOne" : "paymentsCount"}`, {
                  n: history.count,
                })
              }
            />
            <RecordFigure
              label={translate("expenses.modal.avgAmount")}
              value={formatRupees(history?.avgAmount)}
              sub={history?.count === 0 ? translate("expenses.modal.noPaymentsYet") : undefined}
            />
            <RecordFigure
              small
              label={translate("expenses.recurring.colNextDue")}
              value={schedule.nextDueDate ? formatDayMonthYear(schedule.nextDueDate) : "-"}
              sub={
                schedule.daysUntilDue === null
                  ? translate(`expenses.recurring.status.${schedule.status}`)
                  : dueText(schedule.daysUntilDue)
              }
            />
            <RecordFigure
              small
              label={translate("expenses.modal.activeSince")}
              value={formatDayMonthYear(businessDate(schedule.createdAt))}
              sub={frequency}
            />
          </RecordFigures>
          <RecurringPayments isPreview history={read} />
        </>
      )}
      {tab === "history" && <RecurringPayments history={read} />}
      {tab === "details" && (
        <div className="grid gap-x-8 sm:grid-cols-2">
          <DetailBlock
            label={translate("expenses.modal.scheduleInfo")}
            facts={[
              ["words.name", schedule.name],
              ["words.category", schedule.categoryName],
              ["expenses.recurring.filterFrequency", frequency],
              ["expenses.form.endDate", schedule.endDate && formatDayMonthYear(schedule.endDate)],
            ]}
          />
          <DetailBlock
            label={translate("expenses.modal.paymentAmount")}
            facts={[
              ["expenses.modal.expectedAmount", formatRupees(schedule.amount)],
              ["words.payment", translate(`expenses.payment.${schedule.paymentMethod}`)],
              ["expenses.form.supplier", schedule.supplierName],
            ]}
          />
        </div>
      )}
      {(tab === "attachments" || tab === "activity") && <ToComeNotice tab={tab} />}
      {isEdited && <EditRecurringDialog schedule={schedule} onClose={() => setEdited(false)} />}
      {isRecording && (
        <RecordRecurringDialog
          schedule={schedule}
          onClose={() => setRecording(false)}
          onRecorded={() => {
            // Success closes the dialog and then the modal behind it. Cancelling runs the dialog's
            // own onClose, which clears the flag and leaves the modal open.
            setRecording(false);
            // This is the caller's onClose from the props, not the one given to the dialog above.
            onClose();
          }}
        />
      )}
    </RecordModal>
  );
}
