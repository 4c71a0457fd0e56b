import { readStored, writeStored } from "./stored.ts";

/** What the page's local storage holds as JSON; undefined for nothing readable. */
export function readStoredJson(key: string): unknown {
  const text = readStored(key);
  if (text === null) return undefined;
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** Keeps a record, or forgets it with null. */
export function writeStoredJson(key: string, value: object | null): void {
  if (value) {
    writeStored(key, JSON.stringify(value));
    return;
  }
  try {
    localStorage.removeItem(key);
  } catch {
    // What cannot be read back does no harm.
  }
}

export function isPlainRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}
