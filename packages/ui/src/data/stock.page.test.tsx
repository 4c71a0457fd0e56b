import { useQueryClient } from "@tanstack/react-query";
import { afterEach, expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { apiConfig } from "#ui/api/client.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { ITEM_QUERY_KEYS } from "./item-keys.ts";
import { useBulkArchiveItems, useUpdateItem } from "./item-writes.ts";
import { movementBatchLabel, STOCK_QUERY_KEYS, useAdjustStock } from "./stock.ts";

const serverFetch = apiConfig.fetch;
afterEach(() => {
  apiConfig.fetch = serverFetch;
});

const answer = (data: unknown, status = 200) =>
  new Response(JSON.stringify(status === 200 ? { success: true, data } : { success: false, error: data }), {
    status,
  });

function renderWithCache<Result>(useHook: () => Result) {
  const wrapper = onPlatform(testPlatform());
  return renderHook(() => ({ hook: useHook(), cache: useQueryClient() }), { wrapper });
}

test("after an adjustment both cached records of the item have the new stock, and what else tells of it is read again", async () => {
  apiConfig.fetch = async () => answer({ itemId: "sugar", currentStock: "12.000" });
  const { result } = await renderWithCache(() => useAdjustStock("sugar"));
  const { hook, cache } = result.current;
  const item = { id: "sugar", currentStock: "9.000", name: "Sugar" };
  cache.setQueryData(ITEM_QUERY_KEYS.detail("sugar"), item);
  cache.setQueryData(ITEM_QUERY_KEYS.view("sugar"), { data: item, stale: false });
  cache.setQueryData(STOCK_QUERY_KEYS.layers("sugar"), { layers: [] });
  cache.setQueryData(STOCK_QUERY_KEYS.movements("sugar"), { pages: [], pageParams: [] });

  await hook.mutateAsync({ qtyDelta: "3" });
  const counted = { ...item, currentStock: "12.000" };
  expect(cache.getQueryData(ITEM_QUERY_KEYS.detail("sugar"))).toEqual(counted);
  expect(cache.getQueryData(ITEM_QUERY_KEYS.view("sugar"))).toEqual({ data: counted, stale: false });
  const isOld = (queryKey: readonly unknown[]) => cache.getQueryState(queryKey)?.isInvalidated;
  expect([STOCK_QUERY_KEYS.layers("sugar"), STOCK_QUERY_KEYS.movements("sugar")].map(isOld)).toEqual([
    true,
    true,
  ]);
});

test("a saved item is shown as the server answered", async () => {
  apiConfig.fetch = async () => answer({ id: "sugar", name: "Sugar, fine" });
  const { result } = await renderWithCache(() => useUpdateItem("sugar"));
  await result.current.hook.mutateAsync({ name: "sugar, fine" });
  expect(result.current.cache.getQueryData(ITEM_QUERY_KEYS.detail("sugar"))).toMatchObject({
    name: "Sugar, fine",
  });
});

test("a bulk archive goes on past failures and names them", async () => {
  apiConfig.fetch = async (path) =>
    String(path).endsWith("/b") ? answer({ code: "CONFLICT", message: "In use" }, 409) : answer({});
  const { result } = await renderWithCache(useBulkArchiveItems);
  expect(await result.current.hook.mutateAsync(["a", "b", "c"])).toEqual({ archived: 2, failed: ["b"] });
  await expect.poll(() => result.current.hook.progress).toBeNull();
});

test.each([
  [{ batchSeq: 3, supplierBatchNo: null, qtyDelta: "-2" }, "#3"],
  [{ batchSeq: 3, supplierBatchNo: "LOT-7", qtyDelta: "-2" }, "#3 · LOT-7"],
  [{ batchSeq: null, supplierBatchNo: null, qtyDelta: "-2" }, "Unbatched"],
  [{ batchSeq: null, supplierBatchNo: null, qtyDelta: "2" }, "Oversold stock filled"],
])("%o is %s", (entry, label) => {
  expect(movementBatchLabel({ batchId: null, unbatched: false, ...entry })).toBe(label);
});
