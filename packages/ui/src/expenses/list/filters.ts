/*
 * Turns what a list's controls hold into the filters for its data hook. Both builders leave a
 * filter undefined when it is not set, and pass sort and order on unchanged.
 */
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
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";

/**
 * Name lists the filters a builder reads, so a caller that lacks one of them fails to compile.
 */
interface Asked<Sort, Name extends string> {
  sought: string;
  sort: Sort;
  order: SortOrder;
  filters: Readonly<Record<Name, string>>;
}

/** Undefined for "all", and for what an older version has saved and nobody knows any more. */
const chosenOf = <Choice extends string>(choices: readonly Choice[], chosen: string) =>
  choices.find((choice) => choice === chosen);
/**
 * Category ids are data, so there is no fixed list to check them against: every id but "all"
 * passes as it is.
 */
const categoryOf = (id: string) => (id === "all" ? undefined : id);

/**
 * An empty search becomes undefined; status "paid" stays, and "all" is dropped.
 */
export const expenseQuery = ({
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

export const recurringQuery = ({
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
