import { api } from "#ui/api/endpoints.ts";
import { runInParallel } from "#ui/lib/parallel.ts";
import { useRowUpdater } from "./writes.ts";

/** The shop's own fields are kept as one value: what was not changed in it stays as it is by now. */
async function updateRow(id: string, changes: Parameters<typeof api.items.update>[1]) {
  if (!changes.customFields) return api.items.update(id, changes);
  const { customFields } = await api.items.get(id);
  return api.items.update(id, { ...changes, customFields: { ...customFields, ...changes.customFields } });
}
export const useItemRowUpdater = () => useRowUpdater(updateRow);

/** Tells how many are done, and answers which failed. */
type BulkWrite = (ids: readonly string[], onProgress: (done: number) => void) => Promise<readonly string[]>;

export const archiveItems: BulkWrite = async (ids, onProgress) =>
  (await runInParallel(ids, onProgress, (id) => api.items.update(id, { status: "archived" }))).failed;
export const deleteItems: BulkWrite = async (ids, onProgress) =>
  (await runInParallel(ids, onProgress, api.items.delete)).failed;
