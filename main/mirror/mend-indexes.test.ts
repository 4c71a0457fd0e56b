/*
 * Damages an index of the queue and checks that `mendIndexes` rebuilds the indexes from their
 * tables, with all three documents still waiting and the same index names as before.
 */
import type { Database } from "better-sqlite3";
import { expect, test } from "vitest";
import { enqueue, outboxStats } from "#main/sync/outbox.ts";
import { mendIndexes } from "./mend-indexes.ts";
import { openLocalDb } from "./open.ts";
import { damageStart, temporaryMirror } from "./temporary-mirror.fixture.ts";

const indexesOf = (db: Database) =>
  db.prepare("SELECT name FROM sqlite_master WHERE type = 'index' ORDER BY name").pluck().all();

test("a damaged page of an index costs no document that waits for the server", () => {
  const before = temporaryMirror();
  for (const id of ["a", "b", "c"])
    enqueue(before, { url: "/any", table: "bills", document: { id, idempotencyKey: id } });
  const names = indexesOf(before);
  damageStart(before, "outbox_queue_idx");

  const db = openLocalDb({ filename: before.name });
  // Shows that the query really reads the damaged page; otherwise `mendIndexes` would have nothing
  // to mend and the test would prove little.
  expect(() => outboxStats(db)).toThrow("malformed");
  mendIndexes(db, () => outboxStats(db));
  expect(outboxStats(db)).toMatchObject({ pending: 3 });
  expect(indexesOf(db)).toEqual(names);
  expect(db.pragma("integrity_check", { simple: true })).toBe("ok");
  db.close();
});
