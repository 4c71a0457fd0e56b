/*
 * Reads the insights for a set of filters, each set cached under its own key.
 */
import { useQuery } from "@tanstack/react-query";
import type { InsightsQuery } from "#shared/reports/insights.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";

/**
 * Five minutes in milliseconds, during which a screen opened again is served from the cache unless
 * it was invalidated.
 */
export const INSIGHTS_STALE_MS = 300_000;

export const INSIGHT_QUERY_KEYS = {
  list: (params: Filters<InsightsQuery>) => ["insights", "list", params],
} as const;

export const useInsightList = (params: Filters<InsightsQuery>) =>
  useQuery({
    queryKey: INSIGHT_QUERY_KEYS.list(params),
    staleTime: INSIGHTS_STALE_MS,
    queryFn: () => api.insights.list(params),
  });
