/*
 * Checks both ways of dealing with more categories than one question may hold: a group is read in
 * parts, a list is refused.
 */
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { apiConfig } from "#ui/api/client.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { useGroupItemsFetcher, useItemList } from "./items.ts";

test("a category with sixty others in it is added whole, and the list says that it cannot show so many", async () => {
  // The first is the parent of the sixty others, so asking for "c0" means 61.
  const categories = Array.from({ length: 61 }, (_, index) => ({
    id: `c${index}`,
    name: `Shelf ${index}`,
    parentId: index === 0 ? null : "c0",
  }));
  const asked: number[] = [];
  // Answers each item question with one row named after its first category, which shows where a
  // part began.
  apiConfig.fetch = (url) => {
    const { pathname, searchParams } = new URL(String(url), "https://shop.invalid");
    const ids = searchParams.get("categoryIds")?.split(",") ?? [];
    const isList = pathname.endsWith("/categories");
    if (!isList) asked.push(ids.length);
    const data = isList ? categories : { items: [{ id: `first of ${ids[0]}` }], nextCursor: null };
    return Promise.resolve(Response.json({ success: true, data }));
  };
  const { result } = await renderHook(
    () => ({ list: useItemList({ categoryIds: ["c0"] }), readGroup: useGroupItemsFetcher() }),
    { wrapper: onPlatform(testPlatform()) },
  );
  const group = await result.current.readGroup("category", "c0");
  expect(group.map(({ id }) => id)).toEqual(["first of c0", "first of c50"]);
  // Two questions in all: the refused list never asked for items.
  expect(asked).toEqual([50, 11]);
  // The hook's error arrives on a later render, hence the polling.
  await expect.poll(() => result.current.list.error?.message).toContain("more than 50 categories");
});
