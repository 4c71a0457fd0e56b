/*
 * Checks that the file kept apart from the database carries a counter over the loss of its data.
 * Both tests copy the database early, let the counter go on, wait for the file to be saved, and
 * then open the copy or an empty database against the same file. The first looks at the numbers
 * that follow, the second at the documents reported missing.
 */
import { copyFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { META_KEYS, writeMeta } from "#main/mirror/meta.ts";
import { LOCAL_DB_FILENAME, openLocalDb } from "#main/mirror/open.ts";
import type { NumberedPaper } from "#shared/sync/counter-notices.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { finalizeOffline } from "./bill.ts";
import { keepNumbersApart } from "./number-keeper.ts";
import { giveBackSeq, takeNextSeq } from "./numbering.ts";
import { openSmallShop, TEA } from "./small-shop.fixture.ts";

const series = { seriesCode: "A", docKey: "invoice", periodKey: "2026-27" };

test("an older copy of the data, or none, goes on behind the last number that was given", async () => {
  const folder = testFolder();
  const [data, backup] = [join(folder, LOCAL_DB_FILENAME), join(folder, "backup.db")];
  const apart = join(testFolder(), "numbers.json");
  const open = (filename: string, enrolmentKey = "front") => {
    const db = openLocalDb({ filename });
    onTestFinished(() => void db.close());
    // Must come before keepNumbersApart, which looks up the kept numbers by this key as soon as it
    // is called.
    writeMeta(db, META_KEYS.enrolmentKey, enrolmentKey);
    const settled = keepNumbersApart(db, apart);
    // Vitest runs these hooks in reverse order, so the last save ends before the database closes.
    onTestFinished(settled);
    return { db, settled };
  };

  const { db, settled } = open(data);
  takeNextSeq(db, series);
  // Moves the write-ahead log into the main file; without it the copied file could lack number 1.
  db.pragma("wal_checkpoint(TRUNCATE)");
  copyFileSync(data, backup);
  for (const seq of [2, 3, 4]) expect(takeNextSeq(db, series)).toBe(seq);
  // Used by nobody, so it leaves no gap either.
  giveBackSeq(db, series, 4);
  // A save reads the enrolment key only when it runs. Without this wait it would find the new key
  // below, and nothing would be kept under "front".
  await settled();
  // Switched off, and activated again in the same run.
  const next = { ...series, seriesCode: "C" };
  writeMeta(db, META_KEYS.enrolmentKey, "front again");
  takeNextSeq(db, next);
  await settled();

  // No await stands between these four openings, so each reads the file as the last awaited save
  // left it.
  expect(takeNextSeq(open(join(folder, "again.db"), "front again").db, next)).toBe(2);
  expect(takeNextSeq(open(backup).db, series)).toBe(4);
  expect(takeNextSeq(open(join(folder, "new.db")).db, series)).toBe(4);
  // Another enrolment key finds no kept numbers, so this counter starts at 1.
  expect(takeNextSeq(open(join(folder, "other.db"), "back").db, series)).toBe(1);
});

test("documents that waited and are in no older copy of the data are missed, once", async () => {
  const folder = testFolder();
  const [data, backup] = [join(folder, LOCAL_DB_FILENAME), join(folder, "backup.db")];
  const apart = join(testFolder(), "numbers.json");
  const missed: string[][] = [];
  const open = (filename: string) => {
    const db = openLocalDb({ filename });
    onTestFinished(() => void db.close());
    const tell = (papers: NumberedPaper[]) => missed.push(papers.map(({ number }) => number));
    const settled = keepNumbersApart(db, apart, tell);
    onTestFinished(settled);
    return { db, settled };
  };
  const { db, settled } = open(data);
  openSmallShop(db);
  const sell = () => finalizeOffline(db, { lines: [{ itemId: TEA, quantity: "1" }] });
  sell();
  db.pragma("wal_checkpoint(TRUNCATE)");
  copyFileSync(data, backup);
  // These two are sold after the copy and still wait, so they are what the copy lacks.
  const lost = [sell(), sell()].map(({ number }) => number.number);
  sell();
  // The third has arrived.
  db.exec("UPDATE outbox SET status = 'done' WHERE sort_key = 4");
  await settled();
  // The first opening reports the two and then rewrites the file from the copy's outbox, which
  // holds only the first sale. The second opening therefore finds nothing missing.
  await open(backup).settled();
  await open(backup).settled();
  expect(missed).toEqual([lost]);
});
