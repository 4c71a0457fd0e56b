/*
 * Tests what the purge and the wipe take from a mirror and what they leave. The counter's own
 * bills are inserted by SQL, each with a payment of the same id, while the shop's rows go in as
 * pulled pages through applyPage. The tests then compare the ids, cursors or row counts that are
 * left.
 */
import { readFileSync } from "node:fs";
import type { Database } from "better-sqlite3";
import { expect, test } from "vitest";
import { pulledBill, pulledBranch, pulledItem } from "#shared/sync/pulled-rows.fixture.ts";
import { purgeExpiredLocalBills, wipeMirrorData } from "./retention.ts";
import { readPullState } from "./tables/sync-state.ts";
import { temporaryMirror } from "./temporary-mirror.fixture.ts";
import { applyPage } from "./writers.ts";

function addOwnBill(db: Database, id: string, syncedAt: string | null) {
  const made = "2026-01-01T00:00:00.000Z";
  db.prepare(
    `INSERT INTO bills (id, number, series_code, financial_year, seq, subtotal, tax_amount, total, status,
       created_at_client, synced_at, idempotency_key) VALUES (?, ?, 'A', '2627', 1, '1', '0', '1', 'finalized', ?, ?, ?)`,
  ).run(id, id, made, syncedAt, id);
  // Without a synced_at the payment is not deleted on its own account: it goes with its bill, by
  // ON DELETE CASCADE.
  db.prepare(
    "INSERT INTO payments (id, bill_id, mode, amount, created_at_client, idempotency_key) VALUES (?, ?, 'cash', '1', ?, ?)",
  ).run(id, id, made, id);
}

const ids = (db: Database, table: string) => db.prepare(`SELECT id FROM ${table} ORDER BY id`).pluck().all();

test("sixty days are kept to the millisecond, and what was never delivered for good", () => {
  const db = temporaryMirror();
  // Sixty days before the purge at noon on 1 July is noon on 2 May. The delete asks for less than
  // that, so the equal time stays and one millisecond earlier goes. That all three were made in
  // January does not count.
  addOwnBill(db, "exactly", "2026-05-02T12:00:00.000Z");
  addOwnBill(db, "older", "2026-05-02T11:59:59.999Z");
  addOwnBill(db, "undelivered", null);
  const rows = [
    pulledBill({ id: "m-exactly", createdAt: "2026-05-02T12:00:00.000Z" }),
    pulledBill({ id: "m-older", createdAt: "2026-05-02T11:59:59.999Z" }),
  ];
  applyPage(db, "bills", { rows, deletedIds: [], cursor: "c" });

  // The payment of the older bill goes too, but SQLite leaves rows deleted by a cascade out of its
  // count.
  expect(purgeExpiredLocalBills(db, new Date("2026-07-01T12:00:00.000Z"))).toEqual({
    bills: 1,
    payments: 0,
    mirrored: 1,
  });
  expect([
    ids(db, "bills"),
    ids(db, "payments"),
    ids(db, "mirror_bills"),
    ids(db, "mirror_bill_items"),
  ]).toEqual([["exactly", "undelivered"], ["exactly", "undelivered"], ["m-exactly"], ["m-exactly-1"]]);
});

test("bills that a clock far ahead took away are pulled again when it is right", () => {
  const db = temporaryMirror();
  const rows = [pulledBill({ id: "m", createdAt: "2026-07-01T12:00:00.000Z" })];
  const pull = () => applyPage(db, "bills", { rows, deletedIds: [], cursor: "c" });
  pull();
  // The purge of 2 October leaves the mark at 3 August. On 2 July the cutoff is 3 May, 92 days
  // before that mark where one is allowed, so the cursor is forgotten. On 3 July the mark lies a
  // day behind the cutoff, and the cursor stays.
  const cursors = ["2026-07-01", "2026-10-01", "2026-10-02", "2026-07-02", "2026-07-03"].map((day) => {
    purgeExpiredLocalBills(db, new Date(`${day}T12:00:00.000Z`));
    // Read before the pull, which sets the cursor to c again.
    const cursor = readPullState(db, "bills").cursor;
    pull();
    return cursor;
  });
  expect(cursors).toEqual(["c", "c", "c", null, "c"]);
});

test("a wipe leaves what the counter is and what it still has to deliver", () => {
  const db = temporaryMirror();
  addOwnBill(db, "delivered", "2026-07-01T00:00:00.000Z");
  addOwnBill(db, "waiting-1", null);
  addOwnBill(db, "waiting-2", null);
  db.exec(`
    INSERT INTO customers (id, name, local_origin, updated_at, synced_at) VALUES
      ('of-the-shop', 'Zubaydah', 0, '', NULL), ('made-here', '', 1, '', NULL), ('made-and-sent', '', 1, '', '2026-07-01');
    INSERT INTO local_series VALUES ('A', '2627', 'invoice', 4);
    INSERT INTO outbox (id, sort_key, idempotency_key, method, url, created_at) VALUES ('o1', 1, 'k', 'POST', '/', '');
    INSERT INTO meta VALUES ('device_id', 'd1');
  `);
  const page = (table: string, row: unknown) =>
    applyPage(db, table, { rows: [row], deletedIds: [], cursor: "c" });
  page("items", pulledItem({ id: "tea", stockHint: "4" }));
  page("bills", pulledBill({ id: "b1" }));
  page("branches", pulledBranch({ id: "br1" }));

  expect(wipeMirrorData(db)).toEqual({ keptUndelivered: 2 });
  const tables = db
    .prepare<[], string>(
      "SELECT name FROM sqlite_schema WHERE type = 'table' AND name <> 'schema_migrations'",
    )
    .pluck()
    .all();
  const left = tables
    .map((table) => [table, db.prepare(`SELECT count(*) FROM ${table}`).pluck().get()])
    .filter(([, rows]) => rows !== 0);
  // The payment of the delivered bill went with it, and branches are not among the tables that a
  // wipe empties.
  expect(Object.fromEntries(left)).toEqual({
    bills: 2,
    payments: 2,
    customers: 1,
    branches: 1,
    local_series: 1,
    outbox: 1,
    meta: 1,
  });
  expect(ids(db, "customers")).toEqual(["made-here"]);
  // The row is gone from its table already; that its bytes are gone as well takes the VACUUM and
  // the truncated log.
  for (const file of [db.name, `${db.name}-wal`]) expect(readFileSync(file).includes("Zubaydah")).toBe(false);
});
