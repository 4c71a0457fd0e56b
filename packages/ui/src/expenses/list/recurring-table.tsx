/*
 * Draws the recurring expenses as a table and lets a row be paused, resumed or cancelled. Opening,
 * editing and recording are left to the caller: their three callbacks pass through the table into
 * each row. A pause is sent at once, whereas a cancel button first puts its schedule into state,
 * which brings up the question, and the change is sent on the answer. The two kinds of change have
 * a mutation each but report failures through the same toast.
 */
import { useState } from "react";
import type { RecurringExpenseResponse } from "#shared/accounting/expenses.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { errorText } from "#ui/api/errors.ts";
import { useUpdateRecurringExpense } from "#ui/data/expenses.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { RowActionsCell } from "#ui/kit/list/row-actions-cell.tsx";
import { TableCell, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { turned } from "#ui/kit/record/changes.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CategoryName, CategoryTile } from "../category-mark.tsx";
import { dueText, isDueSoon } from "../dates.ts";
import { RECURRENCE_FREQUENCY_LABELS } from "../labels.ts";
import { RecurringStatusPill } from "../status-pill.tsx";

/**
 * Has no hyphen at its end, so the parts added to it below must begin with one, as in "-table".
 */
const GUIDE = "expenses.expense-list.recurring";

interface RecurringActions {
  onOpen: (schedule: RecurringExpenseResponse) => void;
  onEdit: (schedule: RecurringExpenseResponse) => void;
  onRecord: (schedule: RecurringExpenseResponse) => void;
}

interface RecurringTableProps extends RecurringActions {
  list: { isPending: boolean; isError: boolean; error: unknown; refetch: () => unknown };
  schedules: readonly RecurringExpenseResponse[];
  /**
   * Undefined while none is open; it then equals no schedule's id, so no row is marked as current.
   */
  openedId: string | undefined;
  /**
   * Tells an empty result from an empty list: true gives the notice that nothing matches, false
   * the one with icon and hint.
   */
  isNarrowed: boolean;
}

export function RecurringTable(props: RecurringTableProps) {
  // What is left in actions is spread into every row. A new prop that belongs to the table must be
  // named here, or it goes down to the rows as well.
  const { list, schedules, openedId, isNarrowed, ...actions } = props;
  const update = useUpdateRecurringExpense();
  // Apart from the pauses: the question about one schedule neither waits for another one nor comes back with it.
  const cancelling = useUpdateRecurringExpense();
  // The schedule that the question is about, not one already cancelled. Null means that no
  // question is open.
  const [cancelled, setCancelled] = useState<RecurringExpenseResponse | null>(null);
  const toast = useToast();
  // A failed cancellation shows this notice and leaves the cancelled state alone, so the question
  // can be answered again.
  const onError = (error: unknown) => toast({ tone: "error", message: errorText(error) });

  const togglePause = (schedule: RecurringExpenseResponse) => {
    // Active turns to paused and paused to active. A cancelled schedule would turn to paused, so
    // its row must not offer the button.
    const status = schedule.status === "paused" ? "active" : "paused";
    update.mutate({ id: schedule.id, input: turned(schedule, { status }) }, { onError });
  };
  // Success clears the question if it still concerns the same schedule. Say A is being cancelled,
  // its question is closed and B's is opened: when A succeeds, now is B and stays. The comparison
  // is by object, which holds because the dialog passes on the very object from the state, even if
  // the list has been loaded again.
  const cancel = (schedule: RecurringExpenseResponse) =>
    cancelling.mutate(
      { id: schedule.id, input: turned(schedule, { status: "cancelled" }) },
      { onSuccess: () => setCancelled((now) => (now === schedule ? null : now)), onError },
    );

  // The 7 must match the head cells and the cells of RecurringRow, where the last of the seven
  // holds the buttons and has no heading text. The question has the schedule's id as its key, so
  // another schedule gets a dialog of its own instead of the state of the last one.
  return (
    <>
      <TableFrame
        list={list}
        columns={7}
        isEmpty={schedules.length === 0}
        loadError={translate("expenses.recurring.loadError")}
        empty={
          isNarrowed ? (
            <ListNotice title={translate("expenses.recurring.noResults")} />
          ) : (
            <ListNotice
              icon="repeat"
              title={translate("expenses.recurring.emptyTitle")}
              hint={translate("expenses.recurring.emptyBody")}
            />
          )
        }
        guide={`${GUIDE}-table`}
        heads={
          <>
            <TableHeadCell>{translate("expenses.recurring.colName")}</TableHeadCell>
            <TableHeadCell className="w-[17%]">{translate("expenses.list.colCategory")}</TableHeadCell>
            <TableHeadCell className="w-[11%]">{translate("expenses.recurring.colFrequency")}</TableHeadCell>
            <TableHeadCell align="right" className="w-[11%]">
              {translate("expenses.list.colAmount")}
            </TableHeadCell>
            <TableHeadCell className="w-[16%] pl-8">
              {translate("expenses.recurring.colNextDue")}
            </TableHeadCell>
            <TableHeadCell className="w-[10%]">{translate("expenses.list.colStatus")}</TableHeadCell>
            <TableHeadCell className="w-32" />
          </>
        }
      >
        {schedules.map((schedule) => (
          <RecurringRow
            key={schedule.id}
            schedule={schedule}
            isCurrent={schedule.id === openedId}
            onTogglePause={() => togglePause(schedule)}
            onCancel={() => setCancelled(schedule)}
            {...actions}
          />
        ))}
      </TableFrame>
      {cancelled && (
        <ConfirmDialog
          key={cancelled.id}
          open
          onClose={() => setCancelled(null)}
          onConfirm={() => cancel(cancelled)}
          title={translate("expenses.recurring.cancelTitle")}
          confirmLabel={translate("expenses.recurring.cancelConfirm")}
          loading={cancelling.isPending}
          guide={`${GUIDE}-cancel-confirm`}
        >
          {fillPlaceholders(translate("expenses.recurring.cancelBody"), { name: cancelled.name })}
        </ConfirmDialog>
      )}
    </>
  );
}

interface RecurringRowProps extends RecurringActions {
  schedule: RecurringExpenseResponse;
  isCurrent: boolean;
  /**
   * This one and onCancel take no argument, unlike the inherited callbacks, because the table has
   * already bound the schedule.
   */
  onTogglePause: () => void;
  onCancel: () => void;
}

function RecurringRow(props: RecurringRowProps) {
  const { schedule, isCurrent, onTogglePause, onCancel, onOpen, onEdit, onRecord } = props;
  const canEdit = usePermission("expenses.edit");
  const { status, daysUntilDue } = schedule;
  const isActive = status === "active";
  // Joins the status to the date, so a paused schedule near its date gets neither the tint nor the
  // button to record.
  const isDue = isActive && isDueSoon(schedule);
  // The due text needs both a date and a count. The count is compared with null, since 0 days must
  // still be shown by dueText and not replaced by the status.
  return (
    <TableRow
      current={isCurrent}
      className={classList(
        "group cursor-default",
        !isActive && "opacity-65",
        // The marks of pointer and keys stay stronger.
        isDue && "not-[:hover,[data-kb-row-active],[aria-current]]:[--back:var(--warning-soft)]",
      )}
      onClick={() => onOpen(schedule)}
      onKeyDown={walkFromRow}
    >
      <TableCell>
        <div className="flex items-center gap-2">
          <CategoryTile color={schedule.categoryColor} />
          <div className="min-w-0">
            <div className="truncate font-medium" title={schedule.name}>
              {schedule.name}
            </div>
            <div className="truncate text-label text-ink-3">{schedule.description}</div>
          </div>
        </div>
      </TableCell>
      <TableCell>
        <CategoryName color={schedule.categoryColor} name={schedule.categoryName} />
      </TableCell>
      <TableCell>
        <ToneBadge>{translate(RECURRENCE_FREQUENCY_LABELS[schedule.frequency])}</ToneBadge>
      </TableCell>
      <TableCell align="right" className="font-medium">
        {formatRupeesRounded(schedule.amount)}
      </TableCell>
      <TableCell className="pl-8">
        <div>{schedule.nextDueDate ? formatDayMonthYear(schedule.nextDueDate) : "-"}</div>
        <div className={classList("text-label", isDue ? "font-medium text-warning-ink" : "text-ink-3")}>
          {schedule.nextDueDate && daysUntilDue !== null
            ? dueText(daysUntilDue)
            : translate(`expenses.recurring.status.${status}`)}
        </div>
      </TableCell>
      <TableCell>
        <RecurringStatusPill status={status} />
      </TableCell>
      <RowActionsCell of={schedule.name}>
        {isDue && canEdit && (
          <IconButton
            icon="recordPayment"
            label={translate("expenses.recurring.recordNow")}
            onClick={() => onRecord(schedule)}
            guide={`${GUIDE}-record-now`}
          />
        )}
        {canEdit && (
          <IconButton
            icon="edit"
            label={translate("common.edit")}
            onClick={() => onEdit(schedule)}
            guide={`${GUIDE}-edit`}
          />
        )}
        {canEdit && status !== "cancelled" && (
          <>
            <IconButton
              icon={isActive ? "pause" : "chevronRight"}
              label={translate(isActive ? "expenses.recurring.pause" : "expenses.recurring.resume")}
              onClick={onTogglePause}
              guide={`${GUIDE}-pause`}
            />
            <IconButton
              danger
              icon="close"
              label={translate("expenses.recurring.cancel")}
              onClick={onCancel}
              guide={`${GUIDE}-cancel`}
            />
          </>
        )}
      </RowActionsCell>
    </TableRow>
  );
}
