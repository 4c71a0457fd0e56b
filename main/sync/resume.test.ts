import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { readDeviceToken, writeDeviceToken } from "#main/device/tokens.ts";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { openSmallShop, pull } from "#main/offline/small-shop.fixture.ts";
import { createServerApi } from "#main/server/api.ts";
import { openCookieJar } from "#main/server/cookies.ts";
import { listen, mirrorWriting } from "#main/server/shop.fixture.ts";
import { buildLocalSession, createStaffOnDuty } from "#main/staff/session.ts";
import { readUser } from "#main/staff/users.ts";
import { pulledUser } from "#shared/sync/pulled-rows.fixture.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { createSessionResume } from "./resume.ts";

const NOW = new Date("2026-07-14T09:00:00Z");
const clock = () => NOW;

/** Asha has been selling for an hour, signed in by PIN. */
async function openCounter(
  answer: { status: number; body: string; date?: Date },
  signedInAt = "2026-07-14T08:00:00Z",
) {
  const db = openSmallShop(temporaryMirror());
  pull(db, "users", { ...pulledUser("asha"), pinHash: "hash" }, pulledUser("ravi"));
  const store = { db, secrets: mirrorWriting };
  const token = { userId: "asha", deviceId: "d", token: "secret", expiresAt: "2026-08-14T09:00:00Z" };
  writeDeviceToken(store, token, NOW);

  const staff = createStaffOnDuty();
  const session = buildLocalSession(db, "asha", new Date(signedInAt));
  if (session) staff.beginLocalSession(session);

  let exchanges = 0;
  let meanwhile = () => {};
  const { origin } = await listen((_, reply) => {
    exchanges += 1;
    meanwhile();
    const { status, body, date = NOW } = answer;
    const headers = { date: date.toUTCString(), "set-cookie": "session=new; Path=/; Max-Age=900" };
    reply.writeHead(status, headers).end(body);
  });
  const cookies = openCookieJar({ file: join(testFolder(), "sessions"), secrets: mirrorWriting, clock });
  onTestFinished(cookies.settled);
  const api = createServerApi({ cookies, resolveApiOrigin: () => origin, appVersion: "1.0.0" });
  let changes = 0;
  const resume = createSessionResume({
    ...store,
    api,
    apiOrigin: () => origin,
    ownServer: { idAt: () => undefined },
    cookies,
    staff,
    clock,
    onResumed: () => {
      changes += 1;
    },
  });
  return {
    db,
    staff,
    resume,
    cookies,
    origin,
    during: (work: () => void) => {
      meanwhile = work;
    },
    outcome: () => ({
      exchanges,
      changes,
      signedIn: api.apiCookieHeader() !== null,
      tokenKept: readDeviceToken(store, "asha", NOW) !== null,
      pinSession: staff.currentLocalSession() !== null,
      hasPin: readUser(db, "asha")?.pinHash !== null,
    }),
  };
}

test("passes that run side by side share one exchange, which ends the PIN session", async () => {
  const { resume, outcome, staff, db } = await openCounter({ status: 200, body: '{"userId":"asha"}' });
  expect(db.prepare("SELECT token FROM device_tokens").pluck().get()).not.toContain("secret");
  expect(await Promise.all([resume(), resume()])).toEqual([true, true]);
  expect(outcome()).toEqual({
    exchanges: 1,
    changes: 1,
    signedIn: true,
    tokenKept: true,
    pinSession: false,
    hasPin: true,
  });
  expect(staff.actingUserId()).toBe("asha");
  expect([await resume(), outcome().exchanges]).toEqual([true, 1]);
});

test.each([
  ["another person's session", 200, '{"userId":"ravi"}', false],
  ["no name", 200, "{}", false],
  ["a refusal", 401, "{}", false],
  ["a router's web page", 200, "<html>", true],
  ["an error of a starting server", 503, "{}", true],
])("an exchange answered with %s signs nobody in", async (_, status, body, tokenKept) => {
  const { resume, outcome } = await openCounter({ status, body });
  expect(await resume()).toBe(false);
  expect(outcome()).toEqual({
    exchanges: 1,
    changes: 0,
    signedIn: false,
    tokenKept,
    pinSession: true,
    hasPin: tokenKept,
  });
});

test("whoever the server turns away is not let in by PIN, now or later", async () => {
  const { resume, outcome } = await openCounter({ status: 401, body: "{}" }, "2026-07-14T08:59:58Z");
  expect(await resume()).toBe(false);
  expect(outcome()).toMatchObject({ signedIn: false, pinSession: false, hasPin: false });
});

test("a server whose clock is months ahead finds every token too old, and takes nobody's PIN", async () => {
  const date = new Date("2026-12-14T09:00:00Z");
  const { resume, outcome } = await openCounter({ status: 401, body: "{}", date }, "2026-07-14T08:59:58Z");
  expect(await resume()).toBe(false);
  expect(outcome()).toMatchObject({ signedIn: false, tokenKept: true, pinSession: true, hasPin: true });
});

test("who signs out while the server is asked stays signed out", async () => {
  const { resume, outcome, during, staff } = await openCounter({ status: 200, body: '{"userId":"asha"}' });
  during(staff.endLocalSession);
  expect(await resume()).toBe(false);
  expect(outcome()).toMatchObject({ signedIn: false, pinSession: false, changes: 0 });
});

test("whoever signs in while the server is asked about the person before stays signed in", async () => {
  const { resume, outcome, during, staff, cookies, origin } = await openCounter({
    status: 200,
    body: '{"userId":"asha"}',
  });
  during(() => {
    staff.endLocalSession();
    cookies.takeOut(origin);
    cookies.persistApiCookies(["session=of-ravi; Max-Age=900"], origin);
  });
  expect(await resume()).toBe(false);
  expect(outcome().signedIn).toBe(true);
});

test("without a token the server is not asked", async () => {
  const { db, resume, outcome } = await openCounter({ status: 200, body: "{}" });
  db.exec("UPDATE device_tokens SET expires_at = '2026-07-14T09:00:00Z'");
  expect([await resume(), outcome().exchanges]).toEqual([false, 0]);
});
