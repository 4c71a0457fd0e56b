/*
 * Checks PIN sign-in, its locks and the rights check against a database file. openCounter fills it
 * with two people, asha with a PIN and ravi without, and the tests then pass chosen moments to
 * verifyPin instead of waiting. Wrong tries and locks are kept in the database, so within a test
 * the outcome of a call depends on those before it.
 */
import { join } from "node:path";
import argon2 from "argon2";
import { expect, onTestFinished, test } from "vitest";
import { META_KEYS, writeMeta } from "#main/mirror/meta.ts";
import { LOCAL_DB_FILENAME, openLocalDb } from "#main/mirror/open.ts";
import { applyPage } from "#main/mirror/writers.ts";
import { openSmallShop, pull } from "#main/offline/small-shop.fixture.ts";
import { pulledSetting, pulledUser } from "#shared/sync/pulled-rows.fixture.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { assertLocalPermission } from "./permissions.ts";
import { listLocalUsers, readCounterContext, verifyPin } from "./pin.ts";

/**
 * The staff list counts as pulled at this moment, so the offset given to `after` is also the age
 * of that list.
 */
const PULLED_AT = new Date("2026-07-14T09:00:00Z");
const after = (milliseconds: number) => new Date(PULLED_AT.getTime() + milliseconds);
const DAY = 86_400_000;

/**
 * The file lets `restart` open a second connection that sees what the first one stored. The low
 * argon2 costs keep the tests quick; a hash carries its own costs, so verifying needs no matching
 * settings.
 */
async function openCounter() {
  const filename = join(testFolder(), LOCAL_DB_FILENAME);
  const open = () => {
    const db = openLocalDb({ filename });
    onTestFinished(() => void db.close());
    return db;
  };
  const db = openSmallShop(open());
  const pinHash = await argon2.hash("482913", { memoryCost: 1024, timeCost: 2, parallelism: 1 });
  const users = [{ ...pulledUser("asha", ["billing.view"]), pinHash }, pulledUser("ravi")];
  const pullUsers = () => applyPage(db, "users", { rows: users, deletedIds: [], cursor: "1" }, PULLED_AT);
  pullUsers();
  return { db, pullUsers, restart: open };
}

test("wrong PINs lock for longer each time, across a restart and a new staff list", async () => {
  const { db, pullUsers, restart } = await openCounter();
  const outcomes: unknown[] = [];
  const enter = async (pin: string, second: number, counter = db) => {
    const result = await verifyPin(counter, "asha", pin, after(second * 1000));
    // Success is noted as true, a lock as its seconds remaining, and any other refusal as the
    // whole result.
    outcomes.push(result.ok || ("secondsRemaining" in result ? result.secondsRemaining : result));
  };
  // The third wrong PIN locks until second 5, so the right one at second 2 still has 3 seconds to
  // wait. A lock ends on its exact second: the tries at 5, 35, 95 and 395 are compared again and
  // lock for 30, 60, 300 and 300 seconds. The right PIN at 695 clears the count, so the next wrong
  // one is a first try again.
  await enter("000000", 0);
  await enter("000000", 0);
  await enter("000000", 0);
  await enter("482913", 2);
  pullUsers();
  const restarted = restart();
  await enter("482913", 4, restarted);
  expect(listLocalUsers(restarted, after(4000))[0]).toMatchObject({ lockedUntil: after(5000).toISOString() });
  await enter("000000", 5, restarted);
  await enter("000000", 35, restarted);
  await enter("000000", 95, restarted);
  await enter("000000", 395, restarted);
  await enter("482913", 695, restarted);
  await enter("000000", 700, restarted);
  const wrong = (attemptsRemaining: number) => ({ ok: false, reason: "wrong-pin", attemptsRemaining });
  expect(outcomes).toEqual([wrong(1), wrong(0), 5, 3, 1, 30, 60, 300, 300, true, wrong(1)]);
});

test("the right PIN opens the till without a write, which a full disk would refuse", async () => {
  const { db } = await openCounter();
  const writes = () => db.prepare("SELECT total_changes()").pluck().get();
  // SQLite counts the rows changed on this connection, so clearing wrong tries must touch no row
  // when there are none to clear.
  const before = writes();
  expect(await verifyPin(db, "asha", "482913", PULLED_AT)).toMatchObject({ ok: true });
  expect(writes()).toBe(before);
});

test("with the clock set back a lock lasts five minutes from then on, neither for days nor not at all", async () => {
  const { db } = await openCounter();
  for (let tries = 0; tries < 3; tries += 1) await verifyPin(db, "asha", "000000", after(5 * DAY));
  const enter = (second: number) => verifyPin(db, "asha", "482913", after(second * 1000));
  // The lock was set to end five days ahead. Each check first cuts it to at most 300 seconds from
  // its own moment: second 0 leaves an end at 300, and second -10 moves it to 290. Later checks do
  // not lengthen it, so it opens at 290.
  expect(await enter(0)).toMatchObject({ reason: "locked", secondsRemaining: 300 });
  expect(await enter(-10)).toMatchObject({ reason: "locked", secondsRemaining: 300 });
  expect(await enter(289)).toMatchObject({ reason: "locked", secondsRemaining: 1 });
  expect(await enter(290)).toMatchObject({ ok: true });
});

