import { expect, onTestFinished, test } from "vitest";
import { AWAY, watchPresence } from "./presence.ts";
import { listen } from "./shop.fixture.ts";

const TIMES = { askMs: 100, quietMs: 200, lateMs: 800, askAgainMs: 50 };
/** In the envelope of the shop's server. */
const WELL = '{"success":true}';
const after = (milliseconds: number) =>
  new Promise<string>((resolve) => setTimeout(resolve, milliseconds, "the answer"));

test("a slow server that lives is waited for", async () => {
  const shop = await listen((_, reply) => reply.end(WELL));
  // The first request of a process takes longer.
  await fetch(shop.origin);
  expect(await watchPresence(() => shop.origin, TIMES).unlessAway(after(2_500))).toBe("the answer");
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
  expect(await presence.unlessAway(after(5_000))).toBe(AWAY);
  expect(presence.isAway()).toBe(true);
  expect(await presence.unlessAway(after(5_000))).toBe(AWAY);
  isHealthy = true;
  await expect.poll(presence.isAway).toBe(false);
  expect(await presence.unlessAway(after(10))).toBe("the answer");
});

test.each([
  ["a gateway", 502, "<h1>Bad gateway</h1>"],
  ["a router's page", 200, "<h1>Sign in to the Wi-Fi</h1>"],
])("with %s in front the server is away until it answers itself", async (_, status, page) => {
  let isBack = false;
  const shop = await listen(({ url }, reply) => {
    // What is in front may be healthy by itself.
    if (isBack || url === "/health") reply.end(WELL);
    else reply.writeHead(status).end(page);
  });
  const presence = watchPresence(() => shop.origin, TIMES);
  onTestFinished(presence.stop);
  await presence.hear("no answer");
  expect(presence.isAway()).toBe(true);
  isBack = true;
  await expect.poll(presence.isAway).toBe(false);
  // One lost reply of a server that is well says nothing.
  await presence.hear("no answer");
  expect(await presence.unlessAway(after(300))).toBe("the answer");
});

test("a server that falls silent while nobody waits is known to be away before the next one does", async () => {
  const silent = await listen(() => {});
  const presence = watchPresence(() => silent.origin, TIMES);
  await expect.poll(presence.isAway, { timeout: 5_000 }).toBe(true);
});

test("what is known of one server does not hold for the next", async () => {
  const silent = await listen(() => {});
  let origin = silent.origin;
  const presence = watchPresence(() => origin, TIMES);
  await presence.unlessAway(after(5_000));
  expect(presence.isAway()).toBe(true);
  origin = "http://127.0.0.1:1";
  expect(presence.isAway()).toBe(false);
});
