import { useQuery } from "@tanstack/react-query";
import { mapInParallel } from "#ui/lib/parallel.ts";

/** Records in the order of their ids, also when they were read for another order: the key knows none. */
export function useRecordsByIds<Row extends { id: string }>(
  queryKey: readonly unknown[],
  ids: readonly string[],
  read: (id: string) => Promise<Row>,
) {
  return useQuery({
    queryKey,
    enabled: ids.length > 0,
    staleTime: Number.POSITIVE_INFINITY,
    queryFn: () => mapInParallel(ids, read),
    select: (rows) => {
      const found = new Map(rows.map((row) => [row.id, row]));
      return ids.flatMap((id) => found.get(id) ?? []);
    },
  });
}
