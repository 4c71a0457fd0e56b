import { readStoredJson, writeStoredJson } from "#ui/lib/stored-json.ts";

export const PERHAPS_ISSUED_KEY = "tobrenk.billing.perhaps-issued";
/** The lines of some hundred bills: whoever has not looked at those by now never will. */
const MOST_LINES = 1_000;

const kept = (): string[][] => {
  const stored = readStoredJson(PERHAPS_ISSUED_KEY);
  return Array.isArray(stored) ? stored.filter(Array.isArray) : [];
};
const without = (lineIds: readonly string[]) => kept().filter(([id = ""]) => !lineIds.includes(id));

/**
 * The lines of bills that were sent to be issued and of which no answer came, each with the id of its bill. They
 * outlast a power cut, as the open bill does: nobody could tell afterwards that it may have been sold.
 */
export const perhapsIssued = {
  billOf: (lineIds: readonly string[]): string | null =>
    kept().find(([id = ""]) => lineIds.includes(id))?.[1] ?? null,
  add: (lineIds: readonly string[], billId: string) =>
    writeStoredJson(
      PERHAPS_ISSUED_KEY,
      [...without(lineIds), ...lineIds.map((id) => [id, billId])].slice(-MOST_LINES),
    ),
  remove: (lineIds: readonly string[]) => writeStoredJson(PERHAPS_ISSUED_KEY, without(lineIds)),
};
