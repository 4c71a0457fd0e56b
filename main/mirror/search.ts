import { spellingsOf } from "#shared/commerce/spelling.ts";

export const MIRROR_READ_MAX_LIMIT = 500;
export const MIRROR_SEARCH_MAX_TOKENS = 6;

/** A missing or senseless limit gives one row: nobody gets a whole table by forgetting to ask for less. */
export function boundedLimit(limit: number | undefined): number {
  if (limit === undefined || !Number.isFinite(limit) || limit <= 0) return 1;
  return Math.min(Math.max(Math.trunc(limit), 1), MIRROR_READ_MAX_LIMIT);
}

interface SearchClauses {
  /** Conditions to put behind a WHERE that already has one; empty without a search. */
  sql: string;
  patterns: string[];
}

/** Every word of the search must stand in at least one of the columns. */
export function tokenClauses(search: string | undefined, columns: readonly string[]): SearchClauses {
  const typed = (search ?? "").split(/\s+/).filter(Boolean).slice(0, MIRROR_SEARCH_MAX_TOKENS);
  const words = typed.map(spellingsOf);
  const anyColumn = columns.map((column) => `${column} LIKE ? ESCAPE '\\'`).join(" OR ");
  return {
    sql:
      anyColumn && words.map((spellings) => ` AND (${spellings.map(() => anyColumn).join(" OR ")})`).join(""),
    patterns: words.flat().flatMap((word) => {
      const pattern = `%${word.replace(/[\\%_]/g, "\\$&")}%`;
      return columns.map(() => pattern);
    }),
  };
}
