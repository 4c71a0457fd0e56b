import { join } from "node:path";
import { expect, test } from "vitest";
import { enqueue, outboxStats } from "#main/sync/outbox.ts";
import { mendIndexes } from "./mend-indexes.ts";
import { openLocalDb } from "./open.ts";
import { damagePage, temporaryFolder } from "./temporary-mirror.fixture.ts";

test("a damaged page of an index costs no document that waits for the server", () => {
  const filename = join(temporaryFolder(), "mirror.db");
  const before = openLocalDb({ filename });
  for (const id of ["a", "b", "c"])
    enqueue(before, { url: "/any", table: "bills", document: { id, idempotencyKey: id } });
  const indexes = () =>
    before.prepare("SELECT name FROM sqlite_master WHERE type = 'index' ORDER BY name").pluck().all();
  const names = indexes();
  const page = before
    .prepare("SELECT rootpage FROM sqlite_master WHERE name = 'outbox_queue_idx'")
    .pluck()
    .get();
  const size = Number(before.pragma("page_size", { simple: true }));
  before.close();
  damagePage(filename, Number(page), size);

  const db = openLocalDb({ filename });
  expect(() => outboxStats(db)).toThrow("malformed");
  mendIndexes(db, () => outboxStats(db));
  expect(outboxStats(db)).toMatchObject({ pending: 3 });
  expect(
    db.prepare("SELECT name FROM sqlite_master WHERE type = 'index' ORDER BY name").pluck().all(),
  ).toEqual(names);
  expect(db.pragma("integrity_check", { simple: true })).toBe("ok");
  db.close();
});
