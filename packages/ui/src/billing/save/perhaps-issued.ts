import { readStoredJson, writeStoredJson } from "#ui/lib/stored-json.ts";

export const PERHAPS_ISSUED_KEY = "tobrenk.billing.perhaps-issued";
/** The lines of some hundred bills: whoever has not looked at those by now never will. */
const MOST_LINES = 1_000;

const kept = (): unknown[] => {
  const stored = readStoredJson(PERHAPS_ISSUED_KEY);
  return Array.isArray(stored) ? stored : [];
};

/**
 * The lines of bills that were sent to be issued and of which no answer came. They outlast a power cut, as the open
 * bill does: nobody could tell afterwards that it may have been sold.
 */
export const perhapsIssued = {
  has(lineIds: readonly string[]): boolean {
    const known = kept();
    return lineIds.some((id) => known.includes(id));
  },
  add: (lineIds: readonly string[]) =>
    writeStoredJson(PERHAPS_ISSUED_KEY, [...kept(), ...lineIds].slice(-MOST_LINES)),
  remove: (lineIds: readonly string[]) =>
    writeStoredJson(
      PERHAPS_ISSUED_KEY,
      kept().filter((id) => !lineIds.some((lineId) => lineId === id)),
    ),
};
