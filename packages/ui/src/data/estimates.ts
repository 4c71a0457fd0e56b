import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { ESTIMATE_QUERY_KEYS, NEXT_NUMBER_QUERY_KEY } from "./sales-keys.ts";
import { type Change, useWrite } from "./writes.ts";

export const useEstimate = (id: string | null | undefined) =>
  useQuery({
    queryKey: ESTIMATE_QUERY_KEYS.detail(id),
    enabled: Boolean(id),
    queryFn: () => api.estimates.get(id ?? ""),
  });

export const useCreateEstimate = () =>
  useWrite(api.estimates.create, ESTIMATE_QUERY_KEYS.all, NEXT_NUMBER_QUERY_KEY);

export const useUpdateEstimate = () =>
  useWrite(
    ({ id, input }: Change<typeof api.estimates.update>) => api.estimates.update(id, input),
    ESTIMATE_QUERY_KEYS.all,
  );
