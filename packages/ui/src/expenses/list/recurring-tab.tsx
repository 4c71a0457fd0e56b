/*
 * Shows the recurring expenses with their row actions, the detail window and the dialogs that a
 * row opens. The list and its rows come in from the caller, as does the chosen tab of the detail
 * window; which schedule is being edited or recorded is kept here. Pausing and resuming send the
 * change at once, while cancelling asks first. Both build their input with turned and send it
 * through the same update hook.
 */
import { useState } from "react";
import type { RecurringExpenseResponse } from "#shared/accounting/expenses.ts";
import { errorText } from "#ui/api/errors.ts";
import { type useRecurringExpenses, useUpdateRecurringExpense } from "#ui/data/expenses.ts";
import type { Rows } from "#ui/data/last-answer.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { turned } from "#ui/kit/record/changes.ts";
import { useOpenedRecord } from "#ui/kit/record/use-opened-record.ts";
import { RecordList, type ShownList } from "#ui/lists/record-list.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { CategoriesButton } from "../category-mark.tsx";
import { EditRecurringDialog } from "../detail/edit-recurring-dialog.tsx";
import { RecordRecurringDialog } from "../detail/record-recurring-dialog.tsx";
import { RecurringDetailModal, type RecurringTab } from "../detail/recurring-modal.tsx";
import { isDue, type recurringList } from "./recurring-list.tsx";

/**
 * Ends in a hyphen, so the name of a control is put straight behind it: with "edit" it gives
 * expenses.expense-list.recurring-edit.
 */
const GUIDE = "expenses.expense-list.recurring-";

interface RecurringExpensesTabProps {
  /**
   * Follows the return type of recurringList, so the shape of the list needs no second description
   * here.
   */
  shown: ShownList<ReturnType<typeof recurringList>>;
  list: Rows<typeof useRecurringExpenses>;
  detailTab: RecurringTab;
  onDetailTab: (tab: RecurringTab) => void;
}

export function RecurringExpensesTab({ shown, list, detailTab, onDetailTab }: RecurringExpensesTabProps) {
  const canEdit = usePermission("expenses.edit");
  const canRecord = usePermission("expenses.create");
  const schedules = list.rows;
  const detail = useOpenedRecord(schedules);
  // Holds the schedule as it was when its button was clicked, null while the dialog is closed.
  // Rows loaded later do not replace it.
  const [edited, setEdited] = useState<RecurringExpenseResponse | null>(null);
  const [recorded, setRecorded] = useState<RecurringExpenseResponse | null>(null);
  const update = useUpdateRecurringExpense();
  const toast = useToast();
  const onError = (error: unknown) => toast({ tone: "error", message: errorText(error) });

  const togglePause = (schedule: RecurringExpenseResponse) => {
    // Anything that is not paused becomes paused, a cancelled schedule as well. That is why the
    // button for it is left out on cancelled rows.
    const status = schedule.status === "paused" ? "active" : "paused";
    update.mutate({ id: schedule.id, input: turned(schedule, { status }) }, { onError });
  };
  // The question names the schedule, and nothing is sent before run is called.
  const cancel = (schedule: RecurringExpenseResponse) =>
    askDeed({
      title: translate("expenses.recurring.cancelTitle"),
      text: translate("expenses.recurring.cancelBody", { name: schedule.name }),
      confirmLabel: translate("expenses.recurring.cancel"),
      // Returns the promise of the change, so a failure goes back to askDeed and not to the
      // onError that pausing uses.
      run: () => update.mutateAsync({ id: schedule.id, input: turned(schedule, { status: "cancelled" }) }),
      moves: "nothing",
      guide: `${GUIDE}cancel-confirm`,
    });

  // Each dialog is rendered while its schedule is set and goes away when the state returns to
  // null, so the next opening mounts it anew.
  return (
    <>
      <RecordList
        shown={shown}
        list={list}
        opening={detail}
        tools={<CategoriesButton guide={`${GUIDE}categories-btn`} />}
        first={null}
        actions={(schedule) => {
          const { status } = schedule;
          const isActive = status === "active";
          // Recording needs a due schedule and the right to create expenses, the other buttons the
          // right to edit. A cancelled schedule keeps its edit button but loses pause and cancel,
          // and a paused one shows resume in place of pause.
          return (
            <>
              {isDue(schedule) && canRecord && (
                <IconButton
                  icon="recordPayment"
                  label={translate("expenses.recurring.recordNow")}
                  onClick={() => setRecorded(schedule)}
                  guide={`${GUIDE}record-now`}
                />
              )}
              {canEdit && (
                <IconButton
                  icon="edit"
                  label={translate("common.edit")}
                  onClick={() => setEdited(schedule)}
                  guide={`${GUIDE}edit`}
                />
              )}
              {canEdit && status !== "cancelled" && (
                <>
                  <IconButton
                    icon={isActive ? "pause" : "chevronRight"}
                    label={translate(isActive ? "expenses.recurring.pause" : "expenses.recurring.resume")}
                    onClick={() => togglePause(schedule)}
                    guide={`${GUIDE}pause`}
                  />
                  <IconButton
                    danger
                    icon="close"
                    label={translate("expenses.recurring.cancel")}
                    onClick={() => void cancel(schedule)}
                    guide={`${GUIDE}cancel`}
                  />
                </>
              )}
            </>
          );
        }}
        footer={
          <LoadMoreFooter list={list}>
            {translate(`expenses.recurring.${schedules.length === 1 ? "footerOne" : "footerCount"}`, {
              count: schedules.length,
            })}
          </LoadMoreFooter>
        }
      />
      {detail.opened && (
        <RecurringDetailModal
          schedule={detail.opened}
          tab={detailTab}
          onTab={onDetailTab}
          onClose={detail.close}
          onStep={detail.step}
        />
      )}
      {edited && <EditRecurringDialog schedule={edited} onClose={() => setEdited(null)} />}
      {recorded && (
        <RecordRecurringDialog
          schedule={recorded}
          onClose={() => setRecorded(null)}
          onRecorded={() => setRecorded(null)}
        />
      )}
    </>
  );
}
