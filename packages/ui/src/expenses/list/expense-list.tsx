/*
 * Describes the expense list as data for the shared record list: its texts, cells, filters and
 * sorts. The description is a function of the categories, since their names and colours become
 * filter options, while the rows come in later through the cell functions. The filters offer less
 * than a row can hold: there is no option for void expenses and none for "cheque". The list starts
 * with the latest date first.
 */
import {
  EXPENSE_PAYMENT_METHODS,
  type ExpenseCategoryResponse,
  type ExpenseResponse,
  type ListExpensesQuery,
} from "#shared/accounting/expenses.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { listOf } from "#ui/lists/record-list.tsx";
import { CategoryName, CategoryTile } from "../category-mark.tsx";
import { ExpenseStatusPill } from "../status-pill.tsx";

/**
 * The choice that stands for no filter, put first in each filter's options. Its label is
 * translated once, when the module loads, whereas the labels inside expenseList are translated at
 * each call.
 */
export const ALL = { value: "all", label: translate("words.all") } as const;

/**
 * A category { id: "c1", name: "Rent" } becomes the option { value: "c1", label: "Rent" } with its
 * colour as the dot, so a renamed category keeps its filter value. With no categories the options
 * are just ALL. The id "category" is the name that firstRow uses in the panel settings, while
 * expenseList holds this filter under the key categoryId.
 */
export const categoryFilter = (categories: readonly ExpenseCategoryResponse[]) => ({
  id: "category",
  label: translate("words.category"),
  isOfShop: true as const,
  options: [ALL, ...categories.map(({ id, name, color }) => ({ value: id, label: name, dot: color }))],
});

/** What the shop spends. */
export const expenseList = (categories: readonly ExpenseCategoryResponse[]) =>
  listOf<ExpenseResponse, ListExpensesQuery>()({
    id: "expenses",
    guide: "expenses.expense-list",
    guides: { row: undefined },
    title: translate("words.expenses"),
    searchLabel: translate("expenses.list.searchPlaceholder"),
    loadError: translate("expenses.list.loadError"),
    empty: {
      icon: "expense",
      title: translate("expenses.list.emptyTitle"),
      hint: translate("expenses.list.emptyBody"),
      noMatch: translate("expenses.list.noResults"),
    },
    ticks: { all: translate("expenses.list.selectAll") },
    rows: "tall",
    actionsWidth: 132,
    // The same reference that opens the lead cell, so a row goes by one name in both places.
    nameOf: (expense) => expense.reference,
    lead: {
      label: translate("expenses.list.colExpense"),
      width: 170,
      // The repeat badge is shown only for an expense with a recurringExpenseId. The min-w-0 lets
      // the text block shrink below its content's width; without it a long description would widen
      // the cell instead of being cut. The title attribute keeps the full text within reach.
      cell: (expense) => (
        <div className="flex items-center gap-2">
          <CategoryTile color={expense.categoryColor} />
          <div className="min-w-0">
            <div className="flex items-center gap-2">
              <span className="input-mono font-medium">{expense.reference}</span>
              {expense.recurringExpenseId && (
                <ToneBadge className="h-4">
                  <Icon name="repeat" size={12} />
                  {translate("expenses.modal.recurring")}
                </ToneBadge>
              )}
            </div>
            <div className="truncate text-label text-ink-2" title={expense.description}>
              {expense.description}
            </div>
          </div>
        </div>
      ),
    },
    hasFixedColumns: true,
    columns: {
      category: {
        label: translate("words.category"),
        width: 96,
        // Only the first tag is shown: ["rent", "shop"] gives a badge with "rent". An empty array
        // leaves firstTag undefined, and then there is no badge.
        cell: ({ categoryColor, categoryName, tags: [firstTag] }) => (
          <>
            <CategoryName color={categoryColor} name={categoryName} />
            {firstTag && (
              <ToneBadge className="mt-0.5 h-4 max-w-full">
                <span className="truncate" title={firstTag}>
                  {firstTag}
                </span>
              </ToneBadge>
            )}
          </>
        ),
      },
      date: {
        label: translate("words.date"),
        width: 92,
        cell: (expense) => formatDayMonthYear(expense.expenseDate),
      },
      amount: {
        label: translate("words.amount"),
        width: 84,
        isAmount: true,
        // The second line goes by taxType and not by the sum: "no_gst" shows the text for no GST,
        // and every other type shows the tax amount, even when that is 0.
        cell: ({ totalAmount, taxType, gst }) => (
          <>
            <div className="font-medium">{formatRupeesRounded(totalAmount)}</div>
            <div className="text-label text-ink-3">
              {taxType === "no_gst"
                ? translate("expenses.list.noGst")
                : `${translate("words.gst")} ${formatRupeesRounded(gst.taxAmount)}`}
            </div>
          </>
        ),
      },
      payment: {
        label: translate("words.payment"),
        width: 98,
        // The key is put together from the method, so "cheque" reads expenses.payment.cheque. A
        // new payment method needs a catalog text under the same pattern.
        cell: (expense) => translate(`expenses.payment.${expense.paymentMethod}`),
      },
      status: {
        label: translate("words.status"),
        width: 76,
        cell: (expense) => <ExpenseStatusPill status={expense.status} />,
      },
    },
    filterPanel: {
      title: translate("expenses.filter.title"),
      applyLabel: translate("common.apply"),
      firstRow: "category",
      keepsOnClose: true,
    },
    filters: {
      status: {
        label: translate("expenses.filter.paymentStatus"),
        options: [
          ALL,
          { value: "paid", label: translate("expenses.status.paid"), dot: "var(--success-ink)" },
          { value: "pending", label: translate("expenses.status.pending"), dot: "var(--warning-ink)" },
        ],
      },
      categoryId: categoryFilter(categories),
      paymentMethod: {
        id: "payment",
        label: translate("expenses.filter.paymentMethod"),
        options: [
          ALL,
          ...EXPENSE_PAYMENT_METHODS.filter((method) => method !== "cheque").map((method) => ({
            value: method,
            label: translate(`expenses.payment.${method}`),
          })),
        ],
      },
      gst: {
        label: translate("words.gst"),
        options: [
          ALL,
          { value: "with_gst", label: translate("expenses.filter.withGst") },
          { value: "no_gst", label: translate("expenses.list.noGst") },
        ],
      },
    },
    sorts: [
      { field: "date", labelKey: "words.date" },
      { field: "amount", labelKey: "words.amount" },
      { field: "ref", labelKey: "expenses.modal.reference" },
      { field: "category", labelKey: "words.category" },
    ],
    first: { sort: "date", order: "desc" },
  });
