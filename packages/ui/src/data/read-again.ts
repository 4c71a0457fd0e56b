import type { QueryClient } from "@tanstack/react-query";
import type { api } from "#ui/api/endpoints.ts";

/** What a write moves: trade leaves settings and people alone; a setting may change anything. */
export type Moves = "trade" | "settings";

/** How a key begins: with the endpoint's group, or with what else is read under a name of its own. */
type Family = keyof typeof api | "counter" | "first-run" | "print";

/** What no sale, purchase, payment or stock change touches. */
const STEADY: ReadonlySet<unknown> = new Set<Family>([
  "branches",
  "counter",
  "customFields",
  "devices",
  "fields",
  "first-run",
  "me",
  "print",
  "roles",
  "settings",
  "support",
  "templates",
  "users",
]);

/**
 * Everything that the write may have moved counts as old, and what is in view is read at once: bills, stock, parties,
 * ledgers, accounts, dashboard, reports and trails hang together. Lists of goods at the till (`meta.waitsForUse`) wait
 * for their next use, so that no sale slows the one after it.
 */
export async function readAgain(queryClient: QueryClient, moves: Moves = "trade"): Promise<void> {
  const isMoved = (queryKey: readonly unknown[]) => moves === "settings" || !STEADY.has(queryKey[0]);
  // A first reading that is under way goes on, may bring what was there before the write, and would count as new.
  const underWay = queryClient
    .getQueryCache()
    .findAll({ fetchStatus: "fetching", predicate: ({ queryKey }) => isMoved(queryKey) });
  for (const { promise, queryKey, meta } of underWay) {
    const refetchType = meta?.waitsForUse ? "none" : "active";
    promise?.then(
      // Of several writes, the first repetition knows them all.
      () => queryClient.invalidateQueries({ queryKey, exact: true, refetchType }, { cancelRefetch: false }),
      () => {},
    );
  }
  // A failure out of view is forgotten: its screen would show it once more before it reads again.
  queryClient.removeQueries({
    type: "inactive",
    predicate: ({ queryKey, state }) =>
      isMoved(queryKey) && state.status === "error" && state.data === undefined,
  });
  await queryClient.invalidateQueries({
    refetchType: "none",
    predicate: ({ queryKey, meta }) => isMoved(queryKey) && Boolean(meta?.waitsForUse),
  });
  await queryClient.invalidateQueries({
    predicate: ({ queryKey, meta }) => isMoved(queryKey) && !meta?.waitsForUse,
  });
}
