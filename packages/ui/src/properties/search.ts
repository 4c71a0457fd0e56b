import { normalizeName } from "#ui/lib/names.ts";

/** Those whose name contains what is searched for. */
export function searchByName<Entry extends { name: string }>(
  entries: readonly Entry[],
  search: string,
): Entry[] {
  const wanted = normalizeName(search);
  return entries.filter(({ name }) => name.toLowerCase().includes(wanted));
}
