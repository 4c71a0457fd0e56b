/*
 * Holds the columns, sorts and status filter of the estimate list as constants. The column tuple
 * is the source: the key type derives from it, and labels and widths are records over that type,
 * so a key added to the tuple does not compile until both have it. Labels are translated once,
 * when the module loads.
 */
import type { EstimateSort, EstimateStatus } from "#shared/commerce/estimates.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ColumnPrefs, shownColumns } from "#ui/kit/list/column-prefs.ts";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";
import type { StatusOptions } from "../list-filter.ts";

/** Names the list in what its users have saved: columns and filters. */
export const ESTIMATE_LIST_ID = "estimates";

/**
 * The order here is also the default order on screen. `as const` keeps the literal keys; without
 * it the type below would widen to `string`.
 */
export const ESTIMATE_COLUMNS = ["customer", "date", "valid", "items", "amount", "status"] as const;
export type EstimateColumn = (typeof ESTIMATE_COLUMNS)[number];

/** Named in the choice of columns, but still to come. */
export const ESTIMATE_INERT_COLUMNS: readonly EstimateColumn[] = ["items"];
/** The first to leave while an estimate stands open beside the list. */
const WIDE_COLUMNS: readonly EstimateColumn[] = ["valid"];

/**
 * `order` is a mutable copy that still holds `items`; `visible` leaves it out, which gives
 * customer, date, valid, amount and status.
 */
export const ESTIMATE_COLUMN_DEFAULTS = {
  order: [...ESTIMATE_COLUMNS],
  visible: ESTIMATE_COLUMNS.filter((column) => !ESTIMATE_INERT_COLUMNS.includes(column)),
};

/**
 * The second argument is `items` alone at full width, and `items` with `valid` when narrow.
 */
export const shownEstimateColumns = (columns: ColumnPrefs<EstimateColumn>, isNarrow: boolean) =>
  shownColumns(columns, [...ESTIMATE_INERT_COLUMNS, ...(isNarrow ? WIDE_COLUMNS : [])]);

export const ESTIMATE_COLUMN_LABELS: Readonly<Record<EstimateColumn, string>> = {
  customer: translate("estimates.list.colCustomer"),
  date: translate("estimates.list.colDate"),
  valid: translate("estimates.list.colValid"),
  items: translate("estimates.list.colItems"),
  amount: translate("estimates.list.colAmount"),
  status: translate("estimates.list.colStatus"),
};

/**
 * Maps a column to the field the query sorts by, and the names differ: `amount` sorts by `total`.
 * A column without an entry has no sort field.
 */
export const ESTIMATE_SORTABLE_COLUMNS: Partial<Record<EstimateColumn, EstimateSort>> = {
  customer: "customerName",
  date: "date",
  amount: "total",
};

export const ESTIMATE_RIGHT_ALIGNED_COLUMNS: readonly EstimateColumn[] = ["items", "amount"];

/** In pixels at 100 % interface scale. */
export const ESTIMATE_COLUMN_WIDTHS = {
  selection: 36,
  number: 112,
  customer: 132,
  date: 100,
  valid: 120,
  items: 66,
  amount: 100,
  status: 100,
  actions: 110,
} as const satisfies Record<EstimateColumn | "selection" | "number" | "actions", number>;

/**
 * `estimateNumber` is offered here although it is no key of the column tuple, so the map above
 * cannot hold it.
 */
export const ESTIMATE_SORT_OPTIONS: readonly SortOption<EstimateSort>[] = [
  { field: "date", labelKey: "estimates.sort.date" },
  { field: "total", labelKey: "estimates.sort.amount" },
  { field: "estimateNumber", labelKey: "estimates.sort.number" },
  { field: "customerName", labelKey: "estimates.sort.customer" },
];

export const ESTIMATE_STATUS_FILTER_OPTIONS: StatusOptions<EstimateStatus> = [
  { value: "all", label: "All" },
  { value: "open", label: "Open", dot: "var(--accent)" },
  { value: "accepted", label: "Accepted", dot: "var(--success-ink)" },
  { value: "expired", label: "Expired", dot: "var(--warning-ink)" },
  { value: "converted", label: "Converted" },
];
