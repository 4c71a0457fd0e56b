import { spellingsOf } from "#shared/commerce/spelling.ts";

interface Filters {
  search?: unknown;
  q?: unknown;
  cursor?: unknown;
}

/** The longest text that the server searches for. A payment code that is scanned by mistake is longer. */
const SEARCH_LENGTH = 100;

/** A name may have been stored by a computer that writes its letters with other characters: the question for each. */
export function inEachSpelling(filters: Filters | null | undefined): (Filters | null | undefined)[] {
  const name = filters?.q === undefined ? "search" : "q";
  const text = filters?.[name];
  if (typeof text !== "string") return [filters];
  const questions = spellingsOf(text).map((spelling) => ({
    ...filters,
    [name]: spelling.slice(0, SEARCH_LENGTH),
  }));
  // The first page has brought what the other spelling finds.
  return filters?.cursor ? questions.slice(0, 1) : questions;
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null;

const nameOf = (row: unknown) => (isRecord(row) ? (row.id ?? row.type ?? JSON.stringify(row)) : row);

/** The rows of both answers, each once. */
export function withRowsOf(answer: unknown, other: unknown): unknown {
  if (Array.isArray(answer) && Array.isArray(other)) {
    const twins = new Map(other.map((row) => [nameOf(row), row]));
    const own = answer.map((row) => withRowsOf(row, twins.get(nameOf(row))));
    const names = new Set(answer.map(nameOf));
    return [...own, ...other.filter((row) => !names.has(nameOf(row)))];
  }
  if (!isRecord(answer) || !isRecord(other) || Array.isArray(answer)) return answer;
  return Object.fromEntries(
    Object.entries(answer).map(([name, value]) => [
      name,
      Array.isArray(value) ? withRowsOf(value, other[name]) : value,
    ]),
  );
}
