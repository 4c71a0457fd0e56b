/*
 * Tests how the page learns whether the shop's server is there, and what becomes of cached data
 * when it returns. The first two tests open a whole page against a test server; the last draws the
 * watcher alone over a prepared cache.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { expect, onTestFinished, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { api } from "#ui/api/endpoints.ts";
import { createQueryClient } from "#ui/data/query-client.ts";
import { isOnline, noteServerAnswers } from "#ui/lib/online.ts";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { ServerWatch } from "./server-watch.tsx";

test("the word at the top follows the shop's server, and what had failed is read when it is back", async () => {
  const answers = { "GET /api/v1/me": signedIn, "GET /api/v1/search": new Refused(500, "BUSY") };
  const server = testServer(answers);
  const { screen } = await openPage("/dashboard");
  // The anchored pattern leaves out other status elements that merely contain the word.
  const pill = screen.getByRole("status").filter({ hasText: /^(Online|Offline)$/ });
  await expect.element(pill).toHaveTextContent("Online");

  // The server itself has failed: it is there all the same.
  await api.search.query({ q: "tea" }).catch(() => {});
  await expect.element(pill).toHaveTextContent("Online");

  // Now no answer comes at all, unlike the 500 above, which was still an answer.
  server.answers = null;
  await api.me.get().catch(() => {});
  await expect.element(pill).toHaveTextContent("Offline");

  // Emptied before the server returns, so the summary found below must have been asked for
  // afterwards.
  server.asked = [];
  server.answers = answers;
  await expect.element(pill).toHaveTextContent("Online");
  await expect.poll(() => server.asked).toContain("GET /api/v1/dashboard/summary");
});

test("a shop whose server stands on this computer is online without any network", async () => {
  // The browser claims to have no network; the word must come from asking the server.
  const network = vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  onTestFinished(() => network.mockRestore());
  const server = testServer({ "GET /api/v1/me": signedIn });
  const { screen } = await openPage("/dashboard");
  // Cleared first, so that the greeting counts only as a reaction to the event.
  server.asked = [];
  dispatchEvent(new Event("offline"));
  await expect.poll(() => server.asked).toContain("GET /api/v1/discovery/hello");
  await expect.element(screen.getByRole("status").filter({ hasText: /^Online$/ })).toBeVisible();
});

test("what comes into view only after the server's return is no longer the counter's copy, nor a failure", async () => {
  testServer({});
  const client = createQueryClient();
  client.setQueryData(["copy"], { data: "of the counter", stale: true });
  client.setQueryData(["answer"], { data: "of the server", stale: false });
  const queryFn = () => Promise.reject(new TypeError("Failed to fetch"));
  // A prefetch swallows its error, which leaves a failed query in the cache; without retries it
  // fails at once.
  await client.prefetchQuery({ queryKey: ["failure"], retry: false, queryFn });
  await render(
    <QueryClientProvider client={client}>
      <ServerWatch />
    </QueryClientProvider>,
  );
  // Being offline first makes the event below a return.
  noteServerAnswers(false);
  dispatchEvent(new Event("online"));
  await expect.poll(isOnline).toBe(true);
  const isOld = ["copy", "answer", "failure"].map((key) => client.getQueryState([key])?.isInvalidated);
  // The stale copy is marked for a new read, the server's answer is left alone, and undefined
  // means that the failed query is gone from the cache.
  expect(isOld).toEqual([true, false, undefined]);
});
