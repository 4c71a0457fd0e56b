/*
 * Plays sign-in by PIN through the registered calls, over a real store and a clock that is told
 * false server times. The tests keep two promises apart: a wrong server time must not shut out
 * somebody with the right PIN, and it must not shorten a lock after wrong ones.
 */
import { join } from "node:path";
import argon2 from "argon2";
import { expect, onTestFinished, test } from "vitest";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { openSmallShop, pull } from "#main/offline/small-shop.fixture.ts";
import { openCookieJar } from "#main/server/cookies.ts";
import { openShopClock } from "#main/server/shop-clock.ts";
import { createStaffOnDuty } from "#main/staff/session.ts";
import { pulledUser } from "#shared/sync/pulled-rows.fixture.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { registerAuthIpc } from "./auth.ts";
import { openCalls } from "./page.fixture.ts";

/** A counter where Asha signs in by her PIN, and its clock. */
async function openSignIn() {
  const folder = testFolder();
  const db = openSmallShop(temporaryMirror());
  // Low cost settings keep hashing quick; argon2 writes them into the hash, so checking needs no
  // settings of its own.
  const pinHash = await argon2.hash("482913", { memoryCost: 1024, timeCost: 2, parallelism: 1 });
  pull(db, "users", { ...pulledUser("asha"), pinHash });
  const clock = openShopClock({ file: join(folder, "server-time.json") });
  onTestFinished(clock.settled);
  // Acts as a system that offers no protection for secrets.
  const secrets = { encrypt: () => null, decrypt: () => null };
  const cookies = openCookieJar({ file: join(folder, "sessions"), secrets });
  const { calls, call } = openCalls();
  // Without an origin a correct PIN has no cookies to take out.
  registerAuthIpc({ calls, db, clock, staff: createStaffOnDuty(), cookies, apiOrigin: () => null });
  return { db, clock, call, enter: (pin: string) => call(IPC_CHANNELS.authVerifyPin, "asha", pin) };
}

test("a server whose clock has jumped ahead keeps nobody out who works by PIN", async () => {
  const { clock, call, enter } = await openSignIn();
  clock.hear(new Date(Date.now() + 90 * 86_400_000).toISOString());
  expect(await call(IPC_CHANNELS.authCounterContext)).toMatchObject({ daysUntilCutoff: null });
  expect(await enter("482913")).toMatchObject({ ok: true });
});

test("whoever answers in the server's place and tells another time ends no lock", async () => {
  const { db, clock, call, enter } = await openSignIn();
  // The next wrong one locks for five minutes.
  db.exec("UPDATE users SET failed_attempts = 5");
  // With five failures already counted, this sixth wrong PIN sets the lock.
  await enter("000000");
  // Ten minutes outlast the lock of five: had the first false time moved the clock that locks go
  // by, the lock would be over.
  for (const minutes of [10, -10]) {
    clock.hear(new Date(Date.now() + minutes * 60_000).toISOString());
    expect(await call(IPC_CHANNELS.authListUsers)).toMatchObject([{ lockedUntil: expect.any(String) }]);
    // The PIN is the right one, so the refusal can come only from the lock.
    expect(await enter("482913")).toMatchObject({ reason: "locked" });
  }
});
