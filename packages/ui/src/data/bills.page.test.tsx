/*
 * Mounts the bill hook twice under one wrapper and changes the server's answer in between, so that
 * an older read would show if it were handed out again.
 */
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { testServer } from "#ui/testing/test-page.tsx";
import { useBill } from "./bills.ts";

test("a bill to work on is never the copy that was read before", async () => {
  const wrapper = onPlatform(testPlatform());
  const server = testServer({ "GET /api/v1/bills/b1": { id: "b1", notes: "first" } });
  const before = await renderHook(() => useBill("b1").data?.notes, { wrapper });
  await expect.poll(() => before.result.current).toBe("first");
  await before.unmount();

  server.answers = { "GET /api/v1/bills/b1": { id: "b1", notes: "changed elsewhere" } };
  // The set keeps what every render saw, so even one passing render with "first" would fail the
  // comparison.
  const seen = new Set<unknown>();
  await renderHook(() => seen.add(useBill("b1").data?.notes), { wrapper });
  await expect.poll(() => [...seen]).toEqual([undefined, "changed elsewhere"]);
});
