import { useMutation, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { api } from "#ui/api/endpoints.ts";
import { runInParallel } from "#ui/lib/parallel.ts";
import { readAgain } from "./read-again.ts";
import { useRowUpdater, useWrite } from "./writes.ts";

export const useUpdateItem = (id: string) =>
  useWrite((changes: Parameters<typeof api.items.update>[1]) => api.items.update(id, changes));
export const useDeleteItem = () => useWrite(api.items.delete);

/** The shop's own fields are kept as one value: what was not changed in it stays as it is by now. */
async function updateRow(id: string, changes: Parameters<typeof api.items.update>[1]) {
  if (!changes.customFields) return api.items.update(id, changes);
  const { customFields } = await api.items.get(id);
  return api.items.update(id, { ...changes, customFields: { ...customFields, ...changes.customFields } });
}
export const useItemRowUpdater = () => useRowUpdater(updateRow);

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
      void readAgain(queryClient);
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
