import type { ListSuppliersQuery } from "#shared/commerce/suppliers.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { usePages } from "./reads.ts";
import { useRowUpdater } from "./writes.ts";

type SupplierFilters = Filters<Omit<ListSuppliersQuery, "limit" | "cursor">>;
const SUPPLIER_LIST_PAGE_SIZE = 50;

export const useSupplierList = (filter: SupplierFilters) =>
  usePages(api.suppliers.list, {
    ...filter,
    search: filter.search && soughtText(filter.search),
    limit: SUPPLIER_LIST_PAGE_SIZE,
  });

export const useSupplierRowUpdater = () => useRowUpdater(api.suppliers.update);
