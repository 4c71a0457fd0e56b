/*
 * Defines the columns of the bill list and what hangs on them. One tuple yields both the column
 * names and their type, and the tables of labels, widths and sort fields are keyed by that type. A
 * user's choice of columns passes through a function that holds back those that cannot be shown at
 * the moment.
 */
import type { BillSort } from "#shared/commerce/bills.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ColumnPrefs, shownColumns } from "#ui/kit/list/column-prefs.ts";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";

/** Names the list in what its users have saved: columns and filters. */
export const BILL_LIST_ID = "bills";

export const BILL_COLUMNS = [
  "number",
  "date",
  "customer",
  "amount",
  "payment",
  "salesperson",
  "gst",
  "margin",
] as const;
/**
 * A new name in the tuple fails to compile until it has a label and a width; the sort table is
 * partial and will not ask for one.
 */
export type BillColumn = (typeof BILL_COLUMNS)[number];

/**
 * The order names hidden columns too, so that each has its place once it is switched on. The
 * spread makes a copy, which leaves the tuple itself untouched.
 */
export const BILL_DEFAULT_COLUMNS: ColumnPrefs<BillColumn> = {
  order: [...BILL_COLUMNS],
  visible: ["number", "date", "customer", "amount", "payment"],
};
/** Named in the choice of columns, but still to come. */
export const BILL_INERT_COLUMNS: readonly BillColumn[] = ["margin"];
/** The first to leave while a bill stands open beside the list. */
const WIDE_COLUMNS: readonly BillColumn[] = ["salesperson", "gst"];

export function shownBillColumns(
  columns: ColumnPrefs<BillColumn>,
  list: { isOffline: boolean; isNarrow: boolean },
): BillColumn[] {
  // The second argument gathers what to hold back. Narrow and offline together give margin,
  // salesperson, gst and salesperson again, so a name can occur twice.
  return shownColumns(columns, [
    ...BILL_INERT_COLUMNS,
    ...(list.isNarrow ? WIDE_COLUMNS : []),
    // The counter's own copy does not know who sold.
    ...(list.isOffline ? ["salesperson"] : []),
  ]);
}

/**
 * These are translated once, when the module loads, whereas the sort options below carry keys.
 */
export const BILL_COLUMN_LABELS: Readonly<Record<BillColumn, string>> = {
  number: translate("billing.bills.colNumber"),
  date: translate("billing.bills.colDate"),
  customer: translate("billing.bills.colCustomer"),
  amount: translate("billing.bills.colAmount"),
  payment: translate("billing.bills.colPayment"),
  salesperson: translate("billing.bills.colSalesperson"),
  gst: translate("billing.bills.colGst"),
  margin: translate("billing.bills.colMargin"),
};

/**
 * A column without an entry yields undefined, which is also what the table passes for every header
 * while offline.
 */
export const BILL_SORTABLE_COLUMNS: Partial<Record<BillColumn, BillSort>> = {
  number: "billNumber",
  date: "date",
  customer: "customerName",
  amount: "total",
};

/** In pixels at 100 % interface scale. */
export const BILL_COLUMN_WIDTHS = {
  selection: 36,
  number: 112,
  date: 100,
  customer: 132,
  amount: 100,
  payment: 100,
  salesperson: 110,
  gst: 92,
  margin: 80,
  actions: 110,
} as const satisfies Record<BillColumn | "selection" | "actions", number>;

/**
 * Sorting by due date is offered only here, as no column stands for it.
 */
export const BILL_SORT_OPTIONS: readonly SortOption<BillSort>[] = [
  { field: "date", labelKey: "billing.bills.sortByDate" },
  { field: "total", labelKey: "billing.bills.sortByAmount" },
  { field: "due", labelKey: "billing.bills.sortByDue" },
  { field: "billNumber", labelKey: "billing.bills.sortByInvoiceNo" },
  { field: "customerName", labelKey: "billing.bills.sortByCustomer" },
];
