/*
 * Runs the stock hooks against a scripted server and checks which difference reaches the
 * adjustment endpoint, if any. The stock read for a count is kept under that count's name, so the
 * order of reads, server changes and saves decides what each test expects.
 */
import { useQueryClient } from "@tanstack/react-query";
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import type { DeviceState } from "#shared/sync/device-state.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { testServer } from "#ui/testing/test-page.tsx";
import { useAdjustStock, useStockToChange } from "./use-adjust-stock.ts";

test("a recount is the difference from what was there when it was typed, and the list shows it at once", async () => {
  const sent: unknown[] = [];
  const server = testServer({
    "GET /api/v1/inventory/items/sugar": { id: "sugar", currentStock: "30.000" },
    "GET /api/v1/inventory/items/sugar/stock-movements": { items: [], nextCursor: null },
    "POST /api/v1/inventory/items/sugar/stock-adjustment": (body: unknown) => {
      sent.push(body);
      return { itemId: "sugar", currentStock: "28.000" };
    },
  });
  const { result } = await renderHook(
    () => ({
      stock: useStockToChange("sugar", "first"),
      adjust: useAdjustStock({ id: "sugar", uom: "pcs", sellableUnits: [] }),
      cache: useQueryClient(),
    }),
    { wrapper: onPlatform(testPlatform()) },
  );
  const { adjust, cache } = result.current;
  // The list's 33 differs from the server's 30: a difference taken from the list would be -3 for a
  // count of 30.
  const row = { id: "sugar", currentStock: "33.000" };
  cache.setQueryData(ITEM_QUERY_KEYS.list({}), { pages: [{ items: [row] }], pageParams: [] });
  const recount = (quantity: string) =>
    adjust.mutateAsync({ mode: "recount", quantity, unitKey: "primary", note: null, count: "first" });

  // 30 counted against 30 read is no change, so the save ends without a request.
  await recount("30");
  expect(sent).toEqual([]);
  await expect.poll(() => result.current.stock).toEqual({ currentStock: "30.000", isRead: true });
  // The server falls to 25 after the stock was read for this count. The count keeps its 30, so 28
  // gives -2, where a fresh read would give 3.
  server.change({ "GET /api/v1/inventory/items/sugar": { id: "sugar", currentStock: "25.000" } });
  await recount("28");
  expect(sent).toMatchObject([{ qtyDelta: "-2" }]);
  expect(cache.getQueryData(ITEM_QUERY_KEYS.list({}))).toMatchObject({
    pages: [{ items: [{ currentStock: "28.000" }] }],
  });
});

test("what a colleague has counted and corrected meanwhile is not written off once more", async () => {
  const sent: unknown[] = [];
  // The date lies far ahead, so that the correction is later than the moment in which the stock
  // was read.
  const corrected = (by: number) => ({
    items: [
      {
        createdAt: "2099-01-01T10:00:00Z",
        reason: "adjustment",
        qtyDelta: `${by}`,
        balanceAfter: `${30 + by}`,
      },
    ],
    nextCursor: null,
  });
  const server = testServer({
    "GET /api/v1/inventory/items/sugar": { id: "sugar", currentStock: "30" },
    "GET /api/v1/inventory/items/sugar/stock-movements": corrected(-2),
    "POST /api/v1/inventory/items/sugar/stock-adjustment": (body: unknown) => {
      sent.push(body);
      return { itemId: "sugar", currentStock: "28" };
    },
  });
  const { result } = await renderHook(() => useAdjustStock({ id: "sugar", uom: "pcs", sellableUnits: [] }), {
    wrapper: onPlatform(testPlatform()),
  });
  const recount = (count: string) =>
    result.current.mutateAsync({ mode: "recount", quantity: "28", unitKey: "primary", note: null, count });
  // 28 counted against 30 is -2, just what the colleague has booked: the answer is the balance
  // after that correction, and nothing is sent.
  expect(await recount("the same")).toEqual({ currentStock: "28" });

  // Now -3 is booked where the count misses 2. The save is refused, and the stock kept for this
  // count becomes 27.
  server.change({ "GET /api/v1/inventory/items/sugar/stock-movements": corrected(-3) });
  await expect(recount("another")).rejects.toThrow("Somebody has corrected this by -3");
  expect(sent).toEqual([]);
  // Without a newer correction the same count is saved against the kept 27, which gives 1. The
  // server's item still says 30, from which a new read would give -2.
  server.change({ "GET /api/v1/inventory/items/sugar/stock-movements": { items: [], nextCursor: null } });
  await recount("another");
  expect(sent).toMatchObject([{ qtyDelta: "1" }]);
});

test("what was sold in an outage is off the shelf: its bills arrive before the stock of a count is read", async () => {
  const item = { id: "sugar", currentStock: "30" };
  const server = testServer({ "GET /api/v1/inventory/items/sugar": item });
  const state = (pending: number) => Promise.resolve({ sync: { outbox: { pending } } } as DeviceState);
  // One bill is waiting, and its arrival takes the stock from 30 to 25. Were the stock read before
  // the sync, the count would keep 30.
  const device = {
    state: () => state(1),
    sync() {
      server.change({ "GET /api/v1/inventory/items/sugar": { ...item, currentStock: "25" } });
      return state(0);
    },
  };
  const { result } = await renderHook(() => useStockToChange("sugar", "first"), {
    wrapper: onPlatform(testPlatform({ device })),
  });
  await expect.poll(() => result.current).toEqual({ currentStock: "25", isRead: true });
});
