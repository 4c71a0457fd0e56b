import {
  EXPENSE_GST_FILTERS,
  EXPENSE_PAYMENT_METHODS,
  EXPENSE_STATUSES,
  type ExpenseSort,
  RECURRENCE_FREQUENCIES,
  RECURRING_STATUSES,
  type RecurringSort,
} from "#shared/accounting/expenses.ts";
import type { ExpenseFilters, RecurringFilters } from "#ui/data/expenses.ts";
import type { SortOption, SortOrder } from "#ui/kit/list/sort-control.tsx";

/** What a user can save of each list's filters; "all" narrows nothing. */
export const EXPENSE_FILTER_DEFAULTS = { status: "all", categoryId: "all", paymentMethod: "all", gst: "all" };
export type ExpenseListFilters = typeof EXPENSE_FILTER_DEFAULTS;
export const RECURRING_FILTER_DEFAULTS = { status: "all", categoryId: "all", frequency: "all" };
export type RecurringListFilters = typeof RECURRING_FILTER_DEFAULTS;

export const EXPENSE_SORT_OPTIONS: readonly SortOption<ExpenseSort>[] = [
  { field: "date", labelKey: "expenses.sort.date" },
  { field: "amount", labelKey: "expenses.sort.amount" },
  { field: "ref", labelKey: "expenses.sort.ref" },
  { field: "category", labelKey: "expenses.sort.category" },
];
export const RECURRING_SORT_OPTIONS: readonly SortOption<RecurringSort>[] = [
  { field: "nextDue", labelKey: "expenses.recurring.sort.nextDue" },
  { field: "name", labelKey: "expenses.recurring.sort.name" },
  { field: "amount", labelKey: "expenses.sort.amount" },
  { field: "category", labelKey: "expenses.sort.category" },
];

interface Asked<Sort, Filters> {
  sought: string;
  sort: Sort;
  order: SortOrder;
  filters: Filters;
}

/** Undefined for "all", and for what an older version has saved and nobody knows any more. */
const chosenOf = <Choice extends string>(choices: readonly Choice[], chosen: string) =>
  choices.find((choice) => choice === chosen);
const categoryOf = (id: string) => (id === "all" ? undefined : id);

export const expenseQuery = ({
  sought,
  sort,
  order,
  filters,
}: Asked<ExpenseSort, ExpenseListFilters>): ExpenseFilters => ({
  search: sought || undefined,
  status: chosenOf(EXPENSE_STATUSES, filters.status),
  categoryId: categoryOf(filters.categoryId),
  paymentMethod: chosenOf(EXPENSE_PAYMENT_METHODS, filters.paymentMethod),
  gst: chosenOf(EXPENSE_GST_FILTERS, filters.gst),
  sort,
  order,
});

export const recurringQuery = ({
  sought,
  sort,
  order,
  filters,
}: Asked<RecurringSort, RecurringListFilters>): RecurringFilters => ({
  search: sought || undefined,
  status: chosenOf(RECURRING_STATUSES, filters.status),
  categoryId: categoryOf(filters.categoryId),
  frequency: chosenOf(RECURRENCE_FREQUENCIES, filters.frequency),
  sort,
  order,
});
