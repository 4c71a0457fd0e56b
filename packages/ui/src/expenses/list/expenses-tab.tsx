/*
 * Shows the expense list with its tools, row buttons and footer, and opens the dialogs that act on
 * one expense. The row buttons and the detail modal share their handlers, so an action runs the
 * same way from either place. Paying stores the expense in state, which mounts the pay dialog;
 * deleting and voiding put a question through askDeed, which is given the API call to run; editing
 * leaves for another route. Voiding is offered through the modal alone. The list, its filters and
 * the modal's tab belong to the parent.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import type { ExpenseResponse } from "#shared/accounting/expenses.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { EarlierMonthNote } from "#ui/data/earlier-month.tsx";
import type { useExpenses } from "#ui/data/expenses.ts";
import type { Rows } from "#ui/data/last-answer.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { useOpenedRecord } from "#ui/kit/record/use-opened-record.ts";
import { formatRupees, formatRupeesRounded } from "#ui/lib/money-format.ts";
import { RecordList, type ShownList } from "#ui/lists/record-list.tsx";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CategoriesButton } from "../category-mark.tsx";
import { ExpenseDetailModal, type ExpenseTab } from "../detail/expense-modal.tsx";
import { PayExpenseDialog } from "../detail/pay-expense-dialog.tsx";
import { expenseCount } from "../labels.ts";
import type { expenseList } from "./expense-list.tsx";

const GUIDE = "expenses.expense-list";

interface ExpensesTabProps {
  /**
   * Derived from expenseList itself, so a changed filter or row type there shows up here as a type
   * error.
   */
  shown: ShownList<ReturnType<typeof expenseList>>;
  list: Rows<typeof useExpenses>;
  detailTab: ExpenseTab;
  onDetailTab: (tab: ExpenseTab) => void;
}

export function ExpensesTab({ shown, list, detailTab, onDetailTab }: ExpensesTabProps) {
  const navigate = useNavigate();
  // These three decide on the row buttons only; the modal is handed its callbacks whatever they
  // say.
  const canPay = usePermission("accounting.payable.pay");
  const canEdit = usePermission("expenses.edit");
  const canDelete = usePermission("expenses.void");
  // Undefined until the first page is there, and the footer then shows no totals.
  const summary = list.firstPage?.summary;
  // One object serves both sides: RecordList gets it as its opening, and the modal takes the
  // opened expense, close and step from it.
  const detail = useOpenedRecord(list.rows);
  // Holds the expense itself and not its id, so the pay dialog stays up after the profile is
  // closed, and also if the row drops out of the list. Null means no dialog.
  const [paid, setPaid] = useState<ExpenseResponse | null>(null);
  /** Over the list: the profile is closed first. */
  const ask = (about: (expense: ExpenseResponse) => unknown) => (expense: ExpenseResponse) => {
    // For instance, ask(setPaid) gives a handler that closes the profile and then sets paid, which
    // mounts the pay dialog with the list behind it.
    detail.close();
    // The expense comes from the argument and not from detail, so it is still at hand after the
    // close.
    about(expense);
  };
  // Not wrapped in ask, as it leaves the screen instead of opening something over the list. The
  // void drops what navigate returns, which may be a promise.
  const edit = (id: string) => void navigate(EXPENSE_ROUTES.edit(id));

  return (
    <>
      <RecordList
        shown={shown}
        list={list}
        opening={detail}
        tools={
          <>
            <CategoriesButton guide={`${GUIDE}.categories-btn`} />
            <Button type="button" variant="subtle" disabled icon="exportTray" guide={`${GUIDE}.export-btn`}>
              {translate("common.export")}
            </Button>
          </>
        }
        actions={(expense) => {
          // Paying and deleting need a pending expense, and editing needs one that is not void. A
          // paid expense thus has no delete button; the way to withdraw it is to void it from its
          // profile.
          const isPending = expense.status === "pending";
          return (
            <>
              {isPending && canPay && (
                <IconButton
                  icon="recordPayment"
                  label={translate("expenses.payModal.submit")}
                  onClick={() => ask(setPaid)(expense)}
                  guide={`${GUIDE}.row-mark-paid`}
                />
              )}
              <IconButton
                icon="eyeShow"
                label={translate("common.view")}
                onClick={() => detail.open(expense)}
                guide={`${GUIDE}.row-view`}
              />
              {canEdit && expense.status !== "void" && (
                <IconButton
                  icon="edit"
                  label={translate("common.edit")}
                  onClick={() => edit(expense.id)}
                  guide={`${GUIDE}.row-edit`}
                />
              )}
              {isPending && canDelete && (
                <IconButton
                  danger
                  icon="trash"
                  label={translate("expenses.list.delete")}
                  onClick={() => ask(deleteExpense)(expense)}
                  guide={`${GUIDE}.row-delete`}
                />
              )}
            </>
          );
        }}
        footer={
          <LoadMoreFooter list={list} loadMoreGuide={`${GUIDE}.load-more`}>
            {summary &&
              `${expenseCount(summary.count)} · ${formatRupeesRounded(summary.totalAmount)} ${translate("expenses.list.total")}`}
          </LoadMoreFooter>
        }
      />
      {detail.opened && (
        <ExpenseDetailModal
          expense={detail.opened}
          tab={detailTab}
          onTab={onDetailTab}
          onClose={detail.close}
          onStep={detail.step}
          onEdit={edit}
          onPay={ask(setPaid)}
          onDelete={ask(deleteExpense)}
          onVoid={ask(voidExpense)}
        />
      )}
      {paid && <PayExpenseDialog expense={paid} onClose={() => setPaid(null)} />}
    </>
  );
}

