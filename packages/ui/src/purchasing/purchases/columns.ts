import type { PurchaseReceiptSort } from "#shared/commerce/goods-receipts.ts";
import type { ReceiptPaymentStatus } from "#shared/commerce/purchase-orders.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";

export const PURCHASES_LIST_ID = "purchases";

export const PURCHASES_LIST_COLUMNS = ["poNumber", "supplier", "date", "items", "value", "payment"] as const;
export type PurchasesColumn = (typeof PURCHASES_LIST_COLUMNS)[number];

export const purchasesColumnLabels: Readonly<Record<PurchasesColumn, string>> = {
  poNumber: translate("purchases.col.poNumber"),
  supplier: translate("purchases.col.supplier"),
  date: translate("purchases.col.date"),
  items: translate("purchases.col.items"),
  value: translate("purchases.col.value"),
  payment: translate("purchases.col.payment"),
};

/** Shares of the table; the supplier takes the rest. */
export const PURCHASES_COLUMN_WIDTHS: Partial<Record<PurchasesColumn, string>> = {
  poNumber: "16%",
  date: "15%",
  items: "8%",
  value: "13%",
  payment: "13%",
};
export const PURCHASES_NUMBER_COLUMNS: readonly PurchasesColumn[] = ["items", "value"];

export const PURCHASES_SORT_OPTIONS = (["receivedAt", "receiptNumber", "supplier"] as const).map(
  (field): SortOption<PurchaseReceiptSort> => ({
    field,
    labelKey: `purchases.sort.${field}`,
    triggerLabelKey: `purchases.sortTrigger.${field}`,
  }),
);

export interface PurchasesFilters {
  source: "all" | "ordered" | "direct";
  payment: "all" | ReceiptPaymentStatus;
  /** At most one. */
  supplierIds: readonly string[];
}
export const PURCHASES_FILTER_DEFAULTS: PurchasesFilters = { source: "all", payment: "all", supplierIds: [] };
