/*
 * Holds the fixed choices of the purchase order list: its columns with their labels, what it can
 * be sorted by, and the filters it starts with. The column type is derived from the array of keys,
 * so a key added there fails to compile until it has a label. The labels are translated once, when
 * the module loads.
 */
import type { PurchaseOrderSort, PurchaseOrderStatus } from "#shared/commerce/purchase-orders.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";

export const PURCHASE_ORDER_LIST_ID = "purchase-orders";

/**
 * `as const` keeps the literal keys; without it the type below would widen to `string`.
 */
export const PURCHASE_ORDER_LIST_COLUMNS = ["supplier", "items", "total", "status", "expectedDate"] as const;
export type PurchaseOrderColumn = (typeof PURCHASE_ORDER_LIST_COLUMNS)[number];

export const PURCHASE_ORDER_COLUMN_LABELS: Readonly<Record<PurchaseOrderColumn, string>> = {
  supplier: translate("purchasing.list.colSupplier"),
  items: translate("purchasing.list.colItems"),
  total: translate("purchasing.list.colTotal"),
  status: translate("purchasing.list.colStatus"),
  expectedDate: translate("purchasing.list.colExpectedDate"),
};

/** What a click on a column's head sorts by. */
export const PURCHASE_ORDER_COLUMN_SORTS: Partial<Record<PurchaseOrderColumn, PurchaseOrderSort>> = {
  supplier: "supplier",
  total: "total",
  expectedDate: "date",
};

/**
 * Offers `status` too, which no column head sorts by.
 */
export const PURCHASE_ORDER_SORT_OPTIONS: readonly SortOption<PurchaseOrderSort>[] = [
  { field: "date", labelKey: "purchasing.sort.expected" },
  { field: "supplier", labelKey: "purchasing.sort.supplier" },
  { field: "total", labelKey: "purchasing.sort.total" },
  { field: "status", labelKey: "purchasing.sort.status" },
];

/**
 * `supplierIds` is a list although one supplier is the limit; the filter panel holds back a choice
 * of several.
 */
export interface PurchaseOrderListFilters {
  status: "all" | PurchaseOrderStatus;
  /** The server narrows to one supplier at a time. */
  supplierIds: readonly string[];
}
/**
 * Also the state that the filter panel treats as empty.
 */
export const PURCHASE_ORDER_FILTER_DEFAULTS: PurchaseOrderListFilters = { status: "all", supplierIds: [] };
