import { expect, test } from "vitest";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { pulledItem } from "#shared/sync/pulled-rows.fixture.ts";
import { appliableTables, type PullOptions, syncDown } from "./pull.ts";

/** A server with a few pages, whose cursor is the number of the next page. */
function serverWith(pages: unknown[][], { failAt }: { failAt?: number } = {}) {
  const asked: unknown[] = [];
  const fetchPage: PullOptions["fetchPage"] = async (table, query) => {
    asked.push(query);
    const index = Number(query.cursor ?? 0);
    if (index === failAt) throw new Error("no answer");
    const rows = pages[index] ?? [];
    return {
      table,
      rows,
      deletedIds: [],
      cursor: String(Math.min(index + 1, pages.length)),
      hasMore: index + 1 < pages.length,
    };
  };
  return { asked, fetchPage };
}

const pages = [
  [pulledItem({ id: "a" })],
  [pulledItem({ id: "b" }), pulledItem({ id: "c" })],
  [pulledItem({ id: "d" })],
];
const tables = ["items"];

test("an interrupted pull goes on behind its last stored page", async () => {
  const db = temporaryMirror();
  const state = () =>
    db.prepare("SELECT cursor, last_full_pull_at IS NOT NULL AS whole FROM sync_state").get();
  await expect(syncDown(db, { tables, ...serverWith(pages, { failAt: 2 }) })).rejects.toThrow("no answer");
  expect(state()).toEqual({ cursor: "2", whole: 0 });

  const { asked, fetchPage } = serverWith(pages);
  const progress: unknown[] = [];
  const pulls = await syncDown(db, { tables, fetchPage, onProgress: (step) => progress.push(step) });
  expect(asked).toEqual([{ cursor: "2", limit: 250 }]);
  expect(pulls).toEqual([{ table: "items", rows: 1, deletes: 0, pages: 1, fullPull: false }]);
  expect(progress).toEqual([
    { table: "items", tableIndex: 0, tableCount: 1, rows: 1, deletes: 0, tableComplete: true },
  ]);
  expect(db.prepare("SELECT id FROM items ORDER BY id").pluck().all()).toEqual(["a", "b", "c", "d"]);
});

test("a pull from the beginning is stamped as a full one; an empty page still says when it was asked", async () => {
  const db = temporaryMirror();
  const { asked, fetchPage } = serverWith([[]]);
  const [first] = await syncDown(db, { tables, fetchPage });
  expect([first?.fullPull, asked]).toEqual([true, [{ limit: 250 }]]);
  const stamps = db.prepare("SELECT last_pull_at, last_full_pull_at FROM sync_state").raw();
  expect(stamps.get()).toEqual([expect.any(String), expect.any(String)]);

  db.exec("UPDATE sync_state SET last_pull_at = 'long ago'");
  const still = async (table: string) => ({ table, rows: [], deletedIds: [], cursor: "1", hasMore: false });
  const [second] = await syncDown(db, { tables, fetchPage: still });
  expect(second?.fullPull).toBe(false);
  expect(stamps.get()).not.toContain("long ago");

  // Without a cursor there is nothing to go on from.
  await syncDown(db, { tables, fetchPage: async (table) => ({ ...(await still(table)), cursor: null }) });
  expect((await syncDown(db, { tables, fetchPage }))[0]?.fullPull).toBe(true);
});

test.each([
  ["rows", [pulledItem({ id: "a" })], "items returned rows without advancing its cursor"],
  ["no rows", [], "items exceeded 2000 pages"],
])("a server that stands still with %s is not asked for ever", async (_, rows, message) => {
  const db = temporaryMirror();
  const fetchPage = async (table: string) => ({ table, rows, deletedIds: [], cursor: null, hasMore: true });
  await expect(syncDown(db, { tables, fetchPage })).rejects.toThrow(message);
  expect(db.prepare("SELECT count(*) FROM items").pluck().get()).toBe(0);
});

test("tables of a newer server are left out", () => {
  expect(appliableTables(["items", "coupons", "users"])).toEqual({
    tables: ["items", "users"],
    skipped: ["coupons"],
  });
});
