/*
 * Checks what applyPage does to a mirror that already holds something: which columns an upsert
 * leaves alone, what a newer row replaces, and what a failing page leaves behind. Pages go in
 * through the same entry as in a real pull, and the result is read by the table readers or, for
 * columns that these do not show, by plain SQL.
 */
import type { Database } from "better-sqlite3";
import { expect, test } from "vitest";
import {
  pulledBill,
  pulledBillLine,
  pulledCustomer,
  pulledItem,
  pulledSetting,
  pulledUser,
} from "#shared/sync/pulled-rows.fixture.ts";
import { readBill } from "./tables/bills.ts";
import { readItemsByIds } from "./tables/items.ts";
import { readPriceTiers } from "./tables/price-tiers.ts";
import { readPullState } from "./tables/sync-state.ts";
import { readTemplates } from "./tables/templates.ts";
import { temporaryMirror } from "./temporary-mirror.fixture.ts";
import { applyPage } from "./writers.ts";

const pull = (db: Database, table: string, rows: unknown[], deletedIds: string[] = []) =>
  applyPage(db, table, { rows, deletedIds, cursor: "c1" });

test("what the counter owns survives the server's rows", () => {
  const db = temporaryMirror();
  // The starting state is one that no page could bring: a lockout after wrong PINs, a customer
  // typed in at this counter, and a local series whose next number is already 40.
  db.exec(`
    INSERT INTO users (id, name, updated_at, failed_attempts, locked_until) VALUES ('u1', 'Old', '', 3, '2026-08-01');
    INSERT INTO customers (id, name, local_origin, updated_at, idempotency_key, synced_at, server_id)
      VALUES ('c1', 'Typed here', 1, '', 'k1', '2026-07-01', 'c1');
    INSERT INTO local_series VALUES ('A', '2627', 'invoice', 40);
  `);
  pull(db, "users", [pulledUser("u1", ["billing.view"])]);
  pull(db, "customers", [pulledCustomer({ id: "c1", name: "From the server" })]);
  const mark = { id: "s1", updatedAt: "", docType: "invoice", seriesCode: "A", periodKey: "2627" };
  // The server's mark of 38 is behind the counter's 40. Taking it over would issue 38 and 39 a
  // second time, so the series may only move forward, as it does with 52 further down.
  pull(db, "series", [{ ...mark, nextSeq: 38 }]);
  const nextSeq = () => db.prepare("SELECT next_seq FROM local_series").pluck().all();

  expect(db.prepare("SELECT name, permissions, failed_attempts, locked_until FROM users").get()).toEqual({
    name: "u1",
    permissions: '["billing.view"]',
    failed_attempts: 3,
    locked_until: "2026-08-01",
  });
  // The name is the server's now and local_origin falls to 0, while the idempotency key and the
  // sync marks stay, because the upsert does not touch them.
  expect(
    db.prepare("SELECT name, local_origin, idempotency_key, synced_at, server_id FROM customers").get(),
  ).toEqual({
    name: "From the server",
    local_origin: 0,
    idempotency_key: "k1",
    synced_at: "2026-07-01",
    server_id: "c1",
  });
  expect(nextSeq()).toEqual([40]);
  pull(db, "series", [{ ...mark, nextSeq: 52 }]);
  expect(nextSeq()).toEqual([52]);
});

test("an item's stock hint and tier prices follow the newest row", () => {
  const db = temporaryMirror();
  pull(db, "priceTiers", [{ id: "t1", updatedAt: "", name: "Wholesale", isDefault: true }]);
  // The item has a price for t2 although only t1 was pulled as a tier, so prices are stored
  // without their tier being known.
  const tea = pulledItem({
    id: "tea",
    stockHint: "12",
    tierPrices: ["t1", "t2"].map((tierId) => ({ tierId, price: "9" })),
  });
  pull(db, "items", [tea]);
  expect(readItemsByIds(db, ["tea"])).toEqual([tea]);

  // Deleting the tier takes its item prices along, and the price for t2 stays.
  pull(db, "priceTiers", [], ["t1"]);
  expect(readPriceTiers(db)).toEqual([]);
  expect(readItemsByIds(db, ["tea"])[0]?.tierPrices).toEqual([{ tierId: "t2", price: "9" }]);

  // The row has no tierPrices field at all. That reads as no prices, so the price left for t2 goes
  // too.
  const { tierPrices: _prices, taxCategory: _category, ...ofOlderServer } = { ...tea, stockHint: null };
  pull(db, "items", [ofOlderServer]);
  expect(readItemsByIds(db, ["tea"])).toEqual([{ ...tea, stockHint: null, tierPrices: [] }]);

  pull(db, "items", [tea]);
  pull(db, "items", [], ["tea"]);
  // Deleting the item must leave no stock hint behind.
  expect(db.prepare("SELECT count(*) FROM stock_hints").pluck().get()).toBe(0);
});

