/*
 * Fixed values for the returns screens: a search delay in milliseconds, sort fields paired with
 * the catalogue keys of their labels, and a list id with its column ids.
 */
import type { ReturnSort } from "#shared/commerce/sales-returns.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";

export const RETURN_PICKER_SEARCH_DEBOUNCE_MS = 250;

export const RETURN_SORT_OPTIONS = [
  { field: "date", labelKey: "returns.sort.date" },
  { field: "amount", labelKey: "returns.sort.amount" },
  { field: "returnNumber", labelKey: "returns.sort.number" },
] as const satisfies { field: ReturnSort; labelKey: TextKey }[];

export const RETURN_LIST_ID = "sales-returns";
export const RETURN_LIST_COLUMNS = ["invoice", "customer", "date", "items", "refund", "status"] as const;
