/*
 * Compares saving an offline bill with writing the same rows by bare SQL. Two mirrors start with
 * the same items. For each bill, finalizeOffline is timed on the first, the rows it left are read
 * back, and insertRaw is timed as it writes them to the second. The medians of both lists decide
 * the result.
 */
import type { Database } from "better-sqlite3";
import { finalizeOffline } from "#main/offline/bill.ts";
import { item, openSmallShop, pull } from "#main/offline/small-shop.fixture.ts";
import { withMirror } from "./large-shop/mirror.ts";
import { type Measurement, median } from "./measurement.ts";

const LINES = 20;
const BILLS = 300;
const MOST_TIMES_RAW = 3;

const items = Array.from({ length: LINES }, (_, index) =>
  item(`11111111-1111-4111-8111-${String(index).padStart(12, "0")}`, {
    name: `Item ${index}`,
    stockHint: "100",
  }),
);
const cart = {
  lines: items.map(({ id }) => ({ itemId: id, quantity: "2", discountAmount: "1.50" })),
  payments: [{ method: "cash" as const, amount: "4000.00" }],
};

const TABLES = ["local_series", "bills", "bill_items", "payments", "outbox"];
type Rows = Map<string, unknown[][]>;

/** Everything that the newest bill has left in the mirror. */
function rowsOfLastBill(db: Database): Rows {
  // A bill of 20 lines leaves 20 rows in bill_items; from each other table only the latest row is
  // taken.
  const newest = new Map([["bill_items", LINES]]);
  return new Map(
    TABLES.map((table) => [
      table,
      db
        .prepare<[number], unknown[]>(`SELECT * FROM ${table} ORDER BY rowid DESC LIMIT ?`)
        .raw()
        .all(newest.get(table) ?? 1),
    ]),
  );
}

function insertRaw(db: Database, rows: Rows): void {
  db.transaction(() => {
    for (const [table, values] of rows) {
      // The number of placeholders comes from the first row, so each table must bring at least
      // one. OR REPLACE lets a row come again under a key that the copy already holds, where a
      // plain insert would fail.
      const insert = db.prepare(
        `INSERT OR REPLACE INTO ${table} VALUES (${values[0]?.map(() => "?").join(", ")})`,
      );
      for (const row of values) insert.run(row);
    }
    // Takes off 2 because each cart line sells a quantity of 2. The two numbers must change
    // together, or the copy does other work than the bill.
    const lower = db.prepare("UPDATE stock_hints SET qty_hint = qty_hint - 2 WHERE item_id = ?");
    for (const { id } of items) lower.run(id);
  })();
}

function timed(work: () => unknown): number {
  const start = performance.now();
  work();
  return performance.now() - start;
}

/** Bill by bill in turn, so that whatever else the computer does falls on both. */
export async function run(): Promise<Measurement[]> {
  const bills: number[] = [];
  const raw: number[] = [];
  await withMirror((counter) =>
    withMirror((copy) => {
      for (const db of [counter, copy]) pull(openSmallShop(db), "items", ...items);
      for (let bill = 0; bill < BILLS; bill += 1) {
        bills.push(timed(() => finalizeOffline(counter, cart)));
        // Read between the two timed parts, so that it counts in neither, and before the next bill
        // adds newer rows.
        const rows = rowsOfLastBill(counter);
        raw.push(timed(() => insertRaw(copy, rows)));
      }
    }),
  );
  // With a raw median of 0.5 ms, a bill may take up to 1.5 ms.
  const value = median(bills);
  const baseline = median(raw);
  return [
    {
      name: `an offline bill of ${LINES} lines saved`,
      value,
      baseline,
      unit: "ms",
      budget: `at most ${MOST_TIMES_RAW}× a raw transaction with the same rows`,
      passed: value <= MOST_TIMES_RAW * baseline,
    },
  ];
}
