/*
 * Reads two records by id, then asks for the same ids in reverse, to show that the order follows
 * the caller and not the first read.
 */
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { testServer } from "#ui/session/test-page.tsx";
import { useItemsByIds } from "./items.ts";

test("records come in the order of the ids, also when they were read in another", async () => {
  const answers = Object.fromEntries(
    ["dal", "rice"].map((id) => [`GET /api/v1/inventory/items/${id}`, { id }]),
  );
  const server = testServer(answers);
  const hook = await renderHook((ids?: string[]) => useItemsByIds(ids ?? ["dal", "rice"]), {
    wrapper: onPlatform(testPlatform()),
  });
  const shown = () => hook.result.current.data?.map((item) => item.id);
  await expect.poll(shown).toEqual(["dal", "rice"]);
  await hook.rerender(["rice", "dal"]);
  // Checked without polling: the new order has to be there right after the rerender, with no
  // further request.
  expect(shown()).toEqual(["rice", "dal"]);
  expect(server.asked).toHaveLength(2);
});
