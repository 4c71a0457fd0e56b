/*
 * Measures searches for items and customers in a mirror filled with the large shop. The pull is
 * finished before any timing, and each search is set beside a bare scan of the names in the same
 * table. The budget is a fixed time, so the scan serves only for comparison.
 */
import type { Database } from "better-sqlite3";
import { readCustomers } from "#main/mirror/tables/customers.ts";
import { readItems } from "#main/mirror/tables/items.ts";
import { pullShop, withMirror } from "./large-shop/mirror.ts";
import { largeShop } from "./large-shop/rows.ts";
import { type Measurement, usualTime } from "./measurement.ts";

const BUDGET_MS = 50;
const ROUNDS = 25;
const LIMIT = 50;

/** Reads every name once: no search for a part of a text can do less. */
function scanNames(db: Database, table: "items" | "customers"): number {
  // The leading % keeps SQLite from seeking in an index, so every row is visited.
  const scan = db.prepare(`SELECT count(*) FROM ${table} WHERE name LIKE '%no such name%'`);
  return usualTime(ROUNDS, () => scan.get());
}

export async function run(): Promise<Measurement[]> {
  return withMirror(async (db) => {
    await pullShop(db, largeShop());
    const items = scanNames(db, "items");
    const customers = scanNames(db, "customers");
    const findItems = (search: string) =>
      usualTime(ROUNDS, () => readItems(db, { search, status: "active", limit: LIMIT }));
    const findCustomers = (search: string) =>
      usualTime(ROUNDS, () => readCustomers(db, { search, limit: LIMIT }));
    // The searches run while this list is built. No barcode is 890 followed by ten zeros, because
    // scattered gives no zero for these indexes, and a phone number of ten digits cannot contain
    // one of 13.
    const searches: [name: string, value: number, baseline: number][] = [
      ["item search, a common word", findItems("rice"), items],
      ["item search, two words", findItems("sagar ric"), items],
      ["item search, no hit", findItems("8900000000000"), items],
      ["customer search, a common name", findCustomers("meena"), customers],
      ["customer search, no hit", findCustomers("9000000000000"), customers],
    ];
    return searches.map(([name, value, baseline]) => ({
      name,
      value,
      baseline,
      unit: "ms",
      budget: `under ${BUDGET_MS} ms`,
      passed: value < BUDGET_MS,
    }));
  });
}
