/*
 * Checks in a browser that a supplier profile which failed to load can be loaded again from its
 * dialog.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { MILL } from "#ui/suppliers/supplier.fixture.ts";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { SupplierCard } from "./supplier-card.tsx";

test("a supplier who cannot be read is asked for again", async () => {
  // The permission to view matters: the card shows the name as a button only when the profile can
  // be opened.
  const server = testServer({
    "GET /api/v1/me": { ...signedIn, permissions: ["suppliers.view"] },
    "GET /api/v1/suppliers/mill": new Refused(500, "FAILED"),
  });
  const element = <SupplierCard supplier={MILL} onSelect={() => {}} />;
  await openPage("/test", undefined, [{ path: "/test", element }]);
  await page.getByRole("button", { name: MILL.name }).click();
  const retry = page.getByRole("dialog").getByRole("button", { name: "Retry" });
  await expect.element(retry).toBeVisible();
  // The answer changes before Retry is clicked, so the second request succeeds.
  server.change({ "GET /api/v1/suppliers/mill": MILL });
  await retry.click();
  await expect.element(page.getByRole("dialog", { name: MILL.name })).toBeVisible();
});
