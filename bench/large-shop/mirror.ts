import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Database } from "better-sqlite3";
import { LOCAL_DB_FILENAME, openLocalDb } from "#main/mirror/open.ts";
import { type PullProgress, syncDown } from "#main/sync/pull.ts";
import type { largeShop } from "./rows.ts";

/** Runs the work on an empty mirror in a file of its own. */
export async function withMirror<Result>(work: (db: Database) => Promise<Result> | Result): Promise<Result> {
  const folder = mkdtempSync(join(tmpdir(), "tobrenk-bench-"));
  const db = openLocalDb({ filename: join(folder, LOCAL_DB_FILENAME) });
  try {
    return await work(db);
  } finally {
    db.close();
    rmSync(folder, { recursive: true, force: true, maxRetries: 10 });
  }
}

/** Pulls the shop from prepared pages, as the first sync of a new counter does. */
export async function pullShop(
  db: Database,
  shop: ReturnType<typeof largeShop>,
  onProgress?: (progress: PullProgress) => void,
): Promise<void> {
  const rowsOf = new Map<string, readonly unknown[]>(Object.entries(shop));
  await syncDown(db, {
    tables: [...rowsOf.keys()],
    fetchPage: async (table, { cursor, limit }) => {
      const rows = rowsOf.get(table) ?? [];
      const next = Number(cursor ?? 0) + limit;
      return {
        table,
        rows: rows.slice(next - limit, next),
        deletedIds: [],
        cursor: String(next),
        hasMore: next < rows.length,
      };
    },
    ...(onProgress && { onProgress }),
  });
}
