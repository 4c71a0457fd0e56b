import type { CustomerFilters } from "#ui/data/customers.ts";
import type { ColumnPrefs } from "#ui/kit/list/column-prefs.ts";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";
import type { PartyListControls, PartySort } from "#ui/parties/list-controls.ts";
import {
  type CUSTOMER_LIST_COLUMNS,
  CUSTOMER_LIST_TABS,
  CUSTOMER_PENDING_COLUMNS,
  type CustomerListFilters,
  type CustomerListTab,
} from "../constants.ts";

type CustomerColumn = (typeof CUSTOMER_LIST_COLUMNS)[number];
export type ShownCustomerColumn = Exclude<CustomerColumn, (typeof CUSTOMER_PENDING_COLUMNS)[number]>;

const isPending = (column: CustomerColumn) => CUSTOMER_PENDING_COLUMNS.some((pending) => pending === column);

export function shownCustomerColumns(
  { order, visible }: ColumnPrefs<CustomerColumn>,
  isOffline: boolean,
): ShownCustomerColumn[] {
  return order.filter(
    (column): column is ShownCustomerColumn =>
      // The counter's own copy knows what a customer owes, and little more.
      visible.includes(column) && !isPending(column) && (!isOffline || column === "outstanding"),
  );
}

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
    ...CUSTOMER_LIST_TABS[tab].asks,
    ...(cities.length > 0 && { cities }),
    ...(tags.length > 0 && { tags }),
    ...(dueBand !== "all" && { dueBand }),
  };
}
