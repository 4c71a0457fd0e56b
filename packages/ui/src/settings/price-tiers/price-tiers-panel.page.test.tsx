/*
 * Checks the price tier page in the browser: which controls each kind of tier offers, what is
 * sent, and how dialogs behave when an answer is refused or late. The server is played by canned
 * answers, and most tests share the same three tiers.
 */
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import type { PriceTierResponse } from "#shared/commerce/price-tiers.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { keepIn, Refused } from "#ui/testing/test-page.tsx";
import { openSettings } from "../test-settings.tsx";

beforeEach(() => localStorage.clear());

/**
 * The id equals the name, which is why the canned paths can end in /Dealer.
 */
const tier = (name: string, changes: Partial<PriceTierResponse> = {}): PriceTierResponse => ({
  id: name,
  name,
  isDefault: false,
  isActive: true,
  isBuiltin: false,
  sortOrder: 0,
  itemPriceCount: 0,
  ...changes,
});
/**
 * One tier for each case: built in, default, and an ordinary one whose 12 item prices show up in
 * the delete question.
 */
const tiers = [
  tier("Retail", { isBuiltin: true }),
  tier("Wholesale", { isDefault: true }),
  tier("Dealer", { itemPriceCount: 12 }),
];

const openTiers = (permissions: string[]) =>
  openSettings("/settings/price-tiers", {
    permissions,
    answers: {
      "GET /api/v1/price-tiers": tiers,
      "DELETE /api/v1/price-tiers/Dealer": new Refused(409, "A customer was just given this tier"),
    },
  });

test("the shop cannot lose the tiers that it falls back on", async () => {
  const { screen } = await openTiers(["settings.view", "settings.global"]);
  await expect.element(screen.getByRole("row", { name: /Dealer/ })).toBeVisible();
  // The first row holds the headings and is skipped. Each remaining row becomes a list of its
  // control names, so a control too many fails the test as surely as a missing one.
  const controls = screen
    .getByRole("row")
    .elements()
    .slice(1)
    .map((row) =>
      [...row.querySelectorAll("button, select")].map((control) => control.ariaLabel ?? control.textContent),
    );
  expect(controls).toEqual([
    ["Make default - Retail"],
    ["Rename - Wholesale"],
    ["Status - Dealer", "Make default - Dealer", "Rename - Dealer", "Delete - Dealer"],
  ]);

  // Only Dealer can be deleted, so this name finds a single button on the page.
  await userEvent.click(screen.getByRole("button", { name: "Delete" }));
  const dialog = screen.getByRole("dialog");
  await expect.element(dialog).toHaveTextContent("12 item prices will be removed.");
  await userEvent.click(dialog.getByRole("button", { name: "Delete" }));
  // The refusal has to appear inside the dialog, which therefore must still be open after the
  // failed request.
  await expect.element(dialog.getByRole("alert")).toHaveTextContent("A customer was just given this tier");
});

test("who may only look sees plain texts", async () => {
  const { screen } = await openTiers(["settings.view"]);
  // The cells' texts run together: the name, the 12 prices and the status, with nothing from the
  // empty last cell.
  await expect.element(screen.getByRole("row", { name: /Dealer/ })).toHaveTextContent("Dealer12Active");
  expect(screen.getByRole("button", { name: /Add tier|Make default|Rename|Delete/ }).query()).toBeNull();
});

test("a tier that was switched off is on again as the default", async () => {
  const sent: unknown[] = [];
  const { screen } = await openSettings("/settings/price-tiers", {
    answers: {
      "GET /api/v1/price-tiers": [tier("Retail", { isDefault: true }), tier("Dealer", { isActive: false })],
      "PATCH /api/v1/price-tiers/Dealer": keepIn(sent, {}),
    },
  });
  await userEvent.click(screen.getByRole("button", { name: "Make default" }));
  // Both fields must go out in one request, although only the default was clicked.
  await expect.poll(() => sent).toEqual([{ isDefault: true, isActive: true }]);
});

test("a dialog that was closed while it saved does not close the next one", async () => {
  // The rename's answer waits until letGo is called, which leaves time to close the first dialog
  // and open another.
  const { wait, letGo } = heldBack();
  const { screen, server } = await openSettings("/settings/price-tiers", {
    answers: {
      "GET /api/v1/price-tiers": tiers,
      "PATCH /api/v1/price-tiers/Dealer": () => wait.then(() => tier("Dealers")),
    },
  });
  const rename = (name: RegExp) =>
    userEvent.click(screen.getByRole("row", { name }).getByRole("button", { name: "Rename" }));
  // A locator looks the element up at each use, so this one can be made before a dialog is open
  // and later finds the field of whichever dialog is showing.
  const name = screen.getByRole("dialog").getByRole("textbox");
  await rename(/Dealer/);
  await userEvent.fill(name, "Dealers");
  // Enter sends the rename and Escape closes the dialog while the answer is still held back.
  await userEvent.keyboard("{Enter}{Escape}");
  await rename(/Wholesale/);
  await userEvent.fill(name, "Bulk");
  // Counted before the release, so a higher count proves that the late answer was handled. Without
  // that wait the last check could pass before the first save had any chance to close the second
  // dialog.
  const asked = server.asked.length;
  letGo();
  // The list is read again.
  await expect.poll(() => server.asked.length).toBeGreaterThan(asked);
  await expect.element(name).toHaveValue("Bulk");
});
