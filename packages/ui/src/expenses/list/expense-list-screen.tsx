import { useState } from "react";
import { useNavigate } from "react-router";
import {
  EXPENSE_GST_FILTERS,
  EXPENSE_PAYMENT_METHODS,
  EXPENSE_STATUSES,
  type ExpenseSort,
  RECURRENCE_FREQUENCIES,
  RECURRING_STATUSES,
  type RecurringSort,
} from "#shared/accounting/expenses.ts";
import { errorText, isForbiddenError } from "#ui/api/errors.ts";
import {
  type ExpenseFilters,
  type RecurringFilters,
  useExpenseCategories,
  useExpenses,
  useRecurringExpenses,
} from "#ui/data/expenses.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { useRecordList } from "#ui/lists/record-list.tsx";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import { usePermission } from "#ui/session/permissions.ts";
import type { ExpenseTab } from "../detail/expense-modal.tsx";
import type { RecurringTab } from "../detail/recurring-modal.tsx";
import { expenseCount } from "../labels.ts";
import { expenseList } from "./expense-list.tsx";
import { ExpensesTab } from "./expenses-tab.tsx";
import { isDue, recurringList } from "./recurring-list.tsx";
import { RecurringExpensesTab } from "./recurring-tab.tsx";

const GUIDE = "expenses.expense-list";

/** What the shop spends, and the costs that come again. */
export function ExpenseListScreen() {
  const navigate = useNavigate();
  const canCreate = usePermission("expenses.create");
  const [tab, setTab] = useLeftState<"expenses" | "recurring">("expenses.tab", "expenses");

  // Both tabs are held here, so that each is as it was left.
  const categories = useExpenseCategories().data ?? [];
  const shownExpenses = useRecordList(expenseList(categories));
  const shownRecurring = useRecordList(recurringList(categories));
  const [expenseTab, setExpenseTab] = useState<ExpenseTab>("overview");
  const [scheduleTab, setScheduleTab] = useState<RecurringTab>("overview");
  const expenses = useRows(useExpenses(expenseQuery(shownExpenses.state)));
  const recurring = useRows(useRecurringExpenses(recurringQuery(shownRecurring.state)));

  const { error } = tab === "expenses" ? expenses : recurring;
  const isRefused = isForbiddenError(error);
  const summary = expenses.firstPage?.summary;
  const dueCount = recurring.rows.filter(isDue).length;
  usePageHeader({ title: translate("expenses.list.title"), meta: summary && expenseCount(summary.count) });

  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <ListTabBar>
        <TabPill
          label={translate("expenses.list.tabExpenses")}
          active={tab === "expenses"}
          onClick={() => setTab("expenses")}
          guide={`${GUIDE}.tab-expenses`}
        />
        <TabPill
          label={translate("expenses.list.tabRecurring")}
          count={dueCount || undefined}
          tone="amber"
          active={tab === "recurring"}
          onClick={() => setTab("recurring")}
          guide={`${GUIDE}.tab-recurring`}
        />
        {canCreate && (
          <ListCreateButton
            label={translate("expenses.list.newExpense")}
            onClick={() => void navigate(EXPENSE_ROUTES.new)}
            guide={`${GUIDE}.new-expense-btn`}
          />
        )}
      </ListTabBar>
      {isRefused && <ListNotice failed title={errorText(error)} />}
      {!isRefused &&
        (tab === "expenses" ? (
          <ExpensesTab
            shown={shownExpenses}
            list={expenses}
            detailTab={expenseTab}
            onDetailTab={setExpenseTab}
          />
        ) : (
          <RecurringExpensesTab
            shown={shownRecurring}
            list={recurring}
            detailTab={scheduleTab}
            onDetailTab={setScheduleTab}
          />
        ))}
    </div>
  );
}

interface Asked<Sort, Name extends string> {
  sought: string;
  sort: Sort;
  order: SortOrder;
  filters: Readonly<Record<Name, string>>;
}

/** Undefined for "all", and for what an older version has saved and nobody knows any more. */
const chosenOf = <Choice extends string>(choices: readonly Choice[], chosen: string) =>
  choices.find((choice) => choice === chosen);
const categoryOf = (id: string) => (id === "all" ? undefined : id);

const expenseQuery = ({
  sought,
  sort,
  order,
  filters,
}: Asked<ExpenseSort, "status" | "categoryId" | "paymentMethod" | "gst">): ExpenseFilters => ({
  search: sought || undefined,
  status: chosenOf(EXPENSE_STATUSES, filters.status),
  categoryId: categoryOf(filters.categoryId),
  paymentMethod: chosenOf(EXPENSE_PAYMENT_METHODS, filters.paymentMethod),
  gst: chosenOf(EXPENSE_GST_FILTERS, filters.gst),
  sort,
  order,
});

const recurringQuery = ({
  sought,
  sort,
  order,
  filters,
}: Asked<RecurringSort, "status" | "categoryId" | "frequency">): RecurringFilters => ({
  search: sought || undefined,
  status: chosenOf(RECURRING_STATUSES, filters.status),
  categoryId: categoryOf(filters.categoryId),
  frequency: chosenOf(RECURRENCE_FREQUENCIES, filters.frequency),
  sort,
  order,
});
