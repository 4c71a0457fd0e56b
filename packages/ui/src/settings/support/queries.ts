import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { usePlatform } from "#ui/platform/context.tsx";

export const SUPPORT_QUERY_KEYS = {
  all: ["support"],
  status: ["support", "status"],
  updates: ["support", "updates"],
  paired: ["support", "paired"],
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

/** The server that this counter works with. */
export function usePairedServer(enabled: boolean) {
  const { discovery } = usePlatform();
  return useQuery({
    queryKey: SUPPORT_QUERY_KEYS.paired,
    queryFn: () => discovery.paired(),
    enabled: enabled && discovery.supported,
    staleTime: Number.POSITIVE_INFINITY,
  });
}
