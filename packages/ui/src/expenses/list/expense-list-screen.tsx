/*
 * Shows one-off and recurring expenses as two tabs under a common page header. The categories feed
 * both list definitions, each definition's query feeds its data hook, and the rows go down to the
 * tab that is drawn. Both queries run whichever tab is up. When the drawn list is refused, a
 * notice takes the place of its tab, while the tab bar stays.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import { errorText, isForbiddenError } from "#ui/api/errors.ts";
import { useExpenseCategories, useExpenses, useRecurringExpenses } from "#ui/data/expenses.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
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
  // The definition is built anew on each render, so the category filter gains its options once the
  // categories have loaded. Until then it offers "all" alone.
  const shownExpenses = useRecordList(expenseList(categories));
  const shownRecurring = useRecordList(recurringList(categories));
  // The modal is mounted only while a record is open, so the tab chosen in it is kept here to
  // outlast its closing.
  const [expenseTab, setExpenseTab] = useState<ExpenseTab>("overview");
  const [scheduleTab, setScheduleTab] = useState<RecurringTab>("overview");
  const expenses = useRows(useExpenses(shownExpenses.query));
  // Asked for even while the expenses tab is up, because the count on the other tab's pill comes
  // from these rows.
  const recurring = useRows(useRecurringExpenses(shownRecurring.query));

  // Only the drawn tab's error counts, so a refusal of one list does not hide the other.
  const { error } = tab === "expenses" ? expenses : recurring;
  const isRefused = isForbiddenError(error);
  const summary = expenses.firstPage?.summary;
  // Counts within the rows the list now holds. A count of 0 is handed to the pill as undefined.
  const dueCount = recurring.rows.filter(isDue).length;
  // The count is that of the expenses list on either tab. It is left out until the first page
  // brings a summary.
  usePageHeader({ title: translate("words.expenses"), meta: summary && expenseCount(summary.count) });

  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <ListTabBar>
        <TabPill
          label={translate("words.expenses")}
          active={tab === "expenses"}
          onClick={() => setTab("expenses")}
          guide={`${GUIDE}.tab-expenses`}
        />
        <TabPill
          label={translate("expenses.modal.recurring")}
          count={dueCount || undefined}
          tone="amber"
          active={tab === "recurring"}
          onClick={() => setTab("recurring")}
          guide={`${GUIDE}.tab-recurring`}
        />
        {canCreate && (
          <ListCreateButton
            label={translate("nav.newExpense")}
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
