import type { CustomerFilters } from "#ui/data/customers.ts";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import type { Filters } from "#ui/lists/filters.tsx";
import type { PartySort } from "#ui/parties/list-kind.tsx";
import type { CUSTOMERS } from "./list.tsx";

/** The views above the list, and what each asks of the server; nobody can be made a VIP yet. */
export const CUSTOMER_TABS = [
  { key: "all", labelKey: "customers.list.tabAll", asks: {} },
  { key: "active", labelKey: "customers.list.tabActive", asks: { status: "active" } },
  { key: "with-dues", labelKey: "customers.list.tabWithDues", asks: { dueBand: "has-due" } },
  { key: "vip", labelKey: "customers.list.tabVip", asks: null },
  { key: "inactive", labelKey: "customers.list.tabInactive", asks: { status: "inactive" } },
] as const;
export type CustomerTab = (typeof CUSTOMER_TABS)[number]["key"];

interface Asked {
  sought: string;
  sort: PartySort;
  order: SortOrder;
  filters: Filters<(typeof CUSTOMERS)["filters"]>;
}

/** What the list asks of the server; the counter's own copy can only be searched. */
export function customerListQuery(
  { sought, sort, order, filters: { dueBand, cities, tags } }: Asked,
  isOffline: boolean,
  tab: CustomerTab = "all",
): CustomerFilters {
  const search = sought && { search: sought };
  if (isOffline) return { ...search };
  return {
    ...search,
    sort,
    order,
    ...CUSTOMER_TABS.find(({ key }) => key === tab)?.asks,
    ...(cities.length > 0 && { cities: [...cities] }),
    ...(tags.length > 0 && { tags: [...tags] }),
    ...(dueBand !== "all" && dueBand !== "overdue" && { dueBand }),
  };
}
