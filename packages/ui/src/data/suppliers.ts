import { useQuery } from "@tanstack/react-query";
import type { ListSuppliersQuery, SupplierStatus } from "#shared/commerce/suppliers.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { useFreshRows } from "./fresh-record.ts";
import { type MaybeId, useById, usePages } from "./reads.ts";
import { useRowUpdater, useWrite } from "./writes.ts";

export type SupplierFilters = Filters<Omit<ListSuppliersQuery, "limit" | "cursor">>;
export const SUPPLIER_LIST_PAGE_SIZE = 50;

/** Every key begins with "suppliers", so that one call refreshes them all. */
export const SUPPLIER_QUERY_KEYS = {
  all: ["suppliers"],
  list: (filter: object) => ["suppliers", "list", filter],
  detail: (id: MaybeId) => ["suppliers", "detail", id ?? "missing"],
  counts: ["suppliers", "counts"],
  summary: (id: MaybeId) => ["suppliers", "summary", id ?? "none"],
  byIds: (ids: readonly string[]) => ["suppliers", "by-ids", [...ids].sort()],
} as const;

export const useSupplierList = (filter: SupplierFilters) =>
  usePages(SUPPLIER_QUERY_KEYS.list(filter), (cursor) =>
    api.suppliers.list({
      ...filter,
      search: filter.search && soughtText(filter.search),
      limit: SUPPLIER_LIST_PAGE_SIZE,
      cursor,
    }),
  );

export const useSupplier = (id: MaybeId) => useById(SUPPLIER_QUERY_KEYS.detail(id), id, api.suppliers.get);

/** What is owed to a supplier, and for which deliveries. */
export const useSupplierSummary = (id: MaybeId) =>
  useById(SUPPLIER_QUERY_KEYS.summary(id), id, api.suppliers.summary);

export const useSuppliersByIds = (ids: readonly string[]) =>
  useFreshRows(SUPPLIER_QUERY_KEYS.byIds(ids), ids, api.suppliers.get);

/** How many suppliers stand under each tab of their list. */
export const useSupplierCounts = () =>
  useQuery({
    queryKey: SUPPLIER_QUERY_KEYS.counts,
    staleTime: 30_000,
    queryFn: async () => {
      const count = async (filter: SupplierFilters) =>
        (await api.suppliers.list({ ...filter, limit: 1, withTotal: true })).total ?? 0;
      const [all, active, payables, inactive] = await Promise.all([
        count({}),
        count({ status: "active" }),
        count({ hasPayables: true }),
        count({ status: "inactive" }),
      ]);
      return { all, active, payables, inactive };
    },
  });

export const useDeleteSupplier = () => useWrite(api.suppliers.delete);
export const useSetSupplierStatus = () =>
  useWrite(({ id, status }: { id: string; status: SupplierStatus }) => api.suppliers.update(id, { status }));

export const useSupplierRowUpdater = () => useRowUpdater(api.suppliers.update);
