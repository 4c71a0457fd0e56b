import { expect, test } from "vitest";
import { readItemsByIds } from "#main/mirror/tables/items.ts";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { finalizeOffline } from "#main/offline/bill.ts";
import { openSmallShop, RICE, TEA } from "#main/offline/small-shop.fixture.ts";
import { pulledItem } from "#shared/sync/pulled-rows.fixture.ts";
import { appliableTables, type PullOptions, type PullQuery, syncDown } from "./pull.ts";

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

test("what a restored server does not know any more goes with its last page, but for what waiting documents name", async () => {
  const db = openSmallShop(temporaryMirror());
  const ids = () => db.prepare("SELECT id FROM items ORDER BY id").pluck().all();
  /** One item a page. It begins anew for whoever comes with a cursor of another day. */
  const serverOf = (day: string, names: string[], failAt?: string) => async (_: string, query: PullQuery) => {
    const [known, next] = query.cursor?.split("/") ?? [];
    const index = known === day ? Number(next) : 0;
    const id = names[index];
    if (id !== undefined && id === failAt) throw new Error("no answer");
    return {
      table: "items",
      rows: id === undefined ? [] : [pulledItem({ id, updatedAt: `${day}T0${index}` })],
      deletedIds: [],
      cursor: `${day}/${Math.min(index + 1, names.length)}`,
      hasMore: index + 1 < names.length,
    };
  };
  await syncDown(db, { tables, fetchPage: serverOf("2026-07-14", ["ink", "jam", "kit"]) });
  finalizeOffline(db, { lines: [{ itemId: TEA, quantity: "1" }] });

  const yesterday = ["ink", "jam", "lid"];
  const breakingOff = serverOf("2026-07-13", yesterday, "lid");
  await expect(syncDown(db, { tables, fetchPage: breakingOff })).rejects.toThrow("no answer");
  expect(ids()).toEqual([TEA, RICE, "ink", "jam", "kit"]);
  await syncDown(db, { tables, fetchPage: serverOf("2026-07-13", yesterday) });
  expect(ids()).toEqual([TEA, "ink", "jam", "lid"]);
});

test("a price tier that was switched off and on again brings its prices back", async () => {
  const db = temporaryMirror();
  const tier = { id: "t", updatedAt: "", name: "Wholesale", isDefault: false };
  const rice = pulledItem({ id: "rice", tierPrices: [{ tierId: "t", price: "90.00" }] });
  const both = ["priceTiers", "items"];
  const shop =
    (tiers: object) =>
    async (table: string, { cursor }: { cursor?: string }) => {
      const page = { table, rows: [] as unknown[], deletedIds: [], cursor: "1", hasMore: false };
      if (table === "priceTiers") return { ...page, ...tiers };
      return cursor ? page : { ...page, rows: [rice] };
    };
  await syncDown(db, { tables: both, fetchPage: shop({ rows: [tier] }) });
  await syncDown(db, { tables: both, fetchPage: shop({ cursor: "2", deletedIds: ["t"] }) });
  await syncDown(db, { tables: both, fetchPage: shop({ cursor: "3", rows: [tier] }) });
  expect(readItemsByIds(db, ["rice"])[0]?.tierPrices).toEqual(rice.tierPrices);
});

test("a server's clock that has stepped back costs a counter none of its goods", async () => {
  const db = temporaryMirror();
  const all = [
    pulledItem({ id: "ink", updatedAt: "2026-07-14T10:00:01" }),
    // Changed a moment later, by a clock that was set back in between.
    pulledItem({ id: "jam", updatedAt: "2026-07-14T10:00:00" }),
  ];
  const fetchPage = async (table: string, { cursor }: PullQuery) => {
    const from = Number(cursor ?? 0);
    const rows = all.slice(from, from + 1);
    return { table, rows, deletedIds: [], cursor: String(from + rows.length), hasMore: false };
  };
  await syncDown(db, { tables, fetchPage });
  await syncDown(db, { tables, fetchPage });
  await syncDown(db, { tables, fetchPage });
  expect(db.prepare("SELECT id FROM items ORDER BY id").pluck().all()).toContain("ink");
});