test("of many PINs that are tried at once, only the first three are compared", async () => {
  const { db } = await openCounter();
  const guesses = [...Array(20).fill("000000"), "482913"];
  const results = await Promise.all(guesses.map((pin) => verifyPin(db, "asha", pin, PULLED_AT)));
  // Comparisons for one person queue in the order of the calls. The third wrong PIN brings the
  // lock and itself reports "locked"; the 18 after it, the right PIN among them, are refused
  // uncompared, which makes 19.
  expect(results.map((result) => (result.ok ? "open" : result.reason))).toEqual([
    "wrong-pin",
    "wrong-pin",
    ...Array(19).fill("locked"),
  ]);
  expect(db.prepare("SELECT failed_attempts FROM users WHERE id = 'asha'").pluck().get()).toBe(3);
});

test("wrong PINs that are checked at the same time each count", async () => {
  const { db } = await openCounter();
  const results = await Promise.all(["1", "2", "3", "4"].map((pin) => verifyPin(db, "asha", pin, PULLED_AT)));
  expect(results.map((result) => !result.ok && result.reason).toSorted()).toEqual([
    "locked",
    "locked",
    "wrong-pin",
    "wrong-pin",
  ]);
});

test("a staff list older than seven days refuses everybody, whoever they are", async () => {
  const { db } = await openCounter();
  const stale = { ok: false, reason: "stale-device", lastSyncedAt: PULLED_AT.toISOString() };
  // Exactly seven days is still accepted; the limit has to be exceeded.
  expect(await verifyPin(db, "asha", "482913", after(7 * DAY))).toMatchObject({ ok: true });
  expect(await verifyPin(db, "asha", "482913", after(7 * DAY + 1000))).toEqual(stale);
  expect(await verifyPin(db, "nobody", "482913", after(7 * DAY + 1000))).toEqual(stale);
  // Without a recorded pull the list counts as infinitely old.
  db.exec("DELETE FROM sync_state");
  expect(await verifyPin(db, "asha", "482913", PULLED_AT)).toEqual({ ...stale, lastSyncedAt: null });
});

test.each([
  [10 / 24, null],
  [1.5, 6],
  [6.2, 1],
  [7.5, 0],
])("%f days after the last staff list, the sign-in screen says %s days", async (days, left) => {
  const { db } = await openCounter();
  expect(readCounterContext(db, after(days * DAY)).daysUntilCutoff).toBe(left);
});

test("the shop's settings decide whether a PIN opens anything, and how long it is", async () => {
  const { db } = await openCounter();
  const withPin = () => listLocalUsers(db).filter(({ hasPin }) => hasPin).length;
  expect([withPin(), await verifyPin(db, "ravi", "1", PULLED_AT)]).toEqual([
    1,
    { ok: false, reason: "no-pin" },
  ]);
  // A length of 5 is not accepted, so the default of 6 shows. Asha's hash stays stored while PIN
  // sign-in is off.
  pull(db, "settings", pulledSetting("s", "security", { pinLoginEnabled: false, pinLength: 5 }));
  expect([withPin(), readCounterContext(db).pinLength]).toEqual([0, 6]);
  expect(listLocalUsers(db).every(({ isPinOff }) => isPinOff)).toBe(true);
  expect(await verifyPin(db, "asha", "482913", PULLED_AT)).toEqual({ ok: false, reason: "no-pin" });
  // This setting leaves out pinLoginEnabled, and anything but false counts as on, so asha's old
  // PIN works again without a new staff list.
  pull(
    db,
    "settings",
    pulledSetting("s", "security", { pinLength: 4 }),
    pulledSetting("c", "company", { businessName: "Tea House" }),
  );
  expect(readCounterContext(db)).toMatchObject({ pinLength: 4, shopName: "Tea House", seriesCode: "A" });
  expect(await verifyPin(db, "asha", "482913", PULLED_AT)).toMatchObject({
    ok: true,
    session: { userId: "asha", permissions: ["billing.view"], modules: {}, security: { pinLength: 4 } },
  });
});

test("rights are those of the newest staff list, and refusals tell nothing about it", async () => {
  const { db } = await openCounter();
  const may =
    (userId: string | null, key = "billing.view") =>
    () =>
      assertLocalPermission(db, userId, key);
  expect(may("asha")).not.toThrow();
  const refusal = "This account cannot see this on this counter";
  expect(may("ravi")).toThrow(refusal);
  for (const userId of ["nobody", null]) expect(may(userId)).toThrow("does not know yet what you may do");
  // The JSON lacks its closing bracket: asha is still known here but has no rights, so she gets
  // the same refusal as ravi.
  db.exec(`UPDATE users SET permissions = '["billing.view"' WHERE id = 'asha'`);
  expect(may("asha")).toThrow(refusal);
  // What is left of the copy in a shop that bills only while its server answers.
  db.exec("DELETE FROM users");
  // With this mark set, a person missing from the copy gets the shop's rule as the reason, not the
  // advice to sign in again.
  writeMeta(db, META_KEYS.billsOnlineOnly, "1");
  expect(may("asha")).toThrow("This shop bills only while its server answers.");
});
