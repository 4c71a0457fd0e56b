/*
 * Reads and updates the cached state of the numbering series, one cache entry per branch in view.
 * Starting a series writes the server's answer straight into that entry, while a format or mode
 * change marks the entries of all branches as stale.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { useEffectiveBranchId } from "#ui/data/branch-view.ts";
import { NEXT_NUMBER_QUERY_KEY } from "#ui/data/sales-keys.ts";

const NUMBERING_SERIES_QUERY_KEYS = {
  all: ["settings", "numbering-series"],
  // Begins with the same two parts as `all`, so invalidating `all` reaches every branch's entry by
  // prefix.
  branch: (branchId: string | null) => ["settings", "numbering-series", branchId],
} as const;

/** Where each series of the branch in view stands. */
export function useNumberingSeries() {
  const branchId = useEffectiveBranchId();
  return useQuery({
    queryKey: NUMBERING_SERIES_QUERY_KEYS.branch(branchId),
    queryFn: api.settings.numberingSeries,
    retry: false,
  });
}

export function useStartNumberingSeries() {
  const queryClient = useQueryClient();
  const branchId = useEffectiveBranchId();
  return useMutation({
    mutationFn: api.settings.startNumberingSeries,
    // The answer replaces the whole entry, so the table shows the new start without another
    // request.
    onSuccess: (series) => queryClient.setQueryData(NUMBERING_SERIES_QUERY_KEYS.branch(branchId), series),
  });
}

/** Another format or mode may begin other series. */
export function useRefreshNumbers() {
  const queryClient = useQueryClient();
  return () => {
    void queryClient.invalidateQueries({ queryKey: NUMBERING_SERIES_QUERY_KEYS.all });
    void queryClient.invalidateQueries({ queryKey: NEXT_NUMBER_QUERY_KEY });
  };
}
