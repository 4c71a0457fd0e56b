/*
 * Turns the state of the supplier list and its open tab into the query sent to the server. The
 * filter type is taken from the SUPPLIERS record through a type-only import, so the list's
 * components are not loaded along with this code.
 */
import type { SupplierFilters } from "#ui/data/suppliers.ts";
import type { Filters } from "#ui/lists/filters.tsx";
import type { PartySort } from "#ui/parties/list-kind.tsx";
import type { SUPPLIERS } from "./list.tsx";

export const SUPPLIER_TABS = [
  { key: "all", labelKey: "suppliers.list.tabAll" },
  { key: "active", labelKey: "suppliers.list.tabActive" },
  { key: "payables", labelKey: "suppliers.list.tabPayables", tone: "amber" },
  { key: "inactive", labelKey: "suppliers.list.tabInactive" },
] as const;
export type SupplierTab = (typeof SUPPLIER_TABS)[number]["key"];

interface Asked {
  sought: string;
  sort: PartySort;
  order: "asc" | "desc";
  filters: Filters<(typeof SUPPLIERS)["filters"]>;
}

/** What the list asks of the server. A status chosen in the filters wins over the tab's. */
export function supplierListQuery(
  { sought, sort, order, filters }: Asked,
  tab: SupplierTab,
): SupplierFilters {
  // Of the four tabs, two stand for a status; "all" and "payables" give undefined.
  const ofTab = tab === "active" || tab === "inactive" ? tab : undefined;
  const status = filters.status === "all" ? ofTab : filters.status;
  // Unset choices add no key. The inactive tab with the category "fmcg" gives status "inactive",
  // category "fmcg", and the sort and order, which are sent in any case.
  return {
    ...(sought && { search: sought }),
    ...(status && { status }),
    ...(filters.category !== "all" && { category: filters.category }),
    ...(tab === "payables" && { hasPayables: true }),
    sort,
    order,
  };
}
