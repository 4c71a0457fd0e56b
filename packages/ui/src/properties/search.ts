import { nameHolds } from "#ui/lib/names.ts";

/** Those whose name contains what is searched for. */
export function searchByName<Entry extends { name: string }>(
  entries: readonly Entry[],
  search: string,
): Entry[] {
  return entries.filter(({ name }) => nameHolds(name, search));
}
