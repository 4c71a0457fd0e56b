import { useState } from "react";
import { useNavigate } from "react-router";
import type { ExpenseCategoryResponse, ExpenseResponse, ExpenseSort } from "#shared/accounting/expenses.ts";
import type { Rows } from "#ui/data/answer.ts";
import type { useExpenses } from "#ui/data/expenses.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListPane } from "#ui/kit/list/bars.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import type { ListState } from "#ui/kit/list/list-state.ts";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import type { Ticks } from "#ui/kit/list/ticks.tsx";
import { useOpenedRecord } from "#ui/kit/record/use-opened-record.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import { DeleteExpenseDialog } from "../detail/delete-expense-dialog.tsx";
import { ExpenseDetailModal, type ExpenseTab } from "../detail/expense-modal.tsx";
import { PayExpenseDialog } from "../detail/pay-expense-dialog.tsx";
import { expenseCount } from "../labels.ts";
import { CategoriesButton } from "./categories-button.tsx";
import { ExpenseTable } from "./expense-table.tsx";
import { ExpenseFilterPanel } from "./filter-panels.tsx";
import { EXPENSE_SORT_OPTIONS, type ExpenseListFilters } from "./filters.ts";

const GUIDE = "expenses.expense-list.";

interface ExpensesTabProps {
  state: ListState<ExpenseListFilters, ExpenseSort>;
  list: Rows<typeof useExpenses>;
  categories: readonly ExpenseCategoryResponse[];
  ticks: Ticks;
  detailTab: ExpenseTab;
  onDetailTab: (tab: ExpenseTab) => void;
}

export function ExpensesTab(props: ExpensesTabProps) {
  const { state, list, categories, ticks, detailTab, onDetailTab } = props;
  const navigate = useNavigate();
  const expenses = list.rows;
  const summary = list.firstPage?.summary;
  const detail = useOpenedRecord(expenses);
  const [asked, setAsked] = useState<{ to: "pay" | "delete"; expense: ExpenseResponse } | null>(null);
  const forget = () => setAsked(null);
  const ask = (to: "pay" | "delete") => (expense: ExpenseResponse) => {
    detail.close();
    setAsked({ to, expense });
  };
  const edit = (id: string) => void navigate(EXPENSE_ROUTES.edit(id));

  return (
    <div ref={detail.listRef} className="flex min-h-0 min-w-0 flex-1 flex-col">
      <ListBar
        state={state}
        searchLabel={translate("expenses.list.searchPlaceholder")}
        filterPanel={(panel) => <ExpenseFilterPanel {...panel} categories={categories} guide={GUIDE} />}
        sorts={EXPENSE_SORT_OPTIONS}
        guide="expenses.expense-list"
      >
        <CategoriesButton guide={`${GUIDE}categories-btn`} />
        <Button
          type="button"
          variant="subtle"
          disabled
          leftIcon={<Icon name="exportTray" />}
          {...guideId(`${GUIDE}export-btn`)}
        >
          {translate("expenses.list.export")}
        </Button>
      </ListBar>
      <ListPane>
        <Answered isCurrent={list.isCurrent}>
          <ExpenseTable
            list={list}
            expenses={expenses}
            openedId={detail.opened?.id}
            isNarrowed={state.isNarrowed}
            ticks={ticks}
            onOpen={detail.open}
            onEdit={edit}
            onPay={ask("pay")}
            onDelete={ask("delete")}
          />
        </Answered>
        <LoadMoreFooter list={list} loadMoreGuide={`${GUIDE}load-more`}>
          {summary &&
            `${expenseCount(summary.count)} · ${formatRupeesRounded(summary.totalAmount)} ${translate("expenses.list.total")}`}
        </LoadMoreFooter>
      </ListPane>
      {detail.opened && (
        <ExpenseDetailModal
          expense={detail.opened}
          tab={detailTab}
          onTab={onDetailTab}
          onClose={detail.close}
          onStep={detail.step}
          onEdit={edit}
          onPay={ask("pay")}
          onDelete={ask("delete")}
        />
      )}
      {asked?.to === "pay" && <PayExpenseDialog expense={asked.expense} onClose={forget} onPaid={forget} />}
      {asked?.to === "delete" && (
        <DeleteExpenseDialog expense={asked.expense} onClose={forget} onDeleted={forget} />
      )}
    </div>
  );
}
