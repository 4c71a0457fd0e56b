/*
 * Compares the first pull of a large shop with bare inserts of the same rows in as many
 * transactions. A first pull into a mirror of its own counts the pages and yields the stored rows,
 * which are cut into one portion per page. A second pull is then timed page by page, and after
 * each page its portion goes into a plain mirror. Sums and longest pieces of both lists make the
 * two results.
 */
import type { Database } from "better-sqlite3";
import { pullShop, withMirror } from "./large-shop/mirror.ts";
import { largeShop } from "./large-shop/rows.ts";
import type { Measurement } from "./measurement.ts";

const MOST_TIMES_RAW = 2;
const LONGEST_PIECE_MS = 50;

/** The mirror's tables that the pages of a synced table fill. */
const FILLED = new Map([
  ["items", ["items", "stock_hints", "item_prices"]],
  ["customers", ["customers"]],
  ["bills", ["mirror_bills", "mirror_bill_items"]],
]);

interface RawRows {
  table: string;
  rows: unknown[][];
}

/** The stored rows in the portions in which the pull committed them. */
function committedPortions(db: Database, pages: ReadonlyMap<string, number>): RawRows[][] {
  // The portions follow the order of FILLED, which must be the order in which the shop's tables
  // are pulled, since they are later taken by position.
  return [...FILLED].flatMap(([synced, tables]) => {
    const stored = tables.map((table) => ({
      table,
      rows: db.prepare<[], unknown[]>(`SELECT * FROM ${table} ORDER BY rowid`).raw().all(),
    }));
    const count = pages.get(synced) ?? 1;
    // Cuts at rounded shares, so that portions join without gap or overlap. Ten rows over three
    // pages are cut at 0, 3, 7 and 10.
    const share = (rows: unknown[][], page: number) => Math.round((rows.length * page) / count);
    return Array.from({ length: count }, (_, page) =>
      stored.map(({ table, rows }) => ({
        table,
        rows: rows.slice(share(rows, page), share(rows, page + 1)),
      })),
    );
  });
}

function insertRaw(db: Database, portion: readonly RawRows[]): void {
  db.transaction(() => {
    for (const { table, rows } of portion) {
      // SELECT * gave the values in column order, so no column names are needed. The first row
      // sets the number of placeholders.
      const insert = db.prepare(`INSERT INTO ${table} VALUES (${rows[0]?.map(() => "?").join(", ")})`);
      for (const row of rows) insert.run(row);
    }
  })();
}

const sum = (times: readonly number[]) => times.reduce((total, time) => total + time, 0);

/** One in a hundred may be held up by other programs on the computer. */
const longest = (times: readonly number[]) =>
  times.toSorted((a, b) => a - b)[Math.floor(times.length * 0.99)] ?? 0;

export async function run(): Promise<Measurement[]> {
  const shop = largeShop();
  const portions = await withMirror(async (db) => {
    const pages = new Map<string, number>();
    await pullShop(db, shop, ({ table }) => pages.set(table, (pages.get(table) ?? 0) + 1));
    // Must be read here, because withMirror closes the database and deletes its folder when this
    // function ends.
    return committedPortions(db, pages);
  });

  // Page by page in turn, so that a disk that is busy with something else slows both alike.
  const pull: number[] = [];
  const raw: number[] = [];
  await withMirror((mirror) =>
    withMirror(async (plain) => {
      let last = performance.now();
      // Each lap starts where the one before ended. The raw insert is therefore not counted in the
      // next page's pull, but fetching that page is.
      const lap = (times: number[]) => {
        const now = performance.now();
        times.push(now - last);
        last = now;
      };
      await pullShop(mirror, shop, () => {
        lap(pull);
        // raw.length is the number of portions already written, so it points to the next one until
        // lap(raw) adds a time.
        insertRaw(plain, portions[raw.length] ?? []);
        lap(raw);
      });
    }),
  );

  // Of 200 times, longest takes index 198 in rising order, the second highest; up to 100 times it
  // takes the highest.
  return [
    {
      name: "first pull of a large shop",
      value: sum(pull) / 1000,
      baseline: sum(raw) / 1000,
      unit: "s",
      budget: `at most ${MOST_TIMES_RAW}× raw inserts with as many commits`,
      passed: sum(pull) <= MOST_TIMES_RAW * sum(raw),
    },
    {
      name: "longest piece of work in that pull",
      value: longest(pull),
      baseline: longest(raw),
      unit: "ms",
      budget: `under ${LONGEST_PIECE_MS} ms`,
      passed: longest(pull) < LONGEST_PIECE_MS,
    },
  ];
}
