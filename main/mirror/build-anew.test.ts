/*
 * Damages real mirror files in chosen places, rebuilds them and checks what is left to the
 * counter. `openSeller` makes a mirror with unsent bills, a damage helper spoils part of it, and
 * `rebuild` runs `buildAnew` and opens the result. The central rule is that each unsent bill is
 * either still queued or named as unsent, and that a number series is either carried on or given
 * up.
 */
import { existsSync, readdirSync, renameSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { expect, onTestFinished, test, vi } from "vitest";
import { enqueue, outboxStats } from "#main/sync/outbox.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { buildAnew, finishBuilding, lossInWords } from "./build-anew.ts";
import { META_KEYS, readMeta, writeMeta } from "./meta.ts";
import { LOCAL_DB_FILENAME, openLocalDb } from "./open.ts";
import { damageStart, damageText, temporaryMirror } from "./temporary-mirror.fixture.ts";

const BILLS = 60;
const numberOf = (count: number) => `I-A-26-${String(count).padStart(6, "0")}`;

/** A counter that has sold sixty bills without the server, and goes on with the number after them. */
function openSeller() {
  const db = temporaryMirror();
  writeMeta(db, META_KEYS.deviceId, "till-1");
  // The next number is one past the last of the 60 bills, so a series that survives must still say
  // 61.
  db.exec("INSERT INTO local_series VALUES ('A', '26', 'invoice', 61)");
  const insert = db.prepare(
    `INSERT INTO bills (id, number, series_code, financial_year, seq, subtotal, tax_amount, total, status, created_at_client,
       idempotency_key) VALUES (?, ?, 'A', '2627', ?, '1.00', '0.00', '1.00', 'finalized', '', ?)`,
  );
  for (let count = 1; count <= BILLS; count += 1) {
    const id = `bill-${count}`;
    insert.run(id, numberOf(count), count, id);
    // The long notes spread the queue over several pages; otherwise one damaged page could take
    // nearly all of it.
    const document = { id, idempotencyKey: id, notes: "x".repeat(500) };
    enqueue(db, { url: "/bills", table: "bills", document });
  }
  return db;
}

/**
 * Rebuilds the file, then replays an interrupted swap before opening it, so every test that uses
 * this also covers `finishBuilding`. The mocked `giveUpIdentity` only counts its calls and changes
 * nothing in the new mirror.
 */
function rebuild(filename: string) {
  const giveUpIdentity = vi.fn();
  const rebuilt = buildAnew(filename, giveUpIdentity);
  const { aside, unsent } = rebuilt;
  // As after a power cut in the last moment.
  renameSync(filename, `${filename}.ready`);
  finishBuilding(filename);
  const db = openLocalDb({ filename });
  onTestFinished(() => void db.close());
  const nextNumber = db.prepare("SELECT next_seq FROM local_series").pluck().get();
  expect(existsSync(aside)).toBe(true);
  expect(db.pragma("integrity_check", { simple: true })).toBe("ok");
  return {
    db,
    unsent,
    words: lossInWords(rebuilt),
    waiting: outboxStats(db).pending,
    nextNumber,
    givesUp: giveUpIdentity.mock.calls.length,
  };
}

// Losing `items` leaves the identity alone. Losing `local_series` or `meta` gives it up, even
// where the next number can still be read, as with `meta`. `words` stays null because every bill
// still has its row in the queue.
test.each([
  ["items", { waiting: BILLS, nextNumber: BILLS + 1, givesUp: 0 }],
  ["local_series", { waiting: BILLS, nextNumber: undefined, givesUp: 1 }],
  ["meta", { waiting: BILLS, nextNumber: BILLS + 1, givesUp: 1 }],
])("with the table %s damaged every sale is kept, and no number comes twice", (table, expected) => {
  const db = openSeller();
  damageStart(db, table);
  expect(rebuild(db.name)).toMatchObject({ ...expected, unsent: [], words: null });
});

test.each([
  ["in the middle", 30],
  ["at its end", BILLS],
])("a damaged page %s of the queue costs its own bills alone, and they are named", (_, count) => {
  const db = openSeller();
  // The quotation marks match the id as it stands in the JSON of the queue, not the bare id in the
  // bills table.
  damageText(db, `"bill-${count}"`);
  const { db: after, unsent, words, waiting, nextNumber, givesUp } = rebuild(db.name);
  // No bill may fall between the two: what is not waiting must be listed as unsent, which adds up
  // to 60. Queue and bills are not identity tables, so nothing is given up.
  expect([waiting + unsent.length, nextNumber, givesUp]).toEqual([BILLS, BILLS + 1, 0]);
  expect(unsent).toContain(numberOf(count));
  expect(words).toContain(numberOf(count));
  // Rows are copied in ever smaller halves around the damage, so the loss stays near the size of
  // one page.
  expect(unsent.length).toBeLessThan(12);
  expect(readMeta(after, META_KEYS.deviceId)).toBe("till-1");
});

test("what can still be read of the goods is sold before the server answers", () => {
  const db = openSeller();
  const insert = db.prepare(
    `INSERT INTO items (id, name, uom, selling_price, gst_rate, gst_type, updated_at)
     VALUES (?, ?, 'PCS', '1.00', '5', 'inclusive', '')`,
  );
  for (let count = 1; count <= 1_000; count += 1) insert.run(`item-${count}`, `Jaggery of farm ${count}`);
  // SQLite stores the values of a row one after the other, so id and name adjoin in the table
  // itself; an index on the id alone would not contain this text.
  damageText(db, "item-500Jaggery");
  const items = rebuild(db.name).db.prepare("SELECT count(*) FROM items").pluck().get();
  expect(items).toBeGreaterThan(900);
  // The upper bound proves that the damage did hit rows; without it the test could pass on an
  // intact table.
  expect(items).toBeLessThan(1_000);
});

test("what was damaged before an update could change it keeps its bills all the same", () => {
  const db = openSeller();
  // Stands for a mirror from before that column existed. Only columns that both files have are
  // copied; naming a missing one would make the whole copy of the queue fail.
  db.exec("ALTER TABLE outbox DROP COLUMN former_shop");
  db.close();
  expect(rebuild(db.name)).toMatchObject({ waiting: BILLS, words: null });
});

test("a file that is no database at all gives way to a new counter, and the shop hears that bills may be missing", () => {
  const filename = join(testFolder(), LOCAL_DB_FILENAME);
  // Such a file cannot be attached, so every table counts as lost. That includes the identity
  // tables and both `bills` and `outbox`, which is what brings the advice about receipts.
  writeFileSync(filename, "x".repeat(10_000));
  const { words, waiting, givesUp } = rebuild(filename);
  expect([waiting, givesUp]).toEqual([0, 1]);
  expect(words).toContain("compare your last receipts");
  expect(readdirSync(dirname(filename)).some((name) => name.includes("damaged"))).toBe(true);
});
