/*
 * Checks how a mirror file is brought up to date and opened. Older files are made by running the
 * real migrations up to a version, filling in rows of that time, and then migrating the rest.
 * Other tests cover a migration that fails, the refusal of another shop's file, and the settings
 * of an open connection.
 */
import { join } from "node:path";
import SqliteDatabase, { type Database } from "better-sqlite3";
import { expect, onTestFinished, test } from "vitest";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { LocalDbIdentityError, META_KEYS, readMeta, writeMeta } from "./meta.ts";
import { appliedVersions, migrateLocalDb, runMigration } from "./migrate.ts";
import { LOCAL_MIGRATIONS } from "./migrations.ts";
import { openLocalDb } from "./open.ts";
import { temporaryMirror } from "./temporary-mirror.fixture.ts";

/**
 * Uses the bare driver, since the file has to stop at the given version.
 */
function mirrorOfVersion(version: number): Database {
  const db = new SqliteDatabase(join(testFolder(), "old.db"));
  onTestFinished(() => {
    db.close();
  });
  for (const migration of LOCAL_MIGRATIONS) if (migration.version <= version) runMigration(db, migration);
  return db;
}

test("an old counter's file keeps its numbers and bills through every later change", () => {
  const db = mirrorOfVersion(11);
  // The series row has three values here, as the table had at version 11; later it also has a
  // document type, which must come out as "invoice" with the next number still 41.
  db.exec(`
    INSERT INTO local_series VALUES ('A', '2526', 41);
    INSERT INTO bills (id, number, series_code, financial_year, seq, subtotal, discount_amount, tax_amount, total,
      status, created_at_client, idempotency_key)
    VALUES ('b1', 'A-40', 'A', '2526', 40, '90.00', '10.00', '0.00', '90.00', 'finalized', '2025-05-01', 'k1');
  `);
  expect(migrateLocalDb(db)).toBe(LOCAL_MIGRATIONS.filter(({ version }) => version > 11).length);
  // A second run must find nothing to do, or changes would be applied twice to the same bills.
  expect(migrateLocalDb(db)).toBe(0);
  expect(db.prepare("SELECT * FROM local_series").all()).toEqual([
    { series_code: "A", period_key: "2526", document_type: "invoice", next_seq: 41 },
  ]);
  expect(db.prepare("SELECT after_tax_discount, discount_after_tax FROM bills").get()).toEqual({
    after_tax_discount: "10.00",
    discount_after_tax: 0,
  });
});

test("a migration that fails half way leaves nothing behind", () => {
  const db = temporaryMirror();
  const broken = {
    version: 999,
    name: "broken",
    sql: "CREATE TABLE half (id TEXT); INSERT INTO nowhere VALUES (1);",
  };
  // The first statement succeeds before the second fails, so the table `half` can only be absent
  // if both ran in one transaction that was rolled back.
  expect(() => runMigration(db, broken)).toThrow("nowhere");
  expect(appliedVersions(db).has(999)).toBe(false);
  // Preparing is enough: SQLite looks the table up when it compiles the statement.
  expect(() => db.prepare("SELECT * FROM half")).toThrow("no such table");
});

test("a mirror of another shop is refused and kept as it is", () => {
  const filename = join(testFolder(), "mirror.db");
  const first = openLocalDb({ filename, tenantId: "shop-1" });
  // A mirror without a tenant passes the check for any shop, so it has to be stamped before the
  // refusal can be tested.
  writeMeta(first, META_KEYS.tenantId, "shop-1");
  first.close();
  expect(() => openLocalDb({ filename, tenantId: "shop-2" })).toThrow(LocalDbIdentityError);
  const again = openLocalDb({ filename, tenantId: "shop-1" });
  expect(readMeta(again, META_KEYS.tenantId)).toBe("shop-1");
  again.close();
});

test("every commit reaches the disk, and rows go with what they belong to", () => {
  const db = temporaryMirror();
  const pragma = (name: string) => db.pragma(name, { simple: true });
  // The value 2 is FULL: in WAL mode each commit is synced, where NORMAL could lose the latest
  // ones in a power cut.
  expect([
    pragma("journal_mode"),
    pragma("synchronous"),
    pragma("foreign_keys"),
    pragma("busy_timeout"),
  ]).toEqual(["wal", 2, 1, 5000]);
});
