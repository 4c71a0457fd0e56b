import type { ReturnSort, ReturnStatus } from "#shared/commerce/sales-returns.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ColumnPrefs, shownColumns } from "#ui/kit/list/column-prefs.ts";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";
import type { StatusOptions } from "../list-filter.ts";

/** Names the list in what its users have saved of its columns. */
export const RETURN_LIST_ID = "sales-returns";
/** The filters are saved under a name of their own. */
export const RETURN_FILTER_ID = "returns";

export const RETURN_LIST_COLUMNS = ["invoice", "customer", "date", "items", "refund", "status"] as const;
export type ReturnColumn = (typeof RETURN_LIST_COLUMNS)[number];

/** The first to leave while a return stands open beside the list. */
const WIDE_COLUMNS: readonly ReturnColumn[] = ["invoice", "items"];

export const shownReturnColumns = (columns: ColumnPrefs<ReturnColumn>, isNarrow: boolean) =>
  shownColumns(columns, isNarrow ? WIDE_COLUMNS : []);

export const RETURN_COLUMN_LABELS: Readonly<Record<ReturnColumn, string>> = {
  invoice: translate("returns.col.invoice"),
  customer: translate("returns.col.customer"),
  date: translate("returns.col.date"),
  items: translate("returns.col.items"),
  refund: translate("returns.col.refund"),
  status: translate("returns.col.status"),
};

export const SALES_RETURN_RIGHT_COLUMNS: readonly ReturnColumn[] = ["items", "refund"];

/** In pixels at 100 % interface scale; the table is shared out in these proportions. */
const WIDTHS: Readonly<Record<ReturnColumn | "number", number>> = {
  number: 126,
  invoice: 120,
  customer: 140,
  date: 104,
  items: 56,
  refund: 108,
  status: 112,
};

/** "16%" of the table. */
export function returnColumnWidth(column: ReturnColumn | "number", shown: readonly ReturnColumn[]): string {
  const all = shown.reduce((sum, other) => sum + WIDTHS[other], WIDTHS.number);
  return `${(WIDTHS[column] / all) * 100}%`;
}

export const RETURN_SORT_OPTIONS: readonly SortOption<ReturnSort>[] = [
  { field: "date", labelKey: "returns.sort.date" },
  { field: "amount", labelKey: "returns.sort.amount" },
  { field: "returnNumber", labelKey: "returns.sort.number" },
];

export const SALES_RETURN_STATUS_OPTIONS: StatusOptions<ReturnStatus> = [
  { value: "all", label: "All" },
  { value: "refunded", label: "Refunded", dot: "var(--success-ink)" },
  { value: "adjusted", label: "Adjusted", dot: "var(--accent)" },
  { value: "credit", label: "Store credit", dot: "var(--warning-ink)" },
  { value: "pending", label: "Pending", dot: "var(--ink-3)" },
  { value: "voided", label: "Voided", dot: "var(--danger-ink)" },
];
