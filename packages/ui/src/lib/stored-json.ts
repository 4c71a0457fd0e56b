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
export const writeStoredJson = (key: string, value: object | null) =>
  writeStored(key, value && JSON.stringify(value));

export function isPlainRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}
