/*
 * Runs the supplier list screen in a browser against a test server that answers with two
 * suppliers, one owed money and one settled. The tests work through the visible buttons and tabs,
 * then look at what is shown or at the queries the server was asked.
 */
import "#ui/kit/theme/index.css";
import { beforeEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { openPage, seeNotice, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { MILL } from "../supplier.fixture.ts";
import { SuppliersListScreen } from "./suppliers-list-screen.tsx";

/**
 * Differs from MILL in what the tests rely on: its own name to find the row by, and a payable of
 * zero.
 */
const SETTLED = { ...MILL, id: "dairy", name: "Zolvira Dairy", payable: "0.00" };

/**
 * Returns the same array that the server handler goes on filling, so a test can watch later
 * requests arrive in it.
 */
async function openList() {
  const asked: string[] = [];
  testServer({
    "GET /api/v1/me": { ...signedIn, permissions: ["suppliers.view", "accounting.payable.pay"] },
    "GET /api/v1/suppliers": (_body, _headers, query) => {
      asked.push(String(query));
      return { items: [MILL, SETTLED], nextCursor: null, total: 2 };
    },
  });
  await openPage("/suppliers", undefined, [{ path: "/suppliers", Component: SuppliersListScreen }]);
  return asked;
}

const payFrom = (name: string) =>
  page.getByRole("row", { name }).getByRole("button", { name: "Record Payment" }).click();

// Clears what an earlier test may have kept in localStorage and fixes the window size.
beforeEach(async () => {
  localStorage.clear();
  await page.viewport(1366, 680);
});

test("only who is owed money is paid", async () => {
  await openList();
  // The click is handed to seeNotice together with the text to wait for.
  await seeNotice(page.getByText("Nothing outstanding for this supplier"), payFrom(SETTLED.name));
  await payFrom(MILL.name);
  await expect.element(page.getByRole("dialog").getByText(MILL.name)).toBeVisible();
});

test("a status chosen in the filters leads to its tab", async () => {
  await openList();
  await page.getByRole("button", { name: "Filter" }).click();
  await page.getByRole("radio", { name: "Inactive" }).click();
  await page.getByRole("button", { name: "Apply filters" }).click();
  await expect.element(page.getByRole("tab", { name: "Inactive" })).toHaveAttribute("aria-selected", "true");
});

test("each tab asks for its own suppliers", async () => {
  const asked = await openList();
  for (const [name, query] of [
    ["Active", "status=active"],
    ["With Payables", "hasPayables=true"],
    ["Inactive", "status=inactive"],
  ] as const) {
    // A plain string would by default match any part of the name regardless of case, so "Active"
    // would also find Inactive. The pattern leaves the end open for text after the label.
    await page.getByRole("tab", { name: new RegExp(`^${name}`) }).click();
    // Polls because the request follows the click. The whole query string must match, including
    // the order of its parameters.
    await expect.poll(() => asked).toContain(`${query}&sort=name&order=asc&limit=50`);
  }
});
