import type { Page } from "#ui/api/calls.ts";
import { everyPage } from "./reads.ts";

export const PAGE_ROWS = 100;

export interface NewestFirst {
  search?: string;
  sort: "recent";
  limit: number;
  cursor: string | null;
  withTotal?: boolean;
}

/** Looks through everything that a text finds, the newest first: a record made a moment ago is not on the last page. */
export async function findRecord<Row>(
  list: (query: NewestFirst) => Promise<Page<Row>>,
  search: string,
  isMeant: (row: Row) => boolean,
): Promise<Row | null> {
  const query = { search, sort: "recent", limit: PAGE_ROWS } as const;
  for await (const { items } of everyPage((cursor) => list({ ...query, cursor }))) {
    const found = items.find(isMeant);
    if (found) return found;
  }
  return null;
}
