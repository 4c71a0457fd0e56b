import { useState } from "react";
import type {
  ExpenseCategoryResponse,
  RecurringExpenseResponse,
  RecurringSort,
} from "#shared/accounting/expenses.ts";
import type { Rows } from "#ui/data/answer.ts";
import type { useRecurringExpenses } from "#ui/data/expenses.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListPane } from "#ui/kit/list/bars.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import type { ListState } from "#ui/kit/list/list-state.ts";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import { useOpenedRecord } from "#ui/kit/record/use-opened-record.ts";
import { EditRecurringDialog } from "../detail/edit-recurring-dialog.tsx";
import { RecordRecurringDialog } from "../detail/record-recurring-dialog.tsx";
import { RecurringDetailModal, type RecurringTab } from "../detail/recurring-modal.tsx";
import { CategoriesButton } from "./categories-button.tsx";
import { RecurringFilterPanel } from "./filter-panels.tsx";
import { RECURRING_SORT_OPTIONS, type RecurringListFilters } from "./filters.ts";
import { RecurringTable } from "./recurring-table.tsx";

const GUIDE = "expenses.expense-list.recurring-";
const GUIDES = {
  search: "recurring-search-input",
  filter: "recurring-filter-btn",
  sort: "recurring-sort-btn",
  sortPanel: "recurring-sort-panel",
};

interface RecurringExpensesTabProps {
  state: ListState<RecurringListFilters, RecurringSort>;
  list: Rows<typeof useRecurringExpenses>;
  categories: readonly ExpenseCategoryResponse[];
  detailTab: RecurringTab;
  onDetailTab: (tab: RecurringTab) => void;
}

/** Reminders of costs that repeat. They post nothing by themselves. */
export function RecurringExpensesTab(props: RecurringExpensesTabProps) {
  const { state, list, categories, detailTab, onDetailTab } = props;
  const schedules = list.rows;
  const detail = useOpenedRecord(schedules);
  const [edited, setEdited] = useState<RecurringExpenseResponse | null>(null);
  const [recorded, setRecorded] = useState<RecurringExpenseResponse | null>(null);

  return (
    <div ref={detail.listRef} className="flex min-h-0 min-w-0 flex-1 flex-col">
      <ListBar
        state={state}
        searchLabel={translate("expenses.recurring.searchPlaceholder")}
        filterPanel={(panel) => <RecurringFilterPanel {...panel} categories={categories} guide={GUIDE} />}
        sorts={RECURRING_SORT_OPTIONS}
        guide="expenses.expense-list"
        guides={GUIDES}
      >
        <CategoriesButton guide={`${GUIDE}categories-btn`} />
      </ListBar>
      <ListPane>
        <Answered isCurrent={list.isCurrent}>
          <RecurringTable
            list={list}
            schedules={schedules}
            openedId={detail.opened?.id}
            isNarrowed={state.isNarrowed}
            onOpen={detail.open}
            onEdit={setEdited}
            onRecord={setRecorded}
          />
        </Answered>
        <LoadMoreFooter list={list}>
          {fillPlaceholders(
            translate(`expenses.recurring.${schedules.length === 1 ? "footerOne" : "footerCount"}`),
            { count: schedules.length },
          )}
        </LoadMoreFooter>
      </ListPane>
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
    </div>
  );
}
