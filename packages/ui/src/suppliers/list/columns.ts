/*
 * Holds what the supplier list offers (columns, tabs, filters and sorts) and turns the user's
 * choices among them into a server query. The column and tab types are read off the constant
 * arrays, so a new entry widens its type as well. The chosen tab and filters meet in
 * supplierListQuery, which settles the one status that is sent.
 */
import type { SupplierCategory, SupplierStatus } from "#shared/commerce/suppliers.ts";
import type { SupplierFilters } from "#ui/data/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";
import type { PartyListControls, PartySort } from "#ui/parties/list-controls.ts";

/** Names the list in what its users have saved: columns and filters. */
export const SUPPLIER_LIST_ID = "suppliers";

/**
 * The "as const" keeps the literal names; without it SupplierColumn would widen to string and the
 * label record would no longer be checked for a missing column.
 */
export const SUPPLIER_LIST_COLUMNS = ["company", "payable", "lastPurchase", "category"] as const;
export type SupplierColumn = (typeof SUPPLIER_LIST_COLUMNS)[number];
/**
 * The words are looked up once, when the module loads, and not again on render.
 */
export const SUPPLIER_COLUMN_LABELS: Readonly<Record<SupplierColumn, string>> = {
  company: translate("suppliers.list.colCompany"),
  payable: translate("suppliers.list.colPayable"),
  lastPurchase: translate("suppliers.list.colLastPurchase"),
  category: translate("suppliers.list.colCategory"),
};

export const SUPPLIER_LIST_TABS = [
  { key: "all", labelKey: "suppliers.list.tabAll" },
  { key: "active", labelKey: "suppliers.list.tabActive" },
  { key: "payables", labelKey: "suppliers.list.tabPayables", tone: "amber" },
  { key: "inactive", labelKey: "suppliers.list.tabInactive" },
] as const;
export type SupplierListTab = (typeof SUPPLIER_LIST_TABS)[number]["key"];

export interface SupplierListFilters {
  status: SupplierStatus | "all";
  category: SupplierCategory | "all";
}
/**
 * "all" means no restriction: supplierListQuery leaves such a filter out of the query.
 */
export const SUPPLIER_LIST_FILTER_DEFAULTS: SupplierListFilters = { status: "all", category: "all" };

/** Those on "name" beside the first are still to come. */
export const SUPPLIER_SORTS: readonly SortOption<PartySort>[] = [
  { field: "name", labelKey: "suppliers.sort.name", triggerLabelKey: "suppliers.sort.triggerName" },
  { key: "payable", field: "name", labelKey: "suppliers.sort.payable", inert: true },
  { key: "lastPurchase", field: "name", labelKey: "suppliers.sort.lastPurchase", inert: true },
  { key: "totalSpend", field: "name", labelKey: "suppliers.sort.totalSpend", inert: true },
  { field: "recent", labelKey: "suppliers.sort.recent", triggerLabelKey: "suppliers.sort.triggerRecent" },
];

/** What the list asks of the server. A status chosen in the filters wins over the tab's. */
export function supplierListQuery(
  { sought, sort, order }: Pick<PartyListControls, "sought" | "sort" | "order">,
  tab: SupplierListTab,
  filters: SupplierListFilters,
): SupplierFilters {
  // The "all" and "payables" tabs name no status, so they leave it to the filters.
  const ofTab = tab === "active" || tab === "inactive" ? tab : undefined;
  const status = filters.status === "all" ? ofTab : filters.status;
  // Spreading a false, undefined or empty value adds no key, so unset choices are absent from the
  // query. The payables tab with the status filter on "inactive" gives status "inactive" and
  // hasPayables true together.
  return {
    ...(sought && { search: sought }),
    ...(status && { status }),
    ...(filters.category !== "all" && { category: filters.category }),
    ...(tab === "payables" && { hasPayables: true }),
    sort,
    order,
  };
}
