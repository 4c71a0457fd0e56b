import { type QueryKey, type UseQueryOptions, useQuery } from "@tanstack/react-query";
import { useId } from "react";
import { nameOf } from "#ui/api/endpoints.ts";
import { isNotFound } from "#ui/api/errors.ts";
import { mapInParallel } from "#ui/lib/parallel.ts";

type FreshQuery<Row> = Pick<UseQueryOptions<Row, Error, Row, QueryKey>, "enabled" | "queryFn" | "queryKey">;

/**
 * A record to work on, read when the form opens: what another counter changed since it was last seen here would be
 * undone by saving the older copy. No row until the server has answered; later readings replace it.
 */
export function useFresh<Row>(query: FreshQuery<Row>): {
  row: Row | undefined;
  isReading: boolean;
  error: Error | null;
  retry: () => void;
  /** For work that needs the row first; nothing where it cannot be read. */
  whenRead: () => Promise<Row | undefined>;
} {
  // A reading of its own: one that is under way for another screen may be older than the last change.
  const opening = useId();
  const { data, isFetching, error, refetch } = useQuery({
    ...query,
    queryKey: [...query.queryKey, "opened", opening],
    gcTime: 0,
    staleTime: Number.POSITIVE_INFINITY,
  });
  return {
    row: data,
    isReading: isFetching,
    error: data === undefined ? error : null,
    retry: () => void refetch(),
    whenRead: async () => data ?? (await refetch()).data,
  };
}

/** Records to edit side by side, in the order of their ids. One that a colleague has deleted holds up none of the others. */
export const useFreshRows = <Row extends object>(
  ids: readonly string[],
  read: (id: string) => Promise<Row>,
) =>
  useFresh({
    queryKey: [...nameOf(read), ids],
    enabled: ids.length > 0,
    queryFn: async () => {
      const readOne = (id: string) =>
        read(id).catch((error: unknown) => {
          if (isNotFound(error)) return null;
          throw error;
        });
      return (await mapInParallel(ids, readOne)).filter((row) => row !== null);
    },
  });
