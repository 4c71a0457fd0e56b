import { useQuery } from "@tanstack/react-query";
import { usePlatform } from "#ui/platform/context.tsx";

export const pairedServerKey = ["counter", "server"] as const;

/** The server that this counter works with; null when it was never told one. */
export function usePairedServer(enabled = true) {
  const { discovery } = usePlatform();
  return useQuery({
    queryKey: pairedServerKey,
    queryFn: () => discovery.paired(),
    enabled: enabled && discovery.supported,
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
  });
}
