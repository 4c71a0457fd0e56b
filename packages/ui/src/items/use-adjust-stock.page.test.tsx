import { useQueryClient } from "@tanstack/react-query";
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { testServer } from "#ui/testing/test-page.tsx";
import { useAdjustStock, useStockToChange } from "./use-adjust-stock.ts";

test("a recount is the difference from what was there when it was typed, and the list shows it at once", async () => {
  const sent: unknown[] = [];
  const server = testServer({
    "GET /api/v1/inventory/items/sugar": { id: "sugar", currentStock: "30.000" },
    "POST /api/v1/inventory/items/sugar/stock-adjustment": (body: unknown) => {
      sent.push(body);
      return { itemId: "sugar", currentStock: "28.000" };
    },
  });
  const { result } = await renderHook(
    () => ({
      stock: useStockToChange("sugar", "first"),
      adjust: useAdjustStock("sugar", []),
      cache: useQueryClient(),
    }),
    { wrapper: onPlatform(testPlatform()) },
  );
  const { adjust, cache } = result.current;
  const row = { id: "sugar", currentStock: "33.000" };
  cache.setQueryData(ITEM_QUERY_KEYS.list({}), { pages: [{ items: [row] }], pageParams: [] });
  const recount = (quantity: string) =>
    adjust.mutateAsync({ mode: "recount", quantity, unitKey: "primary", note: null, count: "first" });

  await recount("30");
  expect(sent).toEqual([]);
  await expect.poll(() => result.current.stock).toEqual({ currentStock: "30.000", isRead: true });
  server.change({ "GET /api/v1/inventory/items/sugar": { id: "sugar", currentStock: "25.000" } });
  await recount("28");
  expect(sent).toMatchObject([{ qtyDelta: "-2" }]);
  expect(cache.getQueryData(ITEM_QUERY_KEYS.list({}))).toMatchObject({
    pages: [{ items: [{ currentStock: "28.000" }] }],
  });
});