/**
 * Shows which expense a delete or void question is about. The amount goes through formatRupees and
 * not the rounded form used in the list, and the description wraps instead of being cut, so the
 * user confirms against the full details.
 */
const ExpenseInQuestion = ({ expense }: { expense: ExpenseResponse }) => (
  <div className="rounded-(--radius) border border-line px-3 py-2 text-body">
    <div className="flex justify-between gap-4 font-semibold">
      <span className="input-mono">{expense.reference}</span>
      {formatRupees(expense.totalAmount)}
    </div>
    <p className="break-words text-ink-2">
      {expense.description} · {formatDayMonthYear(expense.expenseDate)}
    </p>
  </div>
);

/** For one that was entered by mistake and not paid. */
const deleteExpense = (expense: ExpenseResponse) =>
  askDeed({
    title: translate("expenses.delete.title"),
    text: (
      <>
        <ExpenseInQuestion expense={expense} />
        <p>{translate("expenses.delete.body")}</p>
      </>
    ),
    // Handed over as a function, so that putting the question sends nothing by itself.
    run: () => api.expenses.delete(expense.id),
    done: translate("expenses.delete.done", { reference: expense.reference }),
    guide: "expenses.delete.confirm-btn",
    cancelGuide: "expenses.delete.cancel-btn",
  });

/** For one that was paid: it stays on record. */
const voidExpense = (expense: ExpenseResponse) =>
  askDeed({
    title: translate("expenses.void.title"),
    text: (
      <>
        <ExpenseInQuestion expense={expense} />
        <p>{translate("expenses.void.body")}</p>
        <EarlierMonthNote date={expense.expenseDate} />
      </>
    ),
    confirmLabel: translate("expenses.void.action"),
    asksReason: { label: translate("expenses.void.reason"), longest: 300, guide: "expenses.void.reason" },
    // Gets the text asked for under asksReason and sends it along with the id. Deletion asks for
    // no reason and sends none.
    run: (reason) => api.expenses.void(expense.id, { reason }),
    done: translate("expenses.void.done", { reference: expense.reference }),
    guide: "expenses.void.confirm-btn",
  });
