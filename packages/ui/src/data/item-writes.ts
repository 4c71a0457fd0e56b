import { type QueryClient, useMutation, useQueryClient } from "@tanstack/react-query";
import { useMemo, useState } from "react";
import { ACTIVITY_QUERY_KEYS } from "#ui/activity/queries.ts";
import { api } from "#ui/api/endpoints.ts";
import { runInParallel } from "#ui/lib/parallel.ts";
import { ITEM_QUERY_KEYS } from "./item-keys.ts";
import { useWrite } from "./writes.ts";

export const useCreateItem = () => useWrite(api.items.create, ITEM_QUERY_KEYS.all);
export const useDeleteItem = () => useWrite(api.items.delete, ITEM_QUERY_KEYS.all);

/** The answer is shown at once, before anything is read again. */
export function useUpdateItem(id: string) {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: (changes: Parameters<typeof api.items.update>[1]) => api.items.update(id, changes),
    onSuccess: (item) => {
      queryClient.setQueryData(ITEM_QUERY_KEYS.detail(id), item);
      void queryClient.invalidateQueries({ queryKey: ITEM_QUERY_KEYS.all });
    },
  });
}

/** Reads the catalogue and the trails of its items again, once for a whole run of row writes. */
export const settleItems = (queryClient: QueryClient) =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: ITEM_QUERY_KEYS.all }),
    queryClient.invalidateQueries({ queryKey: [...ACTIVITY_QUERY_KEYS.all, "item"] }),
  ]);

/** For bulk edits: `updateRow` for each item, then `settle` once. */
export function useItemRowUpdater() {
  const queryClient = useQueryClient();
  return useMemo(
    () => ({ updateRow: api.items.update, settle: () => settleItems(queryClient) }),
    [queryClient],
  );
}

interface BulkProgress {
  done: number;
  total: number;
}

function useBulkItems<Result>(
  run: (ids: readonly string[], onProgress: (done: number) => void) => Promise<Result>,
) {
  const queryClient = useQueryClient();
  const [progress, setProgress] = useState<BulkProgress | null>(null);
  const mutation = useMutation({
    mutationFn: (ids: readonly string[]) => {
      const total = ids.length;
      setProgress({ done: 0, total });
      return run(ids, (done) => setProgress({ done, total }));
    },
    onSettled: () => {
      setProgress(null);
      void queryClient.invalidateQueries({ queryKey: ITEM_QUERY_KEYS.all });
    },
  });
  return { ...mutation, progress };
}

/** Both are run with item ids, tell by `progress` how far they are, and answer which items failed. */
export const useBulkArchiveItems = () =>
  useBulkItems(async (ids, onProgress) => {
    const archive = (id: string) => api.items.update(id, { status: "archived" });
    const { ok: archived, failed } = await runInParallel(ids, onProgress, archive);
    return { archived, failed };
  });

export const useBulkDeleteItems = () =>
  useBulkItems(async (ids, onProgress) => {
    const { ok: deleted, failed } = await runInParallel(ids, onProgress, api.items.delete);
    return { deleted, failed };
  });
