import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { SUGAR } from "#ui/items/form/item.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { testServer } from "#ui/testing/test-page.tsx";
import { GoodsPicker } from "./goods-picker.tsx";

test("a double click takes an item once, however long it is on its way", async () => {
  testServer({ "GET /api/v1/inventory/items": { items: [SUGAR], nextCursor: null } });
  const { wait, letGo } = heldBack();
  const add = vi.fn(() => wait.then(() => true));
  await render(<GoodsPicker add={add} />, { wrapper: onPlatform(testPlatform()) });
  const search = page.getByRole("combobox");
  await search.fill("sug");
  await page.getByRole("option").dblClick();
  letGo();
  await expect.element(search).toHaveValue("");
  expect(add).toHaveBeenCalledOnce();
});

test("another item of the same list is taken as well while the first is on its way", async () => {
  const items = [SUGAR, { ...SUGAR, id: "cubes", name: "Sugar cubes" }];
  testServer({ "GET /api/v1/inventory/items": { items, nextCursor: null } });
  const { wait, letGo } = heldBack();
  const add = vi.fn(() => wait.then(() => true));
  await render(<GoodsPicker add={add} />, { wrapper: onPlatform(testPlatform()) });
  await page.getByRole("combobox").fill("sug");
  for (const at of [0, 1]) await page.getByRole("option").nth(at).click();
  letGo();
  expect(add).toHaveBeenCalledTimes(2);
});

test("what is typed while an item is on its way is the next one's", async () => {
  testServer({ "GET /api/v1/inventory/items": { items: [SUGAR], nextCursor: null } });
  const { wait, letGo } = heldBack();
  await render(<GoodsPicker add={() => wait.then(() => true)} />, { wrapper: onPlatform(testPlatform()) });
  const search = page.getByRole("combobox");
  await search.fill("sug");
  await expect.element(page.getByRole("option")).toBeVisible();
  await userEvent.keyboard("{Enter}sal");
  letGo();
  // Until whatever the answer brings has been done.
  await new Promise((done) => setTimeout(done));
  await userEvent.keyboard("t");
  await expect.element(search).toHaveValue("salt");
});
