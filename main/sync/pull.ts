import { setImmediate } from "node:timers/promises";
import type { Database } from "better-sqlite3";
import { z } from "zod";
import { confirmRows, doubtRows, takeForgottenRows } from "#main/mirror/doubtful-rows.ts";
import { beginPull, markFullPull, noteLastRow, readPullState } from "#main/mirror/tables/sync-state.ts";
import { APPLIABLE_SYNC_TABLES, applyPage, deleteRows } from "#main/mirror/writers.ts";
import { type SyncPage, SyncPageSchema, type SyncTable, SyncTableSchema } from "#shared/sync/tables.ts";
import { pullSeriesList } from "./series-list.ts";

export const SYNC_PAGE_SIZE = 500;
/** For tables whose rows take long to store: the cashier's next scan waits for the page in hand. */
const PAGE_SIZES: Readonly<Record<string, number>> = { items: 250, customers: 250, bills: 100 };
export const SYNC_MAX_PAGES_PER_TABLE = 2000;

/** The manifest's tables that this build can store, in the server's order, and the rest. */
export function appliableTables(manifest: readonly string[]): { tables: string[]; skipped: string[] } {
  return {
    tables: manifest.filter((table) => APPLIABLE_SYNC_TABLES.has(table)),
    skipped: manifest.filter((table) => !APPLIABLE_SYNC_TABLES.has(table)),
  };
}

export interface PullProgress {
  table: string;
  tableIndex: number;
  tableCount: number;
  /** Running totals within this table. */
  rows: number;
  deletes: number;
  tableComplete: boolean;
}

export interface PullQuery {
  cursor?: string;
  limit: number;
}

export interface PullOptions {
  /** Asks the server for one page; what comes back is checked here. */
  fetchPage: (table: string, query: PullQuery) => Promise<unknown>;
  /** Every table of this pull, in its order. */
  tables: readonly string[];
  /** PINs end with the age of the staff list: it is told by the clock that is asked then. */
  now?: () => Date;
  limit?: number;
  onProgress?: (progress: PullProgress) => void;
}

interface TablePull {
  table: string;
  rows: number;
  deletes: number;
  pages: number;
  fullPull: boolean;
}

const changedAt = (row: unknown) => z.object({ updatedAt: z.string() }).safeParse(row).data?.updatedAt;

/** Stores a page, and behind the last one of a pull from the beginning removes what the server does not have any more. */
function storePage(db: Database, table: SyncTable, page: SyncPage, pullId: number, at: Date): void {
  db.transaction(() => {
    // Another pull has begun from the beginning since, and counts on its own pages.
    const isLate = readPullState(db, table).pullId !== pullId;
    applyPage(db, table, page, at, isLate);
    if (isLate) return;
    const lastRowAt = changedAt(page.rows.at(-1));
    if (lastRowAt) noteLastRow(db, table, lastRowAt);
    confirmRows(db, table, page.rows);
    if (!page.hasMore) deleteRows(db, table, takeForgottenRows(db, table));
  }).immediate();
}

/** Whether the server, asked for what is new, begins with what was there before: its data is that of an earlier day. */
const beginsAnew = ({ rows: [first] }: SyncPage, lastRowAt: string | null) =>
  lastRowAt !== null && (changedAt(first) ?? lastRowAt) < lastRowAt;

/** Fetches and stores page after page. An interrupted pull goes on behind the last page that was stored. */
export async function pullTable(
  db: Database,
  name: string,
  options: PullOptions & { tableIndex?: number },
): Promise<TablePull> {
  const { fetchPage, tables, tableIndex = 0, now = () => new Date(), onProgress } = options;
  const table = SyncTableSchema.parse(name);
  const limit = options.limit ?? PAGE_SIZES[table] ?? SYNC_PAGE_SIZE;
  const tell = ({ rows, deletes }: Pick<TablePull, "rows" | "deletes">, tableComplete: boolean) =>
    onProgress?.({ table, tableIndex, tableCount: tables.length, rows, deletes, tableComplete });
  if (table === "series") {
    const { rows, pages } = await pullSeriesList(db, (query) => fetchPage(table, query), limit, now);
    const pull = { table, rows, deletes: 0, pages, fullPull: true };
    tell(pull, true);
    return pull;
  }

  let { cursor, pullId, lastRowAt } = readPullState(db, table);
  const pull = { table, rows: 0, deletes: 0, pages: 0, fullPull: false };
  function begin() {
    db.transaction(() => {
      beginPull(db, table);
      doubtRows(db, table);
    }).immediate();
    ({ cursor, pullId, lastRowAt } = readPullState(db, table));
    pull.fullPull = true;
  }
  if (cursor === null) begin();

  for (let hasMore = true; hasMore; ) {
    pull.pages += 1;
    if (pull.pages > SYNC_MAX_PAGES_PER_TABLE) {
      throw new Error(`sync-down: ${table} exceeded ${SYNC_MAX_PAGES_PER_TABLE} pages`);
    }
    const page = SyncPageSchema.parse(await fetchPage(table, cursor ? { cursor, limit } : { limit }));
    const isEmpty = page.rows.length === 0 && page.deletedIds.length === 0;
    if (page.cursor === cursor && !isEmpty) {
      throw new Error(`sync-down: ${table} returned rows without advancing its cursor`);
    }
    if (pull.pages === 1 && !pull.fullPull && beginsAnew(page, lastRowAt)) {
      // Asked for without a cursor it is whole for certain: a server's clock may only have stepped back.
      begin();
      continue;
    }
    storePage(db, table, page, pullId, now());

    pull.rows += page.rows.length;
    pull.deletes += page.deletedIds.length;
    ({ cursor, hasMore } = page);
    tell(pull, !hasMore);
    // The cashier's calls get their turn, also when the next page is already there.
    await setImmediate();
  }

  if (pull.fullPull) markFullPull(db, table, now());
  return pull;
}

/** Pulls one table after the other; the first failure ends the pull. */
export async function syncDown(db: Database, options: PullOptions): Promise<TablePull[]> {
  const pulls: TablePull[] = [];
  for (const [tableIndex, table] of options.tables.entries()) {
    pulls.push(await pullTable(db, table, { ...options, tableIndex }));
  }
  return pulls;
}
