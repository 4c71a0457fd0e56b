/*
 * Opens the print layouts page in a browser against a faked server and checks choosing a default
 * and looking with fewer rights. The fake remembers the chosen layout, so a list read after the
 * write differs from the one before.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import type { ShopTemplate } from "#shared/templates/definition.ts";
import { openPage, seeNotice, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { PrintLayoutsPage } from "./print-layouts-page.tsx";

/**
 * Builds a global invoice layout for "page" that is not the default. The id doubles as the name,
 * which lets the tests find rows by it.
 */
const layout = (id: string, changes: Partial<ShopTemplate> = {}): ShopTemplate => ({
  id,
  name: id,
  description: null,
  docType: "invoice",
  medium: "page",
  scope: "global",
  isDefault: false,
  pinned: false,
  revision: 1,
  updatedAt: "2026-04-01T00:00:00Z",
  ...changes,
});

/**
 * Returns `sent` as a live array: it fills up as the page writes.
 */
async function openLayouts(permissions: string[]) {
  let chosen = "Standard";
  const sent: unknown[] = [];
  // The list is a function and not a fixed value, so each request sees the current `chosen`.
  testServer({
    "GET /api/v1/me": { ...signedIn, permissions },
    "GET /api/v1/templates": () => [
      layout("Standard", { isDefault: chosen === "Standard" }),
      layout("Half page", { isDefault: chosen === "Half page", scope: "custom" }),
    ],
    "GET /api/v1/templates/Standard/preview": {
      format: "html",
      body: "<p>Bill</p>",
      droppedBindings: ["shop.gstin"],
    },
    "PUT /api/v1/templates/default": (body) => {
      sent.push(body);
      // Set whatever the body says, so the test has to check the body through `sent`.
      chosen = "Half page";
      return {};
    },
  });
  const { screen } = await openPage("/templates", undefined, [
    { path: "/templates", element: <PrintLayoutsPage /> },
  ]);
  return { screen, sent };
}

test("another layout becomes the default", async () => {
  const { screen, sent } = await openLayouts(["settings.view", "settings.global"]);
  // Matches a single button, as the default layout does not offer it.
  const choose = screen.getByRole("button", { name: "Set as default" });
  await seeNotice(screen.getByText("Half page is now your default layout"), userEvent.click(choose));
  const row = screen.getByRole("listitem").filter({ hasText: "Half page" });
  await expect.element(row.getByText("Default", { exact: true })).toBeVisible();
  await expect.element(row.getByRole("button", { name: "Set as default" })).not.toBeInTheDocument();
  expect(sent).toEqual([{ templateId: "Half page", docType: "invoice", medium: "page" }]);

  // Both layouts are for "page", so the other medium leaves none.
  await userEvent.click(screen.getByRole("radio", { name: "Thermal roll" }));
  await expect.element(screen.getByText("No layout for this document on this paper yet.")).toBeVisible();
});

test("who may only look sees the layouts and what does not print", async () => {
  const { screen } = await openLayouts(["settings.view"]);
  // Needs no name: without "settings.global" the preview is the only button in the row.
  const preview = screen.getByRole("listitem").filter({ hasText: "Standard" }).getByRole("button");
  await userEvent.click(preview);
  await expect.element(screen.getByTitle("Preview")).toHaveAttribute("sandbox", "");
  await expect.element(screen.getByText(/^Left out because your shop has no value for them:/)).toBeVisible();
});
