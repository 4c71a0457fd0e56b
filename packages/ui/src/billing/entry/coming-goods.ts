import { type Lookups, newLookups } from "#ui/goods/lookups.ts";
import { openBills } from "../sale/store.ts";

const coming = new Map<string, Lookups>();

/** The goods on their way to an open sale: its save waits for them, whatever has been in front since they were entered. */
export function comingTo(id: string): Lookups {
  const known = coming.get(id);
  if (known) return known;
  for (const other of coming.keys()) if (openBills.hasEnded(other)) coming.delete(other);
  const lookups = newLookups();
  coming.set(id, lookups);
  return lookups;
}
