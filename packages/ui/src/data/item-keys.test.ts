/*
 * Invalidation goes by the beginning of a key, so the detail key of "dal" must reach its view and
 * leave "rice" alone.
 */
import { QueryClient } from "@tanstack/react-query";
import { expect, test } from "vitest";
import { ITEM_QUERY_KEYS } from "./item-keys.ts";

test("what refreshes an item's record refreshes the view of it too, and no other item", async () => {
  const client = new QueryClient();
  // Both views need an entry first, or there would be no state to look at.
  for (const id of ["dal", "rice"]) client.setQueryData(ITEM_QUERY_KEYS.view(id), { id });
  await client.invalidateQueries({ queryKey: ITEM_QUERY_KEYS.detail("dal") });
  const isStale = (id: string) => client.getQueryState(ITEM_QUERY_KEYS.view(id))?.isInvalidated;
  expect([isStale("dal"), isStale("rice")]).toEqual([true, false]);
});
