/*
 * Asks for confirmation before an expense is deleted or voided, and sends the request from the
 * answer. Both questions show the same card with reference, amount, description and date, so that
 * the right expense can be recognised. Voiding also asks for a reason and adds a note that depends
 * on the expense's date.
 */
import type { ExpenseResponse } from "#shared/accounting/expenses.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { EarlierMonthNote } from "#ui/data/earlier-month.tsx";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

/**
 * Reads nothing from the server: it shows the expense as the caller had it when the question was
 * opened.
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
export const deleteExpense = (expense: ExpenseResponse) =>
  askDeed({
    title: translate("expenses.delete.title"),
    text: (
      <>
        <ExpenseInQuestion expense={expense} />
        <p>{translate("expenses.delete.body")}</p>
      </>
    ),
    confirmLabel: translate("common.delete"),
    // Wrapped in a function so that building the question sends nothing. The success text below is
    // filled in beforehand, so it names the reference from the expense passed in and not from the
    // reply.
    run: () => api.expenses.delete(expense.id),
    done: fillPlaceholders(translate("expenses.delete.done"), { reference: expense.reference }),
    guide: "expenses.delete.confirm-btn",
    cancelGuide: "expenses.delete.cancel-btn",
  });

/** For one that was paid: it stays on record. */
export const voidExpense = (expense: ExpenseResponse) =>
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
    // The reason comes from the field described by asksReason, limited there to 300, and is the
    // whole body of the request; the expense is named by the path alone.
    run: (reason) => api.expenses.void(expense.id, { reason }),
    done: fillPlaceholders(translate("expenses.void.done"), { reference: expense.reference }),
    guide: "expenses.void.confirm-btn",
  });
