import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";

export const SUPPORT_QUERY_KEYS = {
  all: ["support"],
  status: ["support", "status"],
  updates: ["support", "updates"],
} as const;

export const SUPPORT_POLL_MS = 30_000;

/** How the shop's server is doing, watched while a panel shows it. */
export const useSupportStatus = (enabled: boolean) =>
  useQuery({
    queryKey: SUPPORT_QUERY_KEYS.status,
    queryFn: api.support.status,
    enabled,
    refetchInterval: SUPPORT_POLL_MS,
    staleTime: 0,
  });
