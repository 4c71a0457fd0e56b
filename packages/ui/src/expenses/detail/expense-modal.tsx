/*
 * Shows one expense in a modal, with the actions that its status and the user's permissions allow.
 * The overview tab is drawn from the expense handed in, and the other tabs show a notice. For an
 * expense that came from a schedule, two further components read the schedule's terms and its
 * payment history by themselves. The actions only call back to the parent, which owns the tab, the
 * stepping and whatever dialog comes next.
 */
import type { ExpenseResponse } from "#shared/accounting/expenses.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { useSgstLabel } from "#ui/data/sgst-label.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { DetailFacts, DetailValue } from "#ui/kit/record/detail-line.tsx";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { paymentDateText } from "../dates.ts";
import { RECURRENCE_FREQUENCY_LABELS } from "../labels.ts";
import { ExpenseStatusPill } from "../status-pill.tsx";
import { RecurringPayments } from "./payments.tsx";
import { RecordModal, ToComeNotice, toComeTabs } from "./record-modal.tsx";

/**
 * Prefix of the guide ids in this modal: the edit button's is "expenses.expense-modal.edit-btn".
 * RecordModal builds the ids of its tabs and close button from the same prefix.
 */
const GUIDE = "expenses.expense-modal";

/**
 * The last two ids must match those of `toComeTabs`. `ToComeNotice` accepts just these two, so
 * testing for "overview" first is what makes the remaining value fit; a further tab with real
 * contents needs a branch of its own.
 */
export type ExpenseTab = "overview" | "attachments" | "activity";

interface ExpenseDetailModalProps {
  expense: ExpenseResponse;
  tab: ExpenseTab;
  onTab: (tab: ExpenseTab) => void;
  onClose: () => void;
  /**
   * 1 goes to the next row of the list behind, -1 to the one before.
   */
  onStep: (by: 1 | -1) => void;
  /**
   * Gets the id alone, while paying, deleting and voiding get the whole expense.
   */
  onEdit: (id: string) => void;
  onPay: (expense: ExpenseResponse) => void;
  onDelete: (expense: ExpenseResponse) => void;
  onVoid: (expense: ExpenseResponse) => void;
}

/**
 * Status and permission must both agree before an action appears. With all three permissions, a
 * pending expense offers pay, edit and delete, a paid one edit and void, and a void one nothing
 * but its amount and status.
 */
export function ExpenseDetailModal(props: ExpenseDetailModalProps) {
  const { expense, tab, onTab, onClose, onStep, onEdit, onPay, onDelete, onVoid } = props;
  const canPay = usePermission("accounting.payable.pay");
  const canEdit = usePermission("expenses.edit");
  // One permission covers both ways of taking an expense back: deleting while it is pending and
  // voiding once it is paid.
  const canTakeBack = usePermission("expenses.void");
  const isPending = expense.status === "pending";
  return (
    <RecordModal
      title={expense.reference}
      subtitle={expense.description}
      categoryColor={expense.categoryColor}
      actions={
        <>
          <span className="text-title font-semibold">{formatRupees(expense.totalAmount)}</span>
          <ExpenseStatusPill status={expense.status} />
          {isPending && canPay && (
            <Button icon="check" onClick={() => onPay(expense)} guide={`${GUIDE}.mark-paid-btn`}>
              {translate("expenses.payModal.submit")}
            </Button>
          )}
          {canEdit && expense.status !== "void" && (
            <Button
              variant="ghost"
              icon="edit"
              onClick={() => onEdit(expense.id)}
              guide={`${GUIDE}.edit-btn`}
            >
              {translate("common.edit")}
            </Button>
          )}
          {isPending && canTakeBack && (
            <IconButton
              icon="trash"
              label={translate("expenses.list.delete")}
              danger
              onClick={() => onDelete(expense)}
              guide={`${GUIDE}.delete-btn`}
            />
          )}
          {expense.status === "paid" && canTakeBack && (
            <Button variant="danger" onClick={() => onVoid(expense)} guide={`${GUIDE}.void-btn`}>
              {translate("expenses.void.action")}
            </Button>
          )}
        </>
      }
      tabs={[{ id: "overview", label: translate("expenses.modal.overview") }, ...toComeTabs()]}
      tab={tab}
      onTab={onTab}
      onClose={onClose}
      onStep={onStep}
      guide={GUIDE}
    >
      {tab === "overview" ? <Overview expense={expense} /> : <ToComeNotice tab={tab} />}
    </RecordModal>
  );
}

/** Nothing is paid while an expense is pending. */
const totalLabel = ({ status }: ExpenseResponse) =>
  translate(status === "pending" ? "expenses.form.totalAmount" : "expenses.modal.totalPaid");

/**
 * Lays out the figures on top, the facts and amounts in two columns, and the schedule's payments
 * below. The parts about a schedule are mounted only when there is a schedule id, so a one-time
 * expense starts neither of their reads.
 */
