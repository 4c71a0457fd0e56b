import { keepPreviousData, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import type { ListEstimatesQuery } from "#shared/commerce/estimates.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { ESTIMATE_QUERY_KEYS } from "./sales-keys.ts";
import { type Change, useWrite } from "./writes.ts";

export type EstimateFilters = Filters<Omit<ListEstimatesQuery, "limit" | "cursor">>;

export const ESTIMATE_PAGE_SIZE = 50;

export const useEstimateList = (query: EstimateFilters) =>
  useInfiniteQuery({
    queryKey: ESTIMATE_QUERY_KEYS.list(query),
    placeholderData: keepPreviousData,
    initialPageParam: null as string | null,
    queryFn: ({ pageParam: cursor }) => api.estimates.list({ ...query, limit: ESTIMATE_PAGE_SIZE, cursor }),
    getNextPageParam: (page) => page.nextCursor,
  });

export const useEstimate = (id: string | null | undefined) =>
  useQuery({
    queryKey: ESTIMATE_QUERY_KEYS.detail(id),
    enabled: Boolean(id),
    queryFn: () => api.estimates.get(id ?? ""),
  });

/** How many estimates there are, and how many of them are open. */
export const useEstimateCounts = () =>
  useQuery({
    queryKey: ESTIMATE_QUERY_KEYS.counts,
    staleTime: 30_000,
    queryFn: async () => {
      const count = { limit: 1, withTotal: true };
      const [all, open] = await Promise.all([
        api.estimates.list(count),
        api.estimates.list({ ...count, status: "open" }),
      ]);
      return { all: all.total ?? 0, open: open.total ?? 0 };
    },
  });

export const useCreateEstimate = () => useWrite(api.estimates.create);

export const useUpdateEstimate = () =>
  useWrite(({ id, input }: Change<typeof api.estimates.update>) => api.estimates.update(id, input));

export const useDeleteEstimate = () => useWrite(api.estimates.delete);
