import { QueryClient } from "@tanstack/react-query";
import { retryOnMountAfterError } from "#ui/api/errors.ts";

export function createQueryClient(): QueryClient {
  return new QueryClient({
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
