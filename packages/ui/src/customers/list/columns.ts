import type { CustomerFilters } from "#ui/data/customers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ColumnPrefs, shownColumns } from "#ui/kit/list/column-prefs.ts";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";
import type { PartyListControls, PartySort } from "#ui/parties/list-controls.ts";

export interface CustomerListFilters {
  dueBand: "all" | "has-due" | "no-due";
  cities: string[];
  tags: string[];
}

export const CUSTOMER_LIST_FILTER_DEFAULTS: CustomerListFilters = { dueBand: "all", cities: [], tags: [] };

/** The views above the list, and what each asks of the server; nobody can be made a VIP yet. */
export const CUSTOMER_LIST_TABS = [
  { key: "all", labelKey: "customers.list.tabAll", asks: {} },
  { key: "active", labelKey: "customers.list.tabActive", asks: { status: "active" } },
  { key: "with-dues", labelKey: "customers.list.tabWithDues", asks: { dueBand: "has-due" } },
  { key: "vip", labelKey: "customers.list.tabVip", asks: null },
  { key: "inactive", labelKey: "customers.list.tabInactive", asks: { status: "inactive" } },
] as const;
export type CustomerListTab = (typeof CUSTOMER_LIST_TABS)[number]["key"];

export const CUSTOMER_COLUMNS_LIST_ID = "customers";
export const CUSTOMER_LIST_COLUMNS = ["company", "outstanding", "lastPurchase", "tier"] as const;
export type CustomerColumn = (typeof CUSTOMER_LIST_COLUMNS)[number];
/** The server does not answer these yet. */
export const CUSTOMER_PENDING_COLUMNS: readonly CustomerColumn[] = ["lastPurchase", "tier"];
export const CUSTOMER_COLUMN_LABELS: Readonly<Record<CustomerColumn, string>> = {
  company: translate("customers.list.colCompany"),
  outstanding: translate("customers.list.colOutstanding"),
  lastPurchase: translate("customers.list.colLastPurchase"),
  tier: translate("customers.list.colTier"),
};

/** The counter's own copy knows what a customer owes, and little more. */
export const shownCustomerColumns = (columns: ColumnPrefs<CustomerColumn>, isOffline: boolean) =>
  shownColumns(columns, [...CUSTOMER_PENDING_COLUMNS, ...(isOffline ? ["company"] : [])]);

/** Those on "name" beside the first are still to come. */
export const CUSTOMER_SORTS: readonly SortOption<PartySort>[] = [
  { field: "name", labelKey: "customers.sort.name" },
  { key: "outstanding", field: "name", labelKey: "customers.sort.outstanding", inert: true },
  { key: "lastPurchase", field: "name", labelKey: "customers.sort.lastPurchase", inert: true },
  { key: "totalSpend", field: "name", labelKey: "customers.sort.totalSpend", inert: true },
  { field: "recent", labelKey: "customers.sort.recent" },
];

/** What the list asks of the server; the counter's own copy can only be searched. */
export function customerListQuery(
  { sought, sort, order }: Pick<PartyListControls, "sought" | "sort" | "order">,
  { dueBand, cities, tags }: CustomerListFilters,
  isOffline: boolean,
  tab: CustomerListTab = "all",
): CustomerFilters {
  const search = sought && { search: sought };
  if (isOffline) return { ...search };
  return {
    ...search,
    sort,
    order,
    ...CUSTOMER_LIST_TABS.find(({ key }) => key === tab)?.asks,
    ...(cities.length > 0 && { cities }),
    ...(tags.length > 0 && { tags }),
    ...(dueBand !== "all" && { dueBand }),
  };
}
