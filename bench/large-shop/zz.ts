/*
 * Times the pull of a large shop under several database settings and page sizes for bills, three
 * times over. Each pass deletes the folder, opens a new database, pulls items, customers and bills
 * in that order and prints one line. fetchPage sets the shared clock and onProgress reads it, so a
 * figure covers handing out a page and storing it.
 */
import { rmSync, mkdirSync, statSync } from "node:fs";
import { openLocalDb } from "#main/mirror/open.ts";
import { pullTable } from "#main/sync/pull.ts";
import { largeShop } from "./rows.ts";
const shop = largeShop();
const conf = [["", 500], ["", 100], ["wal_autocheckpoint=4000", 100], ["wal_autocheckpoint=2000", 100],["synchronous=NORMAL", 100]] as const;
for (const rep of [1,2,3]) for (const [p, lim] of conf) {
rmSync("/tmp/try/db", { recursive: true, force: true }); mkdirSync("/tmp/try/db", { recursive: true });
const db = openLocalDb({ filename: "/tmp/try/db/m.db" });
if (p) db.pragma(p);
let last = performance.now(); const times: Record<string, number[]> = {};
const t0 = performance.now();
for (const [tb, limit] of [["items",500],["customers",500],["bills",lim]] as const)
await pullTable(db, tb, { tables: ["items", "customers", "bills"], limit,
  fetchPage: async (table, { cursor, limit }) => { const from = Number(cursor ?? 0); const all = shop[table as "items"]; last = performance.now();
    return { table, rows: all.slice(from, from + limit), deletedIds: [], cursor: String(from + limit), hasMore: from + limit < all.length }; },
  onProgress: (p) => { (times[p.table] ??= []).push(performance.now() - last); } });
// The sum comes first, then the times are sorted in place for the other figures. Of 300 times, the
// median is the one at index 150 and p95 the one at index 285.
console.log(p, lim, "total", (performance.now() - t0).toFixed(0), Object.entries(times).map(([t,xs]) => { const s=xs.reduce((a,b)=>a+b,0); xs.sort((a, b) => a - b); return `${t} ${s.toFixed(0)} med ${xs[xs.length >> 1]!.toFixed(0)} p95 ${xs[Math.floor(xs.length*.95)]!.toFixed(0)} max ${xs.at(-1)!.toFixed(0)}`; }).join(" | "));
db.close();
}
