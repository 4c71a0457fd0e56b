import { CancelledError, type FetchQueryOptions, QueryClient } from "@tanstack/react-query";
import { retryOnMountAfterError } from "#ui/api/errors.ts";

/** The first part of the keys under which screens keep how they were left. */
export const LEFT_STATE = "left-state";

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
