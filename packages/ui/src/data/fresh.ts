import { type QueryKey, useQuery } from "@tanstack/react-query";
import { useId } from "react";

/**
 * A record to work on, read when the form opens: what another counter changed since it was last seen here would be
 * undone by saving the older copy. No row until the server has answered; later readings replace it.
 */
export function useFresh<Row>(
  queryKey: QueryKey,
  read: () => Promise<Row>,
  { enabled = true }: { enabled?: boolean } = {},
): { row: Row | undefined; isReading: boolean; error: Error | null; retry: () => void } {
  // A reading of its own: one that is under way for another screen may be older than the last change.
  const opening = useId();
  const { data, isFetching, error, refetch } = useQuery({
    queryKey: [...queryKey, "opened", opening],
    queryFn: read,
    enabled,
    gcTime: 0,
    staleTime: Number.POSITIVE_INFINITY,
  });
  return {
    row: data,
    isReading: isFetching,
    error: data === undefined ? error : null,
    retry: () => void refetch(),
  };
}
