import { useQuery } from "@tanstack/react-query";
import type { ListSalespersonsQuery, SalespersonStatus } from "#shared/commerce/salespersons.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { lookFirst } from "./look-first.ts";
import { shows } from "./once-write.ts";
import { type MaybeId, useById, usePages } from "./reads.ts";
import { useSaveOnce, useUpdate, useWrite } from "./writes.ts";

export type SalespersonFilters = Filters<Omit<ListSalespersonsQuery, "limit" | "cursor">>;
const SALESPERSON_PAGE_SIZE = 50;

export const salespersonQueryKeys = {
  list: (filter: object) => ["salespersons", "list", filter],
  detail: (id: MaybeId) => ["salespersons", "detail", id ?? "missing"],
  stats: (id: MaybeId) => ["salespersons", "stats", id ?? "missing"],
  counts: ["salespersons", "counts"],
} as const;

export const useSalespersonList = (filter: SalespersonFilters = {}, { enabled = true } = {}) =>
  usePages(
    salespersonQueryKeys.list(filter),
    (cursor) => api.salespersons.list({ ...filter, limit: SALESPERSON_PAGE_SIZE, cursor }),
    { enabled },
  );

export const useSalesperson = (id: MaybeId) =>
  useById(salespersonQueryKeys.detail(id), id, api.salespersons.get);

/** What someone has sold this month, and how many bills name him. */
export const useSalespersonStats = (id: MaybeId) =>
  useById(salespersonQueryKeys.stats(id), id, api.salespersons.stats);

async function countSalespersons(status?: SalespersonStatus): Promise<number> {
  const { total = 0 } = await api.salespersons.list({ status, limit: 1, withTotal: true });
  return total;
}

export const useSalespersonCounts = () =>
  useQuery({
    queryKey: salespersonQueryKeys.counts,
    staleTime: 30_000,
    queryFn: async () => {
      const [all, active, inactive] = await Promise.all([
        countSalespersons(),
        countSalespersons("active"),
        countSalespersons("inactive"),
      ]);
      return { all, active, inactive };
    },
  });

const newSalesperson = lookFirst(api.salespersons.create, async (person) =>
  (await api.salespersons.list({ search: person.phone, limit: 100 })).items.filter((row) =>
    shows(row, person),
  ),
);
export const useCreateSalesperson = () =>
  useSaveOnce({
    ...newSalesperson,
    about: ({ phone }) => `salesperson ${phone}`,
    nameOf: ({ name }) => name,
  });
export const useUpdateSalesperson = () => useUpdate(api.salespersons.update);
export const useDeleteSalesperson = () => useWrite(api.salespersons.delete);
export const useSetSalespersonStatus = () =>
  useWrite(({ id, status }: { id: string; status: SalespersonStatus }) =>
    api.salespersons.update(id, { status }),
  );
