/*
 * Requests for the shop's expenses, with their categories and recurring schedules as nested
 * groups. An expense comes about in two ways, directly through `create` or from a schedule through
 * `recurring.record`, and both answer with the same `ExpenseResponse`. From there it is settled,
 * changed, voided or deleted by its own id.
 */
import type {
  CreateExpenseCategorySchema,
  CreateExpenseSchema,
  CreateRecurringExpenseSchema,
  ExpenseCategoryResponse,
  ExpenseListTotals,
  ExpenseNextReference,
  ExpenseResponse,
  ListExpensesQuery,
  ListRecurringExpensesQuery,
  RecordRecurringExpenseSchema,
  RecurringExpenseHistory,
  RecurringExpenseResponse,
  SettleExpenseSchema,
  UpdateExpenseCategorySchema,
  UpdateExpenseSchema,
  UpdateRecurringExpenseSchema,
  VoidExpenseSchema,
} from "#shared/accounting/expenses.ts";
import { end, type Filters, get, type Page, patch, path, post, remove, type Sent } from "../calls.ts";

export const expenses = {
  // The second type argument says that the page brings totals beside its rows.
  list: (filters?: Filters<ListExpensesQuery>) =>
    get<Page<ExpenseResponse, ExpenseListTotals>>(path`/expenses`, filters),
  get: (id: string) => get<ExpenseResponse>(path`/expenses/${id}`),
  // Shares its form of path with `get`: an id of "next-reference" would lead to the same place.
  nextReference: () => get<ExpenseNextReference>(path`/expenses/next-reference`),
  create: (expense: Sent<typeof CreateExpenseSchema>) => post<ExpenseResponse>(path`/expenses`, expense),
  update: (id: string, changes: Sent<typeof UpdateExpenseSchema>) =>
    patch<ExpenseResponse>(path`/expenses/${id}`, changes),
  // Names no reply type, so the voided expense has to be fetched again to show its new state.
  void: (id: string, reason: Sent<typeof VoidExpenseSchema>) => end(path`/expenses/${id}`, "void", reason),
  delete: (id: string) => remove(path`/expenses/${id}`),
  settle: (id: string, payment: Sent<typeof SettleExpenseSchema>) =>
    post<ExpenseResponse>(path`/expenses/${id}/settle`, payment),

  categories: {
    // Sends `includeInactive` even when it is false, unlike `priceTiers.list`, which leaves its
    // flag out.
    list: (includeInactive = false) =>
      get<ExpenseCategoryResponse[]>(path`/expenses/categories`, { includeInactive }),
    create: (category: Sent<typeof CreateExpenseCategorySchema>) =>
      post<ExpenseCategoryResponse>(path`/expenses/categories`, category),
    update: (id: string, changes: Sent<typeof UpdateExpenseCategorySchema>) =>
      patch<ExpenseCategoryResponse>(path`/expenses/categories/${id}`, changes),
    delete: (id: string) => remove(path`/expenses/categories/${id}`),
  },

  recurring: {
    list: (filters?: Filters<ListRecurringExpensesQuery>) =>
      get<Page<RecurringExpenseResponse>>(path`/expenses/recurring`, filters),
    get: (id: string) => get<RecurringExpenseResponse>(path`/expenses/recurring/${id}`),
    create: (schedule: Sent<typeof CreateRecurringExpenseSchema>) =>
      post<RecurringExpenseResponse>(path`/expenses/recurring`, schedule),
    update: (id: string, changes: Sent<typeof UpdateRecurringExpenseSchema>) =>
      patch<RecurringExpenseResponse>(path`/expenses/recurring/${id}`, changes),
    delete: (id: string) => remove(path`/expenses/recurring/${id}`),
    // The id is the schedule's but the reply is an expense, so a screen showing the schedule or
    // its history needs to read those again.
    record: (id: string, payment: Sent<typeof RecordRecurringExpenseSchema>) =>
      post<ExpenseResponse>(path`/expenses/recurring/${id}/record`, payment),
    history: (id: string) => get<RecurringExpenseHistory>(path`/expenses/recurring/${id}/history`),
  },
};
