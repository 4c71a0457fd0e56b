/*
 * Runs the probes against a local server that answers one path with status 500 and leaves other
 * paths hanging, and against port 1 of the same machine, where the test counts on nothing
 * listening.
 */
import { expect, test } from "vitest";
import { listen } from "./shop.fixture.ts";
import { probeReachable, signOfLife } from "./sign-of-life.ts";

test("any answer shows that the server is there; silence does not", async () => {
  const { origin } = await listen((request, reply) => {
    if (request.url === "/health") reply.writeHead(500).end("down");
  });
  expect(await probeReachable(`${origin}/health`)).toBe(true);
  expect(await probeReachable(`${origin}/silent`, fetch, 50)).toBe(false);
  expect(await probeReachable("http://127.0.0.1:1/health")).toBe(false);
  expect(await signOfLife(new URL(origin), 2_000)).toBe("answers");
  expect(await signOfLife(new URL("http://127.0.0.1:1"), 2_000)).toBe("gone");
});
