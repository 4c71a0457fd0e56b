import type { Database } from "better-sqlite3";
import { bookedSoFar, compareSeries } from "#main/mirror/tables/local-series.ts";
import { forgetCursors } from "#main/mirror/tables/sync-state.ts";
import { applyPage } from "#main/mirror/writers.ts";
import { type SyncPage, SyncPageSchema, SyncSeriesMarkSchema } from "#shared/sync/tables.ts";
import { sendAgain } from "./outbox.ts";
import type { PullQuery } from "./pull.ts";

const MOST_PAGES = 100;
/** A document that arrives meanwhile makes the answer old. */
const MOST_TRIES = 2;

type FetchPage = (query: PullQuery) => Promise<unknown>;

async function readList(fetchPage: FetchPage, limit: number) {
  const rows: unknown[] = [];
  let cursor: string | null = null;
  for (let pages = 1; pages <= MOST_PAGES; pages += 1) {
    const page: SyncPage = SyncPageSchema.parse(await fetchPage(cursor ? { cursor, limit } : { limit }));
    rows.push(...page.rows);
    if (!page.hasMore || page.cursor === cursor) return { rows, cursor: page.cursor, pages };
    cursor = page.cursor;
  }
  throw new Error(`sync-down: series exceeded ${MOST_PAGES} pages`);
}

/**
 * Reads which of this counter's numbers the server's books have, always from the beginning: only a whole list shows what is
 * missing. What books from a backup have lost is handed in again, and the rest of the shop is copied anew.
 */
export async function pullSeriesList(db: Database, fetchPage: FetchPage, limit: number, now: () => Date) {
  for (let tries = 1; ; tries += 1) {
    const before = bookedSoFar(db);
    const { rows, cursor, pages } = await readList(fetchPage, limit);
    const isOld = bookedSoFar(db) !== before;
    if (isOld && tries < MOST_TRIES) continue;
    db.transaction(() => {
      const lost = isOld ? [] : compareSeries(db, SyncSeriesMarkSchema.array().parse(rows));
      sendAgain(db, lost);
      if (lost.length > 0) forgetCursors(db);
      applyPage(db, "series", { rows, deletedIds: [], cursor }, now());
    }).immediate();
    return { rows: rows.length, pages };
  }
}