test("a section stored anew on the server takes the place of the old one", () => {
  const db = temporaryMirror();
  pull(db, "settings", [pulledSetting("s1", "billing", { enableRoundOff: true })]);
  // s2 has the scope and key of s1, so the former row is dropped before the new one is stored.
  // Values are kept as JSON: a plain text gets its quotes, and a missing value becomes "null".
  pull(db, "settings", [
    pulledSetting("s2", "billing", "text"),
    { ...pulledSetting("s3", "modules", 0), value: undefined },
  ]);
  expect(db.prepare("SELECT id, key, value FROM settings ORDER BY id").all()).toEqual([
    { id: "s2", key: "billing", value: '"text"' },
    { id: "s3", key: "modules", value: "null" },
  ]);
});

test("a bill's lines are replaced whole, and older servers' bills read as discounted after tax", () => {
  const db = temporaryMirror();
  pull(db, "bills", [pulledBill({ id: "b1", items: [pulledBillLine("l1"), pulledBillLine("l2", 2)] })]);
  // Takes out the fields that an older server does not send; the rest goes in as the second
  // version of bill b1.
  const { afterTaxDiscount, discountAfterTax, invoiceSeriesId, pointsRedeemed, pointsDiscount, ...old } =
    pulledBill({
      id: "b1",
      discountAmount: "7.00",
    });
  const { billDiscountShare, pointsShare, ...oldLine } = pulledBillLine("l3");
  pull(db, "bills", [{ ...old, items: [oldLine] }]);
  // Of the lines only l3 is left. The discount of 7.00 is read as given after tax, since the bill
  // itself says nothing about it.
  expect(readBill(db, { id: "b1" })).toEqual({
    ...pulledBill({
      id: "b1",
      discountAmount: "7.00",
      afterTaxDiscount: "7.00",
      items: [pulledBillLine("l3")],
    }),
    pendingSync: false,
  });
});

test("a print layout comes back as it was sent, whatever its definition", () => {
  const db = temporaryMirror();
  // Version 99 and the empty definition stand for layouts that this build need not understand to
  // store and return them.
  const slot = {
    id: "invoice:page",
    updatedAt: "",
    docType: "invoice",
    medium: "page",
    layout: { templateId: "t9", name: "Ours", definition: { version: 99, blocks: [] } },
    preset: { templateId: "p1", name: "Plain", definition: {} },
    fallbackReason: null,
  };
  pull(db, "templates", [slot, { ...slot, id: "invoice:thermal", medium: "thermal", preset: null }]);
  expect(readTemplates(db)).toEqual([
    slot,
    { ...slot, id: "invoice:thermal", medium: "thermal", preset: null },
  ]);
});

test("one bad row keeps the whole page out, with its cursor and deletions", () => {
  const db = temporaryMirror();
  pull(db, "users", [pulledUser("u1")]);
  // Without permissions the row fails the schema, although u2 beside it is good.
  const { permissions: _permissions, ...bad } = pulledUser("u3");
  const apply = () =>
    applyPage(db, "users", { rows: [pulledUser("u2"), bad], deletedIds: ["u1"], cursor: "c2" });
  expect(apply).toThrow();
  // Here the refusal comes from the column itself, as the message of SQLite shows.
  expect(() => pull(db, "items", [pulledItem({ id: "tea" }), { id: "rice" }])).toThrow("NOT NULL");
  // Neither u2 nor tea is there, and u1 has survived its deletion. The cursors stand where they
  // were: "c1" from the first page of users, null for items, of which no page was ever stored.
  expect(db.prepare("SELECT id FROM users UNION ALL SELECT id FROM items").pluck().all()).toEqual(["u1"]);
  expect([readPullState(db, "users").cursor, readPullState(db, "items").cursor]).toEqual(["c1", null]);
});

test("a table from a newer server is refused by name", () => {
  // Even an empty page is refused, because the table's name is checked before anything else.
  expect(() => pull(temporaryMirror(), "coupons", [])).toThrow('this build cannot store "coupons"');
});