function Overview({ expense }: { expense: ExpenseResponse }) {
  const { recurringExpenseId } = expense;
  // Decides both the line under the total and whether the amounts are split into tax heads or
  // shown as a total with a note that no GST applies.
  const hasGst = expense.taxType !== "no_gst";
  // The payment method is part of the translation key, so a new method needs a text under
  // "expenses.payment".
  const method = translate(`expenses.payment.${expense.paymentMethod}`);
  return (
    <>
      <RecordFigures>
        <RecordFigure
          label={totalLabel(expense)}
          value={formatRupees(expense.totalAmount)}
          sub={
            hasGst
              ? `${translate("expenses.modal.gstAt")} ${expense.gstRate}%`
              : translate("expenses.modal.noGstApplicable")
          }
        />
        <RecordFigure
          small
          label={translate("words.category")}
          value={expense.categoryName}
          sub={expense.tags[0]}
        />
        <RecordFigure
          small
          label={translate("words.payment")}
          value={method}
          sub={paymentDateText(expense)}
        />
        <RecordFigure
          small
          label={translate("expenses.modal.recurring")}
          value={translate(recurringExpenseId ? "expenses.modal.fromSchedule" : "expenses.modal.oneTime")}
        />
      </RecordFigures>
      <div className="grid gap-x-8 sm:grid-cols-2">
        <DetailBlock
          label={translate("expenses.modal.expenseInfo")}
          facts={[
            ["expenses.modal.reference", expense.reference, { mono: true }],
            ["expenses.form.description", expense.description],
            ["words.category", expense.categoryName],
            ["expenses.form.tags", expense.tags.join(", ")],
            ["words.date", formatDayMonthYear(expense.expenseDate)],
            ["expenses.form.supplier", expense.supplierName],
            ["expenses.form.notes", expense.notes],
          ]}
        />
        <div>
          <DetailBlock label={translate("expenses.modal.paymentAmount")}>
            {hasGst ? (
              <GstLines expense={expense} />
            ) : (
              <>
                <DetailValue label={totalLabel(expense)} value={formatRupees(expense.totalAmount)} />
                <DetailValue
                  label={translate("words.gst")}
                  value={translate("expenses.modal.noGstApplicable")}
                />
              </>
            )}
            <DetailFacts
              of={[
                ["words.payment", method],
                ["expenses.form.paidFrom", expense.paidFromAccountName],
                ["expenses.modal.paymentDate", paymentDateText(expense)],
                ["expenses.form.referenceNumber", expense.referenceNumber, { mono: true }],
                expense.status === "void" && ["expenses.modal.voidReason", expense.voidReason],
              ]}
            />
          </DetailBlock>
          {recurringExpenseId && <ScheduleTerms expense={expense} />}
        </div>
      </div>
      {recurringExpenseId && <SchedulePayments scheduleId={recurringExpenseId} />}
    </>
  );
}

/**
 * Shows the tax split as it is stored on the expense; nothing is added up or worked out from the
 * rate here.
 */
function GstLines({ expense }: { expense: ExpenseResponse }) {
  const { taxType, txType, gst, totalAmount } = expense;
  // Asked for before the heads are chosen, and so also for an "inter" expense that won't show it,
  // because a hook has to run on every render in the same order.
  const sgst = useSgstLabel("SGST");
  // An "inter" expense has the single head IGST; any other `txType` shows CGST and the second head
  // side by side. With 90 in each of the two, there are two lines of 90 and not one of 180. The
  // names also serve as React keys, so they have to differ.
  const heads =
    txType === "inter"
      ? [["IGST", gst.igst] as const]
      : [["CGST", gst.cgst] as const, [sgst, gst.sgst] as const];
  return (
    <>
      <DetailFacts
        of={[
          ["purchasing.taxType.label", translate(`purchasing.taxType.${taxType}`)],
          ["expenses.modal.baseAmount", formatRupees(gst.baseAmount)],
        ]}
      />
      {heads.map(([name, amount]) => (
        <DetailValue key={name} label={name} value={formatRupees(amount)} />
      ))}
      <DetailValue label={totalLabel(expense)} value={formatRupees(totalAmount)} />
    </>
  );
}

/**
 * Reads the expense again by its id for the terms. Until that arrives, or if it brings no data,
 * the expense from the list stands in and the block is drawn without waiting.
 */
function ScheduleTerms({ expense }: { expense: ExpenseResponse }) {
  // Lists leave the schedule's terms out.
  const { data: full = expense } = useRead(api.expenses.get, expense.id);
  // Each of these may be missing, so the facts below test a value before it is translated or
  // formatted. A schedule without an end date passes the empty value on instead of a formatted
  // date.
  const { recurringFrequency: frequency, recurringNextDueDate: nextDue, recurringEndDate: end } = full;
  return (
    <DetailBlock
      label={translate("expenses.modal.recurring")}
      facts={[
        [
          "expenses.recurring.filterFrequency",
          frequency && translate(RECURRENCE_FREQUENCY_LABELS[frequency]),
        ],
        ["expenses.recurring.colNextDue", nextDue && formatDayMonthYear(nextDue)],
        ["expenses.form.endDate", end && formatDayMonthYear(end)],
      ]}
    />
  );
}

/**
 * A component of its own so that the read can depend on there being a schedule: a hook can't be
 * called conditionally inside `Overview`, but this component can be mounted conditionally. Loading
 * and failure are left to `RecurringPayments`, which gets the whole query.
 */
function SchedulePayments({ scheduleId }: { scheduleId: string }) {
  return <RecurringPayments isPreview history={useRead(api.expenses.recurring.history, scheduleId)} />;
}
