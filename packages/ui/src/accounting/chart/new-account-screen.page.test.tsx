/*
 * Walks through making an account in the browser against a stubbed server: begin, type, cancel,
 * stay, save, and land on the chart again.
 */
import "#ui/kit/theme/index.css";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { openPage, testServer } from "#ui/testing/test-page.tsx";
import { account, booksShop, page as listPage } from "../accounting.fixture.ts";

/**
 * Its type makes this the usual group for the Other kind, so the form has a parent without one
 * being picked.
 */
const group = account("g1", "Other Expenses", {
  ...{ type: "indirect_expense", isGroup: true },
  parentId: "root",
});

test("a new account leads back to where it was begun, and only a save drops what is typed unasked", async () => {
  testServer({
    ...booksShop,
    "GET /api/v1/accounting/accounts": listPage([group]),
    "GET /api/v1/accounting/accounts/summary": { groups: [], activeCount: 1, isBalanced: true },
    "POST /api/v1/accounting/accounts": account("a1", "Festival lights"),
  });
  await page.viewport(1366, 680);
  const { path } = await openPage("/accounting/coa");
  const begin = async () => {
    await page.getByRole("button", { name: "Quick Create" }).click();
    await page.getByRole("menuitem", { name: "New Account" }).click();
    // The address changes first: until the screen is there, the menu belongs to the one before.
    await expect.element(page.getByRole("radio", { name: "Other" })).toBeVisible();
  };
  await begin();
  // Begun again from the new account screen itself, so that the way back is tested with that
  // screen already open.
  await begin();
  await page.getByText("Other", { exact: true }).click();
  await page.getByRole("textbox", { name: /name/i }).fill("Festival lights");
  await page.getByRole("button", { name: "Cancel" }).click();
  // The typed name makes Cancel ask first; staying must keep it for the save.
  await page.getByRole("button", { name: "Keep editing" }).click();
  // The name also matches Quick Create, hence the last one.
  await page.getByRole("button", { name: "Create" }).last().click();
  await expect.poll(path).toBe("/accounting/coa");
});
