/*
 * Runs `watchPresence` against HTTP servers whose handlers answer well, badly or not at all, and
 * checks when waiting work is given up. Flags and counters that the handlers close over let a test
 * bring a server back or count what it was asked. No `ownServer` is passed, so only silence or a
 * wrong answer makes a server count as away.
 */
import { expect, onTestFinished, test } from "vitest";
import { AWAY, type Presence, watchPresence } from "./presence.ts";
import { listen } from "./shop.fixture.ts";

/**
 * `lateMs` also sets the pace of the idle check: at 800 it soon runs, while at 60,000 the first
 * one would come after a minute, so that only waiting work or `hear` causes requests.
 */
const TIMES = { askMs: 100, quietMs: 200, lateMs: 800, askAgainMs: 50 };
/** For a server that answers at once, however late a busy computer hears of it. */
const PATIENT_TIMES = { ...TIMES, lateMs: 60_000 };
/** In the envelope of the shop's server. */
const WELL = '{"success":true}';
/**
 * Never settles, so `unlessAway` can end only with `AWAY`.
 */
const never = new Promise(() => {});
const turnsAway = (presence: Presence, isAway: boolean) =>
  expect.poll(presence.isAway, { timeout: 20_000 }).toBe(isAway);

/** Comes when the server has been asked four more times whether it lives. */
async function lateAnswer(signsOfLife: () => number) {
  // From 0 this waits for a count of 4. The count rises only while the watch loop asks, which it
  // does for as long as this answer is awaited.
  const before = signsOfLife();
  await expect.poll(signsOfLife, { timeout: 20_000 }).toBeGreaterThan(before + 3);
  return "the answer";
}

test("a slow server that lives is waited for", async () => {
  let asked = 0;
  const shop = await listen((_, reply) => {
    asked += 1;
    reply.end(WELL);
  });
  const presence = watchPresence(() => shop.origin, PATIENT_TIMES);
  expect(await presence.unlessAway(lateAnswer(() => asked))).toBe("the answer");
});

test.each([
  ["that takes connections and answers nothing", null],
  ["behind a gateway that cannot reach it", 504],
])("a server %s holds up one request, and none until it is healthy again", async (_, status) => {
  let isHealthy = false;
  const shop = await listen((_, reply) => {
    if (isHealthy) reply.end(WELL);
    else if (status) reply.writeHead(status).end();
  });
  const presence = watchPresence(() => shop.origin, TIMES);
  // The 504 comes at once but counts only after `quietMs`: a check at about 100 ms is passed over,
  // one after 200 ms decides. Silence takes `lateMs` to show.
  expect(await presence.unlessAway(never)).toBe(AWAY);
  expect(presence.isAway()).toBe(true);
  expect(await presence.unlessAway(never)).toBe(AWAY);
  isHealthy = true;
  await turnsAway(presence, false);
  expect(await presence.unlessAway(Promise.resolve("the answer"))).toBe("the answer");
});

test.each([
  ["a gateway", 502, "<h1>Bad gateway</h1>"],
  ["a router's page", 200, "<h1>Sign in to the Wi-Fi</h1>"],
])("with %s in front the server is away until it answers itself", async (_, status, page) => {
  let isBack = false;
  let asked = 0;
  const shop = await listen(({ url }, reply) => {
    asked += 1;
    // What is in front may be healthy by itself.
    if (isBack || url === "/health") reply.end(WELL);
    else reply.writeHead(status).end(page);
  });
  const presence = watchPresence(() => shop.origin, PATIENT_TIMES);
  onTestFinished(presence.stop);
  // `/health` answers well here, but the hello does not, and both must. `hear` resolves after that
  // check, so `isAway` needs no polling.
  await presence.hear("no answer");
  expect(presence.isAway()).toBe(true);
  isBack = true;
  await turnsAway(presence, false);
  // One lost reply of a server that is well says nothing.
  await presence.hear("no answer");
  expect(await presence.unlessAway(lateAnswer(() => asked))).toBe("the answer");
});

test("a server that falls silent while nobody waits is known to be away before the next one does", async () => {
  const silent = await listen(() => {});
  const presence = watchPresence(() => silent.origin, TIMES);
  // The idle check begins after 800 ms and waits like any other work, which starts the watch loop.
  await turnsAway(presence, true);
});

test("what is known of one server does not hold for the next", async () => {
  const silent = await listen(() => {});
  let origin = silent.origin;
  const presence = watchPresence(() => origin, TIMES);
  await presence.unlessAway(never);
  expect(presence.isAway()).toBe(true);
  origin = "http://127.0.0.1:1";
  // Nothing is asked of the new address: `isAway` compares the silent origin with the present one.
  expect(presence.isAway()).toBe(false);
});
