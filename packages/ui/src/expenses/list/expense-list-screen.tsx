import { useState } from "react";
import { useNavigate } from "react-router";
import type { ExpenseSort, RecurringSort } from "#shared/accounting/expenses.ts";
import { errorText, isForbiddenError } from "#ui/api/errors.ts";
import { useRows } from "#ui/data/answer.ts";
import { useExpenseCategories, useExpenses, useRecurringExpenses } from "#ui/data/expenses.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { useListState } from "#ui/kit/list/list-state.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { useTicks } from "#ui/kit/list/ticks.tsx";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { isDueSoon } from "../dates.ts";
import type { ExpenseTab } from "../detail/expense-modal.tsx";
import type { RecurringTab } from "../detail/recurring-modal.tsx";
import { expenseCount } from "../labels.ts";
import { ExpensesTab } from "./expenses-tab.tsx";
import {
  EXPENSE_FILTER_DEFAULTS,
  type ExpenseListFilters,
  expenseQuery,
  RECURRING_FILTER_DEFAULTS,
  type RecurringListFilters,
  recurringQuery,
} from "./filters.ts";
import { RecurringExpensesTab } from "./recurring-tab.tsx";

const GUIDE = "expenses.expense-list";

/** What the shop spends, and the costs that come again. */
export function ExpenseListScreen() {
  const navigate = useNavigate();
  const canCreate = usePermission("expenses.create");
  const [tab, setTab] = useLeftState<"expenses" | "recurring">("expenses.tab", "expenses");

  // Both tabs are held here, so that each is as it was left.
  const expenseState = useListState<ExpenseListFilters, ExpenseSort>("expenses", {
    sort: "date",
    order: "desc",
    filters: EXPENSE_FILTER_DEFAULTS,
  });
  const recurringState = useListState<RecurringListFilters, RecurringSort>("expenses-recurring", {
    sort: "nextDue",
    order: "asc",
    filters: RECURRING_FILTER_DEFAULTS,
  });
  const ticks = useTicks();
  const [expenseTab, setExpenseTab] = useState<ExpenseTab>("overview");
  const [scheduleTab, setScheduleTab] = useState<RecurringTab>("overview");
  const expenses = useRows(useExpenses(expenseQuery(expenseState)));
  const recurring = useRows(useRecurringExpenses(recurringQuery(recurringState)));
  const categories = useExpenseCategories().data ?? [];

  const { error } = tab === "expenses" ? expenses : recurring;
  const isRefused = isForbiddenError(error);
  const summary = expenses.firstPage?.summary;
  const dueCount = recurring.rows.filter(
    (schedule) => schedule.status === "active" && isDueSoon(schedule),
  ).length;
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
            state={expenseState}
            list={expenses}
            categories={categories}
            ticks={ticks}
            detailTab={expenseTab}
            onDetailTab={setExpenseTab}
          />
        ) : (
          <RecurringExpensesTab
            state={recurringState}
            list={recurring}
            categories={categories}
            detailTab={scheduleTab}
            onDetailTab={setScheduleTab}
          />
        ))}
    </div>
  );
}
