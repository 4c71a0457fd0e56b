/*
 * Checks where a read gets its answer, from the server or from the counter's copy, and whether the
 * result is marked stale. Small functions play both sides, so a case is set by the mirror flag,
 * the way the online call fails and the online state that the cases share. The last case runs a
 * rule through a real QueryClient and watches its cache.
 */
import { QueryClient } from "@tanstack/react-query";
import { afterEach, expect, test, vi } from "vitest";
import { ApiError } from "#ui/api/errors.ts";
import { noteServerAnswers } from "#ui/lib/online.ts";
import { holdsRows, ruleQuery, withOfflineFallback } from "./offline-read.ts";

const mirror = { supported: true };
const none = { supported: false };
const local = () => Promise.resolve("counter");
const fail = (error: Error) => () => Promise.reject(error);

// The online state outlives a case: left at false, it would keep the next one from asking the
// server first.
afterEach(() => noteServerAnswers(true));

test("the server's answer comes first", async () => {
  expect(await withOfflineFallback(mirror, async () => "server", local)).toEqual({
    data: "server",
    stale: false,
  });
});

test("the counter's copy answers while the server is out of reach", async () => {
  const stale = { data: "counter", stale: true };
  expect(await withOfflineFallback(mirror, fail(new TypeError("Failed to fetch")), local)).toEqual(stale);
  // A gateway in front of it speaks for nobody.
  expect(await withOfflineFallback(mirror, fail(new ApiError("BAD_RESPONSE", "", 502)), local)).toEqual(
    stale,
  );
});

test("a server that is known to be away is not asked", async () => {
  noteServerAnswers(false);
  const online = vi.fn(async () => "server");
  expect(await withOfflineFallback(mirror, online, local)).toEqual({ data: "counter", stale: true });
  expect(online).not.toHaveBeenCalled();
  // With no copy to fall back on, the server is asked even while it is known to be away.
  expect(await withOfflineFallback(none, online, local)).toEqual({ data: "server", stale: false });
});

test.each([new ApiError("FORBIDDEN", "", 403), new ApiError("INTERNAL", "", 500)])(
  "a refusal stands: %s",
  async (refusal) => {
    await expect(withOfflineFallback(mirror, fail(refusal), local)).rejects.toBe(refusal);
  },
);

test("without a copy a failure is a failure, and so is one of the copy", async () => {
  const away = new TypeError("Failed to fetch");
  const denied = new Error("This account cannot customers.view on this counter");
  await expect(withOfflineFallback(none, fail(away), local)).rejects.toBe(away);
  await expect(withOfflineFallback(mirror, fail(away), fail(denied))).rejects.toBe(denied);
});

test("a counter that holds no row does not say that there are none", async () => {
  const away = new TypeError("Failed to fetch");
  const noRows = async () => ({ items: [] as string[] });
  for (const isOnline of [true, false]) {
    noteServerAnswers(isOnline);
    // When known to be away, the empty copy is read first and passed over, then the server is
    // asked after all, and its failure is what comes out.
    await expect(withOfflineFallback(mirror, fail(away), noRows, holdsRows(false))).rejects.toBe(away);
    // Nothing found is an answer.
    const read = await withOfflineFallback(mirror, fail(away), noRows, holdsRows(true));
    expect(read).toEqual({ data: { items: [] }, stale: true });
  }
});

test("a rule that the server tells late takes the place of the counter's copy", async () => {
  const client = new QueryClient();
  const queryKey = ["rule"];
  let answer = (_: string) => {};
  const online = () =>
    new Promise<string>((resolve) => {
      answer = resolve;
    });
  // The server's promise is still open here, so the copy is returned once the one second of
  // patience is over.
  expect(await client.fetchQuery(ruleQuery({ queryKey, db: mirror, online, local }))).toEqual({
    ...{ data: "counter", stale: true },
  });
  // The fetch has already ended, so this answer reaches the cache through setQueryData, and the
  // case has to poll for it.
  answer("server");
  await expect.poll(() => client.getQueryData(queryKey)).toEqual({ data: "server", stale: false });
});
