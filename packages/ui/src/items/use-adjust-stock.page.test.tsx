import { useQueryClient } from "@tanstack/react-query";
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { testServer } from "#ui/session/test-page.tsx";
import { useAdjustStock } from "./use-adjust-stock.ts";

test("a recount is the difference from what is there when it is saved, and the list shows it at once", async () => {
  const sent: unknown[] = [];
  testServer({
    "GET /api/v1/inventory/items/sugar": { id: "sugar", currentStock: "30.000" },
    "POST /api/v1/inventory/items/sugar/stock-adjustment": (body: unknown) => {
      sent.push(body);
      return { itemId: "sugar", currentStock: "28.000" };
    },
  });
  const { result } = await renderHook(
    () => ({ adjust: useAdjustStock("sugar", []), cache: useQueryClient() }),
    { wrapper: onPlatform(testPlatform()) },
  );
  const { adjust, cache } = result.current;
  const row = { id: "sugar", currentStock: "33.000" };
  cache.setQueryData(ITEM_QUERY_KEYS.list({}), { pages: [{ items: [row] }], pageParams: [] });
  const recount = (quantity: string) =>
    adjust.mutateAsync({ mode: "recount", quantity, unitKey: "primary", note: null });

  await recount("30");
  expect(sent).toEqual([]);
  await recount("28");
  expect(sent).toMatchObject([{ qtyDelta: "-2" }]);
  expect(cache.getQueryData(ITEM_QUERY_KEYS.list({}))).toMatchObject({
    pages: [{ items: [{ currentStock: "28.000" }] }],
  });
});
