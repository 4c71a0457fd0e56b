/*
 * Defines the list of recurring expenses as one object for listOf: its texts, columns, filters,
 * sorts and the look of a row. The expense categories come in as an argument and are handed to the
 * category filter, while the schedules reach the cell functions one by one. isDue is shared: it
 * tints a row and colours its due text here, and the tab asks it before it offers to record a
 * payment, so these marks change together. The order at the start is by the next due date,
 * ascending.
 */
import type {
  ExpenseCategoryResponse,
  ListRecurringExpensesQuery,
  RecurringExpenseResponse,
} from "#shared/accounting/expenses.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { listOf } from "#ui/lists/record-list.tsx";
import { CategoryName, CategoryTile } from "../category-mark.tsx";
import { dueText, isDueSoon } from "../dates.ts";
import { RECURRENCE_FREQUENCY_LABELS } from "../labels.ts";
import { RecurringStatusPill } from "../status-pill.tsx";
import { ALL, categoryFilter } from "./expense-list.tsx";

/**
 * Tests the status first, so a paused or cancelled schedule is never due, however near its date
 * is. A paused one due tomorrow gives false without isDueSoon being asked.
 */
export const isDue = (schedule: RecurringExpenseResponse) =>
  schedule.status === "active" && isDueSoon(schedule);

/** Reminders of costs that repeat. They post nothing by themselves. */
export const recurringList = (categories: readonly ExpenseCategoryResponse[]) =>
  listOf<RecurringExpenseResponse, ListRecurringExpensesQuery>()({
    id: "expenses-recurring",
    guide: "expenses.expense-list",
    guides: {
      search: "recurring-search-input",
      filter: "recurring-filter-btn",
      sort: "recurring-sort-btn",
      sortPanel: "recurring-sort-panel",
      table: "recurring-table",
      row: undefined,
    },
    title: translate("words.expenses"),
    searchLabel: translate("expenses.recurring.searchPlaceholder"),
    loadError: translate("expenses.recurring.loadError"),
    empty: {
      icon: "repeat",
      title: translate("expenses.recurring.emptyTitle"),
      hint: translate("expenses.recurring.emptyBody"),
      noMatch: translate("expenses.recurring.noResults"),
    },
    rows: "tall",
    // The two looks cannot meet in one row: the faded one needs a status other than active, and
    // isDue needs active. A condition that fails hands false to classList instead of a class name,
    // so an active schedule that is not due gets neither look.
    rowLook: (schedule) =>
      classList(
        schedule.status !== "active" && "opacity-65",
        // The marks of pointer and keys stay stronger.
        isDue(schedule) && "not-[:hover,[data-kb-row-active],[aria-current]]:[--back:var(--warning-soft)]",
      ),
    actionsWidth: 132,
    nameOf: (schedule) => schedule.name,
    lead: {
      label: translate("words.name"),
      width: 196,
      // The min-w-0 lets the text block shrink below the width of its words; without it a flex
      // child keeps its content's width and truncate would cut nothing. The title gives the full
      // name when the line is cut.
      cell: (schedule) => (
        <div className="flex items-center gap-2">
          <CategoryTile color={schedule.categoryColor} />
          <div className="min-w-0">
            <div className="truncate font-medium" title={schedule.name}>
              {schedule.name}
            </div>
            <div className="truncate text-label text-ink-3">{schedule.description}</div>
          </div>
        </div>
      ),
    },
    hasFixedColumns: true,
    columns: {
      category: {
        label: translate("words.category"),
        width: 110,
        cell: (schedule) => <CategoryName color={schedule.categoryColor} name={schedule.categoryName} />,
      },
      frequency: {
        label: translate("expenses.recurring.filterFrequency"),
        width: 84,
        cell: (schedule) => (
          <ToneBadge>{translate(RECURRENCE_FREQUENCY_LABELS[schedule.frequency])}</ToneBadge>
        ),
      },
      amount: {
        label: translate("words.amount"),
        width: 84,
        isAmount: true,
        look: "font-medium",
        cell: (schedule) => formatRupeesRounded(schedule.amount),
      },
      nextDue: {
        label: translate("expenses.recurring.colNextDue"),
        width: 100,
        // Two lines: the date or a dash, and below it how far off the date is or the name of the
        // status. With no next date, a paused schedule shows "-" and its status.
        cell: (schedule) => {
          // A day count of 0 is a real value and must reach dueText, so below it is compared with
          // null and not tested for truth.
          const { nextDueDate, daysUntilDue, status } = schedule;
          // Follows isDue rather than the day count alone, so a paused schedule that still has a
          // near date keeps the quiet colour.
          const look = isDue(schedule) ? "font-medium text-warning-ink" : "text-ink-3";
          return (
            <>
              <div>{nextDueDate ? formatDayMonthYear(nextDueDate) : "-"}</div>
              <div className={classList("text-label", look)}>
                {nextDueDate && daysUntilDue !== null
                  ? dueText(daysUntilDue)
                  : translate(`expenses.recurring.status.${status}`)}
              </div>
            </>
          );
        },
      },
      status: {
        label: translate("words.status"),
        width: 76,
        cell: (schedule) => <RecurringStatusPill status={schedule.status} />,
      },
    },
    filterPanel: {
      title: translate("expenses.recurring.filterTitle"),
      applyLabel: translate("common.apply"),
      firstRow: "status",
      keepsOnClose: true,
      prefix: "recurring-",
    },
    filters: {
      status: {
        label: translate("expenses.recurring.filterStatus"),
        options: [
          ALL,
          {
            value: "active",
            label: translate("expenses.recurring.status.active"),
            dot: "var(--success-ink)",
          },
          { value: "paused", label: translate("expenses.recurring.status.paused"), dot: "var(--ink-3)" },
        ],
      },
      categoryId: categoryFilter(categories),
      frequency: {
        label: translate("expenses.recurring.filterFrequency"),
        options: [
          ALL,
          ...(["weekly", "monthly", "yearly"] as const).map((frequency) => ({
            value: frequency,
            label: translate(RECURRENCE_FREQUENCY_LABELS[frequency]),
          })),
        ],
      },
    },
    sorts: [
      { field: "nextDue", labelKey: "expenses.recurring.colNextDue" },
      { field: "name", labelKey: "words.name" },
      { field: "amount", labelKey: "words.amount" },
      { field: "category", labelKey: "words.category" },
    ],
    first: { sort: "nextDue", order: "asc" },
  });
