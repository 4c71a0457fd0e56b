import { isSameValue } from "#ui/lib/same-value.ts";
import { isPlainRecord, readStoredJson } from "#ui/lib/stored-json.ts";

export const SAVED_FILTERS_KEY_PREFIX = "tobrenk.filters.";

/** What a list can be filtered by: named texts, lists of ids and the like, shaped by the list's defaults. */
export type FilterRecord = object;

/** How many filters narrow the list. Several ids in one count once, and each of the shop's own fields by itself. */
export const countFilters = (filters: FilterRecord): number =>
  Object.values(filters).reduce((count, value: unknown) => {
    if (isPlainRecord(value)) return count + Object.keys(value).length;
    const isSet = Array.isArray(value) ? value.length > 0 : value && value !== "all";
    return count + (isSet ? 1 : 0);
  }, 0);

/** The filters that a list opens with. */
export interface SavedFilters<Filters extends FilterRecord> {
  /** The user's own, if any. */
  value: Filters | null;
  /** The list's. */
  resting: Filters;
  save: (filters: Filters) => void;
}

export type FilterSaveState = "saved" | "dirty" | "none";

/** What the save toggle of a filter panel shows, and what it does. */
export function filterSaveState<Filters extends FilterRecord>(
  { value, resting, save }: SavedFilters<Filters>,
  current: Filters,
): { state: FilterSaveState; onSave: () => void } {
  const unchanged = value ? "saved" : "none";
  return {
    state: sameJson(value ?? resting, current) ? unchanged : "dirty",
    onSave: () => save(current),
  };
}

/** Equal as JSON, in whatever order the members stand. */
export const sameJson = isSameValue;

/** The stored filters of a list, with the defaults for what they lack or hold in another form. */
export function readSavedFilter<Filters extends FilterRecord>(
  key: string | null,
  defaults: Filters,
): Filters | null {
  return key === null ? null : overlaySavedFilter(readStoredJson(key), defaults);
}

export function overlaySavedFilter<Filters extends FilterRecord>(
  stored: unknown,
  defaults: Filters,
): Filters | null {
  if (!isPlainRecord(stored)) return null;
  const kept = Object.entries(defaults).filter(([name, value]) => isOfSameKind(stored[name], value));
  return { ...defaults, ...Object.fromEntries(kept.map(([name]) => [name, stored[name]])) };
}

function isOfSameKind(stored: unknown, value: unknown): boolean {
  if (value === null) return stored === null || typeof stored === "string";
  if (Array.isArray(value)) return Array.isArray(stored);
  if (isPlainRecord(value)) return isPlainRecord(stored);
  return typeof stored === typeof value;
}
