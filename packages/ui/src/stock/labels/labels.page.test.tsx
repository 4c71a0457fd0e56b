import "#ui/kit/theme/index.css";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { SUGAR } from "#ui/items/form/item.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { BarcodeLabelsScreen } from "./barcode-labels-screen.tsx";

const SALT = {
  ...SUGAR,
  ...{ id: "salt", name: "Salt", itemCode: "ITM-0008", barcode: null },
  ...{ sellingPrice: "20.00", mrp: null, gstType: "exclusive" },
};

test("an item without a barcode gets one, and its labels are printed with it", async () => {
  await page.viewport(1366, 768);
  let printed: string[] = [];
  vi.spyOn(window, "print").mockImplementation(() => {
    const labels = document.querySelectorAll(".tobrenk-print-sheet .label-cell");
    printed = [...labels].map((label) =>
      [label.querySelector(".label-code"), label.lastElementChild].map((row) => row?.textContent).join(" "),
    );
    window.dispatchEvent(new Event("afterprint"));
  });
  const { router } = await openFrame("/items/labels", {
    screens: { "/items/labels": BarcodeLabelsScreen },
    answers: {
      "GET /api/v1/settings": settingsBundleFrom(
        { company: { gstin: "33ABCDE1234F1Z5", gstRegistrationType: "regular" } },
        "",
      ),
      "GET /api/v1/me": { ...clerk, permissions: ["inventory.view", "inventory.item.manage"] },
      "GET /api/v1/inventory/items": { items: [SUGAR, SALT], nextCursor: null, total: 2 },
      "POST /api/v1/inventory/items/barcodes/generate": {
        items: [{ id: "salt", barcode: "2000000000015", generated: true }],
        format: "ean13",
      },
    },
  });
  await page.getByRole("checkbox", { name: "Sugar" }).click();
  await page.getByRole("checkbox", { name: "Salt" }).click();
  const copies = page.getByRole("spinbutton", { name: "Labels of Salt" });
  await expect.element(copies).toBeVisible();
  copies.element().focus();
  await userEvent.keyboard("{Backspace}2");
  void router.navigate("/reports");
  await page.getByRole("button", { name: "Keep editing" }).click();
  await page.getByRole("button", { name: "Print 3 Labels" }).click();
  await page.getByRole("button", { name: "Generate & save barcodes" }).click();
  await expect
    .poll(() => printed)
    .toEqual(["8901 ₹50.00", "2000000000015 ₹20.00 + GST", "2000000000015 ₹20.00 + GST"]);
  await expect.poll(() => document.querySelector(".tobrenk-print-sheet")).toBeNull();
});

test("all are chosen of what was sought, not of what stood there before", async () => {
  const { wait, letGo } = heldBack();
  await openFrame("/items/labels", {
    screens: { "/items/labels": BarcodeLabelsScreen },
    answers: {
      "GET /api/v1/inventory/items": async (_body, _headers, query) => {
        const isSought = query.get("search") === "salt";
        if (isSought) await wait;
        return { items: isSought ? [SALT] : [SUGAR, SALT], nextCursor: null, total: 2 };
      },
    },
  });
  const all = page.getByRole("button", { name: "Select all" });
  await expect.element(all).toBeEnabled();
  await page.getByRole("searchbox").fill("salt");
  await expect.element(all).toBeDisabled();
  letGo();
  await all.click();
  await expect.element(page.getByRole("button", { name: "Print 1 Label" })).toBeVisible();
});
