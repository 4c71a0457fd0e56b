import type { PurchaseReturnSort, PurchaseReturnStatus } from "#shared/commerce/purchase-returns.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";

export const PURCHASE_RETURN_LIST_ID = "purchase-returns";

export const PURCHASE_RETURN_LIST_COLUMNS = [
  "receipt",
  "supplier",
  "date",
  "reason",
  "value",
  "status",
] as const;
export type PurchaseReturnColumn = (typeof PURCHASE_RETURN_LIST_COLUMNS)[number];

export const purchaseReturnColumnLabels: Readonly<Record<PurchaseReturnColumn, string>> = {
  receipt: translate("purchaseReturns.col.againstReceipt"),
  supplier: translate("purchaseReturns.col.supplier"),
  date: translate("purchaseReturns.col.date"),
  reason: translate("purchaseReturns.col.reason"),
  value: translate("purchaseReturns.col.value"),
  status: translate("purchaseReturns.col.status"),
};

/** Shares of the table; supplier and reason take the rest. */
export const PURCHASE_RETURN_COLUMN_WIDTHS: Partial<Record<PurchaseReturnColumn, string>> = {
  receipt: "17%",
  date: "13%",
  value: "13%",
  status: "11%",
};

export const PURCHASE_RETURN_SORT_OPTIONS = (
  ["returnDate", "returnNumber", "supplier", "total"] as const
).map(
  (field): SortOption<PurchaseReturnSort> => ({
    field,
    labelKey: `purchaseReturns.sort.${field}`,
    triggerLabelKey: `purchaseReturns.sortTrigger.${field}`,
  }),
);

export interface PurchaseReturnFilters {
  /** Deleted returns are in no list. */
  status: "all" | Exclude<PurchaseReturnStatus, "deleted">;
}
export const PURCHASE_RETURN_FILTER_DEFAULTS: PurchaseReturnFilters = { status: "all" };

export const purchaseReturnStatusOptions = [
  { value: "all", label: translate("common.filters.all") },
  { value: "issued", label: translate("purchaseReturns.status.issued") },
  { value: "voided", label: translate("purchaseReturns.status.voided") },
] as const;
