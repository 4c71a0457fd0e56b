/*
 * Reads and writes expenses, their categories and the schedules of recurring ones through the API.
 * Lists come in pages. What makes a new record or pays one goes through `useSaveOnce`, together
 * with a way to find what an earlier try has already made, while edits and deletions are sent
 * plainly.
 */
import type {
  ExpenseResponse,
  ListExpensesQuery,
  ListRecurringExpensesQuery,
} from "#shared/accounting/expenses.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { ApiError } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { furtherMoney } from "./further.ts";
import { lookFirst } from "./look-first.ts";
import { shows } from "./once-write.ts";
import { usePages, useRead } from "./reads.ts";
import { type Change, useSaveOnce, useUpdate, useWrite } from "./writes.ts";

/**
 * Paging is left out of the filters: a screen says what it looks for, and the hooks below set the
 * page size.
 */
type ExpenseFilters = Filters<Omit<ListExpensesQuery, "limit" | "cursor" | "withTotal">>;
type RecurringFilters = Filters<Omit<ListRecurringExpensesQuery, "limit" | "cursor" | "withTotal">>;
const EXPENSE_PAGE_SIZE = 50;

export const useExpenses = (filter: ExpenseFilters) =>
  usePages(api.expenses.list, { ...filter, limit: EXPENSE_PAGE_SIZE, withTotal: true });

export const useExpenseCategories = (includeInactive = false) =>
  useRead(api.expenses.categories.list, includeInactive);

export const useRecurringExpenses = (filter: RecurringFilters) =>
  usePages(api.expenses.recurring.list, { ...filter, limit: EXPENSE_PAGE_SIZE });

type NewExpense = Parameters<typeof api.expenses.create>[0];

/**
 * The lookup narrows by category and by a single day, as both ends of the range are the expense's
 * own date. `shows` then keeps the rows that match the rest of the input.
 */
const newExpense = lookFirst(api.expenses.create, async (input: NewExpense) => {
  const { categoryId, expenseDate: day } = input;
  const { items } = await api.expenses.list({ categoryId, dateFrom: day, dateTo: day, limit: 100 });
  return items.filter((row) => shows(row, input));
});

export const useCreateExpense = () =>
  useSaveOnce({
    ...newExpense,
    about: ({ expenseDate, description }) => `expense of ${expenseDate}: ${description}`,
    nameOf: ({ reference }) => reference,
    // With ₹700.00 saved and ₹70.00 entered now, the question names both sums, so that a corrected
    // amount is not taken for the first one.
    further: ({ totalAmount: amount }, again) => furtherMoney([{ amount }], [{ amount: again.totalAmount }]),
    isOfBranch: true,
  });
/** Paid already, an expense refuses a second payment: after a lost reply it is asked whether the first got through. */
export const useSettleExpense = () =>
  useSaveOnce({
    send: ({ id, input }: Change<typeof api.expenses.settle>) => api.expenses.settle(id, input),
    madeBefore: async ({ id }) => {
      const expense = await api.expenses.get(id);
      // Still pending means that no payment got through, so null lets it be sent. In any other
      // state the expense itself stands for the earlier result.
      return expense.status === "pending" ? null : expense;
    },
    about: ({ id }) => `payment of expense ${id}`,
    nameOf: ({ reference }) => reference,
  });

const { categories, recurring } = api.expenses;

/**
 * `true` brings the inactive categories too, so a name held by one of them is found as well. Names
 * must match to the letter.
 */
const newCategory = lookFirst(categories.create, async ({ name }) =>
  (await categories.list(true)).filter((category) => category.name === name),
);
export const useCreateExpenseCategory = () =>
  useSaveOnce({
    ...newCategory,
    about: ({ name }) => `expense category ${name}`,
    nameOf: ({ name }) => name,
  });
export const useUpdateExpenseCategory = () => useUpdate(categories.update);
export const useDeleteExpenseCategory = () => useWrite(categories.delete);

export const useUpdateRecurringExpense = () => useUpdate(recurring.update);

/**
 * `dueDate` is the date the caller saw as due. It is compared with the schedule before recording
 * and is not sent.
 */
type DueExpense = Change<typeof recurring.record> & { dueDate: string | null };

const dueExpense = lookFirst<DueExpense, Pick<ExpenseResponse, "id" | "reference">>(
  async ({ id, input, dueDate }) => {
    // Recorded at another counter meanwhile, this would book the next one, weeks ahead.
    if ((await recurring.get(id)).nextDueDate !== dueDate)
      throw new ApiError("CONFLICT", translate("expenses.recordModal.recordedMeanwhile"), 409);
    return recurring.record(id, input);
  },
  async ({ id, input }) => (await recurring.history(id)).payments.filter((payment) => shows(payment, input)),
);
/** Turns a schedule that has fallen due into an expense. */
export const useRecordRecurringExpense = () =>
  useSaveOnce({
    ...dueExpense,
    about: ({ id }) => `expense of schedule ${id}`,
    nameOf: ({ reference }) => reference,
  });
