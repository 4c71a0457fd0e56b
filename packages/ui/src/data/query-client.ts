import { CancelledError, type FetchQueryOptions, QueryClient } from "@tanstack/react-query";
import type { api } from "#ui/api/endpoints.ts";
import { retryOnMountAfterError } from "#ui/api/errors.ts";

/** The first part of the keys under which screens keep how they were left. */
export const LEFT_STATE = "left-state";

/**
 * For how many minutes an answer counts as new where that is more than half of one, by the beginning of its key: an
 * endpoint's name.
 */
const NEW_FOR_MINUTES: readonly (readonly [minutes: number, group: keyof typeof api, endpoint?: string])[] = [
  [1, "brands"],
  [1, "customers", "facets"],
  [1, "dashboard"],
  [1, "reports"],
  [1, "roles"],
  [1, "sharing", "bill"],
  [1, "sharing", "estimate"],
  [1, "tags"],
  [1, "templates", "list"],
  [5, "accounting", "postingRules"],
  [5, "branches"],
  [1, "categories", "counts"],
  [5, "categories", "list"],
  [5, "fields", "config"],
  [5, "insights"],
  [5, "templates", "preview"],
  [5, "units"],
];

export function createQueryClient(): QueryClient {
  const client = new QueryClient({
    defaultOptions: {
      queries: {
        retry: 1,
        staleTime: 30_000,
        refetchOnWindowFocus: false,
        retryOnMount: retryOnMountAfterError,
        // While offline a read or a save has to fail at once, so that the counter's own copy answers.
        networkMode: "always",
      },
      mutations: { networkMode: "always" },
    },
  });
  for (const [minutes, ...key] of NEW_FOR_MINUTES)
    client.setQueryDefaults(key, { staleTime: minutes * 60_000 });
  client.setQueryDefaults([LEFT_STATE], { gcTime: Number.POSITIVE_INFINITY, structuralSharing: false });
  return client;
}

/** Tells of every failure of a read or write when it happens, until the answer is called. */
export function hearFailures(queryClient: QueryClient, hear: (error: unknown) => void): () => void {
  const stopReads = queryClient.getQueryCache().subscribe((event) => {
    if (event.type === "updated" && event.action.type === "error") hear(event.action.error);
  });
  const stopWrites = queryClient.getMutationCache().subscribe((event) => {
    if (event.type === "updated" && event.action.type === "error") hear(event.action.error);
  });
  return () => {
    stopReads();
    stopWrites();
  };
}

/**
 * Reads what work waits for: the goods of a scan, a receipt. Another branch in view ends every read under way, and this one
 * is then asked anew.
 */
export async function readForWork<Data, Key extends readonly unknown[]>(
  queryClient: QueryClient,
  query: FetchQueryOptions<Data, Error, Data, Key>,
): Promise<Data> {
  try {
    return await queryClient.fetchQuery(query);
  } catch (error) {
    if (error instanceof CancelledError) return readForWork(queryClient, query);
    throw error;
  }
}
