import { useInfiniteQuery } from "@tanstack/react-query";
import type { ListSalespersonsQuery } from "#shared/commerce/salespersons.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { lookFirst } from "./look-first.ts";
import { shows } from "./once-write.ts";
import { pagesOf } from "./reads.ts";
import { useSaveOnce } from "./writes.ts";

type SalespersonFilters = Filters<Omit<ListSalespersonsQuery, "limit" | "cursor">>;
const SALESPERSON_PAGE_SIZE = 50;

export const salespersonPages = (filter: SalespersonFilters = {}) =>
  pagesOf(api.salespersons.list, { ...filter, limit: SALESPERSON_PAGE_SIZE });

export const useSalespersonList = (filter?: SalespersonFilters, { enabled = true } = {}) =>
  useInfiniteQuery({ ...salespersonPages(filter), enabled });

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
